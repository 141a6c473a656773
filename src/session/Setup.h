#pragma once
#include "net/Message.h"

namespace session {

// How a board is set up. Its owner chooses it.
struct Setup {
    double betCoin = 0;
    int betTime = 0;     // seconds a turn
    std::string rules;   // the codes of the game, with commas between them
    bool isSolo = false; // two play alone

    // What the message doesn't name stays as it was before.
    static Setup read(const net::Json& message, Setup before);
    net::Json written() const; // for a message that may have more to say
};

} // namespace session
