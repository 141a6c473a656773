/*
 * Turns arranged hands into chi won and lost. arrange() splits a hand and stores its types, which
 * score() reads, so the seats have to be arranged first. score() settles each pair of seats, then
 * adds the extra for winning all three chi, and last the aces; these two steps use what the pairs
 * left in sapHam and daTinhACH. Gains go through pay(), which keeps the sum of the seats at 0.
 * resultOf() and recordOf() then write the counts out.
 */
#include "games/maubinh/offline/Score.h"
#include "base/Text.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace maubinh::offline {

namespace {

using Rule = XapXamRule;

// With the same counter as both, nothing changes, so scoreAch can let a seat pay itself.
void pay(int& winner, int& loser, int chi) {
    winner += chi;
    loser -= chi;
}

// Special hands of one rank tie.
int rankOfMauBinh(int type) {
    switch (type) {
    case Rule::_12DO1DEN:
    case Rule::_12DEN1DO: return Rule::_3CHITHUNG;
    case Rule::_13DO:
    case Rule::_13DEN: return Rule::_6DOI;
    default: return type;
    }
}

// Takes a rank, not a type: _13DO brings 12 only after rankOfMauBinh has turned it into _6DOI.
int getNumWinMB(int rank) {
    switch (rank) {
    case Rule::_3CHISANH: return 6;
    case Rule::_3CHITHUNG: return 9;
    case Rule::_6DOI: return 12;
    case Rule::_SANH13: return 13;
    case Rule::_SANHRONG: return 39;
    default: return 0;
    }
}

// An ordinary hand has rank 0 and so loses to a special one. Between two special hands the higher
// takes its full number: _6DOI wins 12 from _3CHITHUNG, not 12 - 9.
void scoreMauBinh(Seat& a, Seat& b) {
    int rankA = rankOfMauBinh(a.isMauBinh), rankB = rankOfMauBinh(b.isMauBinh);
    if (rankA == rankB) return;
    Seat &winner = rankA > rankB ? a : b, &loser = rankA > rankB ? b : a;
    int chi = getNumWinMB(std::max(rankA, rankB));
    pay(winner.DemChi, loser.DemChi, chi);
    pay(winner.DemChiAW, loser.DemChiAW, chi);
}

// What a chi wins at its place, 0 to 2.
int getNumChiWin(const Chi& chi, std::size_t place) {
    // Expects the cards from the highest down with the ace in front, as a straight flush is told
    // by its first two: A then 5 is worth 7, A then another card 10, the rest 5. In the middle
    // these become 14, 20 and 10.
    const Cards& cards = chi.cardList;
    int inLast = 1;
    switch (chi.typeChi) {
    case Rule::_XAM: return place > 0 ? 1 : Rule::countAch(cards) == 3 ? 9 : 3;
    case Rule::_CU: break;
    case Rule::_TUQUY: inLast = Rule::countAch(cards) == 4 ? 12 : 4; break;
    case Rule::_THUNGPHASANH:
        inLast = Rule::GetCard(cards[0]) != Rule::_ACH ? 5 : Rule::GetCard(cards[1]) == 5 ? 7 : 10;
        break;
    default: return 1;
    }
    return place == 1 ? 2 * inLast : inLast; // the middle chi is hard to make so strong
}

// What `a` wins from `b` on that chi; less than 0 when it loses.
int scoreChi(Seat& a, Seat& b, std::size_t place) {
    int result = Rule::CompareEqualCHI(a.chi[place], b.chi[place], false);
    if (result == 0) return 0;
    Chi& winner = (result > 0 ? a : b).chi[place];
    // result is multiplied in as the sign, so the comparison has to give 1 or -1 here.
    int chi = result * getNumChiWin(winner, place);
    // Four aces that beat even one opponent are left out of scoreAch for all of them.
    winner.daTinhACH |= winner.typeChi == Rule::_TUQUY && Rule::countAch(winner.cardList) == 4;
    pay(a.DemChi, b.DemChi, chi);
    pay(a.DemChiArr[place], b.DemChiArr[place], chi);
    return chi;
}

// Whoever beat others on all three chi takes these chi once more for each whom he beat like this.
void scoreSapHam(std::span<Seat> seats, const std::array<std::array<int, 4>, 4>& sapHam) {
    for (std::size_t winner = 0; winner < seats.size(); ++winner) {
        // The pairs have already paid these chi once. Winning 3 from each of three opponents adds
        // 3 * 3 for each, so 3 becomes 12, and 36 in all.
        auto beaten =
            static_cast<int>(std::ranges::count_if(sapHam[winner], [](int chi) { return chi > 0; }));
        for (std::size_t loser = 0; loser < seats.size(); ++loser) {
            int chi = sapHam[winner][loser];
            pay(seats[winner].DemChi, seats[loser].DemChi, chi * beaten);
            pay(seats[winner].DemChiSapHam, seats[loser].DemChiSapHam, chi * beaten + chi);
        }
    }
}

// Each ace brings a chi from everybody, but for those of four that have won as such.
void scoreAch(std::span<Seat> seats) {
    // Special and fouled hands take part as well. Between a seat with 2 aces and one with 1, the
    // two payments leave a net gain of 1.
    for (auto& seat : seats) {
        int aces = 0;
        for (auto& chi : seat.chi) aces += chi.daTinhACH ? 0 : Rule::countAch(chi.cardList);
        for (auto& other : seats) {
            pay(seat.DemChi, other.DemChi, aces);
            pay(seat.DemChiAch, other.DemChiAch, aces);
        }
    }
}

} // namespace

void arrange(Seat& seat, const Cards& arrangement) {
    seat.chi = Rule::splitChi(arrangement);
    bool isFouled = Rule::CheckCHI(seat.chi) != 0;
    for (auto& chi : seat.chi) chi.typeChi = isFouled ? Rule::_CHUA_BINH : chi.Type();
}

void score(std::span<Seat> seats) {
    std::array<std::array<int, 4>, 4> sapHam{}; // what the first won from the second on all three chi
    for (std::size_t i = 0; i < seats.size(); ++i) {
        for (std::size_t j = i + 1; j < seats.size(); ++j) {
            Seat &a = seats[i], &b = seats[j];
            // One special hand is enough to skip the chi, so such a pair can't count in sapHam
            // either.
            if (a.isMauBinh > 0 || b.isMauBinh > 0) {
                scoreMauBinh(a, b);
                continue;
            }
            int first = scoreChi(a, b, 0), middle = scoreChi(a, b, 1), last = scoreChi(a, b, 2);
            int sum = first + middle + last;
            if (first > 0 && middle > 0 && last > 0) sapHam[i][j] = sum;
            if (first < 0 && middle < 0 && last < 0) sapHam[j][i] = -sum;
        }
    }
    // Only after the last pair is it known how many each seat has beaten, and which aces were paid
    // as four of a kind.
    scoreSapHam(seats, sapHam);
    scoreAch(seats);
}

base::Json resultOf(const Seat& seat, const std::string& name) {
    constexpr int exitChi = 0;
    return {seat.isMauBinh,    seat.DemChi,       exitChi,           seat.DemChiAW,     seat.DemChiAch,
            seat.DemChiSapHam, seat.DemChiArr[0], seat.DemChiArr[1], seat.DemChiArr[2], name};
}

std::string recordOf(const Seat& seat, base::Id user, const Cards& cards, const std::string& name,
                     bool isReady) {
    // The text is "@id_cards_counts_B_name_cards_C": "_" parts the fields, "," the cards, and the
    // leading "@" lets records be strung together.
    std::vector<std::string> ids;
    for (int card : cards) ids.push_back(std::to_string(card));
    std::vector<std::string> record = {std::to_string(user), base::join(ids, ",")};
    for (int count : {seat.DemChi, seat.DemChiArr[0], seat.DemChiArr[1], seat.DemChiArr[2], seat.DemChiAch, 0,
                      seat.isMauBinh, seat.DemChiAW})
        record.push_back(std::to_string(count));
    record.insert(record.end(), {isReady ? "B" : "", name, base::join(ids, ","), "C"});
    return "@" + base::join(record, "_");
}

} // namespace maubinh::offline
