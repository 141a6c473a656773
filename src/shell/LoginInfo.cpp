#include "shell/LoginInfo.h"
#include "base/Text.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>
#include <regex>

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
    info.coin = coins(base::member(answer, "coin")).value_or(0);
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

std::optional<double> LoginInfo::coins(const Json& amount) {
    static const std::regex marked(R"(-?\d{1,3}([.,]\d{3})+)");
    std::string digits = amount.is_number() || amount.is_string() ? base::text(amount) : "";
    if (digits.empty()) return std::nullopt;
    bool isMarked = amount.is_string() && digits.size() < 30 && std::regex_match(digits, marked);
    double coin = base::toNumber(isMarked ? ui::Format::removeDot(digits) : digits);
    return std::isfinite(coin) ? std::optional(coin) : std::nullopt;
}

LoginInfo LoginInfo::parseRandomInfo(const Json& account) {
    LoginInfo info;
    info.nickName = base::text(account, "nick");
    info.pass = info.rawPass = base::text(account, "pass");
    return info;
}

} // namespace shell
