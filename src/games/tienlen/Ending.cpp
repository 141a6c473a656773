#include "base/Text.h"
#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/Sounds.h"
#include "games/tienlen/TienLenMN.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "table/dialogs/CompoMatchResult.h"
#include <nlohmann/json.hpp>

// How players leave the play, and what is shown and said of a match when it is over.
namespace tienlen {

using Keys = TLMNJSONKeys;
using Rule = TienLenMNRule;
using session::Global;

namespace {

constexpr float cardWidth = 67.95f, cardHeight = 90, cardStep = 30, raised = 10;

// The row of cards that somebody still held, beside his seat.
stage::Point rowPlace(int place, bool isMine, std::size_t count) {
    float steps = static_cast<float>(count - 1);
    float middle = (stage::screenWidth - steps * cardStep - cardWidth) / 2;
    if (isMine) return {middle, 440};
    const stage::Point places[] = {
        {middle, 470}, {1025 - steps * 21.4f - cardWidth, 288}, {720.5f, 74}, {160, 228}};
    return places[std::clamp(place, 1, 4) - 1];
}

} // namespace

void GUIProcess::PLayAutoWinSound(int kind, int playerNo) {
    bool isMine = playerNo == MPlayerNo();
    if (kind <= 0 || kind > FinishType::FINISH_THANG3BICH || kind == FinishType::FINISH_THANG) return;
    gameMovie.PlaySound(!isMine                                 ? TLMNConstants::OTHER_WINS
                        : kind == FinishType::FINISH_THANG13LA  ? TLMNConstants::THANG_TRANG_13_LA
                        : kind == FinishType::FINISH_THANG3BICH ? TLMNConstants::THANG_3_BICH
                                                                : TLMNConstants::CHIA_BAI_TOI_TRANG);
}

// --- Who is done.

void GUIProcess::ReceiveAutoWin(const Json& message) {
    isWaiting = false;
    for (auto& each : base::listOf(message, Keys::LIST_USER)) {
        auto user = userOf(each);
        if (!user) continue;
        int kind = base::integer(each, Keys::AUTO_WIN_KIND);
        endings[user->playerNo] = {kind, true};
        if (auto overlay = overlayOf(user->playerNo)) overlay->playEffectUserFinish(kind);
        PLayAutoWinSound(kind, user->playerNo);
    }
}

void GUIProcess::ReceiveUserFinish(const Json& message) {
    auto user = userOf(message);
    if (!user) return;
    int type = base::integer(message, Keys::FINISH_TYPE);
    if (type == FinishType::FINISH_DENTRANG) {
        endings[user->playerNo].autoWin = type;
        listCardDen = readCards(base::member(message, Keys::LIST_CARD));
        if (user->playerNo == MPlayerNo()) gameMovie.PlaySound(TLMNConstants::DEN);
    }
    finish(user->playerNo, type, base::integer(message, Keys::FINISH_RANK));
}

void GUIProcess::ReceiveListUserFinish(const Json& message) {
    auto& numbers = base::listOf(message, Keys::PLAYER_NO);
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        auto user = mainBoard.getUserByPlayerNo(base::integer(numbers[i]));
        if (!user) continue;
        finish(user->playerNo, base::integer(base::element(base::listOf(message, Keys::FINISH_TYPE), i)),
               base::integer(base::element(base::listOf(message, Keys::FINISH_RANK), i)));
    }
}

void GUIProcess::finish(int playerNo, int type, int rank) {
    auto& hand = *gameMovie.CardOwner;
    gameMovie.compoChiaBai->stopDealCards();
    if (type > 0) endings[playerNo].hasWon = true;
    if (playerNo == MPlayerNo()) {
        hand.isGiet3Bich = type == FinishType::TU_QUI_3 || type == FinishType::FINISH_GIET3BICH;
        if (!hand.isGiet3Bich) hand.RemoveAll();
    }
    bool isFirst = playerNo == MPlayerNo() && rank == 1;
    type == FinishType::FINISH_THANG
        ? gameMovie.PlaySound(isFirst ? TLMNConstants::VE_NHAT : TLMNConstants::TOI)
        : PLayAutoWinSound(type, playerNo);
    showFinish(playerNo, type, rank);
}

void GUIProcess::showFinish(int playerNo, int type, int rank) {
    if (auto overlay = overlayOf(playerNo)) overlay->playEffectUserFinish(type);
    auto panel = panelOf(playerNo);
    if (panel && rank >= 1 && rank <= TienLenBoard::seats) panel->showRankEffect(rank);
}

void GUIProcess::ReceiveUserLeave(const Json& message) {
    auto next = userOf(message, Keys::NEXT_PLAYER);
    if (!next) return;
    isWaiting = false;
    int leaver = base::integer(message, Keys::PLAYER_NO);
    next->isInRound = base::flag(message, Keys::IS_IN_ROUND);
    bool hadTurn = mainBoard.currentPlayer == leaver;
    mainBoard.previousPlayer = leaver;
    mainBoard.currentPlayer = next->playerNo;
    if (base::flag(message, Keys::IS_END_ROUND)) endRound();
    if (hadTurn && !isDealing) enableTimer(next->playerNo);
}

// A cut is paid.
void GUIProcess::ReceiveEndRound(const Json& message) {
    auto show = [&](const char* who, const char* amount) {
        auto panel = gameMovie.seats->at(base::integer(message, who));
        double coins = base::number(message, amount);
        if (panel && !std::isnan(coins)) panel->showEffectCoin(coins);
    };
    show(Keys::PLAYER_CHAT_HEO, Keys::COIN_WIN);
    show(Keys::PLAYER_BI_CHAT_HEO, Keys::COIN_LOSE);
}

// --- What everybody held.

void GUIProcess::ReceiveRemainCard(const Json& message) {
    auto& hands = base::listOf(message, Keys::LIST_CARD);
    stopDeal();
    for (int n = 1; n <= mainBoard.totalPlayer; ++n) {
        Cards cards = readCards(base::element(hands, static_cast<std::size_t>(n - 1)));
        auto overlay = overlayOf(n);
        showNotInRound(n, false);
        if (cards.empty()) continue;
        addCardRemainAfterFinish(n, cards);
        if (overlay && countsCards() && !endings[n].hasWon) {
            overlay->showNumRemainCard(static_cast<int>(cards.size()));
        }
    }
    endings = {};
    listCardDen.clear();
    endTurns();
    gameMovie.hieuUngGiaTriBai->hide();
    gameMovie.downCardLayer->coverAllCard();
    timerToClearTable.restart();
}

void GUIProcess::addCardRemainAfterFinish(int playerNo, Cards cards) {
    auto& hand = *gameMovie.CardOwner;
    bool isMine = playerNo == MPlayerNo();
    auto panel = panelOf(playerNo);
    if ((isMine && hand.isGiet3Bich) || !panel) return;
    if (isMine) hand.RemoveAll();
    std::sort(cards.begin(), cards.end());
    Cards marked = GetCardAutoWin(playerNo, cards);
    auto row = gameMovie.openHands->addNew<stage::Sprite>("boxCardToShowAfterFinish_" +
                                                          std::to_string(panel->PositionSeat));
    stage::Point place = rowPlace(panel->IndexStartFromMe, isMine, cards.size());
    row->place(place.x, place.y);
    float x = 0;
    for (int id : cards) {
        auto card = row->addNew<cards::Card>(cards::Card::nameOf(id), id, &Rule::getCard);
        card->fit(cardWidth, cardHeight);
        card->place(std::exchange(x, x + cardStep), Rule::isExistInThisArr(id, marked) ? -raised : 0);
    }
}

// The cards with which he has won outright, or for which he pays.
Cards GUIProcess::GetCardAutoWin(int playerNo, const Cards& cards) {
    using F = FinishType;
    switch (endings[playerNo].autoWin) {
    case F::BA_DOI_THONG_3_BICH: return Rule::get3DoiThong(cards, false);
    case F::BON_DOI_THONG_3_BICH: return Rule::get4DoiThong(cards, false);
    case F::TU_QUY_2:
    case F::TU_QUI_2_3_BICH: return Rule::getTuQuy(cards, 2);
    case F::TU_QUI_3: return Rule::getTuQuy(cards, 3);
    case F::SANH_RONG:
    case F::SANh_RONG_3_BICH: return cards;
    case F::NAM_DOI_THONG:
    case F::NAM_DOI_THONG_3_BICH: return Rule::get5DoiThong(cards, false);
    case F::SAU_DOI:
    case F::SAU_DOI_3_BICH: return Rule::getDoi(cards, true);
    case F::FINISH_DENTRANG: return listCardDen;
    default: return {};
    }
}

// --- The result.

std::string GUIProcess::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) {
    auto& global = Global::getInstance();
    auto self = global.MyInfo();
    auto& hand = *gameMovie.CardOwner;
    stopDeal();
    isWaiting = false;
    gameMovie.downCardLayer->removeCardsThrew();
    if (!hand.isGiet3Bich) hand.RemoveAll();
    endTurns();

    std::vector<MoreInfo> records;
    for (auto& each : base::split(moreInfo, "|")) records.emplace_back(base::split(each, ","));
    std::vector<std::pair<int, std::string>> entries; // with their ranks
    if (resultData.is_array()) {
        for (auto& row : resultData) {
            auto user = base::readId(base::element(row, 0)).value_or(0);
            double coins = base::number(base::element(row, 1));
            if (std::isnan(coins)) coins = 0;
            bool isMe = user == self.userId();
            if (isMe && coins > 0) gameMovie.PlaySound(TLMNConstants::CONGTIEN);
            bool isHeard = endings[MPlayerNo()].autoWin == FinishType::FINISH_DENTRANG;
            if (isMe && coins < 0 && !isHeard) gameMovie.PlaySound(TLMNConstants::THUA);
            auto found =
                std::find_if(records.begin(), records.end(), [&](auto& each) { return each.userId == user; });
            MoreInfo record = found != records.end() ? *found : MoreInfo({});
            if (record.haveSubCoinUser && isLuatTLMN41) coins += global.betCoin;
            bool isHidden = global.isVongGiauMat() && !isMe;
            std::string nick =
                isHidden ? Global::defaultNickName : table::resultName(base::text(base::element(row, 5)));
            auto player = mainBoard.getUserByPlayerNo(record.playerNo);
            auto panel = panelOf(record.playerNo);
            if (panel && player && player->isAvailable) panel->showEffectCoin(coins);
            // An instant win leaves all at the same place.
            int rank = record.autoWin > 0 ? 0 : record.winRank;
            entries.emplace_back(rank, nick + "," + base::numberText(coins) + "," + notes(record));
        }
    }
    isLuatTLMN41 = false;
    if (global.isTourRoom()) {
        if (auto panel = gameMovie.seats->of(self.userId())) panel->StartClock(5, false);
    }
    std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<std::string> lines;
    for (auto& [rank, line] : entries) lines.push_back(line);
    return lines.empty() ? "" : base::join(lines, ";");
}

// What decided a player's result, each with a space behind it.
std::string GUIProcess::notes(const MoreInfo& record) const {
    std::string all;
    auto note = [&](const std::string& text) { all += text + " "; };
    // Above 0 he won so, -1 he lost so, below that he pays for everybody.
    auto outcome = [&](int value, const char* won, const char* lost, bool pays = true) {
        if (value > 0) note(gameMovie.text(won));
        if (value == -1) note(gameMovie.text(lost));
        if (value < -1 && pays) note(gameMovie.text("{resultDENTRANG}"));
    };
    outcome(record.autoWin, "{resultANTRANG}", "{resultTHUATRANG}");
    outcome(record.numWin3Bich, "{resultThang3Bich}", "{resultThua3Bich}");
    outcome(record.numWin13, "{resultANTRANG13LA}", "{resultTHUATRANG}", record.numWin3Bich >= 0);
    if (record.cardLength > 0 && countsCards())
        note(std::to_string(record.cardLength) + " " + gameMovie.text("{LA}"));
    for (auto [count, key] : {std::pair{record.heo, "{resultHAI}"},
                              {record.baDoi, "{result3DOI}"},
                              {record.tuQuy, "{resultTUQUI}"},
                              {record.bonDoi, "{result4DOI}"}}) {
        if (count != 0) note(gameMovie.text(key) + std::to_string(count));
    }
    return all;
}

} // namespace tienlen
