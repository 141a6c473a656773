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
    virtual std::string defaultRule() const = 0;
    virtual bool isSolo() const { return false; }
    virtual void setSolo(bool) {}
};

} // namespace table
