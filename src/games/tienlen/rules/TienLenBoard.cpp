#include "games/tienlen/rules/TienLenBoard.h"
#include <nlohmann/json.hpp>

namespace tienlen {

void TienLenBoard::resetBoard() {
    SheddingBoard::resetBoard();
    isLayLuot = false;
    cardFirstPlay = -1;
}

bool TienLenBoard::checkCardsToDown(Cards& cards, const TienLenUser* user) {
    if (!user || cards.empty() || !getUserByPlayerNo(currentPlayer)) return false;
    if (!user->isInRound && (TienLenMNRule::getType(cards) != TienLenMNRule::DOITHONG || cards.size() < 8))
        return false;
    cards::sortDown(cards);
    if (cardFirstPlay >= 0 && !TienLenMNRule::isExistInThisArr(cardFirstPlay, cards)) return false;
    if (TienLenMNRule::getType(cards) == 0) return false;
    return currentCards.empty() || TienLenMNRule::checkToDown(currentCards, cards);
}

MoreInfo::MoreInfo(const std::string& record) {
    auto fields = cards::readRecord(record, 14);
    auto at = [&](std::size_t place) { return base::integer(Json(fields[place])); };
    userId = base::readId(fields[0]).value_or(0);
    autoWin = at(3);
    numWin13 = at(4);
    numWin3Bich = at(5);
    heo = at(6);
    baDoi = at(7);
    tuQuy = at(8);
    bonDoi = at(9);
    playerNo = at(10);
    winRank = at(11);
    cardLength = at(12);
    haveSubCoinUser = fields[13] == "1";
}

} // namespace tienlen
