#include "games/phom/U9La.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

// What is shown and said of a match when it is over.
namespace phom {

using Keys = U9LaJSONKeys;
using Rule = U9LaRule;

namespace {

constexpr int last = 5; // after those who have a place

int rankOf(const MoreInfo& record) {
    return record.winrank >= 1 && record.winrank < last ? record.winrank : last;
}

// Scores decide nothing where somebody has won by U or pays for the others.
bool doScoresCount(const std::vector<MoreInfo>& records, bool isU) {
    return !isU &&
           std::ranges::all_of(records, [](auto& each) { return each.uType == 0 && each.haveDenLao <= 0; });
}

} // namespace

// --- A hand that is all melds opens in the middle, and everything else goes.

void U9LaMatch::ReceiveUserU(const Json& message) {
    auto winner = userOf(message);
    int type = base::integer(message, Keys::TYPE);
    answered(winner, U9LaCommand::USER_U); // also when it is none
    auto& melds = base::listOf(message, Keys::PHOM_LIST);
    if (!winner || type == U9LaConstants::NO_U || (type == 0 && melds.empty())) return;
    cutDealShort();
    hideAllClock();
    isWaiting = mainBoard.haveU = false;
    mainBoard.currentPlayer = 0;
    if (type > 0) mainBoard.playerU = winner->playerNo;
    if (base::integer(message, Keys::NUM_U) > 1) return;

    constexpr float width = 96, height = 128, step = 36, top = 270;
    float gap = type == U9LaConstants::U_KHAN ? 0 : width - step + 14, left = 0; // such a hand has no melds
    u9la.boxCardsU->removeAllChild();
    for (auto& group : melds) {
        Cards cards = cards::readCards(group);
        if (cards.empty()) continue;
        auto row = u9la.boxCardsU->addNew<cards::CardRow>("phom", &Rule::getCard,
                                                          cards::CardRow::Form{width, height, {step, 0}});
        row->show(cards);
        row->x = left;
        left += step * static_cast<float>(cards.size()) + gap;
        winner->removeCardFromListCardPlay(cards);
    }
    u9la.boxCardsU->place((stage::screenWidth - left + gap + step - width) / 2, top);
    for (int number = 1; number <= mainBoard.totalPlayer; ++number) {
        auto& user = *mainBoard.getUserByPlayerNo(number);
        user.listPhoms.clear();
        user.listCardsDown.clear();
        if (&user != me()) user.listCardPlay.clear();
    }
    mainBoard.remainCards = mainBoard.userCurrentKeepStar = 0;
}

// --- What everybody held.

void U9LaMatch::ReceiveRemainCard(const Json& message) {
    mainBoard.isEndGame = true;
    auto& held = base::listOf(message, Keys::LIST_CARD);
    for (int number = 1; number <= mainBoard.totalPlayer; ++number) {
        auto& user = *mainBoard.getUserByPlayerNo(number);
        auto& entry = base::element(held, static_cast<std::size_t>(number - 1));
        if (&user == me() || !entry.is_object()) continue;
        user.listCardPlay = cards::readCards(base::member(entry, Keys::CARDS_REMAIN));
        auto melds = Phom::listFromJSON(base::member(entry, Keys::PHOM_LIST));
        if (user.IsHaPhom || melds.empty()) continue;
        user.setPhoms(std::move(melds));
        user.IsHaPhom = true;
    }
}

// --- Who has won what.

std::vector<table::ResultLine> U9LaMatch::linesOf(const Json& resultData,
                                                  const std::vector<MoreInfo>& records) {
    auto lines = table::readResult(resultData);
    bool isU = mainBoard.playerU > 0, haveScores = doScoresCount(records, isU);
    for (auto& line : lines) {
        auto found = std::ranges::find(records, line.userId, &MoreInfo::userId);
        MoreInfo record = found == records.end() ? MoreInfo() : *found;
        auto text = [this](const char* key) { return u9la.text(key); };
        line.rank = rankOf(record);
        line.notes = record.getMoreInfo(text, u9la.seats->of(line.userId), isU);
        if (haveScores && found != records.end())
            line.notes +=
                (line.notes.empty() ? "" : "· ") + text("Diem") + ": " + std::to_string(record.diem);
    }
    return lines;
}

std::string U9LaMatch::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                     const std::string& moreInfo) {
    breakOff();
    auto records = MoreInfo::all(moreInfo);
    for (auto& record : records) {
        if (record.uType > 0 && numberOf(record.userId) > 0) mainBoard.playerU = numberOf(record.userId);
    }
    showButtons();
    auto lines = linesOf(resultData, records);
    bool haveScores = doScoresCount(records, mainBoard.playerU > 0);
    for (auto& line : lines) {
        auto marks = marksOf(numberOf(line.userId));
        auto record = std::ranges::find(records, line.userId, &MoreInfo::userId);
        if (!marks) continue;
        marks->showCoins(line.coins);
        if (record != records.end()) showResult(*record, *marks, haveScores);
    }
    if (auto own = u9la.seats->of(session::Global::getInstance().MyInfo().userId()))
        own->StartClock(base::integer(Json(u9la.text("TimeDealCard")), 3), false);
    playEndSound(records);
    return resultOf(std::move(lines));
}

void U9LaMatch::showResult(const MoreInfo& record, SeatMarks& marks, bool haveScores) {
    auto& panel = *u9la.seats->of(record.userId);
    bool isU = mainBoard.playerU > 0, hasWon = isU ? record.uType > 0 : record.winrank == 1;
    if (record.uType == U9LaConstants::U_TRON) marks.playWinOrLoseEffect(SeatMarks::U_TRON);
    if (record.uType == U9LaConstants::U_THUONG && record.haveUThong == 0)
        marks.playWinOrLoseEffect(SeatMarks::U);
    if (record.uType == U9LaConstants::U_KHAN) marks.playWinOrLoseEffect(SeatMarks::U_KHAN);
    if (record.haveUThong > 0 && record.uType > 0)
        marks.playUThongEffect(record.uType == U9LaConstants::U_THUONG ? SeatMarks::U_THONG
                                                                       : SeatMarks::U_THONG_KEP);
    if (record.haveDongHoa > 0) marks.playDongHoaOrDongHoaTrangEffect(SeatMarks::DONG_HOA);
    if (record.haveDongHoaTrang > 0) marks.playDongHoaOrDongHoaTrangEffect(SeatMarks::DONG_HOA_TRANG);
    if (!isU) panel.isAside() ? marks.showWinnerOrder(record.winrank) : panel.showRankEffect(record.winrank);
    std::string said = record.uType < 0                                                ? u9la.text("PN_UDEN")
                       : record.haveDenLao > 0                                         ? u9la.text("DenAnLao")
                       : record.numMom > 0 && !isU && mainBoard.numUserAvailable() > 1 ? u9la.text("PN_Mom")
                       : haveScores && record.diem > 0
                           ? u9la.text("Diem") + ": " + std::to_string(record.diem)
                           : "";
    if (!said.empty()) marks.showDiem(said, hasWon);
}

void U9LaMatch::playEndSound(const std::vector<MoreInfo>& records) {
    int mine = MPlayerNo();
    if (mine == 0) return;
    bool isPaidFor =
        std::ranges::any_of(records, [](auto& each) { return each.uType < 0 || each.haveDenLao > 0; });
    auto own = std::ranges::find(records, me()->userId, &MoreInfo::userId);
    if (mainBoard.playerU == mine) {
        u9la.playSound(U9LaConstants::SOUND_U_TRON_THONG_KHAN);
    } else if (mainBoard.playerU > 0) {
        u9la.playSound(isPaidFor ? U9LaConstants::SOUND_DEN : U9LaConstants::SOUND_THUA_U);
    } else if (own != records.end() && own->numMom > 0 && !isPaidFor && mainBoard.numUserAvailable() > 1) {
        u9la.playSound(U9LaConstants::SOUND_MOM);
    }
}

} // namespace phom
