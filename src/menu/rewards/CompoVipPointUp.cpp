#include "menu/rewards/CompoVipPointUp.h"
#include "base/Text.h"
#include "menu/rewards/DailySpinSound.h"
#include "menu/rewards/LevelRatio.h"
#include "stage/Text.h"
#include "ui/AssetsLoader.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

using namespace std::chrono_literals;
using stage::Align;
using stage::Ease;

namespace {
constexpr float wide = 760, lowFrame = 250, highFrame = 486; // the high one has room for awards
constexpr float panelWide = 660, panelHigh = 156, panelX = (wide - panelWide) / 2;
constexpr float lowY = 208, giftY = 52, giftHigh = 140;
constexpr float barX = (panelWide - 315) / 2, barY = 72, barWide = 315, barHigh = 18;
constexpr stage::Color gold{0xEFC36A}, pearl{0xFBF7EE};

int levelOf(const Json& record) { return base::integer(record, "Vip"); }
} // namespace

CompoVipPointUp::CompoVipPointUp(MenuHost& host) : host(host) {
    visible = false;
    auto effect = [this](const char* key) {
        auto made = ui::DynamicAnimationManager::getAnimation(key);
        add(made);
        made->touchable = false;
        made->place(stage::screenWidth / 2, stage::screenHeight / 2);
        return made;
    };
    congratulation = effect("animation.vip.congratulation");
    light = effect("animation.vip.light");
    frame = addNew<stage::Sprite>("frame");
    background = frame->addNew<stage::Clip>("background", "PopupFrame");
    auto plaque = frame->addNew<stage::Clip>("plaque", "Plaque");
    plaque->fit(440, 68);
    plaque->place((wide - 440) / 2, -32);
    title = frame->addNew<stage::Sprite>("title");
    btnClose = frame->addNew<ui::ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
    btnClose->place(wide - 46, -18);
    btnClose->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        hide();
    });
    addPanels();
    btnReceive = frame->addNew<ui::TextureButton>("btnReceive", "BtnReceiveVipLevelUp");
    btnReceive->place((wide - 220) / 2 - 4, 382);
    btnReceive->on(stage::Pointer::click, this, &CompoVipPointUp::receive);
    ui::AssetsLoader::drawTextureOfAtlas("TitleCongratulation", *title, "0", ui::AssetsLoader::general);
    title->place((wide - title->width()) / 2, 2 - title->height() / 2);
}

void CompoVipPointUp::addPanels() {
    panelGift = frame->addNew<stage::Sprite>("panelGift");
    panelVipPointUp = frame->addNew<stage::Sprite>("panelVipPointUp");
    auto well = panelVipPointUp->addNew<stage::Clip>("well", "Well");
    well->fit(panelWide, panelHigh);
    auto write = [this](const char* name, float x, float baseline, float width, stage::TextStyle style) {
        style.align = Align::center;
        auto field = panelVipPointUp->addNew<stage::Text>(name, "", style);
        field->setField(width, stage::Overflow::shrink);
        field->place(x - width / 2, baseline - field->baseline());
        return field;
    };
    lbVipPoint = write("lbVipPoint", panelWide / 2, 46, 380, {.size = 26, .color = gold, .weight = 800});
    lbNeedMore = write("lbNeedMore", panelWide / 2, 124, 340, {});
    lbCurrentVipLevel = write("lbCurrentVipLevel", 84, 136, 150, {.size = 18, .weight = 800});
    lbNextVipLevel = write("lbNextVipLevel", panelWide - 84, 136, 150, {.size = 18, .weight = 800});
    auto groove = panelVipPointUp->addNew<stage::Sprite>("progress");
    groove->drawing().round({barX, barY, barWide, barHigh}, 9, {0x17334F});
    ratio = panelVipPointUp->addNew<stage::Sprite>("ratio");
    ratio->drawing().round({barX, barY, barWide, barHigh}, 9, stage::Fill::down({0xF8DC9A}, {0xD9A040}));
    current = panelVipPointUp->addNew<VipIconMagic>("current");
    current->place(84 - VipIconMagic::SIDE / 2, 34);
    next = panelVipPointUp->addNew<VipIconMagic>("next");
    next->place(panelWide - 84 - VipIconMagic::SIDE / 2, 34);
}

void CompoVipPointUp::show(const Json& news) {
    rest();
    event = news;
    open = visible = true;
    frame->childrenTouchable = true;
    panelGift->removeAll();
    panelGift->visible = btnReceive->visible = false;
    lbVipPoint->setText(ui::StringUtils::formatString(host.text("lbGetVipPoint"),
                                                      {ui::Format::Coin(base::text(event, "VipPoint"))}));
    bool isLevelUp = base::member(event, "NewLevelVip").is_object();
    btnClose->visible = !isLevelUp;
    resize(lowFrame);
    panelVipPointUp->place(panelX, (lowFrame - panelHigh) / 2 + 4);
    isLevelUp ? showLevelUp() : showPoints();
    raise(OPENED, true);
    congratulation->play(0);
    setMoving(true);
    float inPlace = std::exchange(frame->y, -high - 40);
    frame->alpha = mask->alpha = 0;
    stage::animate(mask, 500ms, {.alpha = 1});
    stage::animate(frame, 500ms, {.y = inPlace, .alpha = 1}, {.ease = Ease::backOut(1.7f)});
    DailySpinSound::playSound(DailySpinSound::ROTATE_END);
}

void CompoVipPointUp::resize(float newHigh) {
    high = newHigh;
    background->fit(wide, high);
    frame->place((stage::screenWidth - wide) / 2, (stage::screenHeight - high) / 2 + 12);
}

// --- Points alone.

void CompoVipPointUp::showPoints() {
    const Json &now = base::member(event, "CurrentVip"), &above = base::member(event, "NextVip");
    current->show(levelOf(now));
    next->show(levelOf(above.is_object() ? above : now));
    showWay(now, above, true);
}

// At the highest level there is nowhere to go.
void CompoVipPointUp::showWay(const Json& from, const Json& to, bool inCapitals) {
    bool isTop = !to.is_object();
    const Json& goal = isTop ? from : to;
    auto named = [inCapitals](const Json& level) {
        std::string name = base::name(level, "VipName");
        return inCapitals ? base::capitals(name) : name;
    };
    lbCurrentVipLevel->setText(named(from));
    lbNextVipLevel->setText(named(goal));
    double points = base::number(event, "CurrentVipPoint"), end = base::number(goal, "VipPoint");
    std::string missing = ui::Format::MobileCoinFormat(end - points);
    lbNeedMore->setText(isTop ? "" : ui::StringUtils::formatString(host.text("lbMoreVipPoint"), {missing}));
    setRatio(isTop ? barWide : levelRatio(points, base::number(from, "VipPoint"), end, barWide));
}

void CompoVipPointUp::setRatio(float width) { ratio->setClip(stage::Rect{barX, barY, width, barHigh}); }

// --- A new level.

void CompoVipPointUp::showLevelUp() {
    const Json &old = base::member(event, "CurrentVip"), &reached = base::member(event, "NewLevelVip");
    current->show(levelOf(old));
    next->show(levelOf(reached));
    lbNeedMore->setText("");
    lbCurrentVipLevel->setText(base::name(old, "VipName"));
    lbNextVipLevel->setText(base::name(reached, "VipName"));
    showAwards();
    setRatio(1);
    // The frame grows when the awards come.
    filling = stage::sequence({stage::tween(1, barWide, 3s, {this, &CompoVipPointUp::setRatio}),
                               stage::step(0ms, {this, &CompoVipPointUp::onFull}),
                               stage::tween(lowFrame, highFrame, 300ms, {this, &CompoVipPointUp::resize})});
    filling->play();
}

void CompoVipPointUp::showAwards() {
    constexpr float tileWide = 190, tileHigh = 110, gap = 16;
    float x = 0;
    for (auto& award : base::listOf(event, "Award")) {
        auto tile = panelGift->addNew<stage::Clip>("GiftBonus", "RedTile");
        tile->fit(tileWide, tileHigh);
        tile->x = x;
        x += tileWide + gap;
        auto write = [&](const char* name, const std::string& text, float baseline, stage::TextStyle style) {
            style.align = Align::center;
            auto field = tile->addNew<stage::Text>(name, text, style);
            field->setField(tileWide - 20, stage::Overflow::shrink);
            field->place(10, baseline - field->baseline());
        };
        write("lbBonus", base::name(award, "Title"), 42, {.size = 18});
        write("lbValue", base::text(award, "Value"), 80, {.size = 28, .color = gold, .weight = 800});
    }
    giftWide = std::max(0.0f, x - gap);
}

void CompoVipPointUp::onFull() {
    light->visible = true;
    light->play(0);
    current->playMagic(levelOf(base::member(event, "NewLevelVip")));
    const Json& above = base::member(event, "NextVip");
    next->playMagic(levelOf(above.is_object() ? above : base::member(event, "NewLevelVip")));
    stage::animate(panelVipPointUp, 1200ms, {.y = lowY}, {.onEnd = {this, &CompoVipPointUp::onArrived}});
    float size = std::min(1.0f, panelWide / std::max(giftWide, 1.0f));
    panelGift->visible = true;
    panelGift->alpha = panelGift->scaleX = panelGift->scaleY = 0;
    panelGift->place(wide / 2, giftY + giftHigh / 2);
    stage::animate(
        panelGift, 1700ms,
        {.x = (wide - giftWide * size) / 2, .y = giftY + 15, .scaleX = size, .scaleY = size, .alpha = 1},
        {.ease = Ease::elasticOut(1, 0.5f)});
}

void CompoVipPointUp::onArrived() {
    btnReceive->visible = true;
    showWay(base::member(event, "NewLevelVip"), base::member(event, "NextVip"), false);
}

void CompoVipPointUp::receive() {
    ui::Root::current().playSoundClick();
    DailySpinSound::playSound(DailySpinSound::COLLECT);
    onReceive(btnReceive->toStage({btnReceive->width() / 2, btnReceive->height() / 2}));
    hide();
}

// --- Leaving.

// While it rises it takes no taps.
void CompoVipPointUp::hide() {
    if (!std::exchange(open, false)) return;
    raise(CLOSING, true);
    rest();
    frame->childrenTouchable = false;
    stage::animate(mask, 1s, {.alpha = 0});
    stage::animate(frame, 1s, {.y = -high - 40, .alpha = 0},
                   {.ease = Ease::backIn(1.7f), .onEnd = {this, &CompoVipPointUp::putAway}});
}

void CompoVipPointUp::putAway() {
    open = false;
    rest();
    event = Json();
    if (std::exchange(visible, false)) raise(CLOSED, true);
}

void CompoVipPointUp::rest() {
    if (filling) filling->stop();
    stage::stopMotions(mask);
    for (auto& part : {frame, panelVipPointUp, panelGift}) stage::stopMotions(part);
    current->stop();
    next->stop();
    light->visible = false;
    setMoving(false);
}

void CompoVipPointUp::setMoving(bool moves) {
    for (auto& effect : {congratulation, light}) effect->setTimeScale(moves ? 1 : 0);
}

} // namespace menu
