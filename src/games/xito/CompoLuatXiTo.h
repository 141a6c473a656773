#pragma once
#include "games/cards/RulePanel.h"

namespace xito {

// The rules of a board. A player can't change them: the panel shows nothing, and keeps what the board has.
class CompoLuatXiTo : public cards::RulePanel {
public:
    static constexpr const char* LUAT_TU_DONG_THEO_2LA = "1"; // whoever has two cards follows the opening bet
    static constexpr const char* LUAT_TAY_LA_THU_5 = "2";     // the fifth card is dealt face down

    // Whatever was set, the board plays with both; before that with nothing.
    std::string Rule() const override { return isSet ? defaultRule() : ""; }
    void setRule(const std::string&) override { isSet = true; }
    void showEnable(bool) override {}
    std::string defaultRule() const override { return "1,3"; }

private:
    bool isSet = false;
};

} // namespace xito
