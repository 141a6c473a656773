#pragma once

namespace session {

// The message "shlr" about the stars that a player collects for gifts: its keys and sub-commands, both ways.
struct StarConstan {
    static constexpr const char* subCommandKey = "sm";
    static constexpr int subCommand_Apply = 1, subCommand_Error = -1, subCommand_GetToTalStarUser = 2;
    static constexpr const char* isActive = "iat";         // wanted, or now in force
    static constexpr const char* isApplyNextMath = "ianm"; // only from the next match on
    static constexpr const char* mes = "mes";              // what went wrong
    static constexpr const char* numStar = "ns";           // the player's total
};

} // namespace session
