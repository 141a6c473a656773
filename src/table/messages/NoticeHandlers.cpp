// What the server has to say: announcements, maintenance, tournaments, levels.
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "table/messages/GameLoaderController.h"
#include "ui/Format.h"

namespace table {

using Codes = session::RequestKeys;
using Constants = session::GlobalConstants;
using Keys = session::JSONKeys;

namespace {

struct ReceiveAnnouncement : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        host.showMessageAdmin(base::text(content, Keys::ANNOUNCEMENT));
    }
};

struct NoticeSystemHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        std::string coins = ui::Format::Coin(base::text(content, Keys::COIN));
        switch (base::integer(content, Keys::NOTICE_TYPE)) {
        case Constants::KICK_OUT: return showRemoval(content);
        case 1:
            return notice(global.configured("MessageLevelUp",
                                            {base::text(content, Keys::LEVEL_NO), coins, global.currency()}));
        case 2: return notice(ui::captioned("coins-given", {coins, global.currency()}));
        }
    }

private:
    void showRemoval(const Json& content) {
        std::string nick = ui::StringUtils::plainText(base::name(content, Keys::NICK_NAME));
        if (nick.empty()) return;
        bool isMe = base::readId(base::member(content, Keys::USER_ID)) == global.MyInfo().userId();
        std::string text =
            global.configured(global.isPlaying() ? "MessageKickedOut" : "MessageNoticeOwnerKickOut");
        if (!isMe) {
            // The text speaks to the player: it is about somebody else here.
            std::string about = text;
            for (auto you : {"Bạn", "You", "អ្នក"}) {
                if (about == text) about = base::replaceFirst(text, you, nick);
            }
            text = about != text ? about : nick + ": " + text;
        }
        isMe && !global.isPlaying() ? notice(text) : game.Notice(text);
    }
};

struct MaintainServerHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto minutes = [&](const char* key) {
            int value = base::integer(content, key);
            return std::to_string(value ? value : 5);
        };
        global.isCanPlay = false;
        global.maintenance = global.configured(
            "MaintainMessage", {minutes(Keys::MAINTAIN_TIME_REMAING), minutes(Keys::TIME_TO_MAINTAIN)});
        components.compoNotify().ShowWithAgree(global.maintenance, {});
    }
};

// The account has been signed in elsewhere: this line won't come back.
struct UserLoginOtherSession : Handler {
    using Handler::Handler;
    void handleMessage(const Json&) override {
        auto& client = net::VeskClient::getInstance();
        client.stopReconnect(client.defaultSocket, true);
        global.isLoginOtherSession = true;
        components.showEffectLoginOtherSession();
    }
};

struct TournamentBlockFunctionHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json&) override { notice(ui::captioned("not-in-tournament")); }
};

struct TournamentInfoHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        global.tourId = base::integer(content, Keys::TOUR_ID);
        global.setup = session::Setup::read(content, global.setup);
        global.isCanChat = base::flag(content, Keys::IS_CAN_CHAT);
        if (host.isGame()) game.updatePosition(global.joinedRoom(), false); // some rounds hide who plays
    }
};

struct WarningUserLeaveOrTimeOut : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        notice(ui::captioned("left-and-late",
                             {std::to_string(base::integer(content, Keys::USER_LEAVING_ON_PLAYING)),
                              std::to_string(base::integer(content, Keys::TIME_OUT))}));
    }
};

struct UpdateCoinUserHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto user = base::readId(base::member(content, Keys::USER_ID));
        if (user && host.isGame()) game.updateCompoUserInfoPlay(*user);
    }
};

struct GetUserLevelTableHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        global.levelListInfo.clear();
        for (auto& row : base::listOf(content, Keys::USER_LEVEL_TABLE)) {
            // The first row of a level counts.
            global.levelListInfo.emplace(base::integer(base::element(row, 0)),
                                         base::number(base::element(row, 1)));
        }
    }
};

} // namespace

void Handlers::addNoticeHandlers() {
    add<ReceiveAnnouncement>(Codes::RECEIVE_ANNOUNCEMENT);
    add<NoticeSystemHandler>(Codes::SYSTEM_NOTICE);
    add<MaintainServerHandler>(Codes::MAINTAIN_MES);
    add<UserLoginOtherSession>(Codes::LOGIN_OTHER_SESSION);
    add<TournamentBlockFunctionHandler>(Codes::TOURNAMENT_BLOCKED_FUNCTION);
    add<TournamentInfoHandler>(Codes::TOURNAMENT_INFO);
    add<WarningUserLeaveOrTimeOut>(Codes::TOURNAMENT_NUMTIMEOUT_USERLEAVE);
    add<UpdateCoinUserHandler>(Codes::UPDATE_COIN_USER);
    add<GetUserLevelTableHandler>(Codes::USER_LEVEL_TABLE);
}

} // namespace table
