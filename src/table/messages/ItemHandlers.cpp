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
        switch (base::integer(content, Keys::STATUS, -1)) {
        case 0: return notice("Giao dịch hiện tại không thực hiện được, bạn vui lòng thử lại.");
        case 1: return notice("Bạn đã mua " + name + " thành công với giá " + price + " " + coins + ".");
        case 2:
            return notice("Bạn không đủ " + coins + " để mua " + name + ", vui lòng nạp thêm " + coins +
                          " để mua được tài sản.");
        case 3: return notice("Bạn đã có " + name + " này rồi.");
        }
    }
};

// What applies only from the next match on.
std::string fromNextMatch(const std::string& what, bool applies) {
    return what + " sẽ " + (applies ? "" : "bỏ ") + "áp dụng vào lượt sau";
}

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
        if (base::flag(content, Stars::isApplyNextMath)) notice(fromNextMatch("Tích sao đổi quà", isActive));
    }
};

struct JackpotRequestApplyRule : Handler {
    using Handler::Handler;
    void handleMessage(const Json& content) override {
        if (base::flag(content, "ianm")) notice(fromNextMatch("Jackpot", base::flag(content, "iat")));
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
