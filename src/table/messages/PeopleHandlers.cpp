// Friends, guilds and invitations.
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

using namespace std::chrono_literals;

Id idIn(const Json& content, const char* key) { return base::readId(base::member(content, key)).value_or(0); }

// A name from outside, for a notice.
std::string nameIn(const Json& content, const char* key = Keys::NICK_NAME) {
    return ui::StringUtils::plainText(base::name(content, key));
}

struct LobbyUsersHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        std::vector<IGlobalComponents::Person> people;
        for (auto& row : base::listOf(content, Keys::USER_INFO_LIST)) {
            if (auto id = base::readId(base::element(row, 0))) {
                people.push_back(
                    {*id, base::name(base::element(row, 1)), base::number(base::element(row, 3))});
            }
        }
        host.playSoundClick();
        components.showUserList(people);
    }
};

struct ReceiveListFriendIDHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        for (auto& each : base::listOf(content, Keys::RECEIVE_LIST_FRIEND_ID)) {
            if (auto id = base::readId(each); id && !global.isFriend(*id)) global.addFriend(*id);
        }
    }
};

struct MakeFriendHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        Id inviter = idIn(content, Keys::USER_ID), me = global.MyInfo().userId();
        if (inviter == me) return notice(global.configured("MakeFriendSentMessage"));
        if (idIn(content, Keys::USERID_RECIEVER) != me) return;
        // Who asks again in the same room is refused.
        if (!global.listUserInviteMeMakeFriend.insert(inviter).second) {
            return controller.sendConfirmMakeFriend(inviter, false);
        }
        components.compoNotify().ShowWithArgreeAndNoAgree(
            global.configured("MakeFriendReceiveMessage", {nameIn(content)}),
            {this,
             [this, inviter] {
                 global.addFriend(inviter);
                 controller.sendConfirmMakeFriend(inviter, true);
             }},
            {this, [this, inviter] { controller.sendConfirmMakeFriend(inviter, false); }},
            {.isAwaited = true});
    }
};

struct ConfirmMakeFriendHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto user = global.getUser(idIn(content, Keys::USER_ID));
        if (!user) return;
        static const std::map<int, const char*> texts{{-1, "MakeFriendAlreadyMessage"},
                                                      {0, "MakeFriendFailedMessage"},
                                                      {1, "MakeFriendSuccessMessage"},
                                                      {2, "MakeFriendDenyMessage"}};
        int outcome = base::integer(content, Keys::MESSAGE_SHOW);
        auto found = texts.find(outcome);
        if (found == texts.end()) return;
        if (outcome == 1) global.addFriend(user->getId());
        notice(global.configured(found->second,
                                 {ui::StringUtils::plainText(session::UserInfo(user).nickName())}));
    }
};

// Guilds: an invitation, its answer, or why there was none.
struct InviteJoinBangHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        auto isLeftOut = [&](const char* key) { return base::member(content, key).is_null(); };
        bool isAnswer = base::text(content, Keys::TYPE_OF_REQUEST) == Constants::CONFIRM ||
                        (isLeftOut(Keys::TYPE_OF_REQUEST) && isLeftOut(Keys::STATUS_OF_REQUEST));
        if (isAnswer) return showAnswer(content);
        int status = base::integer(content, Keys::STATUS_OF_REQUEST);
        if (status != 1) return showRefusal(status);
        if (idIn(content, Keys::USERID_RECIEVER) == global.MyInfo().userId()) return ask(content);
        notice(replaced("MessageNoticeInviteJoinAssociation", "[nick]", nameIn(content)));
    }

private:
    std::string replaced(const char* key, const char* place, const std::string& with) const {
        return base::replaceFirst(global.configured(key), place, with);
    }

    void showAnswer(const Json& content) {
        bool agreed = base::flag(content, Keys::AGRREE);
        if (agreed) global.ListAssociationId += ";" + std::to_string(idIn(content, Keys::USER_ID_SEND));
        notice(base::replaceFirst(replaced("MessageNotiveJoinAssociation", "[nick]", nameIn(content)),
                                  "[Answer]", global.configured(agreed ? "No_AnswerYes" : "No_AnswerNo")));
    }

    void showRefusal(int status) {
        static const std::map<int, const char*> texts{{0, "MessageSystemBusy"},
                                                      {2, "MessageOnlyOwnerCanInvite"},
                                                      {3, "MessageUserHavedAssociation"},
                                                      {4, "MessageUserNotEnoughtGold"}};
        if (auto found = texts.find(status); found != texts.end()) notice(global.configured(found->second));
    }

    void ask(const Json& content) {
        Id inviter = idIn(content, Keys::USER_ID), guild = idIn(content, Keys::ASSOCIATION_ID);
        if (!global.listUserInviteMeJoinBang.insert(inviter).second) return;
        std::string text = base::replaceFirst(replaced("MessageInviteJoinAssociation", "[Inviter]",
                                                       nameIn(content, Keys::OWNER_ASSOCIATION_NAME)),
                                              "[AssociationName]", nameIn(content, Keys::ASSSOCIATION_NAME));
        auto answer = [=, this](bool agrees) {
            return base::Call<>(this, [=, this] { controller.sendConfirmJoinBang(inviter, guild, agrees); });
        };
        components.compoNotify().ShowWithArgreeAndNoAgree(text, answer(true), answer(false),
                                                          {.isAwaited = true});
    }
};

// An invitation to a board stands for ten seconds, and gets one answer.
struct InviteJoinBoardHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (host.isGame() || global.isAdmin()) return;
        inviter = idIn(content, Keys::USER_ID);
        seat = base::integer(content, Keys::POSITION, -1);
        setup = session::Setup::read(content, {});
        components.showInvitation(
            {base::name(content, Keys::NICK_NAME), setup, base::integer(content, Keys::TOTAL_PLAYER), 10s},
            {this, [this] { answer(true); }}, {this, [this] { answer(false); }});
        timeOut.restart();
    }

private:
    void answer(bool agrees) {
        if (!timeOut.isRunning()) return;
        timeOut.stop();
        if (agrees) {
            global.setup = setup;
            controller.expectTable();
        }
        controller.confirmInvite(agrees, inviter, seat,
                                 agrees ? setup : session::Setup{setup.betCoin, setup.betTime});
        // When somebody who has gone invited him, nobody says so. But this is always answered.
        if (agrees) controller.sendUpdateMaxBet();
    }

    void onTimeOut() {
        timeOut.restart(); // still open for the one answer
        answer(false);
        components.hideInvitation();
    }

    Id inviter = 0;
    int seat = -1;
    session::Setup setup;
    base::Timer timeOut{10s, this, &InviteJoinBoardHandler::onTimeOut, 1};
};

struct ConfirmInviteJoinBoardHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (base::flag(content, Keys::CONFIRM_STATUS)) return;
        notice(global.configured("UserDenyJoinBoardMessage", {nameIn(content)}));
        components.showBtnMoiChoi(base::name(content, Keys::NICK_NAME));
    }
};

} // namespace

void Handlers::addPeopleHandlers() {
    add<LobbyUsersHandler>(Codes::LOBBY_USER);
    add<ReceiveListFriendIDHandler>(Codes::RECEIVE_LIST_FRIEND_ID);
    add<MakeFriendHandler>(Codes::SEND_MAKE_FRIEND);
    add<ConfirmMakeFriendHandler>(Codes::CONFIRM_MAKE_FRIEND);
    add<InviteJoinBangHandler>(Codes::INVITE_JOIN_ASSOCIATION);
    add<InviteJoinBoardHandler>(Codes::INVITE_JOIN_BOARD);
    add<ConfirmInviteJoinBoardHandler>(Codes::CONFIRM_INVITE_JOIN_BOARD);
}

} // namespace table
