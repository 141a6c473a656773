#include "menu/OfflineMenu.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace menu {

using namespace std::chrono_literals;

namespace {
constexpr float profileMiddle = 206, gamesMiddle = 832;
constexpr float panelWidth = 408, panelHeight = 590, panelGap = 24;
constexpr float avatarSide = 152;
} // namespace

OfflineMenu::OfflineMenu(MenuHost& host) : host(host) {
    addNew<stage::Clip>("room", "OfflineRoom")->spread();
    addNew<stage::Clip>("medallion", "Medallion")->place(profileMiddle - 166, 96);
    avatar = addNew<stage::Sprite>("avatar");
    avatar->place(profileMiddle - avatarSide / 2, 262 - avatarSide / 2);
    avatar->setClip(stage::Rect{0, 0, avatarSide, avatarSide});
    txtName = addNew<stage::Text>("txtName", "",
                                  stage::TextStyle{.size = 34, .weight = 800, .align = stage::Align::center});
    txtName->setField(340, stage::Overflow::shrink);
    txtName->place(profileMiddle - 170, 476 - txtName->baseline());
    auto well = addNew<stage::Clip>("well", "Well");
    well->fit(272, 68);
    well->place(70, 498);
    coin = addNew<stage::Clip>("coin", "LargeCoin");
    txtCoin =
        addNew<stage::Text>("txtCoin", "0", stage::TextStyle{.size = 34, .color = {0xEFC36A}, .weight = 800});
    txtCoin->setField(188, stage::Overflow::shrink);
    games = addNew<stage::Sprite>("games");
    btnSound = addNew<ui::ClipButton>("btnSound", stage::make<stage::Clip>("SoundButton"));
    btnSound->place(1116, 9);
    btnSound->on(stage::Pointer::click, this, [this] {
        this->host.setSoundOn(!this->host.soundOn());
        ui::Root::current().playSoundClick();
        showSound();
    });
    showSound();
}

void OfflineMenu::showSound() {
    btnSound->face->find("on")->visible = host.soundOn();
    btnSound->face->find("off")->visible = !host.soundOn();
}

void OfflineMenu::Load(const std::vector<int>& gameIds) {
    games->removeAll();
    auto count = static_cast<float>(gameIds.size());
    float x = gamesMiddle - (count * (panelWidth + panelGap) - panelGap) / 2;
    for (int game : gameIds) {
        auto panel = makePanel(game);
        panel->place(x, 92);
        games->add(panel);
        x += panelWidth + panelGap;
    }
}

Ref<stage::Sprite> OfflineMenu::makePanel(int game) {
    std::string online = std::to_string(game % 10000); // its number when it is played at a club
    auto panel = stage::make<stage::Sprite>();
    panel->name = "game_" + online;
    panel->hand = true;
    panel->childrenTouchable = false;
    auto face = panel->addNew<stage::Clip>("picture", "OfflineGame_" + online);
    constexpr float pressed = 0.97f;
    panel->on(stage::Pointer::press, face.get(), [face = face.get()] {
        stage::animate(face, 80ms,
                       {.x = panelWidth * (1 - pressed) / 2,
                        .y = panelHeight * (1 - pressed) / 2,
                        .scaleX = pressed,
                        .scaleY = pressed});
    });
    for (auto end : {stage::Pointer::leave, stage::Pointer::release}) {
        panel->on(end, face.get(), [face = face.get()] {
            stage::animate(face, 80ms, {.x = 0, .y = 0, .scaleX = 1, .scaleY = 1});
        });
    }
    panel->on(stage::Pointer::click, this, [this, game] {
        ui::Root::current().playSoundClick();
        host.loadGame(game);
    });
    return panel;
}

void OfflineMenu::showPlayer(const shell::LoginInfo& info, const std::string& avatarAddress) {
    txtName->setText(info.shownName());
    txtCoin->setText(ui::Format::MobileCoinFormat(std::round(info.coin)));
    constexpr float coinWidth = 44, gap = 14;
    float left = profileMiddle - (coinWidth + gap + txtCoin->textWidth()) / 2;
    coin->place(left, 510);
    txtCoin->place(left + coinWidth + gap, 544.5f - txtCoin->baseline());
    avatar->removeAll();
    if (info.userId != shell::Account::localUserId) // whose portrait the medallion has
        ui::showPortrait(*avatar, {avatarSide, avatarSide}, info.userId, avatarAddress);
}

} // namespace menu
