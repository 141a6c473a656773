#pragma once
#include "table/IGame.h"
#include "table/seat/CompoUserInfoPlay.h"

namespace plain {

using net::Id;
using net::Json;
using stage::Ref;

// A game without cards, to try out a table: people sit down, a match is a few quiet seconds with a clock on
// each seat, and its end moves coins. It understands what `club::PlainClub` sends, and offline plays that
// part itself.
class PlainGame : public table::IGame {
public:
    PlainGame();

    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override;
    void userLeaveGame(Id user, int seat) override;
    void updateCompoUserInfoPlay(Id user) override;
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void setLockBoard(bool) override {}
    void setDisplayDealerButton(Id user) override;
    void hideStartButton() override { startButton->visible = false; }
    void playMove(const Json& data) override;
    void processGameDataForViewer(const Json& data) override { playMove(data); }
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    bool isPlaying(Id user) const override { return playing.contains(user); }
    int getTotalPlayer() const override { return static_cast<int>(playing.size()); }
    void clearUI() override;
    void handleUnknownObject(const std::string&, const Json&) override {}
    net::IGameAI* gameAI() override { return &engine; }

    static constexpr int seats = 4;

private:
    // Plays the server's part offline.
    class Engine : public net::IGameAI, public base::Tied {
    public:
        void startGame(net::User* user, const Json& params) override;
        void handlePlayMoveRequest(net::User*, const Json&) override {}
        void destroy() override { match.stop(); }

    private:
        void end();
        Json everybody() const;
        base::Timer match{std::chrono::seconds(6), this, &Engine::end, 1};
    };

    void take(const session::UserInfo& user);
    void clearSeat(int seat);
    table::CompoUserInfoPlay* panel(int seat) const;
    table::CompoUserInfoPlay* panelOf(Id user) const;
    void onFreeSeat(int seat);
    void placeSeats();

    Engine engine;
    Ref<stage::Sprite> freeSeats[seats];
    Ref<stage::Sprite> startButton = addNew<stage::Sprite>("btnStart");
    std::set<Id> playing;
};

} // namespace plain
