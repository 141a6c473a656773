#include "games/tienlen/rules/TLMNProtocol.h"
#include <nlohmann/json.hpp>

namespace tienlen {

using Keys = TLMNJSONKeys;

Json TLMNRequests::autoWin() { return {{Keys::COMMAND, TLMNCommand::AUTO_WIN}}; }
Json TLMNRequests::timeOut(int playerNo) {
    return {{Keys::COMMAND, TLMNCommand::AUTO_MOVE}, {Keys::PLAYER_NO, playerNo}};
}
Json TLMNRequests::layLuot() { return {{Keys::COMMAND, TLMNCommand::LAY_LUOT}}; }

} // namespace tienlen
