#include "games/samloc/SamLoc.h"
#include "session/Global.h"
#include "table/ResultLine.h"
#include <nlohmann/json.hpp>

// What is shown and said of a match when it is over.
namespace samloc {

using Rule = SamLocRule;
using Constants = SamLocConstants;

std::string SamLocMatch::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                       const std::string& moreInfo) {
    samLoc.seats->each([](Panel& panel) { panel.find<UserSeat_mc>("UserSeat_mc")->reset(); });
    pile.removeCardsThrew();
    hand.RemoveAll();
    end = MatchEnd(moreInfo, mainBoard.samUserNo);

    auto lines = table::readResult(resultData);
    for (auto& line : lines) {
        constexpr int last = 7;
        auto record = end.getMoreInfoByUserID(line.userId);
        line.rank = record && record->winRank >= 0 ? std::min(record->winRank, last) : last;
        if (record) line.notes = getMyMoreInfo(*record);
        if (auto panel = samLoc.seats->of(line.userId)) panel->showEffectCoin(line.coins);
    }
    if (remaining.empty()) {
        breakOff();
    } else {
        openAllHands();
        for (int n = 1; n <= mainBoard.totalPlayer; ++n) showEffectOfUser(n);
    }
    return resultOf(std::move(lines));
}

// --- What everybody held.

void SamLocMatch::openHand(int playerNo, Cards cards) {
    if (mainBoard.getUserByPlayerNo(playerNo)->isAvailable)
        SheddingMatch::openHand(playerNo, std::move(cards));
}

// The cards with which he has won at once, or for which he pays.
Cards SamLocMatch::cardsToRaise(int playerNo, const Cards& cards) {
    auto record = end.getMoreInfoByPlayerNo(playerNo);
    if (!record) return {};
    if (record->biDen < 0) return end.listCardDen;
    switch (record->autoWin) {
    case Constants::BA_XAM_CO: {
        Cards sorted = cards;
        return Rule::getXamCo(sorted);
    }
    case Constants::TU_QUY_2: return Rule::getTuQuy(cards, 2);
    case Constants::NAM_DOI:
    case Constants::ALL_CARD_SAME_COLOR:
    case Constants::SANH_RONG: return cards;
    default: return {};
    }
}

// --- How it went for him.

void SamLocMatch::showEffectOfUser(int playerNo) {
    auto user = mainBoard.getUserByPlayerNo(playerNo);
    auto panel = panelOf(playerNo);
    auto record = user ? end.getMoreInfoByUserID(user->userId) : nullptr;
    if (record && panel && user->isAvailable) showEffectOfUser(*record, *panel, *overlayOf(playerNo));
}

void SamLocMatch::showEffectOfUser(const MoreInfo& record, Panel& panel, UserSeat_mc& overlay) {
    bool hasCalled = end.samUserNo > 0 && record.playerNo == end.samUserNo;
    auto won = [&] {
        panel.showRankEffect(1);
        samLoc.playSound(panel.isMe ? Constants::SOUND_TOI : Constants::SOUND_OTHER_WINS);
    };
    if (record.autoWin > 0) {
        if (record.autoWin != Constants::AN_TRANG) {
            int first = record.listCard.empty() ? 0 : record.listCard[0];
            overlay.playEffectAutoWin(record.autoWin, Rule::getColor(first),
                                      Rule::isSamGiau_SamNgheo(record.listCard));
        } else if (end.samUserNo <= 0) {
            panel.showWinSamLoc();
        } else if (hasCalled && end.samSuccess) {
            overlay.playEffectResultSam(Constants::SAM_THANH_CONG);
            samLoc.playSound(Constants::SOUND_THANG_SAM);
        }
        return samLoc.playSound(Constants::SOUND_THANG_TRANG);
    }
    if (hasCalled) {
        overlay.playEffectResultSam(end.samSuccess ? Constants::SAM_THANH_CONG : Constants::SAM_THAT_BAI);
        return samLoc.playSound(end.samSuccess ? Constants::SOUND_THANG_SAM : Constants::SOUND_THUA_SAM);
    }
    if (end.samUserNo > 0) {
        if (record.playerNo == end.userWinNo && end.haveUserChanSam) return won();
        if (record.biDen < 0) overlay.playEffectDen();
        return;
    }
    if (record.biDen < 0) return overlay.playEffectDen();
    if (record.winRank == 1) return won();
    if (end.haveDenBao) return;
    auto number = static_cast<std::size_t>(record.playerNo);
    bool hasHand = number >= 1 && number <= remaining.size() && !remaining[number - 1].empty();
    if (record.cardLength < 10) {
        if (hasHand) overlay.showNumRemainCard(static_cast<int>(remaining[number - 1].size()));
    } else if (!end.haveUserAutoWin) {
        overlay.playEffectSam_Bao_Cong(Constants::CONG, panel.isMe);
    }
}

// What decided his result, with a blank behind it.
std::string SamLocMatch::getMyMoreInfo(const MoreInfo& record) const {
    std::string all;
    auto note = [&](const std::string& text) { all += (all.empty() ? "" : "- ") + text + " "; };
    auto named = [&](const char* key) { note(samLoc.text(key)); };
    auto count = [&](const char* key, int number) {
        if (number != 0) note(samLoc.text(key) + std::to_string(number));
    };
    auto pays = [&] {
        if (record.biDen < 0) {
            named(record.biDen == Constants::DEN_SAM     ? "{resultDENSAM}"
                  : record.biDen == Constants::DEN_TRANG ? "{resultDENTRANG}"
                                                         : "{resultDENBAO}");
        }
    };
    bool isCalled = end.samUserNo > 0;
    if (record.isLeave) named("{Thoat}");
    if (record.autoWin > 0 && !isCalled) {
        named("{resultANTRANG}");
        if (record.autoWin != Constants::AN_TRANG) return all;
    } else if (isCalled && record.playerNo == end.samUserNo) {
        named(end.samSuccess ? "{SamThanhCong}" : "{SamThatBai}");
    } else if (isCalled) {
        if (record.playerNo == end.userWinNo && end.haveUserChanSam) named("{ChanSam}");
        pays();
    } else if (record.winRank == 1) {
        named("{Thang}");
    } else {
        pays();
        bool isCong = record.cardLength >= 10 && !end.haveUserAutoWin;
        note(isCong ? samLoc.text("{Cong}") : std::to_string(record.cardLength) + " " + samLoc.text("{LA}"));
    }
    count("{resultTHOIHAI}", record.heo);
    count("{resultTHOITUQUI}", record.tuQuy);
    count("{resultCHATHAI}", record.chatHeo);
    count("{resultCHATTUQUI}", record.chatTuQuy);
    return all;
}

} // namespace samloc
