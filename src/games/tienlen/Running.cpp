#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/TienLenMN.h"
#include <nlohmann/json.hpp>

// A match that is under way when the player comes to the table, or back to it.
namespace tienlen {

using Keys = TLMNJSONKeys;

void GUIProcess::resume(const Json& match) {
    takeStartTime(match);
    // Who is out already has played all the same.
    for (auto& each : base::listOf(match, Keys::RESULT_DATA)) {
        if (auto user = userOf(each); user && panelOf(user->playerNo)) user->isAvailable = true;
    }
    showNumbers();
    for (auto& record : base::listOf(match, Keys::UPDATE_PLAYER_INFO)) {
        auto user = userOf(record);
        if (!user || user != me() || base::integer(record, Keys::PLAYER_STATUS) > 0)
            continue; // his cards lie open
        hand.AddCards(readCards(base::member(record, Keys::CARDS)));
        hand.Sort(false);
        hand.showAll();
    }
    Cards cards = readCards(base::member(match, Keys::LIST_CARD));
    std::sort(cards.begin(), cards.end());
    if (auto user = userOf(match); user && !cards.empty()) {
        layDown(cards, user->playerNo);
        mainBoard.currentCards = mainBoard.previousCardsDown = cards;
    }
    if (auto own = me()) takeRound(*own, match);
    if (auto user = userOf(match, Keys::CURRENT_PLAYER))
        resumeTurn(user->playerNo, base::member(match, Keys::TimeOutRemain));
    for (auto& each : base::listOf(match, Keys::RESULT_DATA)) {
        if (auto user = userOf(each)) {
            showFinish(user->playerNo, base::integer(each, Keys::FINISH_TYPE),
                       base::integer(each, Keys::FINISH_RANK));
        }
    }
    showButtons();
}

} // namespace tienlen
