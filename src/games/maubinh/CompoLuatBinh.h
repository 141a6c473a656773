#pragma once
#include "session/Global.h"
#include "table/ICompoLuat.h"

namespace maubinh {

// Mậu binh has no rules to choose from: this only keeps whether a board is for two.
class CompoLuatBinh : public table::ICompoLuat {
public:
    std::string Rule() const override { return ""; }
    void setRule(const std::string&) override {}
    void showEnable(bool) override {}
    std::string getInviteString(const std::string&) const override { return ""; }
    std::string defaultRule() const override { return ""; }
    bool isSolo() const override { return solo; }
    // Never where more than two play.
    void setSolo(bool value) override {
        auto room = session::Global::getInstance().joinedRoom();
        solo = value && !(room && session::RoomInfo(room).getTotalPlayer() > 2);
    }

private:
    bool solo = false;
};

} // namespace maubinh
