// Xóc đĩa at its busiest: the chips of a thousand bets lie on the doors, and then all fly. And its history,
// which has no end.
#include "games/xocdia/tests/XocDiaTable.h"
#include "WorstFrame.h"

namespace {

void begin(XocDiaTable& table) {
    table.launch();
    table.playOffline();
}

bool act(XocDiaTable& table, int frame) {
    constexpr int bets = 1000, betting = bets / 2, open = betting + 90;
    auto say = [&](const net::Json& body) { table.game->playMove(body); };
    if (frame == 0) say({{"cmd", 2}, {"md5r", "h"}, {"wbt", 15}, {"ts", 1}, {"rul", "1"}, {"oid", 2002}});
    for (int i = 2 * frame; i < std::min(2 * frame + 2, bets); ++i)
        say({{"cmd", 0}, {"cid", 1 + i % 6}, {"uid", 2003 + i % 40}, {"bco", 10000}, {"mco", 5000}});
    if (frame == open) say({{"cmd", 3}, {"or", 0}, {"ek", "k"}, {"md5r", "h"}, {"tem", 0}});
    return frame < open + 7 * 60;
}

bench::Measure tableFrame("xocdia-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<XocDiaTable>(begin, act));

// How many times longer the history takes to open with 500 matches than with 10.
bench::Measure history("xocdia-long-history", bench::atMost, 2, [] {
    base::Loop loop;
    auto root = stage::make<stage::Stage>();
    XocDiaTable table(*root);
    begin(table);
    loop.advance(base::Time(2'000'000));
    auto opening = [&](int matches) {
        for (int i = static_cast<int>(table.game->history().bets.size()); i < matches; ++i)
            table.game->updateInterfaceWhenEndMatchAndGetResultString(
                net::Json(), "111111,An,9000,0,6:10000@3:2000##3#" + std::to_string(i + 1));
        return bench::seconds([&] {
            for (int i = 0; i < 2; ++i) { // in and out
                table.press("btnHistoryBet");
                loop.advance(base::Time(1'000'000));
            }
        });
    };
    double few = opening(10);
    return opening(500) / few;
});

} // namespace
