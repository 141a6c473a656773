#include "menu/XepHangPanel.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Portrait.h"
#include "ui/RichFontHelper.h"
#include <nlohmann/json.hpp>

namespace menu {

XepHangPanel::XepHangPanel(MenuHost& host) : host(host) {
    childrenTouchable = false;
    rows->place(9, 4);
    idle->setField(246);
    idle->place(5, 35 - idle->baseline());
    ui::AssetsLoader::drawTextureOfAtlas("BgBottomXepHang", *background, "0", "atlasGeneral");
}

void XepHangPanel::reLoadTopUserRanking() {
    host.askUntilAnswered("GET_TOP_USER_RANKING", {}, {this, &XepHangPanel::show});
}

void XepHangPanel::show(const base::Json& answer) {
    if (base::integer(answer, "Result") != 1) return;
    std::vector<Ref<stage::Sprite>> made;
    for (auto& event : base::listOf(answer, "Data")) {
        if (!base::flag(event, "IsActive")) continue; // yesterday's
        int rank = 0;
        for (auto& player : base::listOf(event, "Data")) {
            if (++rank > 3) break;
            made.push_back(makeRow(base::name(event, "Title"), player, rank));
        }
    }
    idle->visible = made.empty();
    rows->setRows(std::move(made));
}

Ref<stage::Sprite> XepHangPanel::makeRow(const std::string& title, const base::Json& player, int rank) {
    auto row = stage::make<stage::Sprite>();
    row->name = "XepHangItem";
    row->addNew<ui::Portrait>("avatar", 40.0f)->place(0, 3);
    row->find<ui::Portrait>("avatar")->show(
        base::readId(base::member(player, "UserId")).value_or(0),
        ui::avatarAddress(host.urlGamePath().imagePath, base::text(player, "EmotionPath")));
    auto line = [&](const char* name, const std::string& text, int longest, float baseline, float size,
                    int weight, stage::Color color) {
        auto made =
            row->addNew<stage::Text>(name, ui::StringUtils::trimName(text, longest),
                                     stage::TextStyle{.size = size, .color = color, .weight = weight});
        made->setField(156, stage::Overflow::shrink);
        made->place(51, baseline - made->baseline());
    };
    line("txtTitle", title, 23, 19, 16, 600, {0xC4D0DC});
    line("txtName", base::name(player, "DisplayName"), 10, 40, 16, 800, {0xFBF7EE});
    auto medal = row->addNew<stage::Clip>("medal", "TopRankingMC");
    medal->gotoAndStop(rank);
    medal->place(207, 5);
    return row;
}

} // namespace menu
