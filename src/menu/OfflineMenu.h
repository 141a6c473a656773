#pragma once
#include "menu/MenuHost.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"

namespace menu {

using stage::Ref;

// What the menu shows to who only plays offline: the player at the left, each of his games as a tall panel,
// and the sound.
class OfflineMenu : public ui::ZVSprite {
public:
    explicit OfflineMenu(MenuHost& host);
    void Load(const std::vector<int>& gameIds);
    // Without an address he has the packaged portrait.
    void showPlayer(const shell::LoginInfo& info, const std::string& avatarAddress);
    void showSound();

private:
    Ref<stage::Sprite> makePanel(int game);

    MenuHost& host;
    Ref<stage::Sprite> avatar, games;
    Ref<stage::Text> txtName, txtCoin;
    Ref<stage::Clip> coin;
    Ref<ui::ClipButton> btnSound;
};

} // namespace menu
