/*
 * Builds the JSON bodies of the player's moves; each request function sets the "cmd" and the
 * fields that go with it, and sends nothing itself. Cards keep the order given, since their places
 * tell the chi.
 */
#include "games/maubinh/rules/BXXProtocol.h"
#include <nlohmann/json.hpp>

namespace maubinh {

using Keys = BXXJSONKeys;

Json XapXamRequests::binhXong(int playerNo, const Cards& cards, const std::string& startTime) {
    return {{Keys::COMMAND, BXXCommand::BINH_XONG},
            {Keys::PLAYER_NO, playerNo},
            {Keys::CARDS, cards},
            {Keys::START_TIME, startTime}};
}

Json XapXamRequests::doiBai(int playerNo, const std::string& startTime) {
    return {{Keys::COMMAND, BXXCommand::DOI_BAI}, {Keys::PLAYER_NO, playerNo}, {Keys::START_TIME, startTime}};
}

Json XapXamRequests::autoMauBinh(const Cards& cards, int playerNo, const std::string& startTime) {
    return {{Keys::COMMAND, BXXCommand::MAU_BINH},
            {Keys::CARDS, cards},
            {Keys::PLAYER_NO, playerNo},
            {Keys::START_TIME, startTime}};
}

Json XapXamRequests::dealCardComplete() { return {{Keys::COMMAND, BXXCommand::DEAL_CARD_COMPLETE}}; }

// Unlike the other requests, this one carries the cards as one text and not as an array.
Json XapXamRequests::listCardBinh(int playerNo, const Cards& cards, int sendCount) {
    return {{Keys::COMMAND, BXXCommand::LIST_CARD_BINH},
            {Keys::PLAYER_NO, playerNo},
            {Keys::CARDS, getListCardBinh(cards)},
            {Keys::SENDED_COUNT, sendCount}};
}

std::string XapXamRequests::getListCardBinh(const Cards& cards) {
    std::string text;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // The first chi has 3 cards and the middle one 5, so a new chi starts at index 3 and at 8.
        if (i > 0) text += i == 3 || i == 8 ? '-' : ',';
        text += std::to_string(cards[i]);
    }
    return text;
}

} // namespace maubinh
