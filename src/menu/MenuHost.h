#pragma once
#include "account/AccountHost.h"
#include "menu/PopupController.h"

namespace menu {

// What the menu asks of the program around it.
class MenuHost : public account::AccountHost {
public:
    virtual PopupController& popUpController() = 0;
    virtual void loadGame(int id) = 0;
    virtual bool canLoad(int id) const = 0;            // a game that can't be played has no icon
    virtual void openLink(const std::string& key) = 0; // a page whose address the club hands out by that key
    virtual void showNapGold() = 0;                    // the shop
    virtual void checkRefeshGoldInfo() = 0;            // asks for the coins, where the player is
    // ask() for what brings coins. What a good answer says of the balance, as "Coin" in its "Data", is the
    // player's before onAnswer hears of it; when the menu shows it is for the page to say.
    virtual shell::WebServiceControler askForCoins(std::string_view name, std::vector<std::string> values,
                                                   base::Call<const base::Json&> onAnswer,
                                                   base::Call<> onError) = 0;
    virtual void logOut() = 0;
    virtual bool soundOn() const = 0;
    virtual void setSoundOn(bool on) = 0;
    virtual void reLoadLanguage(const std::string& code) = 0;
};

} // namespace menu
