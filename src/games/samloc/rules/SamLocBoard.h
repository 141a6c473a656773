#pragma once
#include "games/cards/rules/SheddingBoard.h"
#include "games/samloc/rules/SamLocRule.h"

namespace samloc {

// What the table knows about the running match, and whether a play is allowed.
class SamLocBoard : public cards::SheddingBoard {
public:
    int samUserNo = -1; // who has called Sâm
    bool haveUserSam() const { return samUserNo > 0; }

    void resetBoard() override;
    bool checkCardsToDown(Cards& cards, const cards::SheddingPlayer* user) override;
};

// How a match has ended for one player.
struct MoreInfo {
    explicit MoreInfo(const std::string& record);

    base::Id userId = 0;
    Cards listCard;                // what he held
    int autoWin = 0;               // the kind of hand with which he has won at once
    int heo = 0, tuQuy = 0;        // 2s and fours that he was left with
    int playerNo = 0, winRank = 0; // from 1
    int cardLength = 0;
    int biDen = 0;                  // below 0: why he pays for all
    int chatHeo = 0, chatTuQuy = 0; // 2s and fours that he has cut
    bool isLeave = false;
};

// The end of a match: everybody's record, and what follows from all of them.
struct MatchEnd {
    MatchEnd() = default;
    // "record|record|…@@@card:card:…", and who has called Sâm.
    MatchEnd(const std::string& moreInfo, int samUserNo);

    const MoreInfo* getMoreInfoByUserID(base::Id user) const;
    const MoreInfo* getMoreInfoByPlayerNo(int playerNo) const;

    std::vector<MoreInfo> records;
    Cards listCardDen; // for which somebody pays
    int samUserNo = -1, userWinNo = -1;
    bool haveUserAutoWin = false, haveDenBao = false;
    bool samSuccess = false;      // the caller has won
    bool haveUserChanSam = false; // somebody else alone has
};

} // namespace samloc
