#include "base/Text.h"
#include "club/Digits.h"
#include "club/Portal.h"

namespace club {

namespace {

using Call = Portal::Call;

// Passwords come as the numbers of their bytes.
std::string bytes(const std::string& text) {
    std::string result;
    for (auto& each : base::split(text, ","))
        result += static_cast<char>(static_cast<int>(base::toNumber(each)));
    return result;
}

std::string nameTaken(const Call& call) {
    return said(call, "Tên đăng nhập này đã có người dùng", "This account name is taken",
                "ឈ្មោះគណនីនេះមានគេប្រើហើយ");
}

void serveSignIn(Portal& portal) {
    auto refused = [](const Call& call) {
        return Portal::refusal(said(call, "Sai tên đăng nhập hoặc mật khẩu", "Wrong account name or password",
                                    "ឈ្មោះគណនី ឬពាក្យសម្ងាត់មិនត្រឹមត្រូវ"));
    };
    portal.serveStrangers("login", [&portal, refused](const Call& call) {
        if (portal.busy > 0 && portal.busy-- > 0) {
            return Portal::refusal(said(call, "Máy chủ đang bận, hãy thử lại sau",
                                        "The club is busy, please try again later",
                                        "ប្រព័ន្ធកំពុងរវល់ សូមព្យាយាមម្តងទៀតពេលក្រោយ"));
        }
        // From the form it comes as typed, from the store of a program escaped.
        bool isSocial = call["openid"] == "1";
        std::string name = isSocial ? bytes(call["email"]) : base::unescape(call["email"]);
        auto account = portal.find(name);
        bool isHis = account && (isSocial ? account->network == call["domainOpenId"]
                                          : account->password == bytes(call["pass"]));
        return isHis ? Portal::row(portal.signedIn(*account)) : refused(call);
    });
    portal.serveStrangers("renewtoken", [&portal, refused](const Call& call) {
        return call.account ? Portal::row(portal.signedIn(*call.account)) : refused(call);
    });
}

// A picture is good for one attempt of the program that shows it.
void serveSignUp(Portal& portal) {
    auto shown = std::make_shared<std::map<std::string, int>>(); // by session
    portal.serveStrangers("FncGetCapcha", [&portal, shown](const Call& call) {
        (*shown)[call.session] = portal.digits = 10000 + (portal.digits * 7 + 11) % 90000;
        return Portal::row({{"base64ImageCapcha", pictureOf(std::to_string(portal.digits))}});
    });
    portal.serveStrangers("register_v3", [&portal, shown](const Call& call) {
        std::string name = bytes(call["nick"]);
        auto digits = shown->extract(call.session);
        if (digits.empty() || call["strDataInput"] != std::to_string(digits.mapped())) {
            return Portal::refusal(
                said(call, "Mã xác nhận không đúng", "The code isn't right", "លេខកូដមិនត្រឹមត្រូវ"));
        }
        if (portal.find(name)) return Portal::refusal(nameTaken(call));
        auto& account = portal.add(
            {.name = name, .password = bytes(call["pass"]), .nick = call["disname"], .coin = 20000});
        net::Json row = portal.signedIn(account);
        row["isregister"] = 1;
        row["goldkm_evt"] = "20,000";
        return Portal::row(row);
    });
    portal.serveStrangers("register_openid", [&portal](const Call& call) {
        std::string email = base::unescape(call["email"]);
        if (portal.find(email)) return Portal::refusal(nameTaken(call));
        return Portal::row(portal.signedIn(portal.add({.name = email,
                                                       .nick = bytes(call["fullname"]),
                                                       .coin = 20000,
                                                       .network = base::unescape(call["domainOpenId"])})));
    });
    portal.serve("changepass", [](const Call& call) {
        if (bytes(call["oldpass"]) != call.account->password) {
            return Portal::refusal(
                said(call, "Mật khẩu cũ không đúng", "The old password isn't right", "ពាក្យសម្ងាត់ចាស់មិនត្រឹមត្រូវ"));
        }
        call.account->password = bytes(call["pass"]);
        return Portal::row({{"pass", Portal::gamePassword(*call.account)}});
    });
    portal.serveStrangers("RegisterInstantPlayApi", [&portal](auto&) {
        std::string number = std::to_string(portal.accounts.size() + 1), name = "5VOR_" + number;
        auto& account = portal.add(
            {.name = name, .password = "key-" + number, .nick = name, .coin = 50000, .isInstant = true});
        return Portal::result({{"username", account.name}, {"pass", account.password}});
    });
}

void serveProfile(Portal& portal) {
    portal.serveStrangers("forgetpass", [&portal](const Call& call) {
        auto isHis = [&](auto& each) { return each.email == call["email"] || each.name == call["email"]; };
        bool isKnown = std::ranges::any_of(portal.accounts, isHis);
        return isKnown ? Portal::row({})
                       : Portal::refusal(said(call, "Không có tài khoản nào dùng email này",
                                              "No account uses this email", "គ្មានគណនីណាប្រើអ៊ីមែលនេះទេ"));
    });
    portal.serve("ChangeInstanceUserInfo", [&portal](const Call& call) {
        std::string name = base::unescape(call["username"]);
        if (portal.find(name)) return Portal::no(nameTaken(call));
        auto& account = *call.account;
        account.name = name;
        account.nick = base::unescape(call["displayname"]);
        account.password = base::unescape(call["pass"]);
        account.isInstant = false;
        portal.onAccount(account);
        return Portal::result({{"password", Portal::gamePassword(account)}});
    });
    portal.serve("updateprofile", [](const Call& call) {
        call.account->email = base::unescape(call["email"]);
        call.account->phone = base::unescape(call["phone"]);
        return Portal::result({});
    });
    portal.serve("updateprofileopenid", [&portal](const Call& call) {
        call.account->nick = base::unescape(call["nick"]);
        call.account->phone = base::unescape(call["phone"]);
        portal.onAccount(*call.account);
        return Portal::result({});
    });
}

} // namespace

void serveAccounts(Portal& portal) {
    serveSignIn(portal);
    serveSignUp(portal);
    serveProfile(portal);
}

} // namespace club
