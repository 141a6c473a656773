#pragma once
#include "net/User.h"

namespace session {

// What the session's state asks of the table's screens and dialogs, and of the game server. The table host
// implements it; without one, nothing happens and nobody plays.
class TableCalls {
public:
    virtual ~TableCalls() = default;

    // Whether this user takes part in the running match.
    virtual bool isPlaying(net::Id) const { return false; }
    // What he has left of the coins that he has brought to the table, in games that are played so.
    virtual double broughtBy(net::Id) const { return 0; }
    // The shared dialogs take over what belongs to the loaded game.
    virtual void refreshComponents() {}
    // Redraws the seat panel of that user, if the table shows.
    virtual void updateCompoUserInfoPlay(net::Id) {}
    virtual void playEmotion(int /*seat*/, const std::string& /*name*/) {}
    virtual void showNotice(const std::string&) {}
    virtual void sendUpdatePlayTime(int /*minutes*/) {}
    // Hides the create-board dialog and empties the lobby, before another group is entered.
    virtual void clearLobby() {}

    // The owner's settings.
    virtual bool hasRulePanel() const { return false; }
    virtual std::string defaultRule() const { return ""; }
    struct Offer {
        double bet;
        std::string rules;
        bool visible;
    };
    virtual void offerSettings(const Offer&) {}
};

} // namespace session
