#include "games/taixiu/rules/TaiXiuRules.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using taixiu::TaiXiuRules;

namespace {

TEST(TaiXiuRulesTest, NamesTheDoors) {
    base::Json english{
        {"lbCouple", "Couple"}, {"lbPoint", "Point"}, {"lbTriple", "Triple"}, {"lbAnyPoint", "Any point"},
        {"xiu", "Small"},       {"tai", "Big"},       {"le", "Odd"},          {"chan", "Even"}};
    for (auto& [door, name] : std::map<int, std::string>{
             {0, "0"},           {1, "1"},           {6, "6"},           {7, "Couple 1-2"},
             {11, "Couple 1-6"}, {12, "Couple 2-3"}, {18, "Couple 3-6"}, {21, "Couple 5-6"},
             {22, "4 Point"},    {35, "17 Point"},   {36, "Couple 1-1"}, {41, "Couple 6-6"},
             {42, "Triple 1"},   {47, "Triple 6"},   {48, "Small"},      {49, "Big"},
             {50, "Any point"},  {51, "Odd"},        {52, "Even"},       {53, "53"},
             {1234, "1234"},     {-3, "-3"}}) {
        EXPECT_EQ(TaiXiuRules::getTenCuocById(door, english), name);
    }
}

TEST(TaiXiuRulesTest, KnowsWhatTheDoorsPay) {
    auto& rates = TaiXiuRules::CuocRateList;
    EXPECT_EQ(rates.size(), 52 + 54);
    for (auto& [door, rate] : std::map<int, int>{
             {1, 1},   {7, 5},  {21, 5},   {22, 50},  {23, 18},  {24, 14},  {25, 12},  {26, 8},   {27, 6},
             {30, 6},  {31, 8}, {34, 18},  {35, 50},  {36, 8},   {41, 8},   {42, 150}, {47, 150}, {48, 1},
             {50, 24}, {52, 1}, {112, 30}, {665, 30}, {123, 30}, {456, 30}, {2356, 7}}) {
        EXPECT_EQ(rates.at(door), rate) << door;
    }
    EXPECT_FALSE(rates.contains(111));
    EXPECT_FALSE(rates.contains(132));
}

} // namespace
