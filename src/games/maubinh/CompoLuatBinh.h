#pragma once
#include "games/cards/RulePanel.h"

namespace maubinh {

// Mậu binh has no rules to choose from.
class CompoLuatBinh : public cards::RulePanel {
public:
    std::string Rule() const override { return ""; }
    void setRule(const std::string&) override {}
    void showEnable(bool) override {}
    std::string defaultRule() const override { return ""; }
};

} // namespace maubinh
