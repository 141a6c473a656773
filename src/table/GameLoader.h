#pragma once
#include "table/GameScreen.h"
#include "table/GlobalComponents.h"
#include "table/lobby/LobbyScreen.h"
#include "table/messages/GlobalListeners.h"

namespace table {

// What the table host asks of the program around it.
class TableRoot {
public:
    virtual ~TableRoot() = default;
    virtual bool soundOn() const = 0;
    virtual void setSoundOn(bool on) = 0;
    virtual void showMessageAdmin(const std::string& text) = 0; // in the ticker above everything
    // Somebody at the player's table, somebody else, and himself.
    virtual void showOtherUserInfoGame(const session::UserInfo& user, base::Call<> onAddFriend) = 0;
    virtual void showPopupUserInfo(Id user) = 0;
    virtual void showMyProfile() = 0;
    // At the club, for a password that its game servers take.
    virtual void signInAnew(base::Call<> onEnd) { onEnd(); }
    // Whether a lobby would make no sense: the player only plays offline.
    virtual bool isOfflineOnly() const = 0;
    virtual bool isShopOpen() const = 0; // coins can be bought
    // Where the table asks, and says what can't wait: above every page, which stays as it is.
    virtual ui::Pages& questions() = 0;
};

// The table host: everything around a game that is being played. It holds the session with the game server,
// the lobby, the table and their dialogs. When the player leaves, it raises CustomEvent::REMOVE_GAME, which
// bubbles.
class GameLoader : public IHost, public session::TableCalls {
public:
    explicit GameLoader(TableRoot& root);
    ~GameLoader() override;

    // --- A launch: the game with its texts, then who plays it where.
    void createResources(Ref<IGame> module, const Json& configuration, const Json& texts);
    // userId, email, pass, gameId, serverAndPort, and for offline play the local `board` and the player's
    // `coin`.
    void setWebConfig(const Json& params);
    void clearResource();
    void leave();       // at once, wherever the player is in it
    void stopWaiting(); // for a game that the player has left, or that can't be had
    void updateCoinUser() { controller.sendRequestUpdateMyCoin(); }

    // --- IHost.
    GameScreen& gameScreen() override { return *table; }
    LobbyScreen& lobbyScreen() override { return *lobby; }
    GlobalComponents& globalComponents() override { return components; }
    bool isLobby() const override { return screen == Screen::lobby; }
    bool isGame() const override { return screen == Screen::game; }
    void goToGameScreen() override;
    void goToLobbyScreen() override;
    void onBack() override;
    void onBackToListGameLocal() override { clearTable(); }
    void coverForDisconnect() override;
    void playSoundClick() override;
    void showMessageAdmin(const std::string& text) override { root.showMessageAdmin(text); }
    void showOtherUserInfoGame(const session::UserInfo& user, base::Call<> onAddFriend) override {
        root.showOtherUserInfoGame(user, std::move(onAddFriend));
    }
    void showPopupUserInfo(Id user) override { root.showPopupUserInfo(user); }
    void signInAnew(base::Call<> onEnd) override { root.signInAnew(std::move(onEnd)); }
    std::string deviceId() const override;
    std::string platformInfo() const override;
    std::string languageId() const override;

    // --- What the session's state asks.
    bool isPlaying(Id user) const override { return table->isPlaying(user); }
    double broughtBy(Id user) const override { return isGame() ? table->broughtBy(user) : 0; }
    void refreshComponents() override { components.refreshComponents(); }
    void updateCompoUserInfoPlay(Id user) override;
    void playEmotion(int seat, const std::string& name) override { table->playEmotion(seat, name); }
    void showNotice(const std::string& text) override { components.compoNotify().Show(text); }
    void sendUpdatePlayTime(int minutes) override { controller.sendUpdatePlayTime(minutes); }
    void clearLobby() override;
    bool hasRulePanel() const override { return components.compoLuatGame(); }
    std::string defaultRule() const override;
    void offerSettings(const Offer& offer) override;

private:
    void initBoardInLocal(const Json& board, const Json& coin);
    void hideComponentNotUsed();
    void clearTable();
    bool isOnline() const;
    bool hasLobby() const;
    void showLobby();
    void onNoBoard(base::Event& event);
    void onLock();
    void onOpenChat();

    TableRoot& root;
    Global& global = Global::getInstance();
    enum class Screen { none, lobby, game } screen = Screen::none;
    const Ref<GameScreen> table = stage::make<GameScreen>();
    const Ref<LobbyScreen> lobby = addNew<LobbyScreen>("lobbyScreen");
    GlobalComponents components{*this, root.questions()};
    GameLoaderController controller{*this};
    GlobalListeners globalListeners{*this, controller};
};

} // namespace table
