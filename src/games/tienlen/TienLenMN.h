#pragma once
#include "games/cards/CompoChiaBai.h"
#include "games/cards/DealerButton.h"
#include "games/cards/Refusal.h"
#include "games/cards/Seats.h"
#include "games/cards/ThrownPile.h"
#include "games/tienlen/BoxCardsOwner.h"
#include "games/tienlen/CompoLuatTienLen.h"
#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/UserSeat_mc.h"
#include "games/tienlen/offline/Server.h"
#include "table/IGame.h"
#include "table/Screens.h"

namespace tienlen {

using net::Id;
using net::User;

// Tiến lên miền Nam, as the table host sees it: seats, cards and buttons, on which GUIProcess plays the
// messages of the game server. Offline it brings a server of its own, with three bots.
class TienLenMN : public table::IGame, private offline::OfflineTable {
public:
    explicit TienLenMN(table::IHost& host);
    ~TienLenMN() override;

    void setGameConfig(const Json& texts) override;
    table::ICompoLuat* rulePanel() const override { return luat; }
    void reloadGUI() override;

    void updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override { seats->addUserSit(user); }
    void userLeaveGame(Id user, int seat) override;
    void updateCompoUserInfoPlay(Id user) override { seats->updateCompoUserInfoPlay(user); }
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void setLockBoard(bool locked) override;
    void setDisplayDealerButton(Id user) override { dealCards_btn->setDisplayDealerButton(user); }
    void hideStartButton() override { dealCards_btn->visible = false; }

    void playMove(const Json& data) override { guiProcess.playMove(data); }
    void processGameDataForViewer(const Json& data) override { guiProcess.processGameDataForViewer(data); }
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    bool isPlaying(Id user) const override;
    int getTotalPlayer() const override { return guiProcess.mainBoard.totalPlayer; }
    void clearUI() override;
    void handleUnknownObject(const std::string& key, const Json& data) override;

    // Both styles show the one deck, and seats stand where they stand: only the choice is kept.
    void setInterfaceBoard(bool modern) override;
    bool getInterfaceBoard() const override;
    void setCardStyle(bool modern) override;
    bool getCardStyle() const override;

    // --- For GUIProcess.
    void send(const Json& body);
    void PlaySound(int id);
    void refuse(const std::string& reason) { refusal->say(reason); } // a play
    base::Timer turnSound; // tells the player of his turn, when the cards have landed
    std::string text(const std::string& key) const; // of the game's text file
    bool isCheckAutoChooseCard() const;
    // Everybody who sits at the joined board.
    void laySeatsOut();

    table::IHost& host;
    // Too small to be seen; until the first deal, so that its pictures are on the graphics card by then.
    const Ref<stage::Sprite> deck = addNew<stage::Sprite>("deck");
    // From below to above.
    const Ref<BoxCardsOwner> CardOwner = addNew<BoxCardsOwner>("OwnerCards_mc");
    const Ref<cards::ThrownPile> downCardLayer; // over the hand that they come from
    const Ref<stage::Sprite> openHands = addNew<stage::Sprite>("openHands"); // at the end of a match
    const Ref<GiaTriBaiEffect> hieuUngGiaTriBai = addNew<GiaTriBaiEffect>("hieuUngGiaTriBai");
    const Ref<cards::Refusal> refusal = addNew<cards::Refusal>("refusal");
    const Ref<cards::Seats> seats = addNew<cards::Seats>("seats", atlasTLMN);
    const Ref<stage::Clip> hieuUngLayLuot_mc = addNew<stage::Clip>("HieuUngLayLuot_mc", "HieuUngLayLuot_mc");
    const Ref<stage::Clip> yourTurn = addNew<stage::Clip>("yourTurn", "YourTurn");
    const Ref<cards::ActionButton> layLuot_btn, pass_btn, play_btn;
    const Ref<cards::DealerButton> dealCards_btn = addNew<cards::DealerButton>("dealCards_btn");
    const Ref<cards::CompoChiaBai> compoChiaBai = addNew<cards::CompoChiaBai>("compoChiaBai");

private:
    Ref<cards::ActionButton> button(const std::string& name, const std::string& texture, float x);
    void onClickDealCards();
    void layNewBoard();

    // --- OfflineTable.
    void showCoins(base::Id userId, double coins) override;
    void showResult(const Json& rows, const std::string& moreInfo) override;
    std::string playerName() const override;

    GUIProcess guiProcess{*this};
    std::unique_ptr<Json> gameConfig;
    Ref<CompoLuatTienLen> luat;
    std::unique_ptr<offline::Server> server;
    bool isEntered = false;        // the offline table
    bool waitsForNewBoard = false; // the settings have changed during a match
    // Offline the box comes by itself, when the hands and coins have been seen.
    base::Timer resultBox{std::chrono::milliseconds(2500),
                          base::Call<>(this, [this] { host.globalComponents().showMatchResult(); }), 1};
};

} // namespace tienlen
