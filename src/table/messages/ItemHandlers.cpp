// Things that players own, and the stars that they collect.
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "session/StarConstan.h"
#include "table/messages/GameLoaderController.h"
#include "ui/Format.h"

namespace table {

using Codes = session::RequestKeys;
using Keys = session::JSONKeys;

namespace {

struct ItemBarHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        global.menuData = base::member(content, Keys::ITEM_BAR_MENU);
    }
};

struct PersonalInfoHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json&) override {
        controller.SendGetPersonalAssets(global.MyInfo().userId());
        global.refreshMyInfo();
    }
};

struct BuyAssetsHandler : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        std::string name =
                        "&lt;" + ui::StringUtils::plainText(base::name(content, Keys::ASSETS_NAME)) + "&gt;",
                    price = ui::Format::Coin(base::text(content, Keys::PRICE)), coins = global.currency();
        switch (base::integer(content, Keys::STATUS)) {
        case 0: return notice(ui::captioned("item-failed"));
        case 1: return notice(ui::captioned("item-bought", {name, price, coins}));
        case 2: return notice(ui::captioned("item-too-dear", {name, price, coins}));
        case 3: return notice(ui::captioned("item-owned", {name}));
        }
    }
};

struct StarHandler : Handler {
    using Handler::Handler;
    using Stars = session::StarConstan;
    void handleMessage(const Json& content) override {
        switch (base::integer(content, Stars::subCommandKey)) {
        case Stars::subCommand_Apply: return apply(base::flag(content, Stars::isActive), content);
        case Stars::subCommand_Error: return notice(base::text(content, Stars::mes));
        case Stars::subCommand_GetToTalStarUser: return game.setStars(base::number(content, Stars::numStar));
        }
    }

private:
    void apply(bool isActive, const Json& content) {
        game.setStarActive(isActive);
        if (base::flag(content, Stars::isApplyNextMath))
            notice(ui::captioned(isActive ? "stars-on" : "stars-off"));
    }
};

struct JackpotRequestApplyRule : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (base::flag(content, "ianm"))
            notice(ui::captioned(base::flag(content, "iat") ? "jackpot-on" : "jackpot-off"));
    }
};

} // namespace

void Handlers::addItemHandlers() {
    add<ItemBarHandler>(Codes::ITEM_BAR);
    add<ItemBarHandler>(Codes::ITEM_BAR_CATEGORY_ID);
    add<PersonalInfoHandler>(Codes::GET_PERSONAL_INFO);
    add<BuyAssetsHandler>(Codes::BUY_ASSET);
    add<StarHandler>(Codes::STAR_HANDLER);
    add<JackpotRequestApplyRule>(Codes::JACKPOT_ACTIVE);
}

} // namespace table
