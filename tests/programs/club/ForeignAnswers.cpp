#include "base/Md5.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/ForeignPortal.h"
#include <charconv>

namespace club::foreign {

using net::Json;

namespace {

// --- What is asked.

struct Name {
    const char *here, *home;
};
// APIs that every club names as it likes.
constexpr Name apis[]{{"befriend", "AddUserToFriendlist"},
                      {"joinfromnetwork", "register_openid"},
                      {"changenick", "updateprofileopenid"},
                      {"offers", "GetBannerPromotion"},
                      {"reminders", "GetPushNotification"}};
constexpr const char* player = "player"; // who asks, by templates that say it themselves
const std::string sessionName = "JSESSIONID=";

// --- What it answers.

// How the answer of an API differs. All names are those of members, with spaces between them.
struct Manner {
    const char* api;
    bool writesTexts;         // for numbers
    const char* never = "";   // are left out
    const char* grouped = ""; // are texts like "250.000"
};
constexpr Manner manners[]{{"login", true, "avatar pub messunread", "coin"},
                           {"renewtoken", true, "avatar pub messunread", "coin"},
                           {"register_v3", true, "avatar pub messunread", "coin"},
                           {"register_openid", true, "avatar pub messunread", "coin"},
                           {"GetUserBaseInfo", false, "OpenWithdraw OpenDeposit", "Gold"},
                           {"VipInfoUser", true},
                           {"chuyengold_getmaxgold", true, "", "currentgold"},
                           {"getListFriend", true},
                           {"searchFriend", true},
                           {"getlistaddfriendmessage", true},
                           {"messages", true},
                           {"message", true, "n cdate avatar"},
                           {"listevent", true, "id"},
                           {"listnews", true, "id"},
                           {"guidegame", true},
                           {"userinfo", true, "level"},
                           {"GetInfoOfUserBonusDailyDay", true},
                           {"BonusDailyDay", true},
                           {"EventBoxTop", false, "UserID"},
                           {"Jackpot2GetAllTop", true},
                           {"GetUserInfoAdver", true},
                           {"UpdateRewardAdver", true},
                           {"listproduct", true},
                           {"syntaxsms", true, "link", "gia gold"},
                           {"FncItemsChangeStars", true}};

// Are left out of every answer where they say nothing.
constexpr const char* optional =
    "message Message avatar avatarurl summary Image EmotionPath ImagePath "
    "Serial Pin isExchangeCard linkOpenOTP isUpdateUseOTP percentbonus CheckSum Text "
    "Enable assid assname friends messagecontent";

// Are refused where nobody or nothing would stand in them.
constexpr const char* lists = "getListFriend getlistaddfriendmessage messages";

bool names(const char* list, const std::string& name) {
    return (" " + std::string(list) + " ").find(" " + name + " ") != std::string::npos;
}

bool saysNothing(const Json& value) {
    return value.is_object() ? std::ranges::all_of(value, saysNothing) : value.empty() || !base::flag(value);
}

std::string grouped(const Json& number) {
    std::string digits = std::to_string(static_cast<long long>(base::number(number)));
    for (std::size_t place = digits.size(); place > 3;) digits.insert(place -= 3, 1, '.');
    return digits;
}

Json retold(const Json& value, const Manner& manner) {
    if (value.is_number() && manner.writesTexts) return base::text(value);
    if (!value.is_structured()) return value;
    Json result = value.is_array() ? Json::array() : Json::object();
    for (auto& [name, each] : value.items()) {
        if (value.is_array()) {
            result.push_back(retold(each, manner));
        } else if (names(manner.grouped, name)) {
            result[name] = grouped(each);
        } else if (!names(manner.never, name) && !(names(optional, name) && saysNothing(each))) {
            result[name] = retold(each, manner);
        }
    }
    return result;
}

std::string written(double number) {
    bool isPlain = number == 0 || (std::abs(number) >= 1e-3 && std::abs(number) < 1e7);
    char digits[40];
    auto end = std::to_chars(digits, std::end(digits), number,
                             isPlain ? std::chars_format::fixed : std::chars_format::scientific)
                   .ptr;
    std::string text(digits, end);
    auto exponent = text.find('e');
    std::string head = text.substr(0, exponent);
    if (head.find('.') == head.npos) head += ".0";
    return isPlain ? head : head + "E" + std::to_string(std::stoi(text.substr(exponent + 1)));
}

} // namespace

std::string sessionOf(const Asked& asked) {
    auto cookies = asked.headers.find("Cookie");
    for (auto& each :
         cookies == asked.headers.end() ? std::vector<std::string>() : base::split(cookies->second, "; ")) {
        if (each.starts_with(sessionName)) return each.substr(sessionName.size());
    }
    return "";
}

std::string newSession() {
    static std::atomic<int> made = 0;
    return base::md5(std::to_string(++made));
}

std::string cookie(const std::string& session) { return sessionName + session + "; Path=/mobile; HttpOnly"; }

std::string named(const std::string& api) {
    auto other = std::ranges::find(apis, api, &Name::home);
    return other == std::end(apis) ? api : other->here;
}

Portal::Form understood(Portal::Form form) {
    for (auto& [field, value] : form) {
        if (field == player) field = "uid";
        for (auto& api : apis) {
            if (field == "apiName" && value == api.here) value = api.home;
        }
    }
    return form;
}

std::string answer(const std::string& api, Json reply) {
    auto manner = std::ranges::find(manners, api, &Manner::api);
    if (names(lists, api) && reply["status"] == 1 && reply["data"].empty()) {
        reply["status"] = 0;
        if (hasHabit("refuses without a word")) reply["message"] = "";
    }
    // A refusal comes without a body.
    for (auto [verdict, body] : {std::pair("status", "data"), {"Result", "Data"}}) {
        if (reply.contains(verdict) && reply[verdict] != 1 && saysNothing(reply[body])) reply.erase(body);
    }
    reply = retold(reply, manner == std::end(manners) ? Manner{"", false} : *manner);
    reply["servedBy"] = {{"node", "w2"}, {"took", 0.0031}};
    return written(reply);
}

std::string written(const Json& value) {
    if (value.is_number_float()) return written(value.get<double>());
    if (!value.is_structured()) return value.dump(-1, ' ', true);
    std::vector<std::string> pieces;
    for (auto& [name, each] : value.items())
        pieces.push_back((value.is_object() ? Json(name).dump(-1, ' ', true) + " : " : "") + written(each));
    if (value.is_array()) return "[ " + base::join(pieces, ", ") + " ]";
    std::ranges::reverse(pieces);
    return "{\n" + base::join(pieces, ",\n") + "\n}";
}

} // namespace club::foreign
