#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"
#include <sstream>
#include <string>

namespace tienlen {

// "3s 10h 2d": spades, clubs, diamonds, hearts.
inline Cards cards(const std::string& text) {
    Cards result;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        std::string rank = word.substr(0, word.size() - 1);
        const std::vector<std::string> ranks{"3",  "4", "5", "6", "7", "8", "9",
                                             "10", "J", "Q", "K", "A", "2"};
        auto place = std::find(ranks.begin(), ranks.end(), rank) - ranks.begin();
        result.push_back(static_cast<int>(place) * 4 +
                         static_cast<int>(std::string("scdh").find(word.back())));
    }
    return result;
}

} // namespace tienlen
