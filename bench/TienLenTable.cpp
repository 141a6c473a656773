#include "games/tienlen/tests/TienLenTable.h"
#include "WorstFrame.h"

namespace {

bench::Measure tableFrame("tienlen-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<TienLenTable>([](auto& table) { table.enter(); },
                                                            [](auto& table, int frame) {
                                                                auto& deal = *table.game->dealCards_btn;
                                                                if (frame >= 60 && deal.visible) return false;
                                                                if (frame == 0) TienLenTable::click(&deal);
                                                                if (frame % 20 == 19) table.play();
                                                                return true;
                                                            }));

} // namespace
