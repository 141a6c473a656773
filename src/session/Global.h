#pragma once
#include "base/Timer.h"
#include "net/VeskClient.h"
#include "session/Game.h"
#include "session/RoomInfo.h"
#include "session/TableCalls.h"
#include "session/UserInfo.h"
#include <set>

namespace session {

using net::Json;

// The state of the session: who plays, on which server, which game, how the table is set up, and the
// downloaded texts. There is one for the whole run.
class Global : public base::Tied {
public:
    // A second one is refused with std::logic_error.
    Global();
    ~Global();
    static Global& getInstance();
    // Who shows and sends what the state brings with it.
    void attach(TableCalls* calls) { table = calls ? calls : &nobody; }

    // Takes over a configuration; its member "config" holds texts, paths and templates.
    void updateConfig(const Json& config);
    // Takes over player, game and server: userId, email, pass, gameId, serverAndPort.
    void updateWebConfig(const Json& webConfig);
    // Takes over the ready-made remarks of a language: groups with "title" and "texts".
    void updateBuzz(const Json& groups);

    // A text of the configuration by its key; empty when it isn't there.
    std::string configured(std::string_view key) const;
    // With these in place of {0}, {1} …
    std::string configured(std::string_view key, const std::vector<std::string>& values) const;
    int configuredNumber(std::string_view key) const;
    const Json& configuration() const;
    const Json& WS_API() const; // templates of web requests by name
    std::string currency() const { return configured("currencyDola"); }
    std::string huongDanChoiGameURL() const; // the guide of the loaded game

    // --- Server and player.
    std::string socketKey; // host:port
    static constexpr base::Time socketTimeOut = std::chrono::seconds(10);
    static constexpr int numRepeatReconnect = 20;
    base::Time timeToDelayReconnect = std::chrono::seconds(3);
    Id myUserId = 0;
    std::string myEmail, myPassword, zoneName;
    int gameID = 0;
    bool isLoginOtherSession = false; // signed in elsewhere: lost lines show nothing
    bool isBackingToMenuGame = false; // the line is being closed on purpose

    // --- The table.
    // As the player wants the next match, and has agreed to play it. What it really is, the room says.
    Setup setup{.betCoin = NAN, .betTime = 20};
    std::map<int, std::string> myRules; // that he has chosen for boards of his own, by game
    std::string boardStatus;
    double matchId = 0;
    std::set<Id> listDefaultBoardMaxTay; // default boards that play Xì tố with the largest stack
    bool isLocked = false;
    Id dealerId = 0; // whom the server has named last to deal; 0: nobody who still sits there
    // The next match: whoever was named for it, while he sits there, and otherwise whose table it is.
    Id whoDeals() const;
    bool isPlaying() const { return playing; }
    void setPlaying(bool value) { playing = value; }
    bool isInMatch(Id user) const { return table->isPlaying(user); }
    bool isStandUpAfterPlaying = false;
    std::vector<Id> listUserWillBeStandUp; // whom the owner sends from the table after the match
    bool isJoinLobby = false;              // he goes on there once he has stood up
    bool isTakingLeave = false;            // the match after which he leaves is over
    bool hasDeclined = false;              // the next match: he gives his seat up for it
    bool isStartAsked = false;             // the next match, and the server hasn't answered
    std::string ServerTime;
    int IdBg = 0, IdBoard = 0; // background and art of the board
    struct Players {
        int least = 2, most = 9;
    };
    // At a table of the loaded game. Some servers say so only there: it holds from then on.
    Players& players() { return playersOf[gameID]; }
    int tourId = 0;          // round of the tournament
    bool isCanChat = false;  // in a tournament
    bool isCanPlay = true;   // false during maintenance
    std::string maintenance; // as it was announced

    // How the hash of a result is shown before it is known, with {0} for it, and later its key; and the page
    // that checks both, with {0}, {1} and {2} for match, hash and key.
    struct HashCheck {
        bool isShown = false;
        std::string hash, key, link;
    } hashCheck;

    // --- Limits.
    double minBet = 1000, maxBet = 0, maxItem = 0, maxMillionItem = NAN, taiXiuMaxBet = 0;

    // --- People.
    // The player, as his account knows him: he is shown so until a game server has told more.
    struct Profile {
        Id userId = 0;
        std::string name, avatar; // the picture's address
        double coin = 0;
    } profile;
    std::string ListFriendID = ","; // each id followed by ","
    bool isFriend(Id user) const;
    void addFriend(Id user);
    std::set<Id> listUserInviteMeMakeFriend, listUserInviteMeJoinBang; // with a question open
    std::string ListAssociationId;
    Json menuData;                       // the item bar
    std::map<int, double> levelListInfo; // the experience that each level needs
    double GetNextExp(int level) const;  // what the next one needs; 0 when nobody has said

    UserInfo MyInfo() const { return UserInfo(Me()); }
    User* Me() const;
    Ref<User> getUser(Id user) const; // of the joined room
    Ref<Room> getRoom(Id room) const;
    Room* joinedRoom() const;
    int getNumPlayer(const Room* room) const;
    // Of the joined room; without one, nothing.
    std::string getRoomRules() const;
    Setup getRoomSetup() const;
    double getRoomBetCoin() const;
    int getRoomBetTime() const;
    int roomType() const;
    double getRoomTaiXiuMaxBet() const;
    bool isRoomDefault() const;
    bool isTourRoom() const;
    // He has stood up after his last match and still sees how it ended: the table goes on without him.
    bool hasTakenLeave() const { return isTakingLeave && !MyInfo().isPlayer(); }
    // In a round where nobody sees who the others are. They bear `defaultNickName` and a mask.
    bool isVongGiauMat() const;
    static constexpr const char* defaultNickName = "????";
    std::string defaultAvatar() const;
    bool isAdmin() const { return MyInfo().isAdmin(); }
    void refreshMyInfo();

    const Game& game() const { return gameOf(gameID); } // the loaded one
    std::string GetGameName(int game) const;
    std::string getNameOfRoomType(int type) const;

    // Whether one may go on; tells the player when not. True means no maintenance.
    bool isMaintaining();
    // Whether a tournament forbids it; tells the player then.
    bool isTourRoomAndShowMessage();

    void resetBoardInfo();
    void resetForJoinNewGroup();
    void clearListUserInvite();

    void startTimerToUpdateTimePlay();
    void stopTimerToUpdateTimePlay();

    // Whether a chat line advertises something.
    static bool hasInvalidText(const std::string& text);
    // The configured emotion that bears this name, whatever its ending; empty when there is none.
    std::string findEmotion(const std::string& file) const;
    void playEmotionByUserId(Id user, const std::string& emotion);
    // What the groups of ready-made remarks are called, and their texts, of which one is said.
    std::vector<std::string> listBuzzText;
    std::vector<std::vector<std::string>> listBuzzTextAll;

    // --- What may be bet, and how a table is set up.
    void updateMaxBet(double items, double millionItems);
    // What he can play for. NAN: nobody has told yet.
    double means() const;
    double getMaxBet() const;
    // How many times the bet a seated player must own.
    double getBetCondition(const std::string& ofRules = "1") const;
    bool checkUserCoinWithBetCoin() const;
    // Offers the owner a bet within his reach, when the table's isn't.
    void ShowCompoSettingForRoomowner();
    bool isDifferenceSetting(const Setup& other) const;
    std::string timeOutText() const; // the choices of turn time: "15,15 s;20,20 s"
    std::string timeOutToText(int seconds) const;

private:
    void countTimePlay();

    Json config;
    std::map<int, Players> playersOf; // by game
    bool playing = false;
    int secondsPlayed = 0;
    base::Timer timerToUpdateTimePlay{std::chrono::seconds(1), this, &Global::countTimePlay};
    TableCalls nobody;
    TableCalls* table = &nobody;
};

} // namespace session
