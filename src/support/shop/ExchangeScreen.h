#pragma once
#include "menu/MenuHost.h"
#include "support/shop/PrizeContainer.h"
#include "ui/Choices.h"
#include "ui/Popup.h"

namespace support {

// Coins for prizes: cards for the phone, goods, and money on a page of the club. Whether a club may do that
// is for its owner and the law, so no button leads here.
class ExchangeScreen : public ui::Popup {
public:
    enum Tab { CARDS = 1, ITEMS, BANK };

    explicit ExchangeScreen(menu::MenuHost& host);
    // With that tab, or the one that was chosen last. Each opening asks the club anew.
    void show(int tab = 0);
    void hide() override;
    void putAway() override;

    // The page for the bank, or what the club says in its place.
    void loadURL(const std::string& url);
    base::Call<bool> onExchanged; // coins have gone; whether a letter has come for them

private:
    void showTabs();
    void choose(int tab);
    void leave();

    menu::MenuHost& host;
    Ref<ui::Choices> tabs = header->addNew<ui::Choices>("tabs", 54.0f, 20.0f);
    Ref<CardContainer> cards;
    Ref<ItemContainer> items;
    int tab = CARDS;
};

} // namespace support
