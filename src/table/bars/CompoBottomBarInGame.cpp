#include "table/bars/CompoBottomBarInGame.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "stage/Window.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace table {

using Bar = CompoBottomBarInGame;
using session::Global;

namespace {
constexpr float openMenu = 77.05f, closedMenu = -300;
constexpr float handTop = 456; // of its picked cards
} // namespace

Bar::CompoBottomBarInGame() {
    besideMenu->visible = false;
    menu = panel->find<stage::Clip>("menu_mc");
    menu->visible = false;
    menu->y = closedMenu;
    for (auto mask : {"maskTx", "maskOffline"}) menu->find(mask)->visible = false;
    btnChat = ui::ClipButton::inside(*panel, "btnChat");
    btnEmo = ui::ClipButton::inside(*panel, "btnEmo");
    btnMenu = ui::ClipButton::inside(*panel, "btnMenu");
    btnMenu->on(stage::Pointer::click, this, &Bar::onMenu);
    for (auto part : {"roiban_btn", "ketqua_btn", "caidat_btn"}) ui::ClipButton::inside(*menu, part);
    listen("btnChat", &Bar::onChat);
    listen("btnEmo", &Bar::onEmotion);
    listen("roiban_btn", &Bar::onLeave);
    listen("amthanh_btn", &Bar::onSound);
    listen("ketqua_btn", &Bar::onResult);
    listen("caidat_btn", &Bar::onSettings);
    listen("CoinContainer", &Bar::onCoins);
    panel->find("amthanh_btn")->hand = true;
    strip->addNew<stage::Clip>("TimerResource", "TimerResource")->setWidth(stage::screenWidth);
    strip->place(0, 632);
    strip->spread();
    stripEnd->drawing().round({-3.5f, 632, 7, 14}, 3.5f, 0xF8DC9A);
    for (auto& each : {strip, stripEnd}) each->visible = each->touchable = false;
    emotion->place(45, 637); // in the middle of the two buttons
    tooltipChat->setOrient(CompoTooltipChat::TOP_RIGHT);
    tooltipChat->place(50, 653);
    SetCoin(0);
}

void Bar::listen(const std::string& part, base::Call<> Bar::*call) {
    panel->find(part)->on(stage::Pointer::click, this, [this, call] {
        ui::Root::current().playSoundClick();
        closeMenu();
        (this->*call)();
    });
}

void Bar::SetCoin(double coin) {
    panel->find<stage::Text>("txtCoin")->setText(ui::Format::MobileCoinFormat(coin));
}

void Bar::StartClock(int seconds) {
    StopClock();
    strip->visible = true;
    showTurn(1);
    turn = stage::tween(1, 0, std::chrono::seconds(seconds), {this, &Bar::showTurn},
                        {.ease = stage::Ease::linear()});
    turn->play();
}

// It shrinks by two units at a time: that looks the same, and takes half as many frames.
void Bar::showTurn(float left) {
    auto& seen = stage::Window::seen();
    float length = 2 * std::round(seen.width * left / 2);
    strip->setClip(stage::Rect{seen.x, 0, length, 14});
    stripEnd->x = seen.x + length;
    stripEnd->visible = length > 0;
}

void Bar::StopClock() {
    if (turn) turn->stop();
    turn = nullptr;
    strip->visible = stripEnd->visible = false;
}

void Bar::playEmotion(const std::string& name) {
    auto shown = emotionPicture(name, 88);
    if (!shown) return;
    emotion->removeAll();
    emotion->add(shown);
    btnChat->visible = btnEmo->visible = false;
    timoutEmotion.call = {this, [this] {
                              emotion->removeAll();
                              reset(offline);
                          }};
    timoutEmotion.count = 1;
    timoutEmotion.restart(std::chrono::seconds(8));
}

void Bar::reset(bool isOffline) {
    auto& global = Global::getInstance();
    offline = isOffline;
    bool isBetting = global.game().kind == session::Game::doors;
    btnChat->visible = btnEmo->visible = !offline && !isBetting;
    auto coins = panel->find<stage::Clip>("CoinContainer");
    coins->visible = !isBetting;
    coins->x = btnChat->visible ? 184 : 17;
    coins->childrenTouchable = false;
    coins->touchable = coins->hand = coins->find("addCoin")->visible = !offline && sellsCoins();
}

void Bar::showSound(bool on) {
    auto row = panel->find<stage::Clip>("amthanh_btn");
    row->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas(on ? "MenuSoundOn" : "MenuSoundOff", *row, "0", "atlasGameLoader");
}

void Bar::onMenu() {
    ui::Root::current().playSoundClick();
    if (closeMenu()) return;
    arrangeMenu();
    isMenuOpen = menu->visible = true;
    stage::animate(menu, std::chrono::milliseconds(500), {.y = openMenu});
    stage::Stage::current().on(stage::Pointer::release, this, &Bar::onReleased);
}

// Offline nothing can be set, and the betting games show no results. What is offered stands without gaps.
void Bar::arrangeMenu() {
    bool isBetting = Global::getInstance().game().kind == session::Game::doors;
    besideMenu->visible = true;
    besideMenu->drawing().clear();
    besideMenu->drawing().rect({0, 0, stage::screenWidth, isBetting ? stage::screenHeight : handTop},
                               {0, 0.0f});
    float y = menu->find("roiban_btn")->y;
    for (auto [row, isOffered] :
         {std::pair{"ketqua_btn", !isBetting && hasResult()}, {"caidat_btn", !isBetting && !offline}}) {
        auto button = menu->find(row);
        button->visible = isOffered;
        if (isOffered) button->y = y += 66;
    }
}

// Wherever else somebody taps, the menu closes. Its own button does so by itself.
void Bar::onReleased(stage::Event& event) {
    if (!btnMenu->contains(dynamic_cast<stage::Node*>(event.target.get()))) closeMenu();
}

bool Bar::closeMenu() {
    if (!std::exchange(isMenuOpen, false)) return false;
    besideMenu->visible = false;
    stage::Stage::current().off(stage::Pointer::release, this, &Bar::onReleased);
    stage::animate(menu, std::chrono::milliseconds(500), {.y = closedMenu},
                   {.onEnd = {this, [this] { menu->visible = isMenuOpen; }}});
    return true;
}

} // namespace table
