#pragma once
#include "games/cards/RulePanel.h"
#include "ui/Toggles.h"

namespace tienlen {

using net::Json;
using stage::Ref;

// Chooses how a board is played: places count, or the first takes all. It also keeps the smart
// selection of cards, which it doesn't show.
class CompoLuatTienLen : public cards::RulePanel {
public:
    static constexpr const char* LUAT_MIEN_NAM = "1"; // first, second …
    static constexpr const char* LUAT_DEM_LA = "2";   // left cards count
    static constexpr const char* LUAT_MIEN_BAC = "3"; // the northern rules: known, but never offered

    explicit CompoLuatTienLen(const Json& texts);

    std::string Rule() const override;
    void setRule(const std::string& rules) override;
    void showEnable(bool enabled) override;
    std::string defaultRule() const override { return LUAT_MIEN_NAM; }

    bool isCheckAutoChooseCard = true;

private:
    Ref<ui::RadioButton> rdb_LuatMienNam, rdb_LuatDemLa;
    Ref<ui::RadioButton> rdb_LuatMienBac; // of their group, but not on the panel
};

} // namespace tienlen
