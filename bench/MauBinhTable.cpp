/*
 * Plays a match through the buttons of the table and measures its worst frame. One step is taken
 * every 30 frames: first the listed presses, then arranging and confirming the hand, then waiting
 * until the button for dealing is back.
 */
#include "games/maubinh/tests/MauBinhTable.h"
#include "WorstFrame.h"

namespace {

// A match against the bots: sorted, swapped and ready, then all hands compared.
bool act(MauBinhTable& table, int frame) {
    constexpr int pause = 30;
    constexpr const char* presses[]{"dealCards_btn", "", "", "", "sapXep_btn", "doiChi_btn", "sapXep_btn"};
    // Between steps the match just goes on, so its end is noticed only at a multiple of 30 frames.
    if (frame % pause > 0) return true;
    auto step = static_cast<std::size_t>(frame / pause);
    if (step < std::size(presses)) {
        if (*presses[step]) table.press(presses[step]);
    } else if (step == std::size(presses)) {
        // Step 7, at frame 210. The hand is arranged by the rule before it is confirmed, whatever
        // order the presses before have left.
        auto& hand = *table.game->CardOwner;
        hand.arrange(maubinh::XapXamRule::getListCardToiUu(hand.cards()));
        table.press("binhXong_btn");
    } else {
        return !table.shows("dealCards_btn");
    }
    return true;
}

bench::Measure tableFrame("maubinh-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<MauBinhTable>(
                              [](auto& table) {
                                  table.launch();
                                  table.playOffline();
                              },
                              act));

} // namespace
