#pragma once
#include "account/AccountHost.h"
#include "ui/IOSScrollArea.h"

namespace support {

using stage::Ref;

// Coins for a message that the phone's operator charges. A tap on an offer opens the phone's own program for
// messages, with the text written.
class SmsOffers : public ui::ZVSprite {
public:
    explicit SmsOffers(account::AccountHost& host);

    void show(const base::Json& listData);
    bool isEmpty() const { return offers.empty(); }

private:
    struct Offer {
        std::string gia, gold, link; // the price, the coins, and a picture of both
        std::string dauso;           // the number that it goes to
        bool isVinaphone;
        std::map<std::string, std::string> syntax; // the text, by the operator of the card in the phone
    };
    void showCards();
    void addGround(const char* operators, int first, int last, int rows); // below these columns
    void addCard(const Offer& offer, int column, int row);
    void write(const Offer& offer);

    account::AccountHost& host;
    std::vector<Offer> offers;
    Ref<stage::Sprite> grounds = addNew<stage::Sprite>("grounds");
    Ref<stage::Sprite> cards = addNew<stage::Sprite>("cards");
    Ref<ui::IOSScrollArea> scroll;
};

} // namespace support
