/*
 * Shows prize cards, goods or a bank page, one at a time, under a row of tabs. Opening passes
 * choose to slideIn; choose empties the screen through leave and then asks for the data of the
 * chosen tab. For the bank that is only a link, and its page or message comes back later through
 * loadURL.
 */
#include "support/shop/ExchangeScreen.h"
#include "ui/WebViewController.h"

namespace support {

using shell::Action;
using stage::Clip;

namespace {
constexpr float middle = 700, listY = 182;
constexpr ui::WebViewController::Area webArea{124, 182, 1150, 528};
} // namespace

ExchangeScreen::ExchangeScreen(menu::MenuHost& host) : host(host) {
    visible = false;
    addHeader(static_cast<int>(Action::DOI_QUA));
    content->addNew<Clip>("clouds", "PageClouds")->place(119, 628);
    tabs->onChoose = {this, &ExchangeScreen::choose};
    cards = content->addNew<CardContainer>("cardContainer", host, *this);
    items = content->addNew<ItemContainer>("itemContainer", host, *this);
    for (PrizeContainer* each : std::initializer_list<PrizeContainer*>{cards, items})
        each->place(middle - PrizeContainer::wide / 2, listY);
    cards->onExchanged = {this, [this] { onExchanged(true); }};
    items->onExchanged = {this, [this] { onExchanged(false); }};
}

// The goods have none.
void ExchangeScreen::showTabs() {
    std::vector<ui::Choices::Choice> all{{CARDS, "thecao", Clip::caption("top-up-card")}};
    if (!host.features().isCloseDoiThuongWeb) all.push_back({BANK, "doithe", Clip::caption("exchange-bank")});
    tabs->show(all, 800);
    tabs->place(middle - tabs->wide() / 2, 110);
    tabs->choose(tab);
}

void ExchangeScreen::show(int wanted) {
    if (wanted) tab = wanted;
    // The tab is remembered from the last opening, and the feature may have been closed since;
    // then the cards take its place.
    if (tab == BANK && host.features().isCloseDoiThuongWeb) tab = CARDS;
    showTabs();
    slideIn({this, [this] { choose(tab); }});
}

void ExchangeScreen::leave() {
    ui::WebViewController::getInstance().hide();
    cards->hide();
    items->hide();
}

void ExchangeScreen::hide() {
    leave();
    slideOut();
}

void ExchangeScreen::putAway() {
    // The web view is shared with other screens, so one that isn't open must not hide it.
    if (isOpen()) leave();
    Popup::putAway();
}

void ExchangeScreen::choose(int chosen) {
    tab = chosen;
    tabs->choose(tab);
    leave();
    endLoad();
    if (tab == CARDS) cards->showData();
    if (tab == ITEMS) items->showData();
    if (tab == BANK) host.openLink("RutXuVeNH");
}

void ExchangeScreen::loadURL(const std::string& url) {
    // The link may be answered after the player has closed the screen or changed the tab. Such an
    // answer is dropped, or the page would cover something else.
    if (!isOpen() || tab != BANK) return;
    auto& web = ui::WebViewController::getInstance();
    web.isAddress(url) ? web.reveal(this, webArea, url) : host.say(url);
}

} // namespace support
