// Tài xỉu at its busiest: a hundred bets win, so that thousands of chips fly at once.
#include "games/taixiu/tests/TaiXiuTable.h"
#include "WorstFrame.h"

namespace {

bool act(TaiXiuTable& table, int frame) {
    constexpr int bets = 100;
    if (frame == 0) table.game->playMove({{"cmd", 2}, {"md5r", "h"}, {"wbt", 15}, {"oid", 2002}});
    if (frame < bets)
        table.game->playMove(
            {{"cmd", 0}, {"cid", frame % 2 ? 49 : 52}, {"uid", 2003 + frame}, {"bco", 10000}});
    if (frame == bets + 90) {
        table.game->updateInterfaceWhenEndMatchAndGetResultString(
            net::Json(), "2003,a,20000,0,49:10000@52:10000#49,52#4,3,5#77");
        table.game->playMove({{"cmd", 3}, {"or", "4,3,5"}, {"ek", "k"}, {"md5r", "h"}});
    }
    return frame < bets + 90 + 13 * 60;
}

bench::Measure tableFrame("taixiu-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<TaiXiuTable>(
                              [](auto& table) {
                                  table.launch();
                                  table.playOffline();
                              },
                              act));

} // namespace
