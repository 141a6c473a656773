/*
 * Lets a player top up coins with a phone card, SMS offers, store packs or web pages. open leads
 * to each tab: it clears the screen, marks the tab and starts what the tab needs. The requests for
 * packs, SMS offers and purchase numbers are held in asked and destroyed when the tab changes,
 * while a web page is accepted only as long as isPageDue is set. A card is different: its request
 * isn't held, so its answer is told even after the player has moved on. A chosen pack first gets a
 * number from the server and then goes to InAppPurchaseBilling.
 */
#include "support/shop/NapGoldScreen.h"
#include "device/Device.h"
#include "shell/Answer.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"
#include "stage/Stage.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include "ui/WebViewController.h"
#include <nlohmann/json.hpp>

namespace support {

using namespace std::chrono_literals;
using shell::Settings;
using shell::TextContentConstants;
using stage::Clip;
using ui::StringUtils;

namespace {
constexpr float middle = 700, tabsY = 110, tabsWide = 1080, productsX = 217, productsY = 194;
constexpr ui::WebViewController::Area viewPort{143, 180, 1113, 524};
constexpr stage::Rect wholeScreen{0, 0, stage::screenWidth, stage::screenHeight};

bool isIOS() { return device::kind().system == device::Kind::ios; }
} // namespace

NapGoldScreen::NapGoldScreen(menu::MenuHost& host, InAppPurchaseBilling& inAppPurchase)
    : host(host), inAppPurchase(inAppPurchase) {
    visible = false;
    content->addNew<Clip>("clouds", "PageClouds")->place(119, 628);
    content->add(effectLight = ui::DynamicAnimationManager::getAnimation("animation.iap.light"));
    effectLight->place(middle, 386);
    effectLight->alpha = 0.2f;
    tabs = content->addNew<ui::Choices>("Tabheader", 54.0f, 20.0f);
    tabs->onChoose = {this, &NapGoldScreen::open};
    lbNothing = content->addNew<stage::Text>(
        "lbNothing", "", stage::TextStyle{.size = 24, .color = {0xA9B5C0}, .align = stage::Align::center});
    lbNothing->setField(700);
    lbNothing->place(middle - 350, 360);
    lblTyGia = content->addNew<stage::Text>(
        "lblTyGia", "", stage::TextStyle{.size = 20, .color = {0xC4D0DC}, .align = stage::Align::center});
    lblTyGia->place(middle, 650);
    cardForm = content->addNew<CardForm>("cardForm");
    cardForm->onSend = {this, &NapGoldScreen::sendCard};
    // Only the card tab takes the event for itself, because a card may have been credited without
    // an answer. On other tabs the event goes on to whoever else listens.
    on(LOADING_TIME_OUT, this, [this](base::Event& event) {
        if (currentTab != TYPE_NAP_GOLD) return;
        event.stopAll(); // nobody else knows what has been waited for
        onCardUnanswered();
    });
    cardForm->onMistake = {this, [this](const std::string& mistake) { this->host.say(mistake); }};
    smsOffers = content->addNew<SmsOffers>("smsOffers", host);
    loading = content->addNew<Clip>("loading", "Loading4_mc");
    loading->place(middle - loading->width() / 2, 386 - loading->height() / 2);
    addHeaderButtons();
    // Has to follow the making of the children above, as it hides or empties them: the forms, the
    // texts, the light and the loading sign.
    clear();
    auto title = header->child("popupTitle");
    effectTitle->place(title->x + title->width() + 62, 54);
}

void NapGoldScreen::addHeaderButtons() {
    addHeader(static_cast<int>(shell::Action::NAP_GOLD));
    header->add(effectTitle = ui::DynamicAnimationManager::getAnimation("animation.iap.title"));
    auto button = [this](const char* buttonName, const char* texture, float x, auto onTap) {
        auto made = header->addNew<ui::TabButton>(buttonName, texture);
        made->place(x, 23);
        made->on(stage::Pointer::click, this, [onTap] {
            ui::Root::current().playSoundClick();
            onTap();
        });
        return made;
    };
    napOtherBtn = button("napOtherBtn", "HeaderNapWin", 684, [this] { openOtherWays(); });
    napIAPBtn = button("napIAPBtn", "HeaderNapIAP", 924, [this] { open(firstTab()); });
}

// --- Opening and closing.

void NapGoldScreen::show(const std::string& url) {
    if (isOpen()) return;
    bool isPage = !url.empty();
    // Comes before any tab is opened, so that a new player never sees the card or the offers of
    // the one before.
    forgetOtherPlayer();
    inAppPurchase.claim();
    slideIn({this, [this, url] { loadURL(url); }});
    showTabs();
    resumeAnimation();
    effectTitle->play(0);
    effectLight->play(0);
    isPage ? showLoadingInside() : open(firstTab());
    // Set last, because open resets the flag through stopAsking. Without a page it ends as false,
    // and the loadURL that slideIn was given returns without touching the tab just opened.
    isPageDue = isPage;
}

// The card that he has typed is his, and the offers were made to him.
void NapGoldScreen::forgetOtherPlayer() {
    std::string id = host.account().getUserLoginID();
    // The same player finds a half-typed card and the loaded offers again. For another one the
    // emptied list also makes the SMS tab ask the server anew.
    if (player == id) return;
    player = id;
    cardForm->clear();
    smsOffers->show({});
}

void NapGoldScreen::hide() {
    inAppPurchase.claim();
    // Requests and the web page stop at once, while the rest of the content is cleared only in the
    // callback of slideOut, so it isn't taken away at the start of the movement.
    stopAsking();
    slideOut({this, [this] {
                  clear();
                  pauseAnimation();
              }});
}

void NapGoldScreen::putAway() {
    // stopAsking hides the web page only while the screen is open, so this has to come before the
    // popup is put away.
    if (isOpen()) clear();
    pauseAnimation();
    Popup::putAway();
}

void NapGoldScreen::setMoving(float pace) {
    for (auto& each : {effectTitle, effectLight}) each->setTimeScale(pace);
    // The buttons know only running and paused: a pace of 0 pauses them, and any other lets them
    // run.
    for (auto& each : {napOtherBtn, napIAPBtn}) pace ? each->resumeAnimation() : each->pauseAnimation();
}

// --- What shows below the header.

NapGoldScreen::Tab NapGoldScreen::storeTab() { return isIOS() ? TYPE_NAP_APPSTORE : TYPE_NAP_PLAYSTORE; }

// Packs are paid for on a phone.
NapGoldScreen::Tab NapGoldScreen::firstTab() { return device::kind().isPhone() ? storeTab() : TYPE_NAP_GOLD; }

// While a store looks at the program, its own packs are all there is.
void NapGoldScreen::showTabs() {
    auto& features = host.features();
    bool isPhone = device::kind().isPhone();
    // With this feature closed a phone loses both the row of tabs and the way to other pages, and
    // firstTab leads to the packs. Elsewhere the flag has no effect here.
    napOtherBtn->visible = tabs->visible = !(isPhone && features.isCloseNapGold);
    std::vector<ui::Choices::Choice> all;
    auto add = [&](Tab tab, const char* button, const char* caption) {
        all.push_back({tab, button, Clip::caption(caption)});
    };
    add(TYPE_NAP_GOLD, "btnNapGold", "top-up-card");
    if (isPhone) add(TYPE_NAP_SMS, "btnNapSMS", "top-up-sms");
    add(storeTab(), isIOS() ? "btnAppStore" : "btnPlayStore", "top-up-packs");
    if (!features.isCloseNapGoldWeb) add(TYPE_NAP_QUA_NH, "btnNapQuaNH", "top-up-bank");
    add(TYPE_TY_GIA, "btnTygia", "top-up-rates");
    add(TYPE_LICH_SU, "btnLichsu", "top-up-history");
    tabs->show(all, tabsWide);
    // The width depends on the choices just shown, so centring has to come after show.
    tabs->place(middle - tabs->wide() / 2, tabsY);
}

// Tab 0 stands for a page of the other ways, with its header button selected. For every other tab
// the pack button is the selected one, even for cards or rates.
void NapGoldScreen::choose(int tab) {
    tabs->choose(currentTab = tab);
    napOtherBtn->gotoAndStop(tab ? ui::TabButton::IDLE : ui::TabButton::SELECTED);
    napIAPBtn->gotoAndStop(tab ? ui::TabButton::SELECTED : ui::TabButton::IDLE);
    napIAPBtn->touchable = napIAPBtn->hand = tab != firstTab(); // it leads back there
}

void NapGoldScreen::open(int tab) {
    // Must come before choose, as it sets currentTab to 0. It also destroys the request of the
    // previous tab, whose answer would otherwise fill this one.
    clear();
    choose(tab);
    switch (tab) {
    case TYPE_NAP_GOLD: return openCardForm();
    case TYPE_NAP_SMS: return callWSGetThongTinNapSMS();
    case TYPE_TY_GIA: return openPage("TyGia");
    case TYPE_LICH_SU: return openPage("LichSuNapGold");
    case TYPE_NAP_QUA_NH: return openPage("NapXuNH");
    default: return getBillingProduct();
    }
}

// Nothing that is under way for this tab comes any more.
void NapGoldScreen::stopAsking() {
    // The web view is shared by several screens. A closed one must leave it alone, or it would
    // hide the page of another.
    if (isOpen()) ui::WebViewController::getInstance().hide();
    if (asked) asked->destroy();
    // A page whose address arrives after this is dropped by loadURL.
    isPageDue = false;
    endLoad();
    hideLoading();
}

void NapGoldScreen::clear() {
    stopAsking();
    currentTab = 0;
    if (productList) productList->removeFromParent();
    productList = nullptr;
    lblTyGia->setText("");
    cardForm->visible = smsOffers->visible = lbNothing->visible = effectLight->visible = false;
}

void NapGoldScreen::showLoadingInside() {
    loading->visible = true;
    loading->gotoAndPlay(1);
}

void NapGoldScreen::hideLoading() {
    loading->visible = false;
    loading->stop();
}

void NapGoldScreen::tellFailure(const std::string& reason) {
    host.say(reason);
    showNothing(reason);
}

// The store button asks again.
void NapGoldScreen::showNothing(const std::string& reason) {
    hideLoading();
    lbNothing->setText(reason.empty() ? Clip::caption("nothing-here") : reason);
    lbNothing->visible = true;
    effectLight->visible = false;
    // choose has switched this button off if the first tab is open. Here it has to work again,
    // since it is the way to retry.
    napIAPBtn->touchable = napIAPBtn->hand = true;
}

// --- Packs.

void NapGoldScreen::getBillingProduct() {
    effectLight->visible = true;
    showLoadingInside();
    // Kept in asked, so a change of tab destroys it and no late list of packs appears under
    // another tab.
    asked = host.ask("BILLING_PRODUCT", {host.account().getUserLoginID(), isIOS() ? "1" : "2"},
                     {this,
                      [this](const base::Json& answer) {
                          if (base::integer(answer, "status") == 1) {
                              return buildBillingProduct(
                                  base::listOf(base::element(base::member(answer, "data"), 0), "list"));
                          }
                          tellFailure(base::text(answer, "message"));
                      }},
                     {this, [this] { tellFailure(TextContentConstants::CANNOT_LOAD_WS); }});
}

void NapGoldScreen::buildBillingProduct(const base::Json& list) {
    hideLoading();
    std::vector<ProductList::Product> products;
    for (auto& each : list) {
        products.push_back({base::text(each, "id"), base::name(each, "name"), base::text(each, "price"),
                            base::text(each, "value"), base::integer(each, "percentbonus")});
        inAppPurchase.setInappProduct(products.back().id);
    }
    // Only the first call starts the store, with the products known at that moment. Therefore all
    // ids of the list are registered in the loop before it.
    inAppPurchase.InitBilling();
    if (products.empty()) return showNothing();
    effectLight->visible = false; // it would shine between the packs
    productList = content->addNew<ProductList>("ProductList");
    productList->place(productsX, productsY);
    productList->onBuy = {this, &NapGoldScreen::onBuy};
    productList->show(products, host.text("typeCurrency"));
    lblTyGia->setText(isIOS() ? host.features().tyGiaAppStoreText : "");
}

void NapGoldScreen::onBuy(const ProductList::Product& product) {
    ui::Root::current().playSoundClick();
    // Packs are listed on other devices too, but the payment needs the billing of a phone, so it
    // ends here with a message.
    if (!device::kind().isPhone()) return host.say(Clip::caption("device-cannot"));
    // If an earlier payment for this pack still waits for its coins, isAwaited tells the player so
    // and asks the server again. No second purchase is begun then.
    if (!inAppPurchase.isAwaited(product.id)) onGetTransID(product.id, product.name);
}

// The server gives each purchase a number. Whoever has waited too long, or has gone elsewhere, pays nothing.
void NapGoldScreen::onGetTransID(const std::string& id, const std::string& name) {
    // Drops a number asked for earlier, so that one answer at most can lead to a payment.
    if (asked) asked->destroy();
    startLoad(wholeScreen, -1, 60s);
    asked = host.ask("IAP_INIT_TRANS", {Settings::PACKAGE_NAME, id, ""},
                     {this,
                      [this, id, name](const base::Json& answer) {
                          // isLoading tells whether the player is still waiting. An answer that
                          // comes after the wait has ended is ignored, and the store is never
                          // asked for money.
                          if (isLoading) getTransIdComplete(id, name, answer);
                      }},
                     {this, [this] {
                          if (isLoading) giveUp();
                      }});
}

void NapGoldScreen::getTransIdComplete(const std::string& id, const std::string& name,
                                       const base::Json& answer) {
    endLoad();
    // Only a positive result carries a usable number. With 0 or less nothing is handed to the
    // store, and the player reads that it failed.
    if (base::integer(answer, "Result") <= 0) return host.say(Clip::caption("purchase-error"));
    inAppPurchase.purchaseProduct(id, name, base::text(base::member(answer, "Data"), "TransID"));
}

// --- Other ways.

// The club tells where they are: inside this screen, or in the browser.
void NapGoldScreen::openOtherWays() {
    // The present content stays until the page arrives. No loading sign is shown here, and by that
    // loadURL knows the page belongs to tab 0, unless a tab is loading just then.
    isPageDue = true;
    host.openLink(host.features().linkDoiThuongWeb);
}

void NapGoldScreen::openPage(const std::string& key) {
    showLoadingInside();
    // Set before the link is opened, as loadURL refuses a page that isn't due.
    isPageDue = true;
    host.openLink(key);
}

void NapGoldScreen::loadURL(const std::string& url) {
    if (!isOpen() || !isPageDue) return;
    // Read before clear, which hides the loading sign and sets currentTab to 0. A rates page asked
    // for by openPage thus keeps its tab selected.
    int tab = loading->visible ? currentTab : 0; // not one of those below
    clear();
    choose(tab);
    ui::WebViewController::getInstance().reveal(this, viewPort, url);
}

void NapGoldScreen::onLinkAnswered() {
    // If loadURL has shown a page, the flag is already false and nothing happens. If it is still
    // set, no page came: a tab that was loading says so, while after openOtherWays the old content
    // simply stays.
    if (std::exchange(isPageDue, false) && loading->visible) showNothing();
}

void NapGoldScreen::openCardForm() {
    std::string page = host.urlGamePath().napgoldLink();
    if (host.features().isOpenNapGoldInWeb && !page.empty()) {
        // loadURL is called directly below and needs both: the flag to accept the page, and the
        // visible sign to keep the card tab selected instead of tab 0.
        showLoadingInside();
        isPageDue = true;
        return loadURL(
            StringUtils::formatString(page, {host.account().getUserLoginID(), std::to_string(viewPort.width),
                                             std::to_string(viewPort.height)}));
    }
    cardForm->visible = true;
    cardForm->reset(host.features().tyGiaText);
}

// Its answer is told wherever he has gone meanwhile.
void NapGoldScreen::sendCard(const CardForm::Card& card) {
    stage::Stage::current().setFocus(nullptr); // the return key would send it twice
    startLoad(wholeScreen, -1, 60s);
    // Remembers which wait belongs to this card. If waits has changed when the answer comes,
    // ending the load would cut off a later wait, such as that for a purchase number.
    auto isWaiting = [this, wait = waits] { return waits == wait; };
    host.ask("NAP_TIEN", {host.account().getUserLoginID(), card.serial, card.code, std::to_string(card.type)},
             {this,
              [this, isWaiting](const base::Json& answer) {
                  if (isWaiting()) endLoad();
                  // An answer without a verdict leaves open whether the card was credited, so it
                  // is treated like none at all.
                  if (!shell::verdictOf(answer)) return onCardUnanswered();
                  // Only a credited card is wiped from the form. After a refusal the typed numbers
                  // stay, so that the player can correct them.
                  if (base::integer(answer, "status") == 1) cardForm->clear();
                  host.say(base::text(answer, "message"));
                  host.checkRefeshGoldInfo();
              }},
             {this, [this, isWaiting] { isWaiting() ? giveUp() : onCardUnanswered(); }});
}

// The coins may have come all the same.
void NapGoldScreen::onCardUnanswered() {
    host.say(Clip::caption("card-no-answer"));
    // Asks for the balance, as that shows whether the card was credited although its answer got
    // lost.
    host.checkRefeshGoldInfo();
}

void NapGoldScreen::callWSGetThongTinNapSMS() {
    smsOffers->visible = true;
    // Offers loaded earlier for this player are shown again without asking. Only an empty list
    // leads to a request, with the offers hidden behind the loading sign meanwhile.
    if (!smsOffers->isEmpty()) return;
    smsOffers->visible = false;
    showLoadingInside();
    asked = host.ask("SYNCTAX_SMS", {host.account().getUserLoginID()},
                     {this,
                      [this](const base::Json& answer) {
                          if (base::integer(answer, "status") != 1)
                              return tellFailure(base::text(answer, "message"));
                          hideLoading();
                          smsOffers->show(base::listOf(answer, "data"));
                          smsOffers->visible = !smsOffers->isEmpty();
                          // The server may answer well and still have no offers. Then a text takes
                          // their place, and the next visit asks again.
                          if (smsOffers->isEmpty()) showNothing();
                      }},
                     {this, [this] { tellFailure(TextContentConstants::CANNOT_LOAD_WS); }});
}

} // namespace support
