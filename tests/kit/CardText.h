#pragma once
#include <algorithm>
#include <sstream>
#include <string>
#include <vector>

// "Ks 10h 2c" in card ids, in a deck that begins with the rank `lowest`. Where a suit is missing, the suits
// take turns, so that no five cards share one.
inline std::vector<int> cardsFromText(const std::string& text, const std::string& lowest) {
    std::vector<std::string> ranks{"A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
    std::ranges::rotate(ranks, std::ranges::find(ranks, lowest));
    std::vector<int> cards;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        std::size_t suit = std::string("scdh").find(word.back());
        bool isFree = suit == std::string::npos;
        if (!isFree) word.pop_back();
        auto rank = static_cast<int>(std::ranges::find(ranks, word) - ranks.begin());
        int card = rank * 4 + static_cast<int>(isFree ? cards.size() % 4 : suit);
        while (isFree && std::ranges::count(cards, card) > 0) card = rank * 4 + (card + 1) % 4;
        cards.push_back(card);
    }
    return cards;
}
