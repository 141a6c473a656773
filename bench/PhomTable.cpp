/*
 * Plays a written match of four players and measures its worst frame. The messages go to the table
 * in order, one every 30 frames, followed by the result of the match. They build on each other:
 * card 27, which pn 4 gives in one message, returns in the next as the eac of pn 1, together with
 * 31 and 23 from the deal. So a card changed in one message must be changed in those that follow.
 */
#include "games/phom/tests/PhomTable.h"
#include "WorstFrame.h"

namespace {

// Through all that a match can show, from the deal to the open hands; a message every half second.
const char* const match[] = {
    R"({"cmd": 0, "lc": [50, 31, 23, 19, 18, 17, 16, 13, 9, 41], "pgf": 1, "upi": [
        {"uid": 111111, "pn": 1, "pos": 1}, {"uid": 222222, "pn": 2, "pos": 2},
        {"uid": 333333, "pn": 3, "pos": 3}, {"uid": 444444, "pn": 4, "pos": 4}]})",
    "{}",
    "{}", // the cards fly
    R"({"cmd": 2, "pn": 1, "c": 50, "np": 2, "na": 90})",
    R"({"cmd": 6, "pn": 2, "c": 52, "rct": 14, "na": 2})",
    R"({"cmd": 2, "pn": 2, "c": 37, "np": 3, "na": 90})",
    R"({"cmd": 3, "pn": 3, "ph": {"id": 1, "eac": 37, "pn": 2, "lc": [52, 52, 37]}, "sta": 2, "psk": 1, "ag": 1, "na": 2})",
    R"({"cmd": 13, "ua": 333333, "uba": 222222, "cwi": 1000, "clo": -1000})",
    R"({"cmd": 2, "pn": 3, "c": 4, "np": 4, "na": 90})",
    R"({"cmd": 2, "pn": 4, "c": 27, "np": 1, "na": 90})",
    R"({"cmd": 3, "pn": 1, "ph": {"id": 2, "eac": 27, "pn": 4, "lc": [31, 23, 27]}, "sta": 3, "psk": 2, "ag": 1, "na": 2})",
    R"({"cmd": 2, "pn": 1, "c": 19, "np": 1, "na": 4, "vhp": true})",
    R"({"cmd": 55, "lc": [[18, 17, 16]]})",
    R"({"cmd": 4, "pn": 3, "ph": [{"id": 3, "eac": -1, "lc": [40, 42, 43]}, {"id": 1, "eac": 37, "lc": [29, 33, 37]}], "np": 1, "na": 4})",
    R"({"cmd": 4, "pn": 1, "ph": [{"id": 2, "eac": 27, "lc": [31, 23, 27]}, {"id": 4, "eac": -1, "lc": [18, 17, 16]}],
        "pl": [{"ph": 3, "lc": [41]}], "np": 1, "na": 7})",
    R"({"cmd": 7, "pn": 1, "pl": [{"ph": 3, "lc": [41]}], "np": 2, "na": 90})",
    R"({"cmd": 12, "lc": [{}, {"cr": [0, 5, 6, 7, 10, 11, 20, 21, 22]}, {"cr": [1]}, {"cr": [2, 3, 8, 12, 14, 15, 24, 25, 26]}]})",
};

// With 17 messages, the first is played at frame 0 and the last at frame 480. The result comes at
// frame 510, and from frame 630 on the function returns false, four steps later. The count is
// taken from the array, so an added message moves the end by itself.
bool act(PhomTable& table, int frame) {
    constexpr int pause = 30, count = std::size(match);
    if (frame == pause * count) {
        auto rows = base::parseJson(R"([[111111, 1000, 0, 1, 0, "an"], [333333, -1000, 0, 1, 0, "d"]])");
        table.game->updateInterfaceWhenEndMatchAndGetResultString(
            *rows, "111111,0,4,0,0,0,0,0,0,0,,,1,0,0,0,1|333333,0,9,0,0,0,0,0,1,0,,,1,0,0,0,2");
    } else if (frame % pause == 0 && frame < pause * count) {
        // The entries without content are still passed on as empty objects; they must stay valid
        // JSON, as each entry is parsed.
        table.game->playMove(*base::parseJson(match[frame / pause]));
    }
    return frame < pause * (count + 4);
}

bench::Measure tableFrame("phom-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<PhomTable>(
                              [](auto& table) {
                                  // The table must be launched and playing offline before the
                                  // first message reaches its game at frame 0.
                                  table.launch();
                                  table.playOffline();
                              },
                              act));

} // namespace
