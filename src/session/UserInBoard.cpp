#include "session/UserInBoard.h"
#include <nlohmann/json.hpp>

namespace session {

int getIconIdBy(int category) {
    constexpr int firsts[] = {2, 4, 6, 9, 41, 81};
    int icon = 1;
    for (int first : firsts) icon += category >= first;
    return icon;
}

UserInBoard UserInBoard::fromJSON(const base::Json& object) {
    auto text = [&](const char* key) { return base::text(object, key); };
    auto name = [&](const char* key) { return base::name(object, key); };
    auto whole = [&](const char* key) { return base::integer(object, key); };
    return {.userId = base::number(object, "uid"),
            .coin = base::number(object, "c"),
            .nickName = name("nn"),
            .avatar = text("ava"),
            .gender = text("gd"),
            .level = whole("lvn"),
            .userKind = whole("utid"),
            .position = whole("pos"),
            .exp = whole("es"),
            .nextExp = whole("nEXP"),
            .categoryUser = std::to_string(getIconIdBy(whole("cu"))),
            .bangHoiID = text("bhi"),
            .bangName = name("an"),
            .bangChuName = name("onn"),
            .isBangChu = whole("ibc") == 1};
}

std::vector<UserInBoard> UserInBoard::getArrNick(const std::string& text) {
    std::vector<UserInBoard> users;
    auto list = base::parseJson(text);
    if (!list || !list->is_array()) return users;
    for (auto& each : *list) users.push_back(fromJSON(each));
    return users;
}

} // namespace session
