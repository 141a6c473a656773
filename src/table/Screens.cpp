#include "table/Screens.h"
#include "net/VeskClient.h"
#include "session/Events.h"
#include "session/RequestKeys.h"
#include <nlohmann/json.hpp>

namespace table {

using session::KickUserEvent, session::ResultEvent;

void IHost::showDealer() { gameScreen().updateDealerUser(Global::getInstance().whoDeals()); }

void IHost::finishMatch(const std::string& result) {
    auto& global = Global::getInstance();
    auto& components = globalComponents();
    if (components.isOpenSettingAfterMatch && global.MyInfo().isRoomOwner()) {
        global.ShowCompoSettingForRoomowner();
        components.isOpenSettingAfterMatch = false;
    }
    components.setMatchResult(result);
    global.setPlaying(false);
    showDealer();
    global.refreshMyInfo();
    raise(ResultEvent(ResultEvent::SHOWS));
    if (!global.listUserWillBeStandUp.empty()) raise(KickUserEvent(KickUserEvent::STAND_UP_BY_OWNER));
    if (global.isStandUpAfterPlaying) raise(KickUserEvent(KickUserEvent::STAND_UP));
    raise(KickUserEvent(KickUserEvent::BLACK_LIST));
    net::VeskClient::getInstance().sendRequest(
        {session::RequestKeys::GET_EXT_COMMAND_REQUEST, Json::object()});
}

} // namespace table
