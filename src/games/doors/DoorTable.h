#pragma once
#include "games/doors/AvatarUserLayer.h"
#include "games/doors/CountDownTimer.h"
#include "games/doors/DatCuocLayer.h"
#include "games/doors/Door.h"
#include "games/doors/DoorMatch.h"
#include "games/doors/HashLines.h"
#include "games/doors/HieuUngThangThua.h"
#include "games/doors/Pages.h"
#include "table/MatchTable.h"
#include "ui/ClipButton.h"

namespace doors {

// How a game lays its table out.
struct Layout {
    const char *game, *atlas; // where the titles of its pages are
    DatCuocLayer::Places selector;
    std::vector<Point> seats;
    PhinhAnimationHandler::Manner flights;
    Point purse;  // where the player's coins go
    Point result; // what he has won or lost
    float resultSize;
};

// A game of one board on whose doors the whole room bets, as the table host sees it. Nobody has a seat or a
// hand: what is the same in every such game, and does nothing here, is this class. A game derives its table
// from this, adds its doors and what the result falls on, and has a DoorMatch that plays the messages of its
// server.
class DoorTable : public table::MatchTable<DoorMatch> {
public:
    DoorTable(table::IHost& host, const Layout& layout);
    ~DoorTable() override;

    void setGameConfig(const Json& texts) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void updateCompoUserInfoPlay(Id user) override; // the others' coins follow with the next match
    void clearUI() override;
    bool closeOne() override; // a page that is open

    // Or nobody who has a number at the board would hear of a running match.
    bool isPlaying(Id) const override { return false; }
    int getTotalPlayer() const override { return 0; }
    void updateBoardOwner(Id, Id) override {}
    void setLockBoard(bool) override {}
    void setDisplayDealerButton(Id) override {}
    void hideStartButton() override {}
    void handleUnknownObject(const std::string&, const Json&) override {}

    // --- For the match.
    virtual BetPlace* betPlace(int door) const = 0; // null where the table has none
    virtual void showPeople() = 0;                  // who isn't shown yet, while there is room
    virtual void showMyCoin() = 0;
    // Everybody in the room, whether or not he has a seat number; the richest first.
    std::vector<Ref<net::User>> people() const;
    // However many bets ask for a sound in a frame, it starts once.
    void playOnce(const std::string& sound);
    // The match closes it. Who presses back just then means the page, and not the table.
    void closeHistory();
    void notice(const std::string& text) { host.globalComponents().compoNotify().Show(text); }
    const History& history() const { return match->history(); }

    // From below to above. The doors lie on the cloth, and what the result falls on under the chips that fly,
    // or over them.
    const Ref<stage::Sprite> cloth = addNew<stage::Sprite>("cloth");
    const Ref<HashLines> md5TextField = addNew<HashLines>("md5TextField");
    const Ref<DatCuocLayer> datCuocLayer;
    const Ref<AvatarUserLayer> avatarUserLayer;
    const Ref<stage::Sprite> underChips = addNew<stage::Sprite>("underChips");
    const Ref<PhinhAnimationHandler> phinhAnimation;
    const Ref<stage::Sprite> overChips = addNew<stage::Sprite>("overChips");
    const Ref<HieuUngThangThua> hieuUngThangThua;
    const Ref<CompoHistoryBetTX> compoHistoryBet = addNew<CompoHistoryBetTX>("compoHistoryBet");
    const Ref<CompoListUserInBoard> compoListUserInBoard =
        addNew<CompoListUserInBoard>("compoListUserInBoard");

protected:
    // Where the chips of others come from and go to.
    virtual Point edgeOf(Id user) const { return avatarUserLayer->findAvatarPoint(user); }
    virtual void showHistory() { compoHistoryBet->show(history()); }
    virtual void askForPeople() = 0; // their page is to be shown
    // Buttons that open the two pages, with an icon centred at `middle` of their width.
    Ref<ui::ClipButton> addHistoryKey(const std::string& name, const stage::Rect& area, float middle);
    Ref<ui::ClipButton> addPeopleKey(const std::string& name, const stage::Rect& area,
                                     const std::string& icon, float middle);

private:
    Ref<ui::ClipButton> addKey(const std::string& name, const stage::Rect& area, const std::string& icon,
                               float middle, TablePage* page, base::Call<> open);
    std::array<TablePage*, 2> pages() const { return {compoHistoryBet, compoListUserInBoard}; }

    const Layout places;
    std::map<std::string, base::Time> lastPlayed;
    base::Timer justClosed{std::chrono::seconds(1), {}, 1};
};

} // namespace doors
