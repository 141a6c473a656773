// A match, from the question whether to play to its result.
#include "base/Text.h"
#include "session/ErrorCode.h"
#include "session/GlobalConstants.h"
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "session/RuleTexts.h"
#include "table/messages/GameLoaderController.h"
#include "ui/Format.h"

namespace table {

using Codes = session::RequestKeys;
using Keys = session::JSONKeys;
using session::Setup;

namespace {

using namespace std::chrono_literals;

// Of a table that the player has just left, moves and questions may still come in: they change nothing.
struct PlayMoveHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (host.isGame() && !global.hasTakenLeave()) game.playMove(content);
    }
};

struct GetGameDataHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (host.isGame() && !global.MyInfo().isPlaying() && !global.hasTakenLeave())
            game.processGameDataForViewer(content);
    }
};

struct ReconnectHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (!host.isGame()) return;
        game.handleUnknownObject(Codes::RECONNECT, content);
        // The match after which he wanted to leave has ended without him.
        if (global.isStandUpAfterPlaying && !global.isPlaying())
            host.raise(session::KickUserEvent(session::KickUserEvent::STAND_UP));
    }
};

// The next match has been announced: the player agrees to what is new, and at once to what he knows.
struct ResponseStartGameHandler : Handler {
    ResponseStartGameHandler(IHost& host, GameLoaderController& controller) : Handler(host, controller) {
        host.on(session::DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY, this,
                &ResponseStartGameHandler::onDeal);
    }
    void handleMessage(const Json& content) override {
        if (!host.isGame()) return;
        components.hideStartQuestion(); // about what was announced before
        asked.reset();
        global.isStartAsked = false;
        auto before = global.getRoomSetup();
        before.rules.clear(); // without a word of rules there are none
        before.isSolo = false;
        auto setup = Setup::read(content, before), compared = setup;
        if (base::member(content, Keys::RULES).is_null()) compared.rules = global.setup.rules;
        bool hasChoice = controller.people.hasSeat() && !global.MyInfo().isRoomOwner();
        if (!hasChoice || !global.isDifferenceSetting(compared)) return agree(setup);
        asked = {global.joinedRoom()->getId(), setup};
        components.askToStart(question(setup), {this, [this, setup](bool agrees) {
                                                    asked.reset();
                                                    agrees ? agree(setup)
                                                           : controller.responseStartGame(false);
                                                }});
    }

private:
    // A club may deal without his answer. If he has cards, he plays for what was announced.
    void onDeal() {
        components.hideStartQuestion();
        auto match = std::exchange(asked, std::nullopt);
        bool hasCards = match && global.MyInfo().isPlaying();
        if (hasCards && match->table == global.joinedRoom()->getId()) take(match->setup);
    }

    std::string question(const Setup& setup) const {
        std::string time = global.timeOutToText(setup.betTime),
                    bet = ui::Format::Coin(base::text(setup.betCoin)),
                    solo = setup.isSolo ? "<br/>" + global.configured("lbBoardSolo") : "";
        if (setup.rules.empty()) return global.configured("ConfirmStartMatchMessage", {time, bet + solo});
        // It may end with a line of its own.
        std::string rules(base::trim(session::ruleText(setup.rules, global.gameID).body));
        return global.configured("ConfirmStartMatchMessageWithRules", {time, bet, rules + solo});
    }

    // Who only watches isn't asked, but the club may wait for him, too.
    void agree(const Setup& setup) {
        take(setup);
        controller.responseStartGame(true);
    }

    void take(const Setup& setup) {
        global.setup = setup;
        if (auto panel = components.compoLuatGame()) panel->setSolo(setup.isSolo);
        game.checkChangeHeaderGameName();
        components.updateSettings(setup);
    }

    struct Announced {
        Id table;
        Setup setup;
    };
    std::optional<Announced> asked; // he hasn't said whether he plays
};

// A board's owner has changed its settings.
struct UpdateBetCoinAndTimeOutHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        bool hasRules = components.compoLuatGame();
        if (host.isGame()) {
            auto setup = Setup::read(content, global.getRoomSetup());
            // Perhaps they are those of an owner who has left since.
            if (global.MyInfo().isRoomOwner()) global.setup = setup;
            components.updateSettings(setup);
            if (hasRules) game.handleUnknownObject(Keys::IS_SOLO, Json::object());
            return;
        }
        auto room = global.getRoom(base::readId(base::member(content, Keys::ROOM_ID)).value_or(-1));
        if (!room) return;
        Id board = room->getId();
        auto setup = Setup::read(content, session::RoomInfo(room).setup());
        if (!global.game().ownerSetsLimit) lobby.updateBetCoin(board, setup.betCoin);
        if (global.game().isListedWithRules) lobby.updateRule(board, setup.rules);
        if (hasRules) lobby.updateBoardData(board);
    }
};

struct EndMatchHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (host.isLobby()) return;
        // Whom it doesn't name may have been named before it.
        global.dealerId = base::readId(base::member(content, Keys::DEALER_USER)).value_or(global.dealerId);
        global.stopTimerToUpdateTimePlay();
        if (!base::flag(content, Keys::SUCCESS)) {
            global.setPlaying(false);
            game.handleUnknownObject(Codes::END_MATCH, content);
            host.showDealer();
            notice(global.configured("EndMatchErrorMessage"));
            // Who wanted to leave after it isn't dealt into the next one.
            return host.raise(session::KickUserEvent(session::KickUserEvent::STAND_UP));
        }
        std::string result = game.updateInterfaceWhenEndMatchAndGetResultString(
            base::member(content, Keys::RESULT_DATA), base::text(content, Keys::MORE_INFO));
        if (!result.empty()) host.finishMatch(result);
    }
};

struct ErrorHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        lobby.endLoading();
        controller.onNoTable();
        controller.returnToGroup();
        std::string message = base::text(content, Keys::ERROR_MESSAGE);
        if (controller.search.isOn()) return controller.search.tryNext(message);
        int code = base::integer(content, Keys::ERROR_CODE);
        if (code == session::ErrorCode::WRONG_PASSWORD) return components.showWrongPassword();
        bool isStart = code == session::ErrorCode::START_GAME;
        if (isStart && !host.isGame()) return;
        // A start may be refused like anything else: at once, or when the others have heard of it.
        if (std::exchange(global.isStartAsked, false) || isStart) restoreSettings();
        if (host.isGame()) {
            if (!global.isPlaying()) host.showDealer();
            if (!isStart) game.handleUnknownObject(Codes::ERRROR, content); // perhaps it refuses a move
        }
        if (message.empty()) return;
        components.compoNotify().Show(
            message, {.timeOut = ui::CompoNotify::usualTime, .top = global.game().noticeTop});
    }

private:
    // The next start goes out with what the room has.
    void restoreSettings() {
        global.setup = global.getRoomSetup();
        components.updateSettings(global.setup);
    }
};

} // namespace

void Handlers::addMatchHandlers() {
    add<PlayMoveHandler>(Codes::PLAY_MOVE);
    add<GetGameDataHandler>(Codes::GAME_DATA);
    add<ReconnectHandler>(Codes::RECONNECT);
    add<ResponseStartGameHandler>(Codes::RESPONSE_START_GAME);
    add<UpdateBetCoinAndTimeOutHandler>(Codes::UPDATE_BETCOIN_TIMEOUT);
    add<EndMatchHandler>(Codes::END_MATCH);
    add<ErrorHandler>(Codes::ERRROR);
}

} // namespace table
