// What people say and show to each other.
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "table/messages/GameLoaderController.h"
#include "ui/Format.h"
#include <regex>

namespace table {

using Codes = session::RequestKeys;
using Constants = session::GlobalConstants;
using Keys = session::JSONKeys;

namespace {

using namespace std::chrono_literals;

struct ChatMessageHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        std::string text = ui::StringFormat::ConvertTags(
            base::part(base::text(content, Keys::CONTENT_CHAT), 0, base::longestNotice));
        if (Global::hasInvalidText(text) || base::integer(content, Keys::SUCCESS) != 1) return;
        Id sender = base::readId(base::member(content, Keys::USER_ID_SEND)).value_or(0);
        Id target = base::readId(base::member(content, Keys::USER_ID)).value_or(0);
        if (target > 0) target = sender;
        if (target == Constants::TAB_PHONG && !showAtSeat(sender, text)) return;
        if (!host.isLobby() && global.isTourRoom() && !global.isCanChat) return;
        if (global.game().coins != session::Game::toGame) return;
        std::string nick =
            global.isVongGiauMat() ? global.defaultNickName : base::name(content, Keys::NICK_SEND);
        game.updateChatInGame(nick, text, target,
                              ui::StringUtils::formatDate(base::text(content, Keys::SERVER_TIME)));
    }

private:
    // False when nothing of this player is to be heard. Takes the brackets off a line that stands in them.
    bool showAtSeat(Id sender, std::string& text) {
        auto user = global.getUser(sender);
        if (!user || user->getPlayerId() <= 0) return true;
        if (game.isChatLocked(user->getPlayerId())) return false;
        if (text.starts_with('[') && text.find(']') == text.size() - 1)
            text = text.substr(1, text.size() - 2);
        static const std::regex emoticon(R"(\(:\w+\))"), blanks(R"(\s{2,})");
        // Whoever sends more than a client lets him gets no further: a long match exhausts the stack.
        std::string line = std::regex_replace(base::part(text, 0, Constants::MaxChatLen), emoticon, "");
        game.AppendChat(user->getPlayerId(), std::regex_replace(line, blanks, " "), 3s);
        return true;
    }
};

struct PlayEmotionHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        Id user = base::readId(base::member(content, Keys::USER_ID)).value_or(0);
        if (user == global.MyInfo().userId()) return; // showed when it was sent
        global.playEmotionByUserId(user, base::text(content, Keys::VARIABLE_VALUE));
    }
};

struct NoticeChatHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        std::string text = base::text(content, Keys::ERROR_MESSAGE);
        if (!text.empty()) host.showMessageAdmin(text);
    }
};

} // namespace

void Handlers::addChatHandlers() {
    add<ChatMessageHandler>(Codes::SEND_CHAT);
    add<PlayEmotionHandler>(Codes::PLAY_EMOTION);
    add<NoticeChatHandler>(Codes::NOTICE_CHAT);
}

} // namespace table
