#include "menu/rewards/CompoVipInfo.h"
#include "base/Text.h"
#include "menu/rewards/LevelRatio.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

using stage::Align;
using ui::StringUtils;

namespace {
constexpr int top = 5;                                                    // the highest level
constexpr float begin = 248, wide = 904, firstColumn = 491, column = 118; // middles of the columns
constexpr float rowHigh = 45, rowsY = 400, windowHigh = 225, slack = 5, barWide = 170;
constexpr stage::Color gold{0xEFC36A}, pearl{0xFBF7EE}, quiet{0xC4D0DC};

Ref<stage::Text> write(stage::Sprite* to, const std::string& name, const std::string& text, float x,
                       float baseline, float width, stage::TextStyle style) {
    auto field = to->addNew<stage::Text>(name, text, style);
    field->setField(width, stage::Overflow::shrink);
    field->place(x - (style.align == Align::center ? width / 2 : 0), baseline - field->baseline());
    return field;
}

} // namespace

CompoVipInfo::CompoVipInfo(MenuHost& host) : host(host) {
    addCloseButton();
    content->addNew<stage::Clip>("clouds", "PageClouds")->place(119, 628);
    title = write(header, "title", "", 156, 66, 700, {.size = 34, .weight = 800});
    ground = content->addNew<stage::Sprite>("ground");
    auto panel = ground->addNew<stage::Clip>("panel", "Panel");
    panel->fit(wide, 136);
    panel->place(begin, 104);
    auto well = ground->addNew<stage::Clip>("well", "Well");
    well->fit(wide, 366);
    well->place(begin, 272);
    ground->addNew<stage::Clip>("lotus", "VipLotus")->place(265, 304);
    own = content->addNew<stage::Sprite>("own");
    btnBuyNow = ground->addNew<ui::TextureButton>("btnBuyNow", "BtnBuyNow");
    btnBuyNow->place(904, 156);
    btnBuyNow->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        onBuy();
    });
    grid = content->addNew<stage::Sprite>("grid");
    table = content->addNew<stage::Sprite>("table");
    table->place(begin + 11, rowsY);
    scroll = content->addNew<ui::IOSScrollArea>("scroll", wide - 22, windowHigh, false);
    scroll->place(begin + 11, rowsY);
    scroll->Initialize(ui::IOSScrollArea::VERTICAL, table);
    title->setText(stage::Clip::caption("vip-levels"));
    note = content->addNew<ui::EmptyNote>("note", stage::Rect{begin, 104, wide, 534});
}

void CompoVipInfo::show(bool hasShop) {
    btnBuyNow->visible = hasShop;
    fill();
    if (!ground->visible)
        host.load(*this, "GET_VIP_USER_INFO", {},
                  {this,
                   [this](const Json& answer) {
                       onLevels(answer);
                       if (!ground->visible) host.refuse(*note, base::text(answer, "Message"));
                   }},
                  {.note = note});
    slideIn();
}

void CompoVipInfo::putAway() {
    for (auto& part : {own, grid, table}) part->removeAll();
    Popup::putAway();
}

void CompoVipInfo::fill() {
    for (auto& part : {own, grid, table}) part->removeAll();
    own->drawing().clear();
    const auto& levels = host.account().listVipInfo;
    ground->visible = host.account().loginInfo && !levels.empty();
    if (!ground->visible) return;
    note->clear();
    if (isLoading) endLoad();
    int level = std::clamp(host.account().loginInfo->vipLevel, 0, static_cast<int>(levels.size()) - 1);
    showOwnLevel(levels, level);
    showLevels(levels, level);
}

void CompoVipInfo::addBadge(stage::Sprite* to, int level, float middle, float centre, float scale) {
    auto badge = to->addNew<ui::VipIcon>("badge_" + std::to_string(level), level + 1);
    badge->scaleX = badge->scaleY = scale;
    badge->place(middle - badge->width() / 2, centre - badge->height() / 2);
}

void CompoVipInfo::showOwnLevel(const Json& levels, int level) {
    bool isTop = level == static_cast<int>(levels.size()) - 1;
    const Json &now = levels[level], &next = isTop ? now : levels[level + 1];
    int points = host.account().loginInfo->vipPoint;
    double from = base::number(now, "VipPoint"), to = base::number(next, "VipPoint");
    addBadge(own, level, 396, 158, 0.86f);
    addBadge(own, isTop ? level : level + 1, 750, 158, 0.86f);
    stage::TextStyle name{.size = 17, .color = gold, .weight = 800, .align = Align::center};
    write(own, "lbCurrentLevel", base::capitals(base::name(now, "VipName")), 396, 228, 200, name);
    name.color = pearl;
    write(own, "lbNextLevel", base::capitals(base::name(next, "VipName")), 750, 228, 200, name);
    write(own, "lbUserVipPoint", std::to_string(points) + "/" + base::text(next, "VipPoint"), 573, 160, 250,
          {.weight = 800, .align = Align::center});
    own->drawing().round({488, 174, barWide, 16}, 8, {0x06101D});
    auto ratio = own->addNew<stage::Sprite>("ratio");
    ratio->drawing().round({488, 174, barWide, 16}, 8, stage::Fill::down({0xF8DC9A}, {0xD9A040}));
    ratio->setClip(stage::Rect{488, 174, isTop ? barWide : levelRatio(points, from, to, barWide), 16});
    if (isTop) return;
    std::string missing = ui::Format::MobileCoinFormat(to - points);
    write(own, "lbNeedMore", StringUtils::formatString(host.text("lbMoreVipPoint"), {missing}), 1018,
          btnBuyNow->visible ? 141 : 180, 240, {.align = Align::center});
}

// The player's own level is a red column from its badge down.
void CompoVipInfo::showLevels(const Json& levels, int level) {
    auto middle = [](int place) { return firstColumn + column * static_cast<float>(place); };
    auto highlight = grid->addNew<stage::Clip>("headerHighlight", "RedTile");
    highlight->fit(column - 4, 392);
    highlight->place(middle(level) - column / 2 + 2, 258);
    highlight->addNew<stage::Sprite>("edge")->drawing().round({5, 5, column - 14, 382}, 17, {0x000000, 0},
                                                              {1.6f, {0xD9A040}});
    const auto& benefits = base::listOf(levels[0], "Bonus");
    for (std::size_t row = 0; row < benefits.size(); ++row) {
        auto line = table->addNew<stage::Sprite>("row_" + std::to_string(row));
        line->y = static_cast<float>(row) * rowHigh;
        line->drawing().round({0, 0, wide - 22, rowHigh}, 10, {0x4A7BAA, row % 2 ? 0 : 0.22f});
    }
    for (std::size_t i = 0; i < std::min<std::size_t>(levels.size(), top + 1); ++i) {
        int place = static_cast<int>(i);
        bool isMine = place == level;
        addBadge(grid, place, middle(place), 320, 0.75f);
        write(grid, "lbCol_" + std::to_string(place), base::capitals(base::name(levels[i], "VipName")),
              middle(place), 386, column - 14,
              {.size = 17, .color = isMine ? gold : pearl, .weight = 800, .align = Align::center});
        const auto& all = base::listOf(levels[i], "Bonus");
        for (std::size_t row = 0; row < std::min(all.size(), benefits.size()); ++row) {
            auto line = static_cast<stage::Sprite*>(table->children()[row].get());
            if (i == 0)
                write(line, "lbColVip", base::name(all[row], "Name"), 16, 29, 160,
                      {.size = 17, .color = quiet});
            write(line, "lbCol_" + std::to_string(place), base::text(all[row], "Value"),
                  middle(place) - table->x, 30, column - 14,
                  {.weight = isMine ? 800 : 600, .align = Align::center});
        }
    }
    scroll->reset();
    scroll->isActive = table->height() > windowHigh + slack;
}

} // namespace menu
