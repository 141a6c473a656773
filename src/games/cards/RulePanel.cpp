#include "games/cards/RulePanel.h"
#include "session/Global.h"

namespace cards {

void RulePanel::setSolo(bool value) {
    auto room = session::Global::getInstance().joinedRoom();
    solo = value && !(room && session::RoomInfo(room).getTotalPlayer() > 2);
}

} // namespace cards
