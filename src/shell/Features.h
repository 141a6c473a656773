#pragma once
#include "shell/WebserviceInfo.h"

namespace shell {

// What is open to this player: the API configuration in force and the server's answer to "config" decide, and
// a store's review of this version may close what has to do with money.
struct Features {
    // As they stand, they are those of offline play.
    void apply(const WebserviceInfo& configuration, const Json& answer);

    bool isOpenNapGold = false;                                // buying coins in the store
    bool isOpenNapGoldInWeb = false;                           // cards are topped up on a page of the web
    bool isOpenExchange = false;                               // exchanging coins for prizes
    bool isCloseNapGoldWeb = true, isCloseDoiThuongWeb = true; // transfers by bank, and cards as prizes
    bool isCloseNapGold = false;                               // all top-up is closed on this system
    // Then Android's store sees no games and messages that have to do with money either; others don't ask
    // that.
    bool IsCloseNapGoldForAndroid() const;
    bool isOpenHopThuBangHoi = true; // the guild's mailbox
    bool isActiveScrollListGame = true, isActiveGiftAds = false;
    bool isShowPopUpEvent = false, IsActiveRegCapcha = false;
    std::string linkDoiThuongWeb = "BrowserLink01", tyGiaText, tyGiaAppStoreText;
    int messageRepeat = 0;                                            // further runs of an announcement
    base::Time TimerFetchBroadCastMessage = std::chrono::seconds(50); // between two looks for broadcasts
    Json ArrayGameKhac = Json::array();                               // further games

private:
    void closeExchange();
};

} // namespace shell
