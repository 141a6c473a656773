#pragma once

namespace tienlen::offline {

// 2s and what cuts them: whoever is cut, or is left with such cards at the end, pays for them. Below 0 the
// player himself pays.
struct PaidCards {
    int haiDen = 0, haiDo = 0; // black and red 2s
    int baDoi = 0;             // runs of three pairs
    int tuQui = 0;             // fours of a kind
    int bonDoi = 0;            // runs of four pairs

    PaidCards& operator+=(const PaidCards& other) {
        haiDen += other.haiDen;
        haiDo += other.haiDo;
        baDoi += other.baDoi;
        tuQui += other.tuQui;
        bonDoi += other.bonDoi;
        return *this;
    }
    PaidCards operator-() const { return {-haiDen, -haiDo, -baDoi, -tuQui, -bonDoi}; }
    // In bets.
    int value() const { return haiDen + 2 * haiDo + 2 * baDoi + 3 * tuQui + 4 * bonDoi; }
};

} // namespace tienlen::offline
