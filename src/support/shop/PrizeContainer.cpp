#include "support/shop/PrizeContainer.h"
#include "shell/Answer.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

namespace support {

using ui::StringUtils;

namespace {
constexpr int columns = 4, rows = 2; // that are seen at once
constexpr stage::Color quiet{0xA9B5C0};
} // namespace

PrizeContainer::PrizeContainer(account::AccountHost& host, ui::CompoWithLoading& screen)
    : host(host), screen(screen) {
    visible = false;
    scroll->Initialize(ui::IOSScrollArea::VERTICAL, list);
    nothing = addNew<stage::Text>(
        "nothing", "", stage::TextStyle{.size = 24, .color = quiet, .align = stage::Align::center});
    nothing->place(wide / 2, high / 2 - 20);
    screen.on(ui::CompoWithLoading::LOADING_TIME_OUT, this, [this](base::Event& event) {
        if (this->screen.waits != order) return;
        event.stopAll(); // nobody else knows what has been waited for
        onUnanswered();
    });
}

void PrizeContainer::showData() {
    visible = true;
    nothing->visible = false;
    list->removeAll();
    host.load(screen, kind().list, {host.account().getUserLoginID()}, {this, &PrizeContainer::onList},
              account::wholePage);
}

void PrizeContainer::onList(const Json& answer) {
    if (base::integer(answer, "status") != 1) return host.say(base::text(answer, "message"));
    auto [_, __, width, height] = kind();
    float gapX = (wide - columns * width) / (columns + 1), gapY = (high - rows * height) / (rows + 1);
    int count = 0;
    for (auto& entry : base::listOf(answer, "data")) {
        auto item = addItem();
        item->show(entry);
        item->functionChangeAward = {this, &PrizeContainer::ask};
        item->place(gapX + static_cast<float>(count % columns) * (width + gapX),
                    gapY + static_cast<float>(count / columns) * (height + gapY));
        ++count;
    }
    nothing->visible = count == 0;
    nothing->setText(stage::Clip::caption("nothing-here"));
    scroll->reset();
    scroll->isActive = count > columns * rows;
}

// --- A prize is chosen.

std::string PrizeContainer::question(const char* caption) const {
    std::string name;
    for (auto& each : list->children()) {
        auto item = dynamic_cast<PrizeItem*>(each.get());
        if (name.empty() && item && item->id == chosen) name = item->tenVatPham;
    }
    return ui::captioned(caption, {StringUtils::plainText(name)});
}

void PrizeContainer::ask(int id) {
    chosen = id;
    const auto& info = host.account().loginInfo;
    if (!isUnsure || !info) return askWhether("");
    host.load(screen, "GET_INFO_TRANSFER", {std::to_string(info->userId), info->nickName},
              {this,
               [this](const Json& answer) {
                   std::string coins =
                       base::text(base::element(base::member(answer, "data"), 0), "currentgold");
                   if (coins.empty()) return host.say(base::text(answer, "message"));
                   askWhether(ui::captioned("exchange-balance", {ui::Format::amount(coins)}) + "<br/>");
               }},
              account::wholePage);
}

void PrizeContainer::askWhether(const std::string& first) {
    host.compoNotify().ShowWithArgreeAndNoAgree(first + question("exchange-question"),
                                                {this, &PrizeContainer::exchange}, {});
}

void PrizeContainer::exchange() {
    isUnsure = true;
    screen.startLoad(account::wholePage.area, -1, std::chrono::seconds(60));
    order = screen.waits;
    host.ask(kind().exchange, {host.account().getUserLoginID(), std::to_string(chosen)},
             {this, &PrizeContainer::onAnswer},
             {this, [this] { screen.waits == order ? screen.giveUp() : onUnanswered(); }});
}

// The coins may have gone all the same.
void PrizeContainer::onUnanswered() {
    host.say(question("exchange-unsure"));
    onExchanged();
}

void PrizeContainer::onAnswer(const Json& answer) {
    if (screen.waits == order) screen.endLoad();
    if (!shell::verdictOf(answer)) return onUnanswered();
    isUnsure = false;
    std::string message = base::text(answer, "message");
    if (base::integer(answer, "status") != 1) return host.say(message);
    announce(message);
    onExchanged();
}

// The card's number comes as a letter, and he is to know that.
void CardContainer::announce(const std::string& message) {
    host.compoNotify().ShowWithExit(message, {}, {.closeButton = true});
}

void ItemContainer::announce(const std::string& message) {
    host.say(message.empty() ? question("exchange-done") : message);
}

} // namespace support
