#include "base/Text.h"
#include "club/Portal.h"

namespace club {

namespace {

// Passwords come as the numbers of their bytes.
std::string bytes(const std::string& text) {
    std::string result;
    for (auto& each : base::split(text, ",")) result += static_cast<char>(base::toNumber(each));
    return result;
}

} // namespace

void serveAccounts(Portal& portal) {
    auto refused = Portal::refusal("Sai tên đăng nhập hoặc mật khẩu");
    portal.serveStrangers("login", [&portal, refused](const Portal::Call& call) {
        for (auto& account : portal.accounts) {
            if (call["email"] == account.name && bytes(call["pass"]) == account.password)
                return Portal::row(portal.signedIn(account));
        }
        return refused;
    });
    portal.serveStrangers("renewtoken", [&portal, refused](const Portal::Call& call) {
        return call.account ? Portal::row(portal.signedIn(*call.account)) : refused;
    });
    portal.serveStrangers("RegisterInstantPlayApi", [&portal](auto&) {
        std::string number = std::to_string(portal.accounts.size() + 1);
        auto& account = portal.add("5VOR_" + number, "key-" + number, 50000);
        return Portal::result({{"username", account.name}, {"pass", account.password}});
    });
}

} // namespace club
