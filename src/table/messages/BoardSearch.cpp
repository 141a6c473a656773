#include "table/messages/BoardSearch.h"
#include "stage/Clip.h"
#include "table/messages/GameLoaderController.h"

namespace table {

using namespace std::chrono_literals;

bool BoardSearch::isOn() const {
    auto& global = Global::getInstance();
    Room* mine = global.joinedRoom();
    return global.game().kind == session::Game::doors && !(mine && mine->IsGame());
}

void BoardSearch::look() {
    if (!isOn() || isAsking()) return;
    auto& global = Global::getInstance();
    if (!global.isCanPlay) return controller.leaveForMenu(global.maintenance);
    if (!asksForBoard() && !opening.isRunning()) opening.restart();
}

void BoardSearch::tryNext(const std::string& reason) {
    if (!asksForBoard()) controller.leaveForMenu(reason.empty() ? stage::Clip::caption("no-table") : reason);
}

bool BoardSearch::asksForBoard() {
    for (auto& room : net::VeskClient::getInstance().getRoomManager().getRoomList()) {
        if (!room->IsGame() || !tried.insert(room->getId()).second) continue;
        opening.stop();
        answer.restart(10s);
        controller.joinRoom(room->getId());
        return true;
    }
    return false;
}

void BoardSearch::expectReason() {
    if (isAsking()) answer.restart(3s);
}

void BoardSearch::stop() {
    answer.stop();
    opening.stop();
    tried.clear();
}

} // namespace table
