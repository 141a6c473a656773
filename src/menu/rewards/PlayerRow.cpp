#include "menu/rewards/PlayerRow.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include <cmath>

namespace menu {

namespace {
constexpr float plateHigh = 60, middle = 46; // of the medals
constexpr stage::Color medals[] = {{0xD9A040}, {0xBDC9D0}, {0xD08A58}};
} // namespace

PlayerRow::PlayerRow(float width, int rank, const std::string& nickname, double gold) {
    childrenTouchable = false;
    drawing().rect({0, 0, width, HIGH}, {0x000000, 0});
    bool isTop = rank <= 3;
    if (isTop || rank % 2) {
        auto plate = addNew<stage::Clip>("bgActive", "Row");
        plate->fit(width, plateHigh);
    }
    if (isTop) {
        auto edge = medals[rank - 1];
        addNew<stage::Sprite>("edge")->drawing().round({1, 1, width - 2, plateHigh - 2}, 13, {0x000000, 0},
                                                       {2, {edge.rgb, 0.8f}});
        auto medal = addNew<stage::Clip>("rankMC", "TopRankingMC");
        medal->gotoAndStop(rank);
        medal->scaleX = medal->scaleY = 1.4f;
        medal->place(middle - 25.2f, plateHigh / 2 - 25.2f);
    } else {
        addNew<stage::Sprite>("rankMC")->drawing().circle({middle, plateHigh / 2}, 19, {0x214364});
        auto number = addNew<stage::Text>("lbNo", std::to_string(rank),
                                          stage::TextStyle{.weight = 800, .align = stage::Align::center});
        number->setField(34, stage::Overflow::shrink);
        number->place(middle - 17, 37 - number->baseline());
    }
    auto name =
        addNew<stage::Text>("lbUser", nickname, stage::TextStyle{.size = 21, .weight = isTop ? 800 : 600});
    name->setField(width - 92 - 260, stage::Overflow::dots);
    name->place(92, 38 - name->baseline());
    auto coins = addNew<stage::Text>(
        "lbCoin", ui::Format::MobileCoinFormat(std::floor(gold + 0.5)),
        stage::TextStyle{.size = 23, .color = {0xEFC36A}, .weight = 800, .align = stage::Align::right});
    coins->setField(210, stage::Overflow::shrink);
    coins->place(width - 28 - 210, 39 - coins->baseline());
    float begin = width - 28 - std::min(210.0f, coins->textWidth());
    addNew<stage::Sprite>("coin")->drawing().image(stage::Clip::picture("Icons", "coin"),
                                                   {begin - 38, plateHigh / 2 - 13, 26, 26});
}

} // namespace menu
