#include "club/Accent.h"
#include "base/Json.h"
#include "club/Foreign.h"
#include "net/MessageFilter.h"
#include <charconv>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>

namespace club {

namespace {

// --- What may be said how.

// Of each row those that follow one another may also change places.
const std::vector<std::set<std::string>> unordered{
    {"lgi", "ump", "4 lobby", "15", "ult", "lug", "gpi", "dfbmt"}, // the way into the lobby
    {"4", "53", "17", "du", "umi", "recodt", "gd"}, // a table, its seats, and the match that runs there
    {"12", "em"},                                   // what somebody owns, and what he has won
};

enum Way {
    idle,   // may be missing, but players see the difference: never the first time
    blank,  // may be missing when it is false, 0 or empty: nothing else is read then
    known,  // may be missing: players have heard it already
    digits, // a number that may come as text
    number, // text that may come as a number
    none,   // may be there and null
};
struct Manner {
    int game;          // 0: all
    const char* kind;  // "pm": every move
    const char* place; // a member, or with "/" one of each entry of a list; "*": all
    Way way;
};
const std::vector<Manner> manners{
    {0, "1", "ep", blank},
    {0, "4", "ep", none},
    {0, "4 lobby", "ep", none},
    {0, "12", "r", known},
    {0, "18", "p", known},
    {0, "resg", "rules", blank},
    {0, "resg", "isolo", blank},
    {0, "resg", "bc", digits},
    {0, "resg", "to", digits},
    {0, "resg", "bc", known},
    {0, "resg", "to", known},
    {0, "ubt", "isolo", blank},
    {0, "ubt", "bc", digits},
    {0, "ubt", "to", digits},
    {0, "ubt", "bc", known},
    {0, "ubt", "to", known},
    {0, "ubt", "rules", known},
    {0, "iv", "isolo", blank},
    {0, "iv", "ttp", blank},
    {0, "cfi", "cft", blank},
    {0, "err", "ec", blank},
    {0, "sc", "uid", digits},
    {0, "sbz", "uid", digits},
    {0, "caf", "ms", number},
    {0, "cbps", "rd", blank},
    {0, "cbps", "rid", digits},
    {0, "urd", "rid", digits},
    {0, "csb", "rid", digits},
    {0, "umi", "rid", digits},
    {0, "lb", "lb", digits},
    {0, "du", "uid", digits},
    {0, "em", "du", digits},
    {0, "ump", "map", digits},
    {0, "umb", "mxi", digits},
    {0, "umb", "mmi", blank},
    {34, "pm 0", "bsl", idle},
    {34, "pm 0", "mbt", blank},
    {34, "pm 1", "ec", none},
    {34, "pm 2", "ec", none},
    {34, "pm 3", "ec", none},
    {34, "recodt", "RemainTime", digits},
    {34, "recodt", "IsReady", digits},
    {34, "recodt", "MauBinhType", digits},
    {34, "recodt", "RoomID", digits},
    {40, "pm 2", "em", none},
    {41, "pm", "em", none},
    {48, "pm 3", "lnnsg", idle},
    {48, "pm 3", "dlsg", idle},
    {200, "pm", "cmd", digits},
    {200, "recodt", "isp", blank},
    {200, "recodt", "dp", blank},
    {201, "pm", "*", blank},
    {209, "pm 3", "or", number},
    {209, "pm 13", "lctv/uid", idle},
};

// Of what describes a room or a person: missing ones count as these.
const std::set<std::string> blankVariables{"isolo", "rules", "pass", "numView", "arn", "lb",  "bst", "oid",
                                           "bos",   "tn",    "iao",  "iso",     "ulk", "hjb", "fb",  "la"};

// --- Numbers and texts.

std::string javaText(double value) {
    char text[400];
    bool isPlain = value == 0 || (std::abs(value) >= 1e-3 && std::abs(value) < 1e7);
    auto end = std::to_chars(text, text + sizeof text, value,
                             isPlain ? std::chars_format::fixed : std::chars_format::scientific);
    std::string all(text, end.ptr);
    auto power = all.find('e');
    std::string head = all.substr(0, power);
    if (head.find('.') == std::string::npos) head += ".0";
    return isPlain ? head : head + "E" + std::to_string(std::stoi(all.substr(power + 1)));
}

std::string textOf(const Json& value) {
    return value.is_number_float() ? javaText(value.get<double>()) : base::text(value);
}

// JSON with real numbers as Java has them.
std::string spell(const Json& value) {
    if (value.is_number_float()) return std::isfinite(value.get<double>()) ? textOf(value) : "null";
    if (!value.is_structured()) return value.dump();
    std::string all;
    for (auto& [name, each] : value.items()) {
        all += all.empty() ? "" : ",";
        if (value.is_object()) all += Json(name).dump() + ":";
        all += spell(each);
    }
    return value.is_object() ? "{" + all + "}" : "[" + all + "]";
}

// A result's text: whatever is that large in it is an amount.
std::string spellAmounts(const std::string& text) {
    static const std::regex amount(R"((^|[,:|#@])(-?[1-9]\d{7,})(?=[,:|#@}]|$))");
    std::string all;
    auto rest = text.cbegin();
    for (std::sregex_iterator each(text.begin(), text.end(), amount), end; each != end; ++each) {
        all.append(rest, (*each)[2].first);
        all += javaText(std::stod((*each)[2]));
        rest = (*each)[2].second;
    }
    return all.append(rest, text.cend());
}

bool isNews(const Message& message) {
    static const std::set<int> ofRooms{6, 11, 12, 17, 18, 41, 42, 43, 44, 45, 47, 48};
    return message.controllerId == 0 && ofRooms.contains(message.requestId);
}

bool isBlank(const Json& value) { return value == false || value == 0 || value == "" || value.empty(); }

void say(Json& body, const std::string& name, Way way) {
    auto found = body.find(name);
    if (way == none && found == body.end()) body[name] = nullptr;
    if (found == body.end()) return;
    if (way == idle || way == known || (way == blank && isBlank(*found))) body.erase(found);
    if (way == digits) *found = textOf(*found);
    if (way == number) *found = base::number(*found);
}

// What stands in a list keeps its place.
void leaveOutBlanks(Json& value) {
    if (!value.is_structured()) return;
    for (auto& each : value) leaveOutBlanks(each);
    if (value.is_object())
        std::erase_if(value.get_ref<Json::object_t&>(), [](auto& member) { return isBlank(member.second); });
}

// Many servers write JSON so.
bool leavesOutBlanks() { return hasHabit("leaves out what is 0, false or empty"); }

} // namespace

std::string Accent::write(std::vector<Message> said, int game) {
    mix(said);
    for (Message& each : said) rephrase(each, game);
    pack(said);
    std::string bytes;
    for (Message& each : said) {
        bytes += net::MessageFilter::frame(each, spell(each.content));
    }
    return bytes;
}

void Accent::mix(std::vector<Message>& said) {
    auto placeOf = [](const Message& message) {
        const Json& room = base::member(message.content, "r");
        bool isLobby =
            message.controllerId == 0 && message.requestId == 4 && !base::flag(base::element(room, 3));
        return kindOf(message) + (isLobby ? " lobby" : "");
    };
    for (std::size_t times = said.size(); times > 1; --times) {
        for (std::size_t i = 1; i < said.size(); ++i) {
            std::string one = placeOf(said[i - 1]), other = placeOf(said[i]);
            bool isFree = one != other && std::ranges::any_of(unordered, [&](auto& row) {
                              return row.contains(one) && row.contains(other);
                          });
            if (isFree && maybe()) std::swap(said[i - 1], said[i]);
        }
    }
}

// News of rooms may come in one message.
void Accent::pack(std::vector<Message>& said) {
    std::vector<Message> packed;
    for (Message& each : said) {
        bool fits = !packed.empty() && isNews(packed.back()) && isNews(each) && maybe();
        if (!fits) {
            packed.push_back(std::move(each));
            continue;
        }
        Json list = Json::array();
        for (Message* news : {&packed.back(), &each}) {
            news->content["a"] = news->requestId;
            list.push_back(std::move(news->content));
        }
        packed.back() = {0, 48, {{"ul", std::move(list)}}};
    }
    said = std::move(packed);
}

void Accent::rephrase(Message& message, int game) {
    std::string kind = kindOf(message);
    bool isSystem = message.controllerId == 0;
    Json& body = isSystem ? message.content : message.content["p"];
    if (isSystem) describe(body, false);
    if (!body.is_object()) return;
    for (auto& manner : manners) {
        bool fits = (manner.game == 0 || manner.game == game) &&
                    (kind == manner.kind || kind.starts_with(manner.kind + std::string(" ")));
        bool isNeeded = fits && manner.way == idle && seen.insert(&manner).second;
        if (!fits || isNeeded || maybe()) continue;
        std::string place = manner.place;
        auto slash = place.find('/');
        if (place == "*") {
            const Json all = body;
            for (auto& [name, value] : all.items()) {
                if (name != "cmd") say(body, name, manner.way);
            }
        } else if (slash == std::string::npos) {
            say(body, place, manner.way);
        } else {
            for (auto& each : body[place.substr(0, slash)]) say(each, place.substr(slash + 1), manner.way);
        }
    }
    if (kind == "em" && body["rmi"].is_string()) body["rmi"] = spellAmounts(body["rmi"]);
    if (maybe()) body["zone"] = {{"node", 3}, {"tags", {nullptr, "x"}}}; // for somebody else
    if (leavesOutBlanks()) leaveOutBlanks(message.content);
}

// Rooms and people have variables: [name, type, value].
void Accent::describe(Json& value, bool isWhole) {
    if (!value.is_structured()) return;
    auto isVariable = [](const Json& each) {
        return each.is_array() && each.size() == 3 && each[0].is_string() && each[1].is_number_integer();
    };
    if (isWhole && value.is_array()) {
        std::erase_if(value.get_ref<Json::array_t&>(), [&](const Json& each) {
            return isVariable(each) && blankVariables.contains(each[0]) && isBlank(each[2]) && maybe();
        });
    }
    for (auto& [name, each] : value.items()) {
        isVariable(each) ? describeVariable(each[2]) : describe(each, name != "vl");
    }
}

void Accent::describeVariable(Json& value) {
    if (value.is_number() && maybe()) value = textOf(value);
}

std::string textWith(Json value) {
    if (leavesOutBlanks()) leaveOutBlanks(value);
    return value.dump();
}

std::string kindOf(const Message& message) {
    if (message.controllerId == 0) return std::to_string(message.requestId);
    std::string code = base::text(message.content, "c");
    return code == "pm" ? code + " " + base::text(base::member(message.content, "p"), "cmd") : code;
}

} // namespace club
