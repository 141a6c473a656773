#pragma once
#include "games/maubinh/rules/BXXProtocol.h"
#include "stage/Button.h"
#include "ui/ZVSprite.h"

namespace maubinh {

using stage::Ref;

// Arrangements that the server suggests, beside the hand: each names its three chi, and a tap takes it over.
class AutoChoiceList : public ui::ZVSprite {
public:
    AutoChoiceList();
    // `names` of the kinds of chi, by their numbers.
    void parseData(const Json& suggestions, const std::vector<std::string>& names);
    struct Item {
        Cards cards;
        std::string label;
    };
    const std::vector<Item>& items() const { return listAutoChoiceCard; }
    void show(std::vector<Item> items);
    bool isEmpty() const { return listAutoChoiceCard.empty(); }

    base::Call<const Cards&> callBackOrderListCard;

private:
    void lay();
    void scroll(int step);

    std::vector<Item> listAutoChoiceCard;
    int currentIndex = 0, selected = -1;
};

} // namespace maubinh
