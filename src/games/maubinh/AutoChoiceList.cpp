#include "games/maubinh/AutoChoiceList.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include <nlohmann/json.hpp>

namespace maubinh {

namespace {

constexpr int numShow = 5;
constexpr float wide = 174, high = 83, step = 87;

} // namespace

AutoChoiceList::AutoChoiceList() {
    place(849, 173);
    visible = false;
}

void AutoChoiceList::parseData(const Json& suggestions, const std::vector<std::string>& names) {
    std::vector<Item> items;
    if (suggestions.is_array()) {
        for (auto& each : suggestions) {
            Item item{.cards = readCards(base::member(each, BXXJSONKeys::LIST_CARD))};
            auto& types = base::listOf(each, BXXJSONKeys::TYPE_BINHSAN);
            for (std::size_t i = 0; types.size() == 3 && i < 3; ++i) {
                auto type = static_cast<std::size_t>(std::max(0, base::integer(types[i])));
                item.label += (i > 0 ? "\n" : "") + (type < names.size() ? names[type] : "");
            }
            items.push_back(std::move(item));
        }
    }
    show(std::move(items));
}

void AutoChoiceList::show(std::vector<Item> items) {
    listAutoChoiceCard = std::move(items);
    currentIndex = 0;
    selected = -1;
    lay();
}

void AutoChoiceList::scroll(int way) {
    currentIndex += way;
    lay();
}

void AutoChoiceList::lay() {
    removeAllChild();
    int count = static_cast<int>(listAutoChoiceCard.size());
    for (int i = currentIndex; i < std::min(count, currentIndex + numShow); ++i) {
        auto item = addNew<ui::ZVSprite>("item");
        bool isSelected = i == selected;
        item->childrenTouchable = false;
        item->y = static_cast<float>(i - currentIndex) * step;
        item->drawing().round({0, 0, wide, high}, 12,
                              isSelected ? stage::Fill::down({0xFFFDF8}, {0xE9E2D3})
                                         : stage::Fill::down({0x2C557C}, {0x1F4265}));
        auto txt = item->addNew<stage::Text>("txt", listAutoChoiceCard[static_cast<std::size_t>(i)].label,
                                             stage::TextStyle{.size = 16,
                                                              .color = {isSelected ? 0x10233Au : 0xFBF7EEu},
                                                              .weight = isSelected ? 800 : 600,
                                                              .align = stage::Align::center});
        txt->setField(wide);
        txt->y = (high - txt->textHeight()) / 2;
        item->on(stage::Pointer::click, this, [this, i] {
            selected = i;
            Cards chosen = listAutoChoiceCard[static_cast<std::size_t>(i)].cards;
            lay();
            callBackOrderListCard(chosen);
        });
    }
    for (auto [name, way, isShown] :
         {std::tuple{"len", -1, currentIndex > 0}, {"xuong", 1, currentIndex + numShow < count}}) {
        if (!isShown) continue;
        auto arrow = addNew<ui::ZVSprite>(name);
        float foot = way > 0 ? numShow * step + 8 : -12;
        arrow->drawing().rect({wide / 2 - 40, foot - 26, 80, 44}, stage::Fill(0x000000, 0.01f));
        arrow->drawing().polygon({{wide / 2 - 14, foot - static_cast<float>(way) * 6},
                                  {wide / 2 + 14, foot - static_cast<float>(way) * 6},
                                  {wide / 2, foot + static_cast<float>(way) * 8}},
                                 0xF8DC9A);
        arrow->on(stage::Pointer::click, this, [this, way = way] { scroll(way); });
    }
}

} // namespace maubinh
