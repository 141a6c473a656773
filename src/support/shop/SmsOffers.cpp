#include "support/shop/SmsOffers.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "stage/Clip.h"
#include "ui/ClipButton.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace support {

using stage::Clip;
using ui::StringUtils;

namespace {
constexpr float cardWide = 290, cardHigh = 100, belowY = 116, columnsX[] = {0, 334, 640};
constexpr float cardsX = 235, cardsY = 228, windowWide = 930, windowHigh = 430;
constexpr float around = 14, headHigh = 46; // of the ground below an operator's offers
} // namespace

SmsOffers::SmsOffers(account::AccountHost& host) : host(host) {
    grounds->place(cardsX - around, cardsY - headHigh);
    cards->place(cardsX, cardsY);
    scroll = addNew<ui::IOSScrollArea>("scroll", windowWide, windowHigh, false);
    scroll->place(cardsX, cardsY);
    scroll->Initialize(ui::IOSScrollArea::VERTICAL, cards);
}

// Other cards have no offers.
void SmsOffers::show(const base::Json& listData) {
    offers.clear();
    for (auto& each : listData) {
        std::string card = base::text(each, "idCard");
        if (card != "VN" && card != "MBVT") continue;
        std::map<std::string, std::string> syntax{{"VINAPHONE", base::text(each, "syntaxVN")}};
        if (card == "MBVT")
            syntax = {{"VIETTEL", base::text(each, "syntaxVT")}, {"MOBIFONE", base::text(each, "syntaxMB")}};
        offers.push_back({base::text(each, "gia"), base::text(each, "gold"), base::text(each, "link"),
                          base::text(each, "dauso"), card == "VN", std::move(syntax)});
    }
    showCards();
}

// Vinaphone's below each other, the others two in a row. A ground with their operators' names holds each
// group together.
void SmsOffers::showCards() {
    cards->removeAll();
    grounds->removeAll();
    int own = 0, others = 0;
    for (auto& each : offers) {
        each.isVinaphone ? addCard(each, 0, own++) : addCard(each, 1 + others % 2, others / 2);
        if (!each.isVinaphone) ++others;
    }
    addGround("Vinaphone", 0, 0, own);
    addGround("Mobifone, Viettel", 1, 2, (others + 1) / 2);
    scroll->reset();
    scroll->isActive = cards->height() > windowHigh;
}

void SmsOffers::addGround(const char* operators, int first, int last, int rows) {
    if (rows == 0) return;
    float wide = columnsX[last] - columnsX[first] + cardWide + 2 * around;
    float high = headHigh + std::min(static_cast<float>(rows) * belowY, windowHigh);
    auto ground = grounds->addNew<stage::Sprite>("ground");
    ground->x = columnsX[first];
    ground->drawing().round({0, 0, wide, high}, 22, {0x06101D, 0.6f});
    auto names = ground->addNew<stage::Text>(
        "names", operators, stage::TextStyle{.size = 22, .weight = 800, .align = stage::Align::center});
    names->place(wide / 2, 8);
}

void SmsOffers::addCard(const Offer& offer, int column, int row) {
    auto face = stage::make<Clip>("InkButton");
    face->fit(cardWide, cardHigh);
    auto card = cards->addNew<ui::ClipButton>("card_" + std::to_string(cards->count()), face);
    card->place(columnsX[column], static_cast<float>(row) * belowY);
    auto words = card->addNew<stage::Sprite>("words");
    auto line = [&](const char* name, const char* pattern, const std::string& value, float y,
                    stage::Color color) {
        auto text = words->addNew<stage::Text>(
            name, ui::captioned(pattern, {ui::Format::amount(value)}),
            stage::TextStyle{.size = 24, .color = color, .weight = 800, .align = stage::Align::center});
        text->setField(cardWide - 24, stage::Overflow::shrink);
        text->place(12, y - text->baseline());
    };
    line("lbPrice", "sms-price", offer.gia, 42, {0xFBF7EE});
    line("lbGold", "sms-coins", offer.gold, 76, {0xEFC36A});
    card->on(stage::Pointer::click, this, [this, offer] { write(offer); });
    if (offer.link.empty()) return;
    ui::ImageLoader::getInstance().loadImagePath(
        offer.link, {.container = card.get(),
                     .name = "picture",
                     .place = {0, 0, cardWide, cardHigh},
                     .onComplete = {words.get(), &stage::Node::removeFromParent}});
}

void SmsOffers::write(const Offer& offer) {
    ui::Root::current().playSoundClick();
    auto refuse = [this](const char* reason) { host.compoNotify().Show(Clip::caption(reason)); };
    auto network = device::mobile().simOperator();
    if (!network) return refuse("device-cannot");
    auto pattern = offer.syntax.find(*network);
    // A message without a text would cost as much, and bring nothing.
    if (pattern == offer.syntax.end() || pattern->second.empty()) return refuse("sms-wrong-network");
    const auto& me = host.account().loginInfo;
    if (!me || me->pub == 0) return refuse("sms-no-number"); // the coins would be nobody's
    std::string text = StringUtils::formatString(pattern->second, {std::to_string(me->pub)});
    bool isIOS = device::kind().system == device::Kind::ios;
    std::string address = "sms:" + offer.dauso + (isIOS ? ";body=" : "?body=") + device::urlEncode(text);
    if (!device::openAddress(address)) refuse("device-cannot");
}

} // namespace support
