#include "games/cards/rules/SheddingProtocol.h"
#include <nlohmann/json.hpp>

namespace cards {

using Keys = SheddingJSONKeys;

base::Json SheddingRequests::downCard(const Cards& cards, int playerNo, const std::string& startTime) {
    return {{Keys::COMMAND, SheddingCommand::DOWN_CARD},
            {Keys::CARDS, cards},
            {Keys::PLAYER_NO, playerNo},
            {Keys::START_TIME, startTime}};
}
base::Json SheddingRequests::passPlay(int playerNo, const std::string& startTime) {
    return {{Keys::COMMAND, SheddingCommand::PASS_PLAY},
            {Keys::PLAYER_NO, playerNo},
            {Keys::START_TIME, startTime}};
}

} // namespace cards
