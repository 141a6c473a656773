#pragma once
#include "net/Room.h"
#include "session/Events.h"
#include "session/Global.h"
#include "table/ICompoLuat.h"
#include "ui/CompoNotify.h"

// What the message handlers, the senders and the router of events ask of the table's screens and dialogs. The
// host implements these; a test records them.
namespace table {

using net::Id;
using net::Json;
using net::Ref;
using net::Room;
using session::Global;
using session::Setup;

class IGameScreen {
public:
    virtual ~IGameScreen() = default;

    // --- Passed on to the game, see IGame.
    virtual void updatePosition(Room* room, bool hasEffect) = 0;
    virtual void addUserSit(Id user) = 0;
    virtual void userLeaveGame(Id user, int seat) = 0;
    virtual void updateBoardOwner(Id previousOwner, Id newOwner) = 0;
    virtual void updateCompoUserInfoPlay(Id user) = 0;
    virtual void setLockBoard(bool locked) = 0;
    virtual void updateDealerUser(Id user) = 0;
    virtual void hideStartButton() = 0;
    virtual void playMove(const Json& data) = 0;
    virtual void processGameDataForViewer(const Json& data) = 0;
    virtual std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) = 0;
    virtual void handleUnknownObject(const std::string& key, const Json& data) = 0;
    virtual void updateChatInGame(const std::string& nick, const std::string& text, Id target,
                                  const std::string& time) = 0;
    virtual bool isPlaying(Id user) const = 0;
    virtual void clearUI() = 0;

    // --- The table around the game.
    virtual void InitBg() = 0;
    virtual void updateMatchId(const std::string& roomName, double matchId, bool isDefault, int roomType) = 0;
    virtual void checkChangeHeaderGameName() = 0;
    enum class Lock { Hidden, Open, Locked };
    virtual void showLock(Lock lock) = 0;             // the icon OKhoa; open, it comes up only for the owner
    virtual void Notice(const std::string& text) = 0; // a toast
    virtual void NoticeTLMN(const std::string& text) = 0; // one line in the middle, in place of the last
    virtual void showLogo(bool shown) = 0; // on the cloth, unless the game lays something there
    virtual void showPopupEmotion() = 0;
    virtual void setStarActive(bool on) = 0;
    virtual void setStars(double total) = 0;

    // --- What shows at a seat; nothing when nobody sits there.
    virtual bool isChatLocked(int seat) const = 0;
    virtual void AppendChat(int seat, const std::string& text, base::Time time) = 0;
    virtual void playEmotion(int seat, const std::string& name) = 0;
};

class ILobbyScreen {
public:
    virtual ~ILobbyScreen() = default;

    // Closes what is open there, else leaves for the menu, which shows the message.
    virtual void onBack(const std::string& message = "") = 0;
    virtual void clear() = 0; // and shows that it loads

    virtual void loadHeaderListRoom(const Json& groups) = 0;
    virtual void updateUserCount(Id group, int users) = 0;
    virtual void updateCompMenuListRoom(Room* lobby) = 0; // which the player has come to
    virtual void markOwnGroup() = 0;                      // after another one couldn't be entered
    virtual void showMyInfo() = 0;                        // nick, coins and picture in its bar
    virtual void showMyProfile() = 0;

    virtual void loadDataForCompoListBoard() = 0;
    virtual bool hasBoards() const = 0; // they have come since it was last emptied
    virtual void addRoomToCompoListBoard(Room* room) = 0;
    virtual void removeBoard(Id board) = 0;
    virtual void updateBoardData(Id board) = 0;
    virtual void updatePasswordBoardStatus(Id board, bool hasPassword) = 0;
    virtual void updateLockBoard(Id board, bool locked) = 0;
    virtual void updateBoardStatus(Id board, const std::string& status) = 0;
    virtual void updateBetCoin(Id board, double bet) = 0;
    virtual void updateRule(Id board, const std::string& rules) = 0;
    virtual void showLoading() = 0;    // the player is on his way to a board
    virtual void expectTableNow() = 0; // the server has heard of it: he is there in a moment, or never
    virtual void endLoading() = 0;
};

// The shared dialogs.
class IGlobalComponents {
public:
    virtual ~IGlobalComponents() = default;

    virtual ui::CompoNotify& compoNotify() = 0; // raised to the top
    // Whether he is ready for the next match: below all other notices, none of which takes its place.
    virtual void askToStart(const std::string& question, base::Call<bool> onAnswer) = 0;
    virtual void hideStartQuestion() = 0;
    // That he can't play on without more coins: until he has read it, whatever other notices come.
    virtual void showMissingCoins(const std::string& reason) = 0;
    virtual void showEffectWaitingReconnect() = 0;
    virtual void hideEffectWaitingReconnect() = 0;
    virtual bool hasShowNotifyReconnect() const = 0;
    virtual void showEffectLoginOtherSession() = 0;

    // The panel with which the loaded game's rules are chosen; null when it has none.
    virtual ICompoLuat* compoLuatGame() const = 0;

    // --- The owner's settings.
    virtual void updateSettings(const Setup& setup) = 0;
    virtual void updateBetLimits(double least, double most) = 0;
    virtual void updateBoardStatus(const std::string& status) = 0;
    virtual void enableCompoSettings() = 0; // who may change what has changed
    virtual void showSettings() = 0;
    virtual void hideSettings() = 0;
    virtual bool areSettingsVisible() const = 0;
    bool isOpenSettingAfterMatch = false;

    // --- Creating a board, and inviting to one.
    struct BoardOffer {
        bool creates = true;
        std::vector<session::Guest> guests; // the player himself when he creates a board
        std::string timeOuts, rules;
        double MinBet = 0, MaxBet = 0;
    };
    virtual void showBetDialog(const BoardOffer& offer) = 0;
    virtual void hideBetDialog() = 0;
    virtual void setBetDialogMaxBet(double bet) = 0;

    // --- Others.
    virtual void askBoardPassword(Id room, int seat, const std::string& roomName,
                                  const std::string& boardName) = 0;
    virtual void showWrongPassword() = 0;
    struct Person {
        Id UserId;
        std::string NickName;
        double coin;
    };
    virtual void showUserList(const std::vector<Person>& people) = 0;
    virtual void hideUserList() = 0;
    virtual bool isUserListVisible() const = 0;
    virtual void setInvitationSeat(int seat) = 0;             // for who is picked there
    virtual void showBtnMoiChoi(const std::string& nick) = 0; // may be invited again
    struct Invitation {
        std::string NickName;
        Setup setup;
        int players = 0; // who sit there already
        base::Time timeOut;
    };
    virtual void showInvitation(const Invitation& invitation, base::Call<> onAgree,
                                base::Call<> onRefuse) = 0;
    virtual void hideInvitation() = 0;
    // Asks whether to leave now or after the match.
    virtual void askStandUp(base::Call<bool> onAgree) = 0;
    virtual void setMatchResult(const std::string& ResultData) = 0;
    virtual void showMatchResult() = 0;
    virtual void toggleMatchResult() = 0;
};

// Also where the events of the lobby and the table arrive.
class IHost : public ui::ZVSprite {
public:
    virtual IGameScreen& gameScreen() = 0;
    virtual ILobbyScreen& lobbyScreen() = 0;
    virtual IGlobalComponents& globalComponents() = 0;

    virtual bool isLobby() const = 0;
    virtual bool isGame() const = 0;
    virtual void goToGameScreen() = 0;
    virtual void goToLobbyScreen() = 0;
    virtual void onBack() = 0;
    // Clears an offline table, before the menu comes back.
    virtual void onBackToListGameLocal() = 0;
    virtual void coverForDisconnect() = 0; // dims everything

    // Whoever deals the next match may begin it: after everything that may have changed who that is.
    void showDealer();
    // The match is over, and its result has been shown at the table: fills the result box, lets the dealer
    // deal again, and does what waited for the end. Asked with what a game answers to the end of a match;
    // games that show more first ask for it themselves.
    void finishMatch(const std::string& result);

    virtual void playSoundClick() = 0;
    virtual void showMessageAdmin(const std::string& text) = 0;
    // Somebody at the player's table, and anybody else.
    virtual void showOtherUserInfoGame(const session::UserInfo& user, base::Call<> onAddFriend) = 0;
    virtual void showPopupUserInfo(Id user) = 0;
    // At the club, which may have another password for its game servers then.
    virtual void signInAnew(base::Call<> onEnd) { onEnd(); }
    virtual std::string deviceId() const = 0;
    virtual std::string platformInfo() const = 0; // "A_1.0.0" on Android, "I_1.0.0" on iOS
    virtual std::string languageId() const = 0;
};

} // namespace table
