#include "games/phom/CompoLuatPhom.h"
#include "base/Text.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

namespace phom {

bool CompoLuatPhom::hasRule(const std::string& rules, const char* code) {
    return std::ranges::count(base::split(rules, ","), code) > 0;
}

CompoLuatPhom::CompoLuatPhom(const Json& texts)
    : introduction(base::text(texts, "Rule")), nameOfFlush(base::text(texts, "DongHoa")),
      nameOfJackpot(base::text(texts, "Jackpot")) {
    chk_DongHoa = addNew<ui::CheckBox>("chk_DongHoa", nameOfFlush);
}

std::string CompoLuatPhom::Rule() const {
    return base::join(chk_DongHoa->isSelected()
                          ? std::vector<std::string>{LUAT_CHOT_HA, LUAT_DONG_HOA, LUAT_U_THONG}
                          : std::vector<std::string>{LUAT_CHOT_HA, LUAT_U_THONG},
                      ",");
}

void CompoLuatPhom::setRule(const std::string& rules) {
    chk_DongHoa->setSelected(hasRule(rules, LUAT_DONG_HOA));
}

std::string CompoLuatPhom::getInviteString(const std::string& rules) const {
    if (rules.empty()) return "";
    std::vector<std::string> names;
    for (auto& code : base::split(rules, ",")) {
        if (code == LUAT_DONG_HOA) names.push_back(nameOfFlush);
        if (code == LUAT_JACKPOT) names.push_back(nameOfJackpot);
    }
    return introduction + "\n" + base::join(names, ", ");
}

Json CompoLuatPhom::getMoreData() const { return nullptr; }

// Never where more than two play.
void CompoLuatPhom::setSolo(bool value) {
    auto room = session::Global::getInstance().joinedRoom();
    solo = value && !(room && session::RoomInfo(room).getTotalPlayer() > 2);
}

} // namespace phom
