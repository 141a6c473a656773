#include "menu/ListGameCategory.h"

namespace menu {

ListGameCategory::ListGameCategory(base::Call<> onChange) : Choices(46, 18) {
    onChoose = {this, [this, onChange](int category) {
                    choose(currentCategoryID = category);
                    onChange();
                }};
}

void ListGameCategory::refeshButtonVisibility(const std::function<bool(int)>& isOpen) {
    struct Tab {
        int category;
        const char *name, *caption;
    };
    constexpr Tab tabs[]{
        {GAME_THUONG_ALL, "BtnTatCaGame", "all"},       {GAME_BAI, "BtnGameBai", "card-games"},
        {GAME_CUOC, "BtnGameCuoc", "betting-games"},    {GAME_KY_NANG, "BtnGameKyNang", "skill-games"},
        {GAME_THUONG, "BtnGameThuong", "casual-games"}, {GAME_SLOT, "BtnGameSlot", "slots"},
        {GAME_MINI, "BtnGameMini", "other-games"},      {GAME_OFFLINE, "BtnGameOffline", "offline"}};
    constexpr float widest = 742; // beside what the club tells
    std::vector<Choice> open;
    std::vector<int> categories;
    for (auto& tab : tabs) {
        if (!isOpen(tab.category)) continue;
        open.push_back({tab.category, tab.name, stage::Clip::caption(tab.caption)});
        categories.push_back(tab.category);
    }
    if (std::exchange(shown, categories) != categories) show(open, widest);
    choose(currentCategoryID);
}

} // namespace menu
