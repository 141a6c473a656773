#pragma once
#include "base/Json.h"
#include <string>
#include <vector>

namespace session {

// A seated player as the lobby learns of him with his board.
struct UserInBoard {
    static UserInBoard fromJSON(const base::Json& object);
    // From the JSON text that a board carries; nobody when it has none.
    static std::vector<UserInBoard> getArrNick(const std::string& text);

    double userId, coin;
    std::string nickName, avatar, gender;
    int level, userKind, position, exp, nextExp;
    std::string categoryUser;                     // the icon of his category
    std::string bangHoiID, bangName, bangChuName; // his guild, its name and its owner's
    bool isBangChu;                               // he owns it
};

// 1 to 7, for the categories that the server knows.
int getIconIdBy(int category);

} // namespace session
