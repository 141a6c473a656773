#pragma once

namespace session {

// The codes of the server's error message. Any other is treated like the first.
struct ErrorCode {
    static constexpr int POP_UP_MESSAGE = 0;  // show the text "msg"
    static constexpr int WRONG_PASSWORD = 20; // the board password was wrong
    static constexpr int START_GAME = 21;     // a start was refused
};

} // namespace session
