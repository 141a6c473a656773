#pragma once
#include "account/AccountHost.h"
#include "support/shop/PrizeItem.h"
#include "ui/CompoWithLoading.h"
#include "ui/IOSScrollArea.h"

namespace support {

// The prizes of one kind that the club has now, four in a row. A tap on one changes coins for it, after a
// question.
class PrizeContainer : public ui::ZVSprite {
public:
    static constexpr float wide = 1112, high = 472;

    // The screen waits under its cover while they are loaded.
    PrizeContainer(account::AccountHost& host, ui::CompoWithLoading& screen);
    void showData();
    void hide() { visible = false; }
    base::Call<> onExchanged;

protected:
    struct Kind {
        const char *list, *exchange; // the requests
        float ItemWidth, ItemHeight;
    };
    virtual Kind kind() const = 0;
    virtual Ref<PrizeItem> addItem() = 0;
    virtual void announce(const std::string& message) = 0; // the club has given out the prize
    std::string question(const char* caption) const;       // with the name of the chosen prize

    account::AccountHost& host;
    Ref<stage::Sprite> list = addNew<stage::Sprite>("list");

private:
    void onList(const Json& answer);
    void ask(int id);
    void askWhether(const std::string& first);
    void exchange();
    void onAnswer(const Json& answer);
    void onUnanswered();

    ui::CompoWithLoading& screen;
    Ref<ui::IOSScrollArea> scroll = addNew<ui::IOSScrollArea>("scroll", wide, high, false);
    Ref<stage::Text> nothing;
    int chosen = 0;
    int order = -1; // what the screen waits for during an exchange
    // The club hasn't said what has become of the last one: he sees his balance before he sends another.
    bool isUnsure = false;
};

class CardContainer : public PrizeContainer {
public:
    using PrizeContainer::PrizeContainer;

private:
    Kind kind() const override {
        return {"GET_LIST_CARD_EXCHANGE", "EXCHANGE_CARD", CardItem::ItemWidth, CardItem::ItemHeight};
    }
    Ref<PrizeItem> addItem() override { return list->addNew<CardItem>("card"); }
    void announce(const std::string& message) override;
};

class ItemContainer : public PrizeContainer {
public:
    using PrizeContainer::PrizeContainer;

private:
    Kind kind() const override {
        return {"GET_LIST_ITEM_EXCHANGE", "EXCHANGE_ITEM", AwardItem::ItemWidth, AwardItem::ItemHeight};
    }
    Ref<PrizeItem> addItem() override { return list->addNew<AwardItem>("item"); }
    void announce(const std::string& message) override;
};

} // namespace support
