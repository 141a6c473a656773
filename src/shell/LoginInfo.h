#pragma once
#include "base/Json.h"

namespace shell {

using base::Json;

// The social networks that an account may stand behind.
struct OpenIDDomain {
    static constexpr const char *FaceBookDomain = "facebook", *GoogleDomain = "google";
    static constexpr int FaceBookID = 1, GoogleID = 2;
    static const char* getDomainByID(int id) { return id == FaceBookID ? FaceBookDomain : GoogleDomain; }
};

// The signed-in account, as the web API describes it.
struct LoginInfo {
    // From the first element of a sign-in's `data`.
    static LoginInfo parse(const Json& answer, bool isLoginWithOpenID = false,
                           const std::string& domain = "");
    // An amount of coins, if it is one. As a text it may have marks between the thousands.
    static std::optional<double> coins(const Json& amount);
    // A generated account: {"nick", "pass"}.
    static LoginInfo parseRandomInfo(const Json& account);

    int userId = 0;
    std::string nickName, displayName, email, avatarPath;
    const std::string& shownName() const { return displayName.empty() ? nickName : displayName; }
    std::string pass;    // issued for the game server
    std::string rawPass; // the one that the player knows
    double coin = 0;
    int associationId = 0; // the guild
    std::string associationNameId, associationName;
    bool isOwner = false, isSubOwner = false; // of the guild
    // Coins given with this sign-in, as texts.
    std::string goldLogin, goldVipPoint, goldKhuyenMai, goldRegister, goldKhuyenMaiEvent,
        goldKhuyenMaiDangNhapHangNgay;
    int messageUnread = 0;
    std::string message;     // notices, as a JSON list of objects with "mess"
    std::string birth;       // how far the profile has been completed
    bool isRegister = false; // this sign-in has made the account
    bool isLoginWithOpenID = false;
    std::string openIDDomain;
    int pub = 0;                     // the public number
    std::string listFriendsID = ","; // each id followed by ","

    // What later answers add.
    int vipPoint = 0, levelUser = 0;
    int vipLevel = -1; // until the club has told it
    bool isRandomUserAccount = false,
         isUpdateProfile = false; // an account for playing at once, and completed
};

} // namespace shell
