#pragma once
#include "shell/LoginInfo.h"
#include <map>

namespace shell {

// What this device keeps between two starts, each value enciphered: the last sign-in, its token, the chosen
// language, the device's id, campaigns, the waiting gift of the ad box, and the versions of downloaded art.
struct InfoStoredOnClientManager {
    // --- The last sign-in.
    static void saveInfoLoginByEmailAndPass(const LoginInfo& info);
    static std::optional<LoginInfo> getInfoLoginByEmailAndPass();
    static void saveNickNameAndPass(const std::string& nick, const std::string& rawPass);
    static void savePass(const std::string& pass);
    static void saveStateUpdateInformation(const std::string& state);
    static void setCoin(double coin);
    static void setAvatarPath(const std::string& path);
    static void setDisplayName(const std::string& name);
    static void setTokenOpenID(const std::string& token); // an empty one leaves the stored one
    static std::string getTokenOpenID();
    static std::string getNick();
    static std::string getPass(); // the one that the player knows
    // By what somebody signs in.
    struct Known {
        std::string name, password;
        bool operator==(const Known&) const = default;
    };
    static Known getKnown() { return {getNick(), getPass()}; }
    static std::string getEmail();
    // All but names and the player's own password, which the second takes.
    static void clearSaveInfo();
    static void clearNickNameAndRawPass();

    // --- The account that was made for playing at once. Its password stands nowhere else, so it outlives a
    // sign-out, until the player has completed it.
    static void saveInstantAccount(const Known& account);
    static std::optional<Known> getInstantAccount();
    static void forgetInstantAccount();

    // --- The device.
    static std::string getUniqeID(); // made with the first call
    static void setLanguage(const std::string& code);
    static std::string getLanguage();
    static bool getIsShowSetLanguage(); // a language has been chosen
    static void setResourcesInfo(const std::string& versions);
    static std::map<std::string, std::string> getCurrentResourcesInfo(); // by group

    // --- Campaigns. True when a new one has been stored.
    static bool setCampainIDReturnChangeOrNot(const std::string& id);
    static bool setCampainIDReturnChangeOrNotBranch(const std::string& id);
    static std::string getCampainIDBranch();

    // --- The waiting gift.
    struct Gift {
        int adsSessionID = 0, adsType = 0;
        double adsDateTime = 0; // when it opens, in milliseconds since 1970
        double rewardCoin = 0;
    };
    static void setDataGiftAds(const Gift& gift);
    static void resetDataGiftAds();
    static std::optional<Gift> getDataGiftAds();
};

} // namespace shell
