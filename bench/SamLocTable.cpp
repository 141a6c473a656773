#include "games/samloc/tests/SamLocTable.h"
#include "WorstFrame.h"

namespace {

// Through all that a match can show, from the deal to the open hands; a message every half second.
const char* const match[] = {
    R"({"cmd": 0, "lc": [0, 8, 10, 24, 25, 26, 27, 40, 48, 51], "pgf": 1, "stm": 1, "upi": [
        {"uid": 111111, "pn": 1, "pos": 1}, {"uid": 222222, "pn": 2, "pos": 2},
        {"uid": 333333, "pn": 3, "pos": 3}, {"uid": 444444, "pn": 4, "pos": 4}]})",
    "{}",
    "{}",
    "{}", // the cards fly, and he is asked
    R"({"cmd": 11, "pn": 3})",
    R"({"cmd": 10, "pn": 2, "ier": true})",
    R"({"cmd": 2, "pn": 2, "lc": [4, 9, 12, 16, 20, 28, 32]})",
    R"({"cmd": 10, "pn": 3})",
    R"({"cmd": 2, "pn": 3, "lc": [13, 17, 21, 29, 33, 36, 41]})",
    R"({"cmd": 3, "pn": 4, "ier": true})",
    R"({"cmd": 2, "pn": 3, "lc": [49]})",
    R"({"cmd": 10, "pn": 1})",
    R"({"cmd": 2, "pn": 1, "lc": [24, 25, 26, 27]})",
    R"({"cmd": 8, "cuter": 1, "cutee": 3, "cwi": 5000, "clo": -5000})",
    R"({"cmd": 7, "lc": [[0, 8, 10, 40, 48, 51], [37, 45, 50], [46, 47], [1, 2, 3, 5, 6, 7, 11, 14, 15, 18]]})",
};

bool act(SamLocTable& table, int frame) {
    constexpr int pause = 30, count = std::size(match);
    if (frame == pause * count) {
        auto rows = base::parseJson(R"([[111111, 60000, 0, 1, 0, "an"], [333333, -60000, 0, 1, 0, "d"]])");
        table.game->updateInterfaceWhenEndMatchAndGetResultString(
            *rows, "111111,an,,0,0,0,1,1,6,0,1,0,0,1,|333333,d,,0,0,0,3,2,2,0,0,0,0,3,");
    } else if (frame % pause == 0 && frame < pause * count) {
        table.game->playMove(*base::parseJson(match[frame / pause]));
    }
    return frame < pause * (count + 4);
}

bench::Measure tableFrame("samloc-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<SamLocTable>(
                              [](auto& table) {
                                  table.launch();
                                  table.playOffline();
                              },
                              act));

} // namespace
