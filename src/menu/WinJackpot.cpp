#include "menu/WinJackpot.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Portrait.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

WinJackpot::WinJackpot(MenuHost& host) : DroppingRows(220, 50), host(host) {}

void WinJackpot::reLoadTopUserWinJackpot() {
    host.askUntilAnswered("GET_TOP_USER_WIN_JACKPOT", {}, {this, &WinJackpot::show});
}

void WinJackpot::show(const base::Json& answer) {
    if (base::integer(answer, "Result") != 1) return;
    std::vector<Ref<stage::Sprite>> rows;
    for (auto& winner : base::listOf(base::member(answer, "Data"), "ArrListTop"))
        rows.push_back(makeRow(winner));
    setRows(std::move(rows));
}

Ref<stage::Sprite> WinJackpot::makeRow(const base::Json& winner) {
    int userID = base::integer(winner, "UserID");
    auto row = stage::make<stage::Sprite>();
    row->name = "WinJackpotItem";
    row->childrenTouchable = false;
    row->drawing().rect({0, 0, 220, 50}, {0, 0.0f});
    row->addNew<ui::Portrait>("avatar", 48.0f)
        ->show(userID, ui::avatarAddress(host.urlGamePath().imagePath, base::text(winner, "Image")));
    auto name =
        row->addNew<stage::Text>("txtName", ui::StringUtils::trimName(base::name(winner, "NickName"), 10),
                                 stage::TextStyle{.size = 16, .weight = 800});
    name->place(60, 20 - name->baseline());
    ui::AssetsLoader::drawTextureOfAtlas("IconJackpot", *row->addNew<stage::Sprite>("icon"), "0",
                                         "atlasGeneral", 58, 22);
    auto coin = row->addNew<stage::Text>(
        "txtWinCoin", ui::Format::MobileCoinFormat(std::trunc(base::number(winner, "WinCoin"))),
        stage::TextStyle{.size = 18, .color = {0xEFC36A}, .weight = 800});
    coin->place(86, 41.5f - coin->baseline());
    if (userID > 0) {
        row->hand = true;
        row->on(stage::Pointer::click, this, [this, userID] {
            ui::Root::current().playSoundClick();
            onTap(userID);
        });
    }
    return row;
}

} // namespace menu
