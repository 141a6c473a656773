#pragma once
#include "games/cards/CardMatch.h"
#include "games/cards/CompoChiaBai.h"
#include "games/cards/DealerButton.h"
#include "games/cards/Refusal.h"
#include "games/cards/Seats.h"
#include "games/cards/TurnBar.h"
#include "table/MatchTable.h"

namespace cards {

// A game at the table, as the table host sees it: what is the same in every game of cards with seats. A game
// derives its table from this, adds what lies on it, and has a CardMatch that plays the messages of its
// server.
class CardTable : public table::MatchTable<CardMatch> {
public:
    CardTable(table::IHost& host, const Atlas& atlas, Layout layout = fourPlaces());
    ~CardTable() override;

    void setGameConfig(const Json& texts) override;

    void updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override { seats->addUserSit(user); }
    void userLeaveGame(Id user, int seat) override;
    void updateCompoUserInfoPlay(Id user) override { seats->updateCompoUserInfoPlay(user); }
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void setLockBoard(bool locked) override { seats->setLockBoard(locked); }
    void setDisplayDealerButton(Id user) override;
    void hideStartButton() override { dealCards_btn->asked(); }

    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    bool isPlaying(Id user) const override;
    int getTotalPlayer() const override;
    void clearUI() override;
    void handleUnknownObject(const std::string& key, const Json& data) override;
    // Between two matches a server may describe one in which nobody plays.
    void processGameDataForViewer(const Json& data) override;

    // Both styles show the one deck, and seats stand where they stand: only the choice is kept, for all card
    // games of this device.
    void setInterfaceBoard(bool modern) override;
    bool getInterfaceBoard() const override;
    void setCardStyle(bool modern) override;
    bool getCardStyle() const override;

    // Where hands open one after the other that is long after the result has come: everybody has a moment to
    // look at it before the table is laid for new settings.
    void resultShows();
    // Everybody who sits at the joined board.
    void laySeatsOut();
    void waitForMatch(); // none runs

    const Atlas atlas;
    // From below to above. A game's own things lie on the cloth, or come on top of all these.
    const Ref<stage::Sprite> cloth = addNew<stage::Sprite>("cloth");
    const Ref<Seats> seats;
    const Ref<Refusal> refusal = addNew<Refusal>("refusal");
    const Ref<TurnBar> turnBar;
    const Ref<DealerButton> dealCards_btn = addNew<DealerButton>("dealCards_btn");
    const Ref<CompoChiaBai> compoChiaBai = addNew<CompoChiaBai>("compoChiaBai");

protected:
    // What a game shows at a player's panel: once it is there, and whenever it may have got another place.
    virtual void furnish(CompoUserInfoPlay& /*panel*/) {}
    virtual void align(CompoUserInfoPlay& /*panel*/) {}
    virtual void requestStart(); // the player deals
    virtual void showJackpot(Id user, double coins);
    bool isSameTable = false; // it is cleared for new settings, and the same people play on

private:
    void layNewBoard();

    bool waitsForNewBoard = false; // the settings have changed, and a match or its result still shows
};

} // namespace cards
