#pragma once
#include "net/Room.h"
#include "net/ZVoroExtension.h"
#include "table/ICompoLuat.h"

namespace table {

using net::Id;
using net::Json;
using net::Ref;
using net::User;

// A game at the table: everything between the host's bars and the cloth. The game screen holds one at a time
// and passes on to it what concerns the game. A call with data that it doesn't expect changes nothing.
class IGame : public ui::ZVSprite, public net::GameObject {
public:
    IGame();
    ~IGame() override;

    // --- Its launch.
    // The game's texts in the language of the player. Makes a new rule panel.
    virtual void setGameConfig(const Json& texts);
    const Json& texts() const { return *gameConfig; }
    std::string text(const std::string& key) const; // one of them
    // The panel of the last setGameConfig; null when the game has no rules to choose.
    virtual ICompoLuat* rulePanel() const { return nullptr; }
    // Whether the dialogs keep the panel of the game launched before.
    virtual bool keepsRulePanel() const { return false; }

    // --- People. `players` are the users of the room that hold a seat.
    // Afterwards each has a seat panel "compoUserInfoPlay_" + seat, and no other seat has one.
    virtual void updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) = 0;
    virtual void addUserSit(Id user) = 0;
    virtual void userLeaveGame(Id user, int seat) = 0;
    // His coins or his level have changed.
    virtual void updateCompoUserInfoPlay(Id user) = 0;
    // What he has left of the coins that he has brought to the table, in games that are played so.
    virtual double broughtBy(Id) const { return 0; }
    virtual void updateBoardOwner(Id previousOwner, Id newOwner) = 0;
    virtual void setLockBoard(bool locked) = 0;
    // For instance a seat panel; null when there is none of that name.
    virtual stage::Node* getChildObjectbyName(const std::string& name) const;
    // This user may start the next match.
    virtual void setDisplayDealerButton(Id user) = 0;
    virtual void hideStartButton() = 0;

    // Closes a page of the game's own, as the back key does. False when none is open.
    virtual bool closeOne() { return false; }

    // --- The match.
    virtual void playMove(const Json& data) = 0;
    // A running match, for somebody who watches.
    virtual void processGameDataForViewer(const Json& data) = 0;
    // Shows the end of the match. Gives the text of the result box; empty when the game does the rest itself.
    virtual std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) = 0;
    virtual bool isPlaying(Id user) const = 0;
    virtual int getTotalPlayer() const = 0;
    // Back to an empty table: no cards, no clocks, no seats.
    virtual void clearUI() = 0;
    // "recodt" the running match after a reconnect, "em" it is over and can't be settled, "isolo" the
    // settings have changed, "typeboard" the art of the board, "ruib" coins in Tài xỉu, "MID" the match,
    // "cmp" the seats, "err" something is refused, "umb" the server has answered what it always answers; any
    // other key changes nothing.
    virtual void handleUnknownObject(const std::string& key, const Json& data) = 0;
    virtual void updateChatInGame(const std::string& /*nick*/, const std::string& /*text*/, Id /*target*/,
                                  const std::string& /*time*/) {}

    // --- Looks, which the game keeps itself.
    virtual void setInterfaceBoard(bool) {}
    virtual bool getInterfaceBoard() const { return false; }
    virtual void setCardStyle(bool) {}
    virtual bool getCardStyle() const { return false; }

private:
    const std::unique_ptr<Json> gameConfig;
};

} // namespace table
