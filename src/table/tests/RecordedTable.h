#pragma once
#include "kit/Kit.h"
#include "stage/Stage.h"
#include "table/messages/GlobalListeners.h"
#include "ui/Root.h"

// A table without screens, which writes down what the session asks of it.
class RecordedTable : public table::IHost,
                      public table::IGameScreen,
                      public table::ILobbyScreen,
                      public table::IGlobalComponents,
                      public session::TableCalls {
public:
    using Id = net::Id;
    using Json = net::Json;
    using Room = net::Room;

    std::vector<std::string> seen;
    enum { Nowhere, Lobby, Game } screen = Nowhere;
    bool inMatch = false, waits = false, settings = false, isListed = true;
    double brought = 0; // by everybody
    base::Call<> agree, refuse;
    base::Call<bool> stood, ready;
    std::string question; // whether he is ready
    std::string boardStatus;
    std::string result; // of the game, at the end of a match
    stage::Ref<table::ICompoLuat> panel;
    std::string offeredRules; // for a new board
    base::Call<> signedIn;    // anew, at the club

    void note(std::string what) { seen.push_back(std::move(what)); }
    void note(const char* what, Id id) { note(std::string(what) + " " + std::to_string(id)); }
    std::vector<std::string> taken() { return std::exchange(seen, {}); }

    // --- The host.
    IGameScreen& gameScreen() override { return *this; }
    ILobbyScreen& lobbyScreen() override { return *this; }
    IGlobalComponents& globalComponents() override { return *this; }
    bool isLobby() const override { return screen == Lobby; }
    bool isGame() const override { return screen == Game; }
    void goToGameScreen() override { screen = Game; }
    void goToLobbyScreen() override { screen = Lobby; }
    void onBack() override {}
    void onBackToListGameLocal() override { note("offline table cleared"); }
    void coverForDisconnect() override { note("covered"); }
    void playSoundClick() override {}
    void showMessageAdmin(const std::string& text) override { note("banner " + text); }
    void showOtherUserInfoGame(const session::UserInfo& user, base::Call<>) override {
        note("info", user.userId());
    }
    void showPopupUserInfo(Id user) override { note("profile", user); }
    void signInAnew(base::Call<> onEnd) override { signedIn = onEnd; }
    std::string deviceId() const override { return "device"; }
    std::string platformInfo() const override { return ""; }
    std::string languageId() const override { return "vi"; }

    // --- The game screen.
    void updatePosition(Room*, bool) override { note("seats"); }
    void addUserSit(Id user) override { note("sits", user); }
    void userLeaveGame(Id user, int) override { note("leaves", user); }
    void updateBoardOwner(Id, Id owner) override { note("owner", owner); }
    void updateCompoUserInfoPlay(Id) override {}
    void setLockBoard(bool) override {}
    void updateDealerUser(Id user) override { note("dealer", user); }
    void hideStartButton() override {}
    void playMove(const Json& data) override { note("move " + data.dump()); }
    void processGameDataForViewer(const Json&) override { note("watches"); }
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json&, const std::string&) override {
        return result;
    }
    void handleUnknownObject(const std::string& key, const Json&) override { note("key " + key); }
    void updateChatInGame(const std::string&, const std::string&, Id, const std::string&) override {}
    bool isPlaying(Id) const override { return inMatch; }
    void clearUI() override { note("cleared"); }
    void InitBg() override {}
    void updateMatchId(const std::string&, double, bool, int) override {}
    void checkChangeHeaderGameName() override {}
    void showLock(Lock) override {}
    void Notice(const std::string& text) override { note("toast " + text); }
    void NoticeTLMN(const std::string& text) override { note("notice " + text); }
    void showLogo(bool) override {}
    void showPopupEmotion() override {}
    void setStarActive(bool on) override { note(on ? "star on" : "star off"); }
    void setStars(double total) override { note("stars", static_cast<Id>(total)); }
    bool isChatLocked(int) const override { return false; }
    void AppendChat(int seat, const std::string& text, base::Time) override {
        note("seat " + std::to_string(seat) + ": " + text);
    }
    void playEmotion(int seat, const std::string& name) override {
        note("seat " + std::to_string(seat) + " " + name);
    }

    // --- The lobby.
    void onBack(const std::string&) override {}
    void clear() override { isListed = false; }
    void loadHeaderListRoom(const Json& groups) override { note("groups", groups.size()); }
    void updateUserCount(Id, int) override {}
    void updateCompMenuListRoom(Room*) override {}
    void markOwnGroup() override { note("own group"); }
    void showMyInfo() override {}
    void showMyProfile() override {}
    void loadDataForCompoListBoard() override {
        note("boards");
        isListed = true;
    }
    bool hasBoards() const override { return isListed; }
    void addRoomToCompoListBoard(Room*) override {}
    void removeBoard(Id) override {}
    void updateBoardData(Id) override {}
    void updatePasswordBoardStatus(Id, bool) override {}
    void updateLockBoard(Id board, bool locked) override { note(locked ? "locks" : "opens", board); }
    void updateBoardStatus(Id, const std::string& status) override { note("status " + status); }
    void updateBetCoin(Id board, double) override { note("bet of", board); }
    void updateRule(Id, const std::string&) override {}
    void showLoading() override {}
    void expectTableNow() override {}
    void endLoading() override {}

    // --- The dialogs.
    ui::CompoNotify& compoNotify() override {
        if (!notify) notify = stage::Stage::current().addNew<ui::CompoNotify>("notify");
        return *notify;
    }
    std::string noticeText() const {
        return notify && notify->visible ? notify->find<stage::Text>("txt_Notify")->text() : "";
    }
    void askToStart(const std::string& text, base::Call<bool> onAnswer) override {
        question = text;
        ready = std::move(onAnswer);
    }
    void hideStartQuestion() override { question.clear(); }
    void showMissingCoins(const std::string& reason) override { note("missing coins: " + reason); }
    void showEffectWaitingReconnect() override {
        waits = true;
        note("waits");
    }
    void hideEffectWaitingReconnect() override { waits = false; }
    bool hasShowNotifyReconnect() const override { return waits; }
    void showEffectLoginOtherSession() override { note("signed in elsewhere"); }
    table::ICompoLuat* compoLuatGame() const override { return panel; }
    void updateSettings(const session::Setup&) override {}
    void updateBetLimits(double, double) override {}
    void updateBoardStatus(const std::string& status) override { boardStatus = status; }
    void enableCompoSettings() override {}
    void showSettings() override { settings = true; }
    void hideSettings() override { settings = false; }
    bool areSettingsVisible() const override { return settings; }
    void showBetDialog(const BoardOffer& offer) override {
        note(offer.creates ? "create?" : "invite?", static_cast<Id>(offer.guests.size()));
        offeredRules = offer.rules;
    }
    void hideBetDialog() override {}
    void setBetDialogMaxBet(double) override {}
    void askBoardPassword(Id board, int, const std::string&, const std::string&) override {
        note("password of", board);
    }
    void showWrongPassword() override { note("wrong password"); }
    void showUserList(const std::vector<Person>& people) override { note("people", people.size()); }
    void hideUserList() override {}
    bool isUserListVisible() const override { return false; }
    void setInvitationSeat(int) override {}
    void showBtnMoiChoi(const std::string&) override {}
    void showInvitation(const Invitation& invitation, base::Call<> onAgree, base::Call<> onRefuse) override {
        note("invited by " + invitation.NickName);
        agree = std::move(onAgree);
        refuse = std::move(onRefuse);
    }
    void hideInvitation() override { note("invitation gone"); }
    void askStandUp(base::Call<bool> onAgree) override { stood = std::move(onAgree); }
    void setMatchResult(const std::string& text) override { note("result " + text); }
    void showMatchResult() override { note("result box"); }
    void toggleMatchResult() override {}

    // --- What the state of the session asks.
    double broughtBy(Id) const override { return brought; }
    void showNotice(const std::string& text) override { compoNotify().Show(text); }

private:
    stage::Ref<ui::CompoNotify> notify;
};
