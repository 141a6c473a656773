#include "base/Text.h"
#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/Sounds.h"
#include "games/tienlen/TienLenMN.h"
#include "session/Global.h"
#include "table/ResultLine.h"
#include <nlohmann/json.hpp>

// How players leave the play, and what is shown and said of a match when it is over.
namespace tienlen {

using Keys = TLMNJSONKeys;
using Rule = TienLenMNRule;
using session::Global;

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
    auto& own = *gameMovie.CardOwner;
    gameMovie.compoChiaBai->stopDealCards();
    if (type > 0) endings[playerNo].hasWon = true;
    if (playerNo == MPlayerNo()) {
        own.isGiet3Bich = type == FinishType::TU_QUI_3;
        if (!own.isGiet3Bich) own.RemoveAll();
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

// --- What everybody held.

void GUIProcess::ReceiveRemainCard(const Json& message) {
    SheddingMatch::ReceiveRemainCard(message);
    openAllHands();
    endings = {};
    listCardDen.clear();
    gameMovie.hieuUngGiaTriBai->hide();
}

void GUIProcess::openHand(int playerNo, Cards cards) {
    auto overlay = overlayOf(playerNo);
    if (overlay && countsCards() && !endings[playerNo].hasWon)
        overlay->showNumRemainCard(static_cast<int>(cards.size()));
    if (playerNo != MPlayerNo() || !gameMovie.CardOwner->isGiet3Bich)
        SheddingMatch::openHand(playerNo, std::move(cards));
}

// The cards with which he has won outright, or for which he pays.
Cards GUIProcess::cardsToRaise(int playerNo, const Cards& cards) {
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
    pile.removeCardsThrew();
    if (!gameMovie.CardOwner->isGiet3Bich) hand.RemoveAll();
    breakOff();

    std::vector<MoreInfo> records;
    for (auto& each : base::split(moreInfo, "|")) records.emplace_back(each);
    auto lines = table::readResult(resultData);
    for (auto& line : lines) {
        if (line.isMe() && line.coins > 0) gameMovie.PlaySound(TLMNConstants::CONGTIEN);
        bool isHeard = endings[MPlayerNo()].autoWin == FinishType::FINISH_DENTRANG;
        if (line.isMe() && line.coins < 0 && !isHeard) gameMovie.PlaySound(TLMNConstants::THUA);
        auto found = std::ranges::find(records, line.userId, &MoreInfo::userId);
        MoreInfo record = found != records.end() ? *found : MoreInfo("");
        if (record.haveSubCoinUser && isLuatTLMN41) line.coins += global.setup.betCoin;
        auto player = mainBoard.getUserByPlayerNo(record.playerNo);
        auto panel = panelOf(record.playerNo);
        if (panel && player && player->isAvailable) panel->showEffectCoin(line.coins);
        // An instant win may leave all at the same place.
        line.rank = record.autoWin > 0 ? -1 : record.winRank;
        line.notes = notes(record);
    }
    isLuatTLMN41 = false;
    if (global.isTourRoom()) {
        if (auto panel = gameMovie.seats->of(global.MyInfo().userId())) panel->StartClock(5, false);
    }
    return resultOf(std::move(lines));
}

// What decided a player's result, with a space behind it. Counts may have a minus, so dots stand between
// them.
std::string GUIProcess::notes(const MoreInfo& record) const {
    std::string all;
    auto note = [&](const std::string& text) { all += (all.empty() ? "" : "· ") + text + " "; };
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
