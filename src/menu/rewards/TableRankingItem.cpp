#include "menu/rewards/TableRankingItem.h"
#include "account/Profiles.h"
#include "stage/Clip.h"
#include "ui/AtlasPicture.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Portrait.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

using stage::Align;
using ui::Format;

namespace {
constexpr float wide = 1084, medalWide = 350, medalHigh = 152, medalStep = 367;
constexpr float headingsY = 189, rowsY = 203, rowHigh = 48, windowHigh = 240, ownY = 458, ownHigh = 60;
constexpr int medals = 3, longest = 10; // letters of a name
constexpr stage::Color gold{0xEFC36A}, quiet{0xA9B5C0};
// Where the columns stand: the middle of the first two, the left of the names, the right of the amounts.
constexpr float rankX = 46, vipX = 128, avatarX = 186, nameX = 234, pointX = 700, coinX = 1056;

void write(stage::Sprite* to, const char* name, const std::string& text, float x, float baseline, float width,
           stage::TextStyle style) {
    auto field = to->addNew<stage::Text>(name, text, style);
    field->setField(width, stage::Overflow::shrink);
    float before = style.align == Align::left ? 0 : style.align == Align::center ? width / 2 : width;
    field->place(x - before, baseline - field->baseline());
}

void addBadge(stage::Sprite* to, const Json& player, float x, float y, float scale) {
    auto badge = to->addNew<ui::VipIcon>("vip", base::integer(player, "Level") + 1);
    badge->scaleX = badge->scaleY = scale;
    badge->place(x - badge->width() / 2, y - badge->height() / 2);
}

std::string amount(const Json& player, const char* key) {
    return Format::MobileCoinFormat(base::number(player, key));
}

} // namespace

TableRankingItem::TableRankingItem(MenuHost& host, const Json& players) : host(host) {
    addHeadings();
    container->y = rowsY;
    const auto& info = host.account().loginInfo;
    int place = 0;
    bool hasOwn = false;
    for (auto& player : players) {
        bool isMine = info && base::readId(base::member(player, "UserId")) == info->userId;
        if (++place <= medals) addMedal(player, place);
        if (isMine && !std::exchange(hasOwn, true)) addRow(this, player, place, true)->y = ownY;
        if (place <= medals || isMine) continue;
        int row = container->count();
        addRow(container, player, place, false)->y = static_cast<float>(row) * rowHigh;
    }
    scroll = addNew<ui::IOSScrollArea>("scroll", wide, windowHigh, false);
    scroll->y = rowsY;
    scroll->Initialize(ui::IOSScrollArea::VERTICAL, container);
    scroll->isActive = container->height() > windowHigh + 5;
}

void TableRankingItem::enable() {
    visible = true;
    scroll->reset();
}

void TableRankingItem::addHeadings() {
    auto heading = [this](const char* name, const std::string& text, float x, Align align) {
        write(this, name, text, x, headingsY, 190, {.size = 17, .color = quiet, .align = align});
    };
    heading("lbstt", host.text("lbEventColRank"), rankX, Align::center);
    heading("lbVip", "VIP", vipX, Align::center);
    heading("lbNickname", host.text("lbEventColUser"), avatarX, Align::left);
    heading("lbPoint", host.text("lbEventColPoint"), pointX, Align::right);
    heading("lbCoin", host.text("lbEventColCoin"), coinX, Align::right);
}

std::string TableRankingItem::addressOf(const Json& player) const {
    return ui::avatarAddress(host.urlGamePath().imagePath, base::text(player, "EmotionPath"));
}

void TableRankingItem::opens(stage::Sprite* node, const Json& player) {
    auto id = base::readId(base::member(player, "UserId"));
    if (!id) return;
    node->hand = true;
    node->on(stage::Pointer::click, this, [this, id] {
        ui::Root::current().playSoundClick();
        host.profiles().showPopupUserInfo(*id);
    });
}

void TableRankingItem::addMedal(const Json& player, int place) {
    auto card = addNew<ui::ZVSprite>("TopRankingMC_" + std::to_string(place));
    card->childrenTouchable = false;
    card->x = static_cast<float>(place - 1) * medalStep;
    auto panel = card->addNew<stage::Clip>("bgMC", "Panel");
    panel->fit(medalWide, medalHigh);
    card->addNew<stage::Clip>("petals", "MedalPetals")->gotoAndStop(place);
    constexpr stage::Color rims[] = {{0xEFC36A}, {0xD5DDE2}, {0xD09666}};
    card->addNew<stage::Sprite>("rim")->drawing().round({31, 23, 106, 106}, 13, {rims[place - 1]});
    auto avatar = card->addNew<ui::Portrait>("avatarMC", 98.0f);
    avatar->place(35, 27);
    avatar->show(base::readId(base::member(player, "UserId")).value_or(0), addressOf(player));
    auto medal = card->addNew<stage::Clip>("medal", "TopRankingMC");
    medal->gotoAndStop(place);
    medal->scaleX = medal->scaleY = 1.35f;
    medal->place(40 - 24.3f, 34 - 24.3f);
    addBadge(card, player, 130, 120, 0.46f);
    write(card, "lbUser", ui::StringUtils::trimName(base::name(player, "DisplayName"), longest), 166, 50, 172,
          {.weight = 800});
    auto line = [&](const char* name, const char* icon, const char* key, float y, stage::Color color) {
        card->addNew<stage::Sprite>(icon)->drawing().image(stage::Clip::picture("Icons", icon),
                                                           {166, y - 17, 20, 20});
        write(card, name, amount(player, key), 196, y, 142, {.color = color, .weight = 800});
    };
    line("lbPoint", "star", "TotalXu", 86, {0xFBF7EE});
    line("lbCoin", "coin", "Coin", 121, gold);
    opens(card, player);
}

Ref<ui::ZVSprite> TableRankingItem::addRow(stage::Sprite* to, const Json& player, int place, bool isMine) {
    float high = isMine ? ownHigh : rowHigh, middle = high / 2, baseline = middle + 7;
    bool isShaded = isMine || to->count() % 2;
    auto row = to->addNew<ui::ZVSprite>(isMine ? "myInfoMC" : "RankingItemMC_" + std::to_string(place));
    row->childrenTouchable = false;
    row->drawing().rect({0, 0, wide, high}, {0x000000, 0});
    if (isShaded) {
        auto plate = row->addNew<stage::Clip>("bgActive", "Row");
        plate->gotoAndStop(isMine ? 2 : 1);
        plate->fit(wide, isMine ? high : high - 2);
    }
    write(row, "lbRank", std::to_string(place), rankX, baseline, 80, {.weight = 800, .align = Align::center});
    addBadge(row, player, vipX, middle, 0.34f);
    auto avatar = row->addNew<ui::Portrait>("avatarMC", 34.0f, 6.0f);
    avatar->place(avatarX, middle - 17);
    avatar->show(base::readId(base::member(player, "UserId")).value_or(0), addressOf(player));
    std::string name = base::name(player, "DisplayName");
    write(row, "lbNickname", isMine ? name : ui::StringUtils::trimName(name, longest), nameX, baseline, 270,
          {});
    write(row, "lbPoint", amount(player, "TotalXu"), pointX, baseline, 190,
          {.weight = 800, .align = Align::right});
    write(row, "lbCoin", amount(player, "Coin"), coinX, baseline, 240,
          {.color = gold, .weight = 800, .align = Align::right});
    if (!isMine) opens(row, player);
    return row;
}

} // namespace menu
