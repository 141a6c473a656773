#pragma once
#include "net/Message.h"
#include "ui/ZVSprite.h"

namespace table {

// A game's rule panel ("luật"), with which a table's owner chooses how it is played. The dialogs that create
// a board and change its settings both show it. A rule code is the game's own affair.
class ICompoLuat : public ui::ZVSprite {
public:
    virtual std::string Rule() const = 0;
    virtual void setRule(const std::string& rules) = 0;
    virtual void showEnable(bool enabled) = 0;
    // The line that names these rules in an invitation; empty when they mean nothing here.
    virtual std::string getInviteString(const std::string& rules) const = 0;
    virtual std::string defaultRule() const = 0;
    // Further choices of the game.
    virtual net::Json getMoreData() const { return net::Json::object(); }
    virtual bool isSolo() const { return false; }
    virtual void setSolo(bool) {}
    virtual void enableOptionSolo(bool) {}
};

} // namespace table
