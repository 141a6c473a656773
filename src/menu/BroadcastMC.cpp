#include "menu/BroadcastMC.h"
#include "base/Text.h"
#include "device/Device.h"
#include "stage/Input.h"
#include "ui/RichFontHelper.h"
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr float start = 50, end = 10;   // around the texts
constexpr std::size_t mostWaiting = 20; // each question brings the same ones again
} // namespace

BroadcastMC::BroadcastMC(MenuHost& host) : host(host) {
    visible = false;
    childrenTouchable = false;
    container->x = start;
    container->setMask(light);
    on(stage::Pointer::click, this, &BroadcastMC::onTap);
}

void BroadcastMC::fit(float room) {
    if (std::exchange(window, room - start - end) == room - start - end) return;
    frame->fit(room, 46);
    // The texts fade at both ends.
    float fade = 30 / window;
    stage::Color seen{0xFFFFFF}, gone{0xFFFFFF, 0};
    light->drawing().clear();
    light->drawing().rect(
        {0, 0, window, 46},
        stage::Fill::linear({0, 0}, {1, 0}, {{0, gone}, {fade / 2, seen}, {1 - fade, seen}, {1, gone}}));
}

void BroadcastMC::initBroadCastMessage() {
    timerLoadBroadcastMessage.period = host.features().TimerFetchBroadCastMessage;
    if (!isActive) return;
    onStartGetBoardCastMessage();
    timerLoadBroadcastMessage.restart();
}

void BroadcastMC::onStartGetBoardCastMessage() {
    if (!host.account().checkValidCallWS2(shell::Account::Later::requestBroadcastMessage)) return;
    host.askUntilAnswered("LOAD_BROADCAST", {}, {this, [this](const base::Json& answer) {
                                                     if (base::integer(answer, "status") == 1)
                                                         show(base::member(answer, "data"));
                                                 }});
}

void BroadcastMC::show(const base::Json& list) {
    if (!list.is_array()) return;
    for (auto& entry : list) {
        int runs = base::integer(entry, "RepeatTime"), target = base::integer(entry, "Target");
        std::string text = base::name(entry, "Msg"); // in one line
        if (runs <= 0 || text.empty()) continue;
        auto line = ui::RichFontHelper::createRichTextField("", 18, {0xFBF7EE});
        line->name = "txtMessage";
        line->setText(text);
        line->y = 29.5f - line->baseline();
        messages.push_back({line, runs, target == 0 || target == 1, base::text(entry, "Link")});
        if (messages.size() > mostWaiting + 1) messages.erase(messages.begin() + 1);
    }
    if (!run) next();
}

void BroadcastMC::next() {
    container->removeAll();
    run = nullptr;
    while (!messages.empty() && messages.front().left == 0) messages.pop_front();
    visible = !messages.empty() && !host.account().getIsLoginLocal();
    if (messages.empty()) return;
    auto& message = messages.front();
    --message.left;
    hand = message.opens && !message.link.empty();
    message.text->x = window;
    container->add(message.text);
    run = stage::animate(message.text, 25s, {.x = -message.text->textWidth()},
                         {.ease = stage::Ease::quadInOut(), .onEnd = {this, &BroadcastMC::next}});
    if (!isActive) run->pause();
}

void BroadcastMC::enable() {
    isActive = true;
    if (run) run->resume();
    timerLoadBroadcastMessage.restart();
}

void BroadcastMC::disable() {
    isActive = false;
    if (run) run->pause();
    timerLoadBroadcastMessage.stop();
}

void BroadcastMC::onTap() {
    if (hand && !messages.empty()) device::openAddress(messages.front().link);
}

} // namespace menu
