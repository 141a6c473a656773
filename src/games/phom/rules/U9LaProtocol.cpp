#include "games/phom/rules/U9LaProtocol.h"
#include <nlohmann/json.hpp>

namespace phom {

using Command = U9LaCommand;
using Keys = U9LaJSONKeys;

Json U9LaRequests::sendDownCard(int card) {
    return {{Keys::COMMAND, Command::DOWN_CARD}, {Keys::CARDS, card}};
}
Json U9LaRequests::sendGetCard() { return {{Keys::COMMAND, Command::GET_CARD}, {Keys::CARD_TEST, 0}}; }
Json U9LaRequests::sendAnPhom(int playerNo, int previousPlayer, const Cards& cards, int eaten,
                              const std::string& startTime) {
    return {{Keys::COMMAND, Command::AN_PHOM},
            {Keys::LIST_CARD, cards},
            {Keys::CARDS, eaten},
            {Keys::PLAYER_NO, playerNo},
            {Keys::PREVIOUS_PLAYER, previousPlayer},
            {Keys::START_TIME, startTime}};
}
Json U9LaRequests::sendHaPhom(const Cards& cards) {
    return {{Keys::COMMAND, Command::HA_PHOM}, {Keys::LIST_CARD, cards}};
}
Json U9LaRequests::sendDoiPhom(int phomId, const Cards& cards, const std::string& startTime) {
    return {{Keys::COMMAND, Command::DOI_PHOM},
            {Keys::START_TIME, startTime},
            {Keys::PHOM_ID, phomId},
            {Keys::LIST_CARD, cards}};
}
Json U9LaRequests::sendGuiNoi(const std::vector<PhomGuiNoi>& layOffs) {
    Json list = Json::array();
    for (auto& each : layOffs) list.push_back(each.getJSONObject());
    return {{Keys::COMMAND, Command::GUI_NOI}, {Keys::PHOM_LIST, list}};
}
Json U9LaRequests::sendAutoWin() { return {{Keys::COMMAND, Command::AUTO_WIN}}; }
Json U9LaRequests::sendSelectPhomLong(int playerNo, const Choice& choice, const std::string& startTime) {
    return {{Keys::COMMAND, Command::LIST_PHOM_SELECT}, {Keys::PLAYER_NO, playerNo},
            {Keys::LIST_CARD, choice.chosen},           {Keys::LIST_PHOM_NON_SELECTED, choice.other},
            {Keys::SELECT_CARDS, choice.selected},      {Keys::START_TIME, startTime},
            {Keys::LIST_PHOM_AN, choice.eaten}};
}
Json U9LaRequests::sendSkipSendCard(const std::string& startTime) {
    return {{Keys::COMMAND, Command::SKIP_SEND_CARD}, {Keys::START_TIME, startTime}};
}
Json U9LaRequests::sendRequestU() { return {{Keys::COMMAND, Command::USER_REQUEST_U}}; }

} // namespace phom
