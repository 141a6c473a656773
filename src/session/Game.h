#pragma once

namespace session {

// What lobby, table host and session have to know of a game besides the game's own room.
struct Game {
    int id = 0;
    const char* title = ""; // its name in the configuration
    const char* name = "";  // where the configuration has none

    // How people play: on the seats of boards that they make; at one board, all of them, on its doors; or on
    // numbers that are drawn.
    enum Kind { seats, doors, draws } kind = seats;
    bool reconnects = true; // a line that was cut can be taken up again
    bool pings = true;      // while somebody is at the table
    const char* logo = "";  // on the cloth, in the general atlas
    float logoStrength = 0.2f;

    float noticeTop = 0; // where an error's notice begins, so that it covers no bets; 0: in the middle

    // --- Bets.
    // The highest one for who owns that much; null where level, items and guild decide.
    double (*maxBet)(double coin, double minBet) = nullptr;
    bool ownerSetsLimit = false; // the owner chooses the highest bet at his board, not the bet
    double coinsToDeal = 0;      // needed for a board of one's own

    // --- A board.
    int turnTime = 0;                             // seconds, where it isn't the usual one
    const char* turnTimes = "TimeOutTextDefault"; // the choices, in the configuration
    bool choosesSeats = false;                    // the owner says for how many
    const char* rule = "";                        // where there is no panel to choose one
    bool mayHaveNoRule = false;
    bool isListedWithRules = false; // in the lobby
    bool hasLock() const { return !ownerSetsLimit && kind != draws; }

    // --- Coins.
    bool showsStacks = false; // at each seat, what its player has brought
    // Who shows what people own: their panels, at once; the game, when it pays at the end of a match; the
    // game, which also lists those without a seat; or nobody.
    enum Coins { atOnce, atEnd, toGame, never } coins = atOnce;
};

// The one with this id; an unknown one is a game of seats.
const Game& gameOf(int id);

} // namespace session
