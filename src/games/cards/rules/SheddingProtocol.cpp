#include "games/cards/rules/SheddingProtocol.h"
#include "base/Text.h"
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

std::vector<std::string> readRecord(const std::string& record, std::size_t count) {
    auto fields = base::split(record, ",");
    if (fields.size() > count) {
        auto name = fields.begin() + 1;
        fields.erase(name, name + static_cast<long>(fields.size() - count));
    }
    fields.resize(count);
    return fields;
}

} // namespace cards
