#include "base/Text.h"
#include "games/maubinh/GUIProcess.h"
#include "games/maubinh/VureVarAdo.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

// A match that is under way when the player comes to the table, or back to it.
namespace maubinh {

using Keys = BXXJSONKeys;
using session::Global;

void GUIProcess::processGameDataForViewer(const Json& data) {
    auto& records = base::member(data, Keys::MATCH_DATA);
    if (!records.is_array() || records.empty()) return; // all stays as it was
    Global::getInstance().setPlaying(true);
    clearUI();
    takePlayers(records);
    constexpr int hasLeft = 2;
    for (auto& record : records) {
        auto user = mainBoard.getUserByPlayerNo(base::integer(record, Keys::PLAYER_NO));
        if (!user) continue;
        user->isAvailable = base::integer(record, Keys::PLAYER_STATUS) != hasLeft;
        if (user->isAvailable) gameMovie.seatOf(user->playerNo).showPile();
    }
    alignSeats();
    showButtons();
}

void GUIProcess::processGameDataForReconnect(const Json& data) {
    std::string status = base::text(data, "Status");
    bool isOver = status == "ENDED";
    if (!isOver && status != "NOT_BOARD" && status != "DEALING" && status != "WAITTING_BINH" &&
        status != "CALCULATING_RESULT")
        return;
    auto& global = Global::getInstance();
    const Cards before = gameMovie.CardOwner->cards();
    const auto suggested = gameMovie.autoChoiceCardMc->items();
    const auto areReady = gameMovie.whoShowsBinhXong();
    bool isSameHand = !before.empty() && // as that of who only watches is in any match
                      std::ranges::is_permutation(before, readCards(base::member(data, "MyCards")));
    bool wasReady = base::integer(data, "IsReady") != 0;
    bool hasDeclared = isSameHand && phase == declared;
    gameMovie.clearUI();
    gameMovie.laySeatsOut();
    auto& records = base::member(base::member(data, "PlayerList"), Keys::MATCH_DATA);
    global.dealerId = 0; // whoever was named before
    // Who sits there may be listed also when nothing is dealt.
    bool isDealt = status != "NOT_BOARD" || !readCards(base::member(data, "MyCards")).empty();
    if (!isDealt || !records.is_array() || records.empty()) return gameMovie.waitForMatch();
    processGameDataForViewer(base::member(data, "PlayerList"));
    gameMovie.hideStartButton();
    // Nobody says again what was suggested for these cards, and who else was ready.
    if (isSameHand) {
        gameMovie.autoChoiceCardMc->show(suggested);
        for (Id user : areReady) {
            if (auto panel = gameMovie.seats->of(user)) gameMovie.showBinhXong(*panel, true);
        }
    }
    prepareHand(data, "MyCards", base::integer(data, "MauBinhType"));
    if (int mine = MPlayerNo(); mine > 0) {
        gameMovie.seatOf(mine).reset();       // his cards aren't in a pile
        gameMovie.CardOwner->arrange(before); // as he had them, unless the program was started anew
        gameMovie.CardOwner->ShowAll();
        if (wasReady) {
            Cards cards = gameMovie.CardOwner->cards();
            layDownReady(cards, hasDeclared && kindMauBinh > 0);
            // Nobody tells a new start of the program how they lie.
            if (phase == ready && mainBoard.getUserByPlayerNo(mine)->CheckCHI(cards) != 0)
                gameMovie.seatOf(mine).layDown();
        }
    }
    if (!isOver) {
        if (!wasReady) tellServer(XapXamRequests::dealCardComplete());
        int left = base::whole(base::number(data, "RemainTime") / 1000);
        // It may be that until all cards have landed; then there is the whole time to arrange them.
        if (status == "DEALING") left = std::max(left, global.setup.betTime);
        startArranging(left);
        // What he has moved without a line hasn't reached the server.
        if (phase == arranging && gameMovie.CardOwner->cards() == before) report();
        return showButtons();
    }
    // The hands open at once, as far as chi are compared.
    ReceiveViewAll(base::member(data, "ResultMatch"));
    auto& result = base::member(data, "DataResult");
    global.dealerId = base::readId(base::member(result, "du")).value_or(0);
    if (base::flag(result, "suc")) {
        updateInterfaceWhenEndMatchAndGetResultString(base::member(result, "rd"), base::text(result, "rmi"));
    } else if (result.is_object()) { // it couldn't be settled
        global.setPlaying(false);
        gameMovie.host.globalComponents().compoNotify().Show(global.configured("EndMatchErrorMessage"));
    }
    while (timerDisplayChi.isRunning() && showStep()) {
    }
}

} // namespace maubinh
