#pragma once
#include "games/cards/RulePanel.h"
#include "ui/Toggles.h"

namespace samloc {

using net::Json;
using stage::Ref;

// Chooses whether rich and poor hands, with nothing but face cards or without any, win at once.
class CompoLuatSam : public cards::RulePanel {
public:
    static constexpr const char* LUAT_SAMGIAUSAMNGHEO = "1";
    static constexpr const char* LUAT_MAC_DINH = "";

    explicit CompoLuatSam(const Json& texts);

    std::string Rule() const override;
    void setRule(const std::string& rules) override; // codes with commas between them
    void showEnable(bool enabled) override { chk_SamGiauSamNgheo->setEnabled(enabled); }
    std::string defaultRule() const override { return LUAT_MAC_DINH; }

private:
    Ref<ui::CheckBox> chk_SamGiauSamNgheo;
};

} // namespace samloc
