#pragma once
#include "games/cards/RulePanel.h"
#include "ui/Toggles.h"

namespace phom {

using net::Json;
using stage::Ref;

// Chooses whether a flush counts.
class CompoLuatPhom : public cards::RulePanel {
public:
    // The rules of a board are a list of these with commas between them.
    static constexpr const char* LUAT_CHOT_HA = "1";
    static constexpr const char* LUAT_DONG_HOA = "3";
    static constexpr const char* LUAT_U_THONG = "4";
    static constexpr const char* LUAT_KHONG_GUI = "8"; // nothing can be laid off
    static constexpr const char* LUAT_MAC_DINH = "";
    static bool hasRule(const std::string& rules, const char* code);

    explicit CompoLuatPhom(const Json& texts);

    std::string Rule() const override;
    void setRule(const std::string& rules) override;
    void showEnable(bool enabled) override { chk_DongHoa->setEnabled(enabled); }
    std::string defaultRule() const override { return LUAT_MAC_DINH; }

private:
    Ref<ui::CheckBox> chk_DongHoa;
};

} // namespace phom
