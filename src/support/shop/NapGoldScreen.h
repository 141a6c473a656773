#pragma once
#include "menu/MenuHost.h"
#include "stage/Skeleton.h"
#include "support/shop/CardForm.h"
#include "support/shop/InAppPurchaseBilling.h"
#include "support/shop/ProductList.h"
#include "support/shop/SmsOffers.h"
#include "ui/Popup.h"
#include "ui/TabButton.h"

namespace support {

// Where players buy coins: packs from the phone's store, and other ways to top up, some of them pages of the
// web. The store's button leads back to what showed first, from wherever on the screen.
class NapGoldScreen : public ui::Popup {
public:
    enum Tab {
        TYPE_NAP_GOLD = 1, // a phone card
        TYPE_NAP_APPSTORE,
        TYPE_NAP_SMS,
        TYPE_TY_GIA,
        TYPE_LICH_SU,
        TYPE_NAP_PLAYSTORE,
        TYPE_NAP_QUA_NH
    };

    NapGoldScreen(menu::MenuHost& host, InAppPurchaseBilling& inAppPurchase);
    // With the packs, or with a page of the web.
    void show(const std::string& url = "");
    void hide() override;
    void putAway() override;
    void pauseAnimation() override { setMoving(0); }
    void resumeAnimation() override { setMoving(1); }

    // A page whose address has been asked for. Nobody waits for it on another tab, or when this has closed.
    void loadURL(const std::string& url);
    void onLinkAnswered(); // one way or another

private:
    void addHeaderButtons();
    void forgetOtherPlayer();
    void showTabs();
    static Tab storeTab();
    static Tab firstTab();
    void choose(int tab); // lights it, and what it belongs to in the header; 0 is a page of the other ways
    void open(int tab);
    void stopAsking();
    void clear();
    void setMoving(float pace);
    void showLoadingInside();
    void hideLoading();
    void tellFailure(const std::string& reason);
    void showNothing(const std::string& reason = "");

    // --- Packs.
    void getBillingProduct();
    void buildBillingProduct(const base::Json& products);
    void onBuy(const ProductList::Product& product);
    void onGetTransID(const std::string& id, const std::string& name);
    void getTransIdComplete(const std::string& id, const std::string& name, const base::Json& answer);

    // --- Other ways.
    void openOtherWays();
    void openCardForm();
    void sendCard(const CardForm::Card& card);
    void onCardUnanswered();
    void callWSGetThongTinNapSMS();
    void openPage(const std::string& key);

    menu::MenuHost& host;
    InAppPurchaseBilling& inAppPurchase;
    std::string player; // who was here last
    int currentTab = 0;
    bool isPageDue = false;
    std::optional<shell::WebServiceControler> asked; // for what the tab shows, or for a purchase in it

    Ref<stage::Skeleton> effectTitle, effectLight;
    Ref<ui::TabButton> napOtherBtn, napIAPBtn;
    Ref<ui::Choices> tabs;
    Ref<ProductList> productList;
    Ref<CardForm> cardForm;
    Ref<SmsOffers> smsOffers;
    Ref<stage::Text> lbNothing, lblTyGia; // lblTyGia: what coins cost
    Ref<stage::Clip> loading;
};

} // namespace support
