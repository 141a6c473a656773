#include "storm/Storm.h"
#include "net/MessageFilter.h"
#include "session/Events.h"
#include "stage/Input.h"
#include <nlohmann/json.hpp>

namespace storm {

using namespace std::chrono_literals;
using net::VeskServerEvent;

std::string Storm::last;

Storm::Storm(std::uint64_t seed) : random(seed) {
    loop.random.seed(seed);
    root->draw = {}; // only now and then, see getOn()
    club.admit({me, "An", 1e12, "geheim"});
    client.on(VeskServerEvent::RECEIVE_SERVER_DATA, this, &Storm::take, {.priority = 1});
    table.host->on(session::CustomEvent::REMOVE_GAME, this, [this] { isInMenu = true; });
    signIn();
}

void Storm::signIn() {
    ++starts;
    isInMenu = false;
    // As when he has left for the menu.
    client.closeSocket(line());
    table.global.resetForJoinNewGroup();
    table.launch();
    table.signIn(club.key());
}

void Storm::run(int count) {
    getOn();
    for (int i = 1; i <= count; ++i) {
        // Nothing comes on a line that is away.
        client.isConnected(line()) ? hit() : pass(1s);
        if (random.below(3) == 0) pass(1ms * random.below(500));
        if (random.below(10) == 0) touch();
        if (random.below(50) == 0) cut();
        if (i % 100 == 0) getOn();
    }
}

// Another group may have a server of its own.
const std::string& Storm::line() const { return table.global.socketKey; }

// --- What comes down on him.

void Storm::take(VeskServerEvent& event) {
    if (isSpoilt) return;
    const Message& message = *event.data.message;
    spoiler.learn(message);
    std::string code = base::text(message.content, "c");
    if (code == "umb") ++answers;
    if (code == "pm" || code == "em") hand.reset(); // the match has gone on
    if (code != "recodt") return;
    hand.emplace();
    auto& match = base::member(base::member(message.content, "p"), "mt");
    for (auto& player : base::listOf(match, "upi")) {
        if (base::readId(base::member(player, "uid")) == me)
            hand = cards::readCards(base::member(player, "c"));
    }
}

void Storm::hit() {
    last = spoiler.spoilt();
    net::MessageFilter filter;
    filter.onTrace = [](auto&) {};
    filter.onMessage = [this](Message message) { client.receive(std::move(message), line()); };
    auto start = std::chrono::steady_clock::now();
    isSpoilt = true;
    filter.receive(last);
    isSpoilt = false;
    auto time =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start);
    longest = std::max(longest, time);
}

void Storm::cut() {
    ++cuts;
    if (random.below(4) == 0) client.updateSessionToken("forgotten", line());
    client.disconnectToReconnect(line(), 1ms);
}

// He plays what he happens to hold, and taps about.
void Storm::touch() {
    auto held = game.CardOwner->Cards();
    if (!held.empty())
        game.CardOwner->select({held[static_cast<std::size_t>(random.below(static_cast<int>(held.size())))]});
    for (stage::Button* button : {game.play_btn.get(), game.pass_btn.get(), game.layLuot_btn.get()}) {
        if (button->isShown() && button->isEnabled()) button->raise(stage::Pointer::click);
    }
    stage::Point place{static_cast<float>(random.below(1280)), static_cast<float>(random.below(720))};
    root->movePointer(place);
    root->pressPointer(place);
    root->releasePointer(place);
}

// --- And how he gets on.

void Storm::pass(base::Time time) {
    loop.advance(time);
    loop.until([this] { return !loop.isPending(); });
}

// Whether the server still listens to him. Then all has arrived that was sent on either side.
bool Storm::isHeard() {
    if (!client.isConnected(line())) return false;
    client.sendRequest({"umb", Json::object()}, line());
    loop.until([this, before = answers] { return answers > before || !client.isConnected(line()); });
    return client.isConnected(line());
}

// Who is told that he is signed in elsewhere, or as somebody else, or that nothing new begins, can only
// leave.
bool Storm::hasLeft() const {
    auto& global = table.global;
    return isInMenu || global.isLoginOtherSession || !global.isCanPlay || global.MyInfo().userId() != me;
}

bool Storm::getsIntoMatch() {
    auto press = [this](const char* name) {
        if (table.shows(name)) table.press(name);
    };
    for (int second = 0; second < 120 && !isInMenu; ++second) {
        if (isHeard() && table.host->isGame() && table.global.MyInfo().isPlaying() &&
            !game.CardOwner->Cards().empty())
            return true;
        press("compoReceiveInviteJoinBoard/btnAgree");
        press("cn"); // whoever has missed the invitation plays at once
        press("dealCards_btn");
        press("CompoNotify/btnAgree"); // to what is played for
        for (const char* seat : {"position_1", "position_2", "position_3", "position_4"}) {
            if (!table.global.MyInfo().isPlayer()) press(seat);
        }
        pass(1s);
    }
    return false;
}

void Storm::getOn() {
    cut();
    hand.reset();
    pass(3100ms); // the first try has come
    if (isHeard() && hand && !hasLeft()) {
        auto held = game.CardOwner->Cards();
        std::ranges::sort(held);
        std::ranges::sort(*hand);
        if (held != *hand) throw std::runtime_error("he is back with other cards");
    }
    bool isIn = !hasLeft() && getsIntoMatch();
    if (!isIn && hasLeft()) {
        signIn();
        isIn = getsIntoMatch();
    }
    if (isIn) return void(window.picture());
    throw std::runtime_error("he doesn't get into a match any more, " +
                             std::string(table.host->isGame() ? "at seat " : "outside, seat ") +
                             std::to_string(table.global.MyInfo().position()) + ": " +
                             table.textOf("CompoNotify/txt_Notify"));
}

} // namespace storm
