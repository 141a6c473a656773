#pragma once
#include "base/Random.h"
#include "net/Message.h"
#include <set>
#include <vector>

namespace club {

using net::Json;
using net::Message;

// What a message is: "15" for a system command, "resg" for a code, "pm 3" for a move.
std::string kindOf(const Message& message);
// JSON that is a text within a message.
std::string textWith(Json value);

// How the servers of a foreign club say what ours say. The dealers know nothing of it: each line has an
// accent of its own, from the loop's seed. What is said in one moment comes in another order where none is
// fixed; what a program doesn't need is left out, and something comes that none knows; numbers come as text,
// and real ones as Java writes them: 5000.0, 1.25E7. The tables in Accent.cpp tell what may be said how.
class Accent {
public:
    explicit Accent(std::uint64_t seed) : random(seed) {}

    // The bytes of what a game's server says in one moment.
    std::string write(std::vector<Message> said, int game);

private:
    void mix(std::vector<Message>& said);
    void pack(std::vector<Message>& said);
    void rephrase(Message& message, int game);
    void describe(Json& value, bool isWhole);
    void describeVariable(Json& value);
    bool maybe() { return random.below(2) == 0; }

    base::Random random;
    std::set<const void*> seen; // what only later messages leave out
};

} // namespace club
