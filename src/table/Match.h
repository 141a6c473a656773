#pragma once
#include "base/Json.h"
#include "base/Ref.h"

namespace table {

using base::Json;

// Plays the matches at a table, one after the other: what the server says shows on it. A game names in the
// constructor of its match what each message does, by its "cmd":
//
//     hear(Command::PASS_PLAY, &GUIProcess::ReceivePassPlay);
class Match : public base::Tied {
public:
    virtual ~Match() = default;

    // One message of a match. What doesn't fit the running match is passed over.
    void playMove(const Json& message);
    // A running match, for somebody who watches.
    virtual void processGameDataForViewer(const Json& data) = 0;
    // What can be pressed now, and what else follows from whose turn it is: after each message.
    virtual void showButtons() {}

protected:
    template <class Game> void hear(int command, void (Game::*handler)(const Json&)) {
        hear(command,
             [this, handler](const Json& message) { (static_cast<Game*>(this)->*handler)(message); });
    }
    void hear(int command, std::function<void(const Json&)> handler);

private:
    std::map<int, std::function<void(const Json&)>> handlers;
};

} // namespace table
