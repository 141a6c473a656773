#include "games/taixiu/rules/TaiXiuRules.h"

namespace taixiu {

namespace {

// The doors in their order, each kind by its first.
constexpr int firstPair = 7, firstTotal = 22, firstDouble = 36, firstTriple = 42;
constexpr int small = 48, big = 49, anyTriple = 50, odd = 51, even = 52;

std::map<int, int> rates() {
    std::map<int, int> rates{{small, 1}, {big, 1},  {anyTriple, 24}, {odd, 1}, {even, 1},
                             {1234, 7},  {2345, 7}, {2356, 7},       {3456, 7}};
    for (int door = 1; door < firstPair; ++door) rates[door] = 1;
    for (int door = firstPair; door < firstTotal; ++door) rates[door] = 5;
    int total = firstTotal;
    for (int rate : {50, 18, 14, 12, 8, 6, 6, 6, 6, 8, 12, 14, 18, 50}) rates[total++] = rate;
    for (int door = firstDouble; door < firstTriple; ++door) rates[door] = 8;
    for (int door = firstTriple; door < small; ++door) rates[door] = 150;
    // Three given faces, by their digits: two alike and another, or all different.
    for (int a = 1; a <= 6; ++a) {
        for (int b = 1; b <= 6; ++b) {
            if (b != a) rates[110 * a + b] = 30;
            for (int c = b + 1; b > a && c <= 6; ++c) rates[100 * a + 10 * b + c] = 30;
        }
    }
    return rates;
}

// "1-2", "1-3" … "5-6".
std::string pairOfFaces(int place) {
    int low = 1;
    for (; place >= 6 - low; ++low) place -= 6 - low;
    return std::to_string(low) + "-" + std::to_string(low + 1 + place);
}

} // namespace

const std::map<int, int> TaiXiuRules::CuocRateList = rates();

std::string TaiXiuRules::getTenCuocById(int door, const base::Json& gameConfig) {
    auto text = [&](const char* key) { return base::text(gameConfig, key); };
    switch (door) {
    case small: return text("xiu");
    case big: return text("tai");
    case anyTriple: return text("lbAnyPoint");
    case odd: return text("le");
    case even: return text("chan");
    }
    if (door < firstPair || door > even) return std::to_string(door);
    if (door < firstTotal) return text("lbCouple") + " " + pairOfFaces(door - firstPair);
    if (door < firstDouble) return std::to_string(door - firstTotal + 4) + " " + text("lbPoint");
    if (door >= firstTriple) return text("lbTriple") + " " + std::to_string(door - firstTriple + 1);
    std::string face = std::to_string(door - firstDouble + 1);
    return text("lbCouple") + " " + face + "-" + face;
}

} // namespace taixiu
