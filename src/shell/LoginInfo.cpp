#include "shell/LoginInfo.h"
#include "base/Text.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

namespace shell {

LoginInfo LoginInfo::parse(const Json& answer, bool isLoginWithOpenID, const std::string& domain) {
    auto text = [&](const char* key) { return base::text(answer, key); };
    auto isOne = [&](const char* key) { return base::integer(answer, key) == 1; };
    LoginInfo info;
    info.userId = base::integer(answer, "uid");
    info.nickName = text("nick");
    info.pass = text("pass");
    info.displayName = text("disname");
    info.email = text("email");
    info.avatarPath = text("avatar");
    const Json& balance = base::member(answer, "coin"); // as a text it has marks between the thousands
    double coin =
        balance.is_string() ? base::toNumber(ui::Format::removeDot(text("coin"))) : base::number(balance);
    info.coin = std::isnan(coin) ? 0 : coin;
    info.associationId = base::integer(answer, "assid");
    info.associationNameId = text("assnameid");
    info.associationName = text("assname");
    info.goldLogin = text("goldlogin");
    info.goldVipPoint = text("goldvippoint");
    info.goldKhuyenMai = text("goldkm");
    info.messageUnread = base::integer(answer, "messunread");
    info.rawPass = text("rawPass");
    info.goldRegister = text("goldregister");
    info.isRegister = isOne("isregister");
    info.goldKhuyenMaiEvent = text("goldkm_evt");
    info.goldKhuyenMaiDangNhapHangNgay = text("goldkm_evt_login_daily");
    info.isLoginWithOpenID = isLoginWithOpenID;
    info.openIDDomain = domain;
    info.message = text("message");
    info.pub = base::integer(answer, "pub");
    info.isOwner = isOne("isowner");
    info.isSubOwner = isOne("issubowner");
    info.listFriendsID += text("friends");
    if (!info.listFriendsID.ends_with(',')) info.listFriendsID += ",";
    return info;
}

LoginInfo LoginInfo::parseRandomInfo(const Json& account) {
    LoginInfo info;
    info.nickName = base::text(account, "nick");
    info.pass = info.rawPass = base::text(account, "pass");
    return info;
}

} // namespace shell
