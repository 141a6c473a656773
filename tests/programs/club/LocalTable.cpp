#include "club/LocalTable.h"

using namespace net;

LocalTable::LocalTable(IGameAI& engine, base::Call<const RequestCommand&> onAnswer) : engine(engine) {
    VeskClient::isConnectLocal = true;
    Json users = Json::array();
    for (int seat = 1; seat <= 4; ++seat) {
        std::string name = seat == 1 ? "Lan" : "Boss " + std::to_string(seat - 1);
        users.push_back({111111 * seat, name, 0, seat, {{"c", 8, "100000"}}});
    }
    room = client.initRoomDataInLocal(
        {{"r", {5, "Default_4", "VIP", true, false, false, 1, 4, {{"bc", 2, 100}}, 0, 999, 111111}},
         {"ul", users}});
    ZVoroExtension::getInstance().init(this, room);
    client.on(VeskServerEvent::RECEIVE_EXTENSION_DATA, this, [onAnswer](base::Event& event) {
        onAnswer(*dynamic_cast<VeskServerEvent&>(event).data.command);
    });
}

LocalTable::~LocalTable() {
    engine.destroy();
    ZVoroExtension::getInstance().init(nullptr, nullptr);
    VeskClient::isConnectLocal = false;
}

void LocalTable::ask(const std::string& command, const Json& body) {
    client.sendRequestLocal(client.getME(), {command, body});
}
