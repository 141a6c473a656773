#include "base/Json.h"
#include "club/GameServer.h"
#include "kit/Kit.h"
#include "net/MessageFilter.h"
#include "net/VeskClient.h"
#include "net/ZVoroExtension.h"

using namespace net;
using testing::ElementsAre;

namespace {

class ClientTest : public LoopTest {
protected:
    VeskClient client;
    std::vector<std::string> heard;

    ClientTest() {
        VeskClient::isConnectLocal = false;
        listen(VeskServerEvent::CONNECTED, [](auto& data) { return data.isReconnected ? "again" : "first"; });
        listen(VeskServerEvent::CONNECTION_CLOSE);
        listen(VeskServerEvent::CONNECTION_ERROR);
        listen(VeskServerEvent::SECURITY_ERROR);
        listen(VeskServerEvent::LOGIN_OK, [](auto& data) { return data.user->getName(); });
        listen(VeskServerEvent::LOGIN_FAILED);
        listen(VeskServerEvent::RECONNECT, [](auto& data) { return data.result ? "resumed" : "refused"; });
        listen(VeskServerEvent::JOIN_ROOM, [](auto& data) { return data.room->getName(); });
        listen(VeskServerEvent::USER_ENTER_ROOM, [](auto& data) { return data.user->getName(); });
        listen(VeskServerEvent::USER_EXIT_ROOM, [](auto& data) {
            return data.user->getName() + (data.room->containsUser(data.user) ? " still in" : " gone");
        });
        listen(VeskServerEvent::USER_LOST, [](auto& data) { return data.user->getJoinedRoom()->getName(); });
        listen(VeskServerEvent::SPECTATOR_TO_PLAYER, [](auto& data) { return std::to_string(data.userId); });
        listen(VeskServerEvent::PLAYER_TO_SPECTATOR,
               [](auto& data) { return std::to_string(data.previousPlayerId); });
        listen(VeskServerEvent::ROOM_CHANGE_OWNER,
               [](auto& data) { return std::to_string(data.newOwnerId); });
        listen(VeskServerEvent::RECEIVE_EXTENSION_DATA, [](auto& data) { return data.command->command; });
    }
    void listen(
        std::string_view type,
        std::function<std::string(VeskServerEvent::Data&)> detail = [](auto&) { return std::string(); }) {
        client.on(type, &client, [this, detail](Event& event) {
            std::string more = detail(static_cast<VeskServerEvent&>(event).data);
            heard.push_back(std::string(event.type) + (more.empty() ? "" : " " + more));
        });
    }
    using Event = base::Event;

    void system(int command, const Json& body) { client.receive({0, command, body}); }
    void joinTable() {
        client.setME(base::make<User>(7, "me"));
        system(4, {{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}},
                   {"ul", {{7, "me", 0, -1, Json::array()}, {8, "you", 0, -1, Json::array()}}}});
        system(4, {{"r", {5, "table", "A", true, false, false, 2, 4, Json::array(), 0, 10, 7}},
                   {"ul", {{"7", "me", 0, "1", {{"c", 5, "100"}}}, {8, "you", 0, 2, Json::array()}}}});
        heard.clear();
    }
};

TEST_F(ClientTest, LogsInJoinsResumesAfterACutAndLeaves) {
    // To resume nothing wasn't asked for, and behind a gateway a server has another address.
    Json token = {{"st", "T1"}, {"si", "/10.0.0.3:9933"}, {"rs", false}};
    club::GameServer server(Json::array({
        {{"expect", {0, 1, {{"un", "7"}, {"pw", "secret"}, {"zn", "ZVoro"}, {"ld", {{"g", 40}}}}}}},
        {{"expect", {0, 49, Json::object()}}},
        {{"send", {0, 49, token}}},
        {{"send", {0, 1, {{"id", 7}, {"un", "me"}, {"zn", "ZVoro"}, {"ep", 0}}}}},
        {{"send", {0, 4, {{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}}}}}},
        {{"expect", {1, 0, {{"c", "jr"}, {"p", {{"rid", 5}}}}}}},
        {{"send",
          {0,
           4,
           {{"r", {5, "table", "A", true, false, false, 2, 4, Json::array(), 0, 10, 7}},
            {"ul", {{7, "me", 0, 1, Json::array()}, {8, "you", 0, 2, Json::array()}}}}}}},
        {{"send", {0, 41, {{"r", 5}, {"u", {9, "new", 0, -1, Json::array()}}, {"ron", 7}}}}},
        {{"send", {0, 17, {{"r", 5}, {"u", 9}, {"p", 3}, {"ron", 7}}}}},
        {{"send", {0, 45, {{"r", 5}, {"u", {8}}, {"ron", 7}}}}},
        {{"wait", 500}},
        {{"cut", true}},
        {{"expect", {0, 49, {{"rt", "T1"}}}}},
        {{"send", {0, 49, {{"rs", true}}}}}, // its token stays as it is
        {{"send", {0, 49, {{"st", "T2"}}}}}, // or the next one comes by itself
        {{"send", {0, 49, {{"rs", true}}}}}, // told twice
        {{"cut", true}},
        {{"expect", {0, 49, {{"rt", "T2"}}}}},
        {{"send", {0, 49, {{"st", "T3"}}}}}, // many servers leave out what is false
        {{"expect", {0, 14, {{"r", 1}}}}},
    }));
    client.defaultSocket = server.key();
    client.on(VeskServerEvent::CONNECTED, &client, [&](Event& event) {
        if (!static_cast<VeskServerEvent&>(event).data.isReconnected)
            client.login("7", "secret", "ZVoro", {{"g", 40}});
    });
    client.connectSocket(server.key(), 3s, 20, 10s);
    until([&] { return heard.size() == 3; });
    EXPECT_THAT(heard, ElementsAre("CONNECTED first", "LOGIN_OK me", "JOIN_ROOM lobby"));
    heard.clear();
    client.sendRequest({"jr", {{"rid", 5}}});
    until([&] { return heard.size() == 4; });
    EXPECT_THAT(heard, ElementsAre("JOIN_ROOM table", "USER_ENTER_ROOM new", "SPECTATOR_TO_PLAYER 9",
                                   "USER_EXIT_ROOM you still in"));
    EXPECT_EQ(client.getME()->getJoinedRoom()->getUserByPlayerNo(3)->getName(), "new");
    EXPECT_EQ(client.getME()->getJoinedRoom()->getUserCount(), 2);
    heard.clear();
    advance(500ms);
    for (int cut = 0; cut < 2; ++cut) {
        until([&] { return !client.isConnected(server.key()); });
        EXPECT_EQ(client.getReconnectTimeCountDown(server.key()), 60s);
        advance(3s);
        until([&] {
            auto replies = std::count_if(heard.begin(), heard.end(),
                                         [](auto& each) { return each.starts_with("RECONNECT"); });
            return replies == cut + 1;
        });
    }
    EXPECT_EQ(client.getReconnectTimeCountDown(server.key()), std::nullopt);
    EXPECT_THAT(heard, ElementsAre("NOT_CONNECTED", "CONNECTED again", "RECONNECT resumed", "NOT_CONNECTED",
                                   "CONNECTED again", "RECONNECT refused"));
    client.leaveRoom(1);
    until([&] { return server.isDone() || !server.failure().empty(); });
    EXPECT_EQ(server.failure(), "");
    heard.clear();
    client.closeSocket(server.key());
    advance(5min);
    EXPECT_THAT(heard, ElementsAre("NOT_CONNECTED"));
}

TEST_F(ClientTest, ATokenGoesToTheSocketThatTheReplyNames) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    client.connectSocket(server.key());
    until([&] { return server.received.size() == 1; });
    system(49, {{"st", "mine"}, {"si", "/" + server.key()}});
    system(49, {{"st", "other"}, {"si", "/127.0.0.1:1"}});
    server.cut();
    until([&] { return !client.isConnected(server.key()); });
    advance(3s);
    until([&] { return server.received.size() == 2; });
    EXPECT_EQ(server.received.back().content, (Json{{"rt", "mine"}}));
}

TEST_F(ClientTest, ADroppedLineComesBackUnlessItWasStopped) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    client.connectSocket(server.key());
    until([&] { return server.received.size() == 1; });
    client.updateSessionToken("T1", server.key());
    client.disconnectToReconnect(server.key(), 5s);
    advance(7s);
    EXPECT_FALSE(client.isConnected(server.key()));
    advance(1s);
    until([&] { return server.received.size() == 2; });
    client.stopReconnect(server.key(), true);
    server.cut();
    until([&] { return !client.isConnected(server.key()); });
    advance(1min);
    EXPECT_THAT(heard, ElementsAre("CONNECTED first", "NOT_CONNECTED", "CONNECTED again", "NOT_CONNECTED"));
}

TEST_F(ClientTest, ALineThatBreaksBeforeItsTokenCameBeginsAnew) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    client.connectSocket(server.key());
    until([&] { return server.received.size() == 1; });
    server.cut();
    until([&] { return !client.isConnected(server.key()); });
    advance(3s);
    until([&] { return server.received.size() == 2; });
    EXPECT_THAT(heard, ElementsAre("CONNECTED first", "NOT_CONNECTED", "CONNECTED first"));
}

// A balancer takes it also while the server is away.
TEST_F(ClientTest, ALineOnWhichNobodyAnswersDoesNotEndItsTries) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    client.connectSocket(server.key(), 3s, 3, 10s);
    std::size_t tries = 0;
    for (auto left : {9000ms, 6000ms, 3000ms, -1ms}) {
        ++tries;
        until([&] { return server.received.size() == tries; });
        server.cut();
        until([&] { return !client.isConnected(server.key()); });
        EXPECT_EQ(client.getReconnectTimeCountDown(server.key()), left);
        advance(3s);
    }
    advance(1min);
    EXPECT_EQ(server.received.size(), tries);
}

TEST_F(ClientTest, ASessionThatNobodyKnowsAnythingOfIsOfferedOnAnotherLine) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    client.connectSocket(server.key(), 3s, 20);
    until([&] { return server.received.size() == 1; });
    client.updateSessionToken("T1", server.key());
    server.cut();
    until([&] { return !client.isConnected(server.key()); });
    advance(3s);
    until([&] { return server.received.size() == 2; });
    for (std::size_t offers : {2, 3}) {
        advance(14s);
        EXPECT_EQ(server.received.size(), offers);
        advance(1s);
        until([&] { return server.received.size() == offers + 1; });
        EXPECT_EQ(server.received.back().content, (Json{{"rt", "T1"}}));
    }
}

TEST_F(ClientTest, TriesAgainUntilItConnectsOrIsClosed) {
    std::string key = "127.0.0.1:1";
    client.connectSocket(key, 1s, 3, 1s);
    until([&] { return heard.size() == 1; });
    EXPECT_EQ(client.getReconnectTimeCountDown(key), 3s);
    for (std::size_t tries = 2; tries <= 4; ++tries) {
        advance(1s);
        until([&] { return heard.size() == tries; });
    }
    EXPECT_EQ(heard.back(), "ERROR_SECURITY");
    EXPECT_LT(*client.getReconnectTimeCountDown(key), 0s);
    advance(1min);
    EXPECT_EQ(heard.size(), 4u);

    client.connectSocket(key, 1s, 3, 1s);
    until([&] { return heard.size() == 5; });
    client.closeSocket(key);
    advance(1min);
    EXPECT_EQ(heard.size(), 5u);
}

TEST_F(ClientTest, FollowsUsersAndOwners) {
    joinTable();
    Ref<Room> table = client.getME()->getJoinedRoom();
    EXPECT_EQ(table->getName(), "table");
    EXPECT_EQ(client.getME()->getPlayerId(), 1);
    EXPECT_EQ(client.currentGroup, "A");
    EXPECT_EQ(client.lobbyRoomId, 1);
    system(41, {{"r", 5}, {"u", {9, "new", 0, -1, Json::array()}}, {"ron", 8}});
    system(17, {{"r", 5}, {"u", 9}, {"p", 3}});
    EXPECT_EQ(table->getUserByPlayerNo(3)->getName(), "new");
    system(18, {{"r", 5}, {"id", 9}, {"p", 3}, {"ron", 8}});
    system(45, {{"r", 5}, {"u", {8}}, {"ron", 7}});
    EXPECT_EQ(table->getUserById(8), nullptr);
    system(43, {{"u", {8}}, {"ljr", nullptr}});
    system(43, {{"u", {9}}, {"ljr", {1, 5}}, {"lro", {0, 9}}});
    EXPECT_THAT(heard,
                ElementsAre("ROOM_CHANGE_OWNER 8", "USER_ENTER_ROOM new", "SPECTATOR_TO_PLAYER 9",
                            "PLAYER_TO_SPECTATOR 3", "ROOM_CHANGE_OWNER 7", "USER_EXIT_ROOM you still in",
                            "USER_LOST lobby", "ROOM_CHANGE_OWNER 9", "USER_LOST table"));
    EXPECT_EQ(table->getUserCount(), 1);
}

// Many servers leave out what is 0, false or empty.
TEST_F(ClientTest, WhatIsLeftOutIsZero) {
    listen(VeskServerEvent::JOIN_FAILED);
    joinTable();
    Ref<Room> table = client.getME()->getJoinedRoom();
    system(42, {{"r", 5}, {"uc", 3}});
    EXPECT_EQ(table->userCount, 3);
    system(47, {{"r", 5}});
    EXPECT_EQ(table->getOwnerId(), 0);
    system(4, Json::object()); // refused for a reason that is 0
    system(4, {{"r", {0, "first", "A", false, false, false, 0, 0, Json::array()}}});
    system(41, {{"u", {9, "new", 0, -1, Json::array()}}});
    EXPECT_THAT(heard,
                ElementsAre("ROOM_CHANGE_OWNER 0", "JOIN_FAILED", "JOIN_ROOM first", "USER_ENTER_ROOM new"));
}

TEST_F(ClientTest, PassesOverMessagesWithoutSense) {
    joinTable();
    for (int command : {1, 4, 6, 11, 12, 15, 17, 18, 20, 41, 42, 43, 44, 45, 47, 48, 49, 53, 99}) {
        for (const Json& body :
             {Json::object(), Json{{"r", "x"}, {"u", {{}}}, {"ul", 5}, {"rl", {1}}, {"ep", nullptr}},
              Json{{"r", 5}, {"u", {8}}, {"p", {1}}, {"ron", "x"}, {"vl", {{1}}}}}) {
            system(command, body);
        }
    }
    joinTable();
    system(48, {{"ul", {{{"a", 98}}, {{"a", "41"}, {"r", "5"}, {"u", {"9", "new", 0, "2", {}}}}}}});
    EXPECT_EQ(heard.back(), "USER_ENTER_ROOM new");
}

TEST_F(ClientTest, ADroppedRoomLivesAsLongAsSomebodyHoldsOneOfItsUsers) {
    client.setME(base::make<User>(1, "me"));
    joinTable();
    base::Weak<Room> table = client.getME()->getJoinedRoom();
    base::Weak<User> other = table->getUserById(8);
    system(44, {{"r", 5}});
    ASSERT_TRUE(table);
    EXPECT_EQ(client.getME()->getJoinedRoom()->getUserByPlayerNo(2), other);
    client.setME(nullptr);
    EXPECT_FALSE(table);
    EXPECT_FALSE(other);
}

TEST_F(ClientTest, ARecordLeftInTheLobbyOutlivesTheTableItCreated) {
    client.setME(base::make<User>(7, "me"));
    system(4, {{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}},
               {"ul", {{7, "me", 0, -1, Json::array()}}}});
    system(6, {{"r", {6, "mine", "A", true, false, false, 1, 4, Json::array(), 0, 10, 7}}});
    system(15, {{"rl", Json::array()}});
    system(4, {{"r", {5, "table", "A", true, false, false, 1, 4, Json::array(), 0, 10, 8}},
               {"ul", {{7, "me", 0, 1, Json::array()}}}});
    Ref<User> left = client.getRoomManager().getRoomById(1)->getUserById(7);
    EXPECT_EQ(left->getJoinedRoom(), nullptr);
    system(45, {{"r", 1}, {"u", {7}}});
    EXPECT_EQ(heard.back(), "USER_EXIT_ROOM me still in");
}

TEST_F(ClientTest, ARoomIsFoundUnderTheNameItHasNow) {
    auto board = [](int id, const char* name) {
        return Json{id, name, "A", true, false, false, 0, 4, Json::array(), 0, 10, 8};
    };
    auto& rooms = client.getRoomManager();
    system(6, {{"r", board(5, "old")}});
    base::Weak<Room> before = rooms.getRoomById(5);
    system(6, {{"r", board(5, "new")}});
    EXPECT_EQ(rooms.getRoomByName("old"), nullptr);
    EXPECT_FALSE(before);
    system(6, {{"r", board(6, "new")}});
    system(44, {{"r", 5}});
    EXPECT_EQ(rooms.getRoomByName("new"), rooms.getRoomById(6));
}

TEST_F(ClientTest, AListenerThatFailsSparesTheRestOfABatch) {
    joinTable();
    client.on(VeskServerEvent::SPECTATOR_TO_PLAYER, &client, [](Event&) { throw std::runtime_error("oh"); });
    system(48, {{"ul",
                 {{{"a", 17}, {"r", 5}, {"u", 8}, {"p", 3}},
                  {{"a", 41}, {"r", 5}, {"u", {9, "new", 0, -1, Json::array()}}}}}});
    EXPECT_EQ(heard.back(), "USER_ENTER_ROOM new");
}

TEST_F(ClientTest, OfflineALocalEngineAnswersAsTheServerWould) {
    VeskClient::isConnectLocal = true;
    struct Engine : IGameAI, GameObject {
        void startGame(User* user, const Json& params) override {
            ZVoroExtension::getInstance().handleResponseRequest(
                {{"c", "pm"}, {"p", {{"from", user->getId()}, {"bet", params["bc"]}}}});
        }
        void handlePlayMoveRequest(User*, const Json&) override {}
        void destroy() override {}
        IGameAI* gameAI() override { return this; }
    } engine;
    Json users = Json::array();
    for (int seat = 1; seat <= 4; ++seat)
        users.push_back({seat * 111111, "p" + std::to_string(seat), 0, seat, Json::array()});
    auto room = client.initRoomDataInLocal(
        {{"r", {5, "Default_4", "VIP", true, false, false, 1, 4, Json::array(), 0, 999, 111111}},
         {"ul", users}});
    ZVoroExtension::getInstance().init(&engine, room);
    EXPECT_EQ(client.getME(), room->getUserByPlayerNo(1));
    client.sendRequest({"ignored"});
    client.sendRequestLocal(client.getME(), {"nobody"});
    client.sendRequestLocal(client.getME(), {"rsg", {{"bc", 100}}});
    EXPECT_THAT(heard, ElementsAre("RECEIVE_EXTENSION_DATA pm"));

    PlayBoardAI().dealCard();
    std::set<int> dealt;
    for (auto& user : room->getUserList()) dealt.insert(user->cardList.begin(), user->cardList.end());
    EXPECT_EQ(dealt.size(), 52u);
    {
        GameObject passing;
        ZVoroExtension::getInstance().init(&passing, nullptr);
    }
    ZVoroExtension::getInstance().destroy();
    VeskClient::isConnectLocal = false;
}

TEST(FilterTest, CutsFramesHoweverTheyArrive) {
    MessageFilter filter;
    std::vector<std::string> heard;
    filter.onMessage = [&](Message message) {
        heard.push_back(std::to_string(message.requestId) + base::text(message.content, "t"));
    };
    filter.onTrace = [&](const std::string&) { heard.push_back("trace"); };
    std::string all = MessageFilter::frame({0, 4, {{"t", "ế"}}}) +
                      MessageFilter::frame({1, 0, {{"t", "b"}}}) + std::string("\0\0\0\1x", 5) +
                      std::string("\0\0\0\0", 4) + MessageFilter::frame({1, 0, Json::array()}) +
                      MessageFilter::frame({1, 0, {{"t", "c"}}});
    for (std::size_t size : {std::size_t(1), std::size_t(7), all.size()}) {
        heard.clear();
        for (std::size_t i = 0; i < all.size(); i += size) EXPECT_TRUE(filter.receive(all.substr(i, size)));
        EXPECT_THAT(heard, ElementsAre("4ế", "0b", "trace", "trace", "trace", "0c"));
    }
    EXPECT_FALSE(filter.receive(std::string("\xff\xff\xff\xff\0", 5)));
}

} // namespace
