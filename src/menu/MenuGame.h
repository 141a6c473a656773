#pragma once
#include "account/LanguageMC.h"
#include "menu/CompoFunctionInMenu.h"
#include "menu/CompoListGame.h"
#include "menu/ListGameCategory.h"
#include "menu/MenuHost.h"
#include "menu/MyInfoMC.h"
#include "menu/OfflineMenu.h"

namespace menu {

// The screen between signing in and the tables: the games, the player, and the menu's functions.
class MenuGame : public ui::ZVSprite {
public:
    explicit MenuGame(MenuHost& host);

    void show();
    void reLoadGUI();
    // Rests while another screen covers it.
    void switchStatusEnterFrame(bool active);
    void refeshButtonHaveConfig();
    void refeshMyCoinAndName();
    void updateLockIconGame(const Json& locks);
    void reloadCurrentListGame();
    bool isPlayGameOffline() const { return category->currentCategoryID == ListGameCategory::GAME_OFFLINE; }
    // Closes what is open. False when nothing is.
    bool getBackFromAndroidButton();
    // A release somewhere on the screen closes the function menu, unless it was on it.
    void onMouseUp(const stage::Node* target);

    void showMenuFunction(int action);
    void showChangeLanguage();
    void onSignOut();
    void requestMessageUnread();

private:
    void showOffline(bool isLocal);
    void reloadListGame(int categoryId);
    std::vector<Json> listOf(int categoryId) const;

    MenuHost& host;
    std::vector<Ref<stage::Sprite>> online; // what the offline menu takes the place of
    Ref<OfflineMenu> offline;               // for who plays only so
    Ref<CompoListGame> compoListGame;
    Ref<ListGameCategory> category;
    Ref<MyInfoMC> myInfoMC;
    Ref<ProfilePanel> profilePanel;
    Ref<ui::ClipButton> btnCompoFunctionInMenu;
    Ref<CompoFunctionInMenu> compoFuntionInMenuLeft;
    Ref<account::LanguageMC> selectLanguage;
    std::optional<shell::WebServiceControler> unread;
};

} // namespace menu
