#pragma once
#include "table/IGame.h"
#include "table/Screens.h"
#include "table/bars/CompoBottomBarInGame.h"
#include "table/bars/CompoHeaderBarInGame.h"
#include "table/bars/Notice_MC.h"
#include "table/bars/PopupEmotion.h"
#include "table/bars/Star_mc.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/CompoWithLoading.h"

namespace table {

// The table: the room and the lacquer that all games share, the bars around, and one game in the middle, to
// which it passes on whatever concerns it.
class GameScreen : public ui::CompoWithLoading, public IGameScreen {
public:
    GameScreen();

    Ref<IGame> game;
    void setGame(Ref<IGame> module, const Json& texts);
    void clearGame();

    // Entering and leaving a table. Until the server has let the player in it rests below a cover, with the
    // menu above; after a while it raises LOADING_TIME_OUT.
    void showOnItsWay();
    void refreshUI();
    void clearUI() override;

    // Closes the emotions or the menu. False when neither is open.
    bool closeOne();

    CompoUserInfoPlay* seat(int seat) const; // null when nobody sits there
    double broughtBy(Id user) const { return game ? game->broughtBy(user) : 0; }

    // --- IGameScreen.
    void updatePosition(Room* room, bool hasEffect) override;
    void addUserSit(Id user) override;
    void userLeaveGame(Id user, int seat) override;
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void updateCompoUserInfoPlay(Id user) override;
    void setLockBoard(bool locked) override;
    void updateDealerUser(Id user) override;
    void hideStartButton() override;
    void playMove(const Json& data) override;
    void processGameDataForViewer(const Json& data) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void handleUnknownObject(const std::string& key, const Json& data) override;
    void updateChatInGame(const std::string& nick, const std::string& text, Id target,
                          const std::string& time) override;
    bool isPlaying(Id user) const override;

    void InitBg() override;
    void updateMatchId(const std::string& roomName, double matchId, bool isDefault, int roomType) override;
    void checkChangeHeaderGameName() override;
    void showLock(Lock lock) override;
    void Notice(const std::string& text) override;
    void NoticeTLMN(const std::string& text) override;
    void showLogo(bool shown) override { logo->visible = shown; }
    void showPopupEmotion() override;
    void setStarActive(bool on) override { starMC->setActive(on); }
    void setStars(double total) override { starMC->setCoinForToolTip(total); }

    bool isChatLocked(int seat) const override;
    void AppendChat(int seat, const std::string& text, base::Time time) override;
    void playEmotion(int seat, const std::string& name) override;

    const Ref<CompoBottomBarInGame> bottomBar;
    const Ref<Star_mc> starMC = addNew<Star_mc>("starMC");
    base::Call<> onLock; // the lock was tapped

private:
    void refreshHeader();
    void refreshSeats();
    void showMyCoins();

    base::Timer arrival{std::chrono::milliseconds(500), {}, 1};
    Ref<stage::Sprite> room = addNew<stage::Sprite>("room");
    Ref<stage::Sprite> logo = addNew<stage::Sprite>("logo");
    Ref<stage::Sprite> cloth = addNew<stage::Sprite>("cloth"); // holds the game
    Ref<CompoHeaderBarInGame> header = addNew<CompoHeaderBarInGame>("compoHeaderBarInGame");
    Ref<stage::Clip> lock = addNew<stage::Clip>("OKhoa_mc", "OKhoa_mc");
    Ref<Notice_MC> notices;
    Ref<PopupEmotion> popupEmotion;
};

} // namespace table
