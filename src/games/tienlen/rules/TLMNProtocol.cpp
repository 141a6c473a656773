#include "games/tienlen/rules/TLMNProtocol.h"
#include <nlohmann/json.hpp>

namespace tienlen {

using Keys = TLMNJSONKeys;

Json TLMNRequests::downCard(const Cards& cards, int playerNo, const std::string& startTime) {
    return {{Keys::COMMAND, TLMNCommand::DOWN_CARD},
            {Keys::CARDS, cards},
            {Keys::PLAYER_NO, playerNo},
            {Keys::START_TIME, startTime}};
}
Json TLMNRequests::passPlay(int playerNo, const std::string& startTime) {
    return {
        {Keys::COMMAND, TLMNCommand::PASS_PLAY}, {Keys::PLAYER_NO, playerNo}, {Keys::START_TIME, startTime}};
}
Json TLMNRequests::autoWin() { return {{Keys::COMMAND, TLMNCommand::AUTO_WIN}}; }
Json TLMNRequests::timeOut(int playerNo) {
    return {{Keys::COMMAND, TLMNCommand::AUTO_MOVE}, {Keys::PLAYER_NO, playerNo}};
}
Json TLMNRequests::layLuot() { return {{Keys::COMMAND, TLMNCommand::LAY_LUOT}}; }

} // namespace tienlen
