#include "games/samloc/rules/SamLocBoard.h"
#include "base/Text.h"
#include "games/samloc/rules/SamLocProtocol.h"
#include <nlohmann/json.hpp>

namespace samloc {

Json SamLocRequests::sam(bool isSam) {
    return {{SamLocJSONKeys::COMMAND, SamLocCommand::SAM}, {SamLocJSONKeys::IS_SAM, isSam}};
}

void SamLocBoard::resetBoard() {
    SheddingBoard::resetBoard();
    samUserNo = -1;
}

bool SamLocBoard::checkCardsToDown(Cards& cards, const cards::SheddingPlayer* user) {
    if (!user || cards.empty() || !getUserByPlayerNo(currentPlayer)) return false;
    cards::sortDown(cards);
    if (SamLocRule::getType(cards) == 0) return false;
    Cards table = currentCards, fresh = cards;
    return table.empty() || SamLocRule::checkToDown(table, fresh);
}

// --- The end.

MoreInfo::MoreInfo(const std::string& record) {
    auto fields = cards::readRecord(record, 15);
    auto at = [&](std::size_t place) { return base::integer(Json(fields[place])); };
    userId = base::readId(fields[0]).value_or(0);
    listCard = cards::readCards(base::split(fields[2], ":"));
    autoWin = at(3);
    heo = at(4);
    tuQuy = at(5);
    playerNo = at(6);
    winRank = at(7);
    cardLength = at(8);
    biDen = at(9);
    chatHeo = at(10);
    chatTuQuy = at(11);
    isLeave = fields[14] == "true";
}

MatchEnd::MatchEnd(const std::string& moreInfo, int samUserNo) : samUserNo(samUserNo) {
    std::size_t end = moreInfo.find("@@@");
    for (auto& each : base::split(moreInfo.substr(0, end), "|")) records.emplace_back(each);
    if (end != std::string::npos) listCardDen = cards::readCards(base::split(moreInfo.substr(end + 3), ":"));
    int winners = 0;
    for (auto& each : records) {
        if (each.winRank == 1) {
            userWinNo = each.playerNo;
            ++winners;
        }
        haveUserAutoWin |= each.autoWin > 0;
        haveDenBao |= each.biDen < 0;
    }
    samSuccess = samUserNo > 0 && userWinNo == samUserNo;
    haveUserChanSam = samUserNo > 0 && !samSuccess && winners <= 1;
}

const MoreInfo* MatchEnd::getMoreInfoByUserID(base::Id user) const {
    auto found = std::ranges::find(records, user, &MoreInfo::userId);
    return found == records.end() ? nullptr : &*found;
}
const MoreInfo* MatchEnd::getMoreInfoByPlayerNo(int playerNo) const {
    auto found = std::ranges::find(records, playerNo, &MoreInfo::playerNo);
    return found == records.end() ? nullptr : &*found;
}

} // namespace samloc
