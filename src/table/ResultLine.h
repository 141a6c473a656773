#pragma once
#include "net/User.h"

namespace table {

using net::Id;
using net::Json;

// What the result of a match says of one player.
struct ResultLine {
    Id userId = 0;
    std::string nick;
    double coins = 0;  // won or lost
    std::string notes; // as markup: how it came to that
    int rank = 0;

    bool isMe() const;
};

// The rows that the server sends at the end of a match, without ranks and notes. Each is a list, or a text
// with commas between its fields.
std::vector<ResultLine> readResult(const Json& rows);
// The text for the result box: the lowest rank first, equals as they come. While names are hidden, only the
// player's own is told.
std::string resultText(std::vector<ResultLine> lines);

} // namespace table
