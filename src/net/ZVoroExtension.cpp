#include "net/ZVoroExtension.h"
#include <numeric>

namespace net {

GameObject::~GameObject() {
    auto& ext = ZVoroExtension::getInstance();
    if (ext.gameObject == this) ext.gameObject = nullptr;
}

ZVoroExtension& ZVoroExtension::getInstance() {
    static ZVoroExtension only;
    return only;
}

void ZVoroExtension::init(GameObject* module, Room* localRoom) {
    gameObject = module;
    room = localRoom;
    if (IGameAI* engine = gameObject ? gameObject->gameAI() : nullptr; engine && room) engine->enter(*room);
}

void ZVoroExtension::handleClientRequest(User* user, const RequestCommand& request) {
    IGameAI* engine = gameObject ? gameObject->gameAI() : nullptr;
    if (!engine) return;
    if (request.command == ZVoroCommand::REQUEST_START_GAME) engine->startGame(user, request.content);
    if (request.command == ZVoroCommand::GAME) engine->handlePlayMoveRequest(user, request.content);
}

void ZVoroExtension::handleResponseRequest(const Json& answer, int controllerId, int requestId) {
    VeskClient::getInstance().receive({controllerId, requestId, answer});
}

void ZVoroExtension::destroy() {
    if (IGameAI* engine = gameObject ? gameObject->gameAI() : nullptr) engine->destroy();
}

void ScheduleManager::startTimeOut(Time time, base::Call<> callback) {
    timer.call = std::move(callback);
    timer.count = 1;
    timer.restart(time);
}

void PlayBoardAI::dealCard(int count) {
    assert(count * totalPlayer <= 52);
    std::vector<int> deck(52);
    std::iota(deck.begin(), deck.end(), 0);
    base::Loop::current().random.shuffle(deck);
    for (int seat = 1; seat <= totalPlayer; ++seat) {
        Ref<User> user = ext.getRoom()->getUserByPlayerNo(seat);
        if (user) user->cardList.assign(deck.begin() + (seat - 1) * count, deck.begin() + seat * count);
    }
}

} // namespace net
