#pragma once
#include "menu/AdsHelper.h"
#include "menu/BottomPanel.h"
#include "menu/BroadcastMC.h"
#include "menu/CompoBigBannerPromotion.h"
#include "menu/CompoFunctionInMenu.h"
#include "menu/CompoListGame.h"
#include "menu/ListGameCategory.h"
#include "menu/OfflineMenu.h"
#include "menu/TopHeaderPanel.h"
#include "menu/social/CompoThongBao.h"

namespace menu {

using shell::Action;

// The screen between signing in and the tables: the games, the player, what goes on in the club, and the ways
// to everything in it.
class MenuGame : public ui::ZVSprite {
public:
    explicit MenuGame(MenuHost& host);

    void show();
    // Rests while another screen covers it.
    void switchStatusEnterFrame(bool active);
    // The player comes back to the program.
    void onActivated();
    void refeshButtonHaveConfig();
    void refeshMyCoinAndName();
    void updateLevelBar(double lower, double point, double upper) {
        topHeaderPanel->levelBar->updateLevel(lower, point, upper);
    }
    void updateLockIconGame(const Json& locks);
    void takeVipLevels(const Json& answer); // all that there are, and his own
    void reloadCurrentListGame();
    int currentCategory() const { return category->currentCategoryID; } // the tab of the games
    void showCategory(int id);
    bool isPlayGameOffline() const { return category->currentCategoryID == ListGameCategory::GAME_OFFLINE; }
    void getBackFromAndroidButton(); // closes the function menu
    // A release somewhere on the screen closes the function menu, unless it was on it.
    void onMouseUp(const stage::Node* target);

    void showMenuFunction(int action);
    void showPopupSetting();
    void showChangeLanguage();
    void showBangHoiWeb(const std::string& address);
    void onSignOut();

    // --- What the club has to tell.
    void requestMessageUnread();
    void requestBroadcastMessage() { broadcast->onStartGetBoardCastMessage(); }
    void refeshBottomPanel(); // who wins, who leads, and the broadcasts
    void loadListEventHighLight() { bottomPanel->eventHighLight->getListEventHighLight(); }
    void loadBannerPromotion() { bigBannerPromotion().getListBanner(); }
    void goOnWithPromotion(const CompoBigBannerPromotion& before) { bigBannerPromotion().goOn(before); }
    // Whether there is a bonus today is known: now the promotion may come.
    void checkAciveBannerPromotion() { bigBannerPromotion().show(); }
    void checkOpenGiftBox();

    // --- What the club gives away.
    void showPopupDailyBonus(const Json& offer); // the wheel
    void showPopupVipUpgrade(const Json& event); // new VIP points

private:
    // A way from the menu to somewhere else: who taps that button, or chooses that function, goes it.
    struct Way {
        std::string_view button; // in the header or the bar
        std::optional<Action> action;
        base::Call<> open;
    };
    std::vector<Way> ways();
    bool opens(std::string_view button) const;
    void go(std::string_view button);
    void onTap(base::Event& event);
    void rest();
    void onFriend();
    void showMessageMakeFriend(const Json& requests);
    void showCompoQuickMakeFriend();
    void onThongBao(CompoThongBao::Tab tab);
    void showUnread(int messages);
    CompoBigBannerPromotion& bigBannerPromotion();
    void onLinkToFanPage();
    void onPromotion(int type, const std::string& link);
    void showAdvertising();
    void showEffectCoinFlyDailyBonus(stage::Point from);
    void showPopupVipInfo();
    void showUserMission();
    void onSuKien();
    void onRanking();
    void showOffline(bool isLocal);
    void reloadListGame(int categoryId);
    std::vector<Json> listOf(int categoryId) const;
    Json iconOf(Json entry) const;

    MenuHost& host;
    std::vector<Ref<stage::Sprite>> online; // what the offline menu takes the place of
    Ref<OfflineMenu> offline;               // for who plays only so
    Ref<CompoListGame> compoListGame;
    std::vector<Json> shownGames;
    Ref<ListGameCategory> category;
    Ref<TopHeaderPanel> topHeaderPanel;
    Ref<BottomPanel> bottomPanel;
    Ref<BroadcastMC> broadcast;
    Ref<ui::ClipButton> btnCompoFunctionInMenu;
    Ref<CompoFunctionInMenu> compoFuntionInMenuLeft;
    const std::vector<Way> allWays = ways();
    AdsHelper ads{host};
    bool isUp = false;      // no other screen covers it
    bool isMoving = false;  // nor a page
    bool isNewsDue = false; // something has been asked for while it rested
};

} // namespace menu
