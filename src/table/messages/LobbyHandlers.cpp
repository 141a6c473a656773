// Rooms, boards and what may be bet.
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "table/messages/GameLoaderController.h"

namespace table {

using Codes = session::RequestKeys;
using Keys = session::JSONKeys;
using session::RoomInfo;

namespace {

Id board(const Json& content) { return base::readId(base::member(content, Keys::ROOM_ID)).value_or(0); }

struct LoadMenuListRoomHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        lobby.loadHeaderListRoom(base::listOf(content, Keys::LIST_GROUP_DATA));
    }
};

struct UpdateRoomDataHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override { lobby.updateBoardData(board(content)); }
};

struct UpdateTotalUserInAGroupHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (!host.isLobby()) return;
        for (auto& group : base::listOf(content, Keys::UPDATE_TOTAL_USER_IN_A_GROUP)) {
            lobby.updateUserCount(board(group), base::integer(group, Keys::NUM_USER));
        }
    }
};

struct PasswordBoardHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        lobby.updatePasswordBoardStatus(board(content), base::integer(content, Keys::RESULT_DATA) == 1);
    }
};

// Which default boards play Xì tố with the largest stack.
struct GetDefaultBoardMaxTay : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        global.listDefaultBoardMaxTay.clear();
        for (auto& room : base::listOf(content, Keys::LIST_DEFAULT_ROOM)) {
            if (auto id = base::readId(room)) global.listDefaultBoardMaxTay.insert(*id);
        }
    }
};

struct MaxBetHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto amount = [&](const char* key) {
            double value = base::number(content, key);
            return std::isnan(value) ? 0 : value;
        };
        global.updateMaxBet(amount(Keys::MAX_ITEM), amount(Keys::MAX_MILLION_ITEM));
        components.setBetDialogMaxBet(global.getMaxBet());
        double own = global.game().ownerSetsLimit ? global.MyInfo().coin() : global.getMaxBet();
        components.updateBetLimits(global.minBet, own);
        lobby.expectTableNow(); // where he wanted to go before he asked for this
        if (host.isGame()) game.handleUnknownObject(Codes::UPDATE_MAX_BET, content);
    }
};

struct UpdateMaxPlayerHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        // Seats are counted up to this, whatever a server says.
        auto& [least, most] = global.players();
        most = std::clamp(base::integer(content, Keys::MAX_PLAYER, most), 0, 100);
        least = base::integer(content, Keys::MIN_PLAYER, least);
    }
};

struct UpdateCustomMaxPlayerHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (global.game().choosesSeats && !host.isLobby())
            game.handleUnknownObject(Codes::CUSTOM_MAX_PLAYER, content);
    }
};

struct DealerUserHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        global.dealerId = base::readId(base::member(content, Keys::USER_ID)).value_or(0);
        host.showDealer();
    }
};

struct UpdateMatchIdHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto room = global.getRoom(board(content));
        if (!room || !host.isGame()) return;
        RoomInfo info(room);
        global.matchId = info.matchId();
        game.updateMatchId(room->getName(), global.matchId, info.isDefault(), info.roomType());
    }
};

struct LockBoardHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        bool locked = base::integer(content, Keys::LOCK_BOARD) == 1;
        if (host.isGame()) return controller.showLock(locked);
        if (global.game().hasLock()) lobby.updateLockBoard(board(content), locked);
    }
};

struct StatusBoardHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto room = global.getRoom(board(content));
        if (!room) return;
        global.boardStatus = base::unescape(RoomInfo(room).boardStatus());
        if (host.isGame()) {
            components.updateBoardStatus(global.boardStatus);
        } else {
            lobby.updateBoardStatus(room->getId(), global.boardStatus);
        }
    }
};

struct OpenSettingsHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json&) override {
        global.ShowCompoSettingForRoomowner();
        components.isOpenSettingAfterMatch = false;
    }
};

// No board is free for quick play.
struct UnAutoJoinHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json&) override { notice(global.configured("UnAutoJoinMessage")); }
};

} // namespace

void Handlers::addLobbyHandlers() {
    add<LoadMenuListRoomHandler>(Codes::MENU_LIST_ROOM);
    add<UpdateRoomDataHandler>(Codes::UPDATE_ROOM_DATA);
    add<UpdateTotalUserInAGroupHandler>(Codes::UPDATE_TOTAL_USER_IN_A_GROUP);
    add<PasswordBoardHandler>(Codes::CHANGE_BOARD_PASSWORD_STATUS);
    add<GetDefaultBoardMaxTay>(Codes::DEFAULTBOARD_MAX_TAY);
    add<MaxBetHandler>(Codes::UPDATE_MAX_BET);
    add<UpdateMaxPlayerHandler>(Codes::UPDATE_MAX_PLAYER);
    add<UpdateCustomMaxPlayerHandler>(Codes::CUSTOM_MAX_PLAYER);
    add<DealerUserHandler>(Codes::DEALER_USER);
    add<UpdateMatchIdHandler>(Codes::UPDATE_MATCHID);
    add<LockBoardHandler>(Codes::LOCK_BOARD);
    add<StatusBoardHandler>(Codes::CHANGE_STATUS_BOARD);
    add<OpenSettingsHandler>(Codes::OPEN_SETTINGS);
    add<UnAutoJoinHandler>(Codes::AUTO_JOIN);
}

} // namespace table
