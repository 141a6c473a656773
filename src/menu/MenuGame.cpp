#include "menu/MenuGame.h"
#include "account/LanguageMC.h"
#include "account/Profiles.h"
#include "base/Text.h"
#include "device/Device.h"
#include "menu/CompoCauHinh.h"
#include "menu/rewards/CoinEffectContainer.h"
#include "menu/rewards/CompoDailyBonus.h"
#include "menu/rewards/CompoEvent.h"
#include "menu/rewards/CompoLeaderBoard.h"
#include "menu/rewards/CompoUserMission.h"
#include "menu/rewards/CompoVipInfo.h"
#include "menu/rewards/CompoVipPointUp.h"
#include "menu/social/CompoQuickMakeFriend.h"
#include "menu/social/ScreenFriends.h"
#include "session/Events.h"
#include "session/Game.h"
#include "shell/Answer.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/LanguageManager.h"
#include "shell/MAnalytics.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"
#include "ui/WebPage.h"

namespace menu {

namespace {

// As the club's statistics know it.
std::string nameOf(Action action) {
    constexpr std::array names{"DANG_XUAT",      "THONG_TIN", "NAP_GOLD",  "CAI_DAT",       "BAN_BE",
                               "TIN_NHAN",       "GUIDE",     "XEP_HANG",  "CHUYEN_GOLD",   "THONG_BAO",
                               "BANG_HOI",       "DIEN_DAN",  "DOI_QUA",   "GAME_MOI",      "GOLD_FREE",
                               "GIAI_DAU",       "DANG_KY",   "DANG_NHAP", "QUEN_MAT_KHAU", "GAME_WEB",
                               "DOI_THUONG_WEB", "SU_KIEN",   "LANGUAGE"};
    auto place = static_cast<std::size_t>(action) - 1;
    return place < names.size() ? names[place] : "";
}

} // namespace

MenuGame::MenuGame(MenuHost& host) : host(host) {
    name = "menuGame";
    addNew<stage::Clip>("background", "BG")->spread();
    compoListGame = addNew<CompoListGame>(
        "compoListGame", base::Call<int>{this, [this](int game) { this->host.loadGame(game); }});
    compoListGame->y = 132;
    topHeaderPanel = addNew<TopHeaderPanel>("topHeaderPanel", host);
    topHeaderPanel->giftAds->onCoin = {
        this, [this] { topHeaderPanel->myInfoMC->setCoinEffect(this->host.account().loginInfo->coin); }};
    topHeaderPanel->jackpot->onTap = {
        this, [this](int winner) { this->host.profiles().showPopupUserInfo(winner); }};
    broadcast = addNew<BroadcastMC>("broadcast", host);
    broadcast->place(24, 79);
    category = addNew<ListGameCategory>(
        "categoryGame", base::Call<>{this, [this] { reloadListGame(category->currentCategoryID); }});
    category->y = 79;
    bottomPanel = addNew<BottomPanel>("bottomPanel", host);
    bottomPanel->y = stage::screenHeight - 154;
    for (stage::Sprite* bar :
         {static_cast<stage::Sprite*>(topHeaderPanel), static_cast<stage::Sprite*>(bottomPanel)})
        bar->on(stage::Pointer::click, this, &MenuGame::onTap);

    btnCompoFunctionInMenu =
        addNew<ui::ClipButton>("btnCompoFunctionInMenu", stage::make<stage::Clip>("BtnCompoFunctionInMenu"));
    btnCompoFunctionInMenu->place(1192, 9);
    btnCompoFunctionInMenu->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        shell::MAnalytics::trackingScreen("MenuGame", "MenuTrai");
        compoFuntionInMenuLeft->isOpen() ? compoFuntionInMenuLeft->hide() : compoFuntionInMenuLeft->show();
    });
    compoFuntionInMenuLeft = addNew<CompoFunctionInMenu>("compoFuntionInMenuLeft");
    compoFuntionInMenuLeft->place(968, 76); // over the last two tabs

    for (auto change : {ui::Overlay::OPENED, ui::Overlay::CLOSED})
        host.pages().on(change, this, &MenuGame::rest);
    ads.onClosed = {this, [this](int logID, double reward) {
                        switchStatusEnterFrame(true);
                        topHeaderPanel->giftAds->reloadWattingGift(logID, reward);
                    }};
    ads.onNothing = {this, [this](bool isRefused) {
                         switchStatusEnterFrame(true);
                         if (!isRefused) return;
                         shell::InfoStoredOnClientManager::resetDataGiftAds();
                         checkOpenGiftBox();
                     }};
    online = {compoListGame, topHeaderPanel, category, bottomPanel};
    refeshButtonHaveConfig();
    reloadListGame(category->currentCategoryID);
}

// --- What opens what.

std::vector<MenuGame::Way> MenuGame::ways() {
    auto inbox = [this](CompoThongBao::Tab tab) {
        return base::Call<>(this, [this, tab] { onThongBao(tab); });
    };
    return {
        {"VipInfoPanel", {}, {this, &MenuGame::showPopupVipInfo}},
        {"BtnQuest", {}, {this, &MenuGame::showUserMission}},
        {"XepHangPanel", Action::SU_KIEN, {this, &MenuGame::onSuKien}},
        {"", Action::XEP_HANG, {this, &MenuGame::onRanking}},
        {"", Action::CAI_DAT, {this, &MenuGame::showPopupSetting}},
        {"", Action::LANGUAGE, {this, &MenuGame::showChangeLanguage}},
        {"BtnBangHoi", {}, {this, [this] { host.openLink("BangHoi"); }}},
        {"BtnFriends", Action::BAN_BE, {this, &MenuGame::onFriend}},
        {"mailbox", Action::TIN_NHAN, inbox(CompoThongBao::MESSAGES)},
        {"BtnEventMenu", {}, inbox(CompoThongBao::EVENTS)},
        {"", Action::THONG_BAO, inbox(CompoThongBao::NOTICES)},
        {"ProfilePanel", {}, {this, [this] { host.profiles().showMyProfile(); }}},
        {"btn_setting2", {}, {this, [this] { raise(session::CustomEvent(session::CustomEvent::HOTLINE)); }}},
        {"BtnNapGold", Action::NAP_GOLD, {this, [this] { host.showNapGold(); }}},
        {"BtnShop", {}, {this, [this] { host.showNapGold(); }}},
        {"BtnDienDan", Action::DIEN_DAN, {this, [this] { host.openLink("DienDan"); }}},
        {"BtnFaceBookMenu", {}, {this, &MenuGame::onLinkToFanPage}},
        {"BtnGiftAds", {}, {this, &MenuGame::showAdvertising}},
        {"", Action::DANG_XUAT, {this, &MenuGame::onSignOut}},
    };
}

bool MenuGame::opens(std::string_view button) const {
    auto& features = host.features();
    if ((button == "BtnNapGold" || button == "BtnShop") && !features.isOpenNapGold) return false;
    if (button == "BtnFaceBookMenu" && host.webserviceInfo().text("FanPageBrowser").empty()) return false;
    if (button == "mailbox" && !features.isOpenHopThuBangHoi) return false;
    if (button == "BtnGiftAds" && !(features.isActiveGiftAds && ads.isActive())) return false;
    return std::ranges::find(allWays, button, &Way::button) != allWays.end();
}

void MenuGame::onTap(base::Event& event) {
    auto node = dynamic_cast<stage::Node*>(event.target.get());
    while (node && (node->name.empty() || !opens(node->name))) node = node->parent();
    if (!node) return;
    ui::Root::current().playSoundClick();
    for (auto [button, view] :
         {std::pair("BtnNapGold", "Nap"), {"BtnExchange", "Exchange"}, {"btn_setting2", "HotLine"}}) {
        if (node->name == button) shell::MAnalytics::trackingScreen("MenuGame", view);
    }
    std::ranges::find(allWays, node->name, &Way::button)->open();
}

void MenuGame::showMenuFunction(int id) {
    ui::Root::current().playSoundClick();
    if (compoFuntionInMenuLeft->isOpen()) compoFuntionInMenuLeft->hide();
    auto way = std::ranges::find(allWays, static_cast<Action>(id), &Way::action);
    if (way == allWays.end()) return;
    way->open();
    shell::MAnalytics::trackingScreen("MenuGame", "Function_" + nameOf(static_cast<Action>(id)));
}

void MenuGame::getBackFromAndroidButton() {
    if (compoFuntionInMenuLeft->isOpen()) compoFuntionInMenuLeft->hide();
}

void MenuGame::showPopupSetting() {
    auto& page = host.pages().raised<CompoCauHinh>("CompoCauHinh", host);
    page.onLogOut = {this, &MenuGame::onSignOut};
    page.show();
}

void MenuGame::showBangHoiWeb(const std::string& address) {
    constexpr ui::WebViewController::Area area{255, 140, 890, 515};
    base::Call<const std::string&> say{this, [this](const std::string& text) { host.say(text); }};
    host.pages()
        .raised<ui::WebPage>("BangHoiWeb", static_cast<int>(Action::BANG_HOI), area, say)
        .open(address);
}

void MenuGame::showChangeLanguage() {
    auto languages = account::LanguageSelectPopup::languagesOf(host.webserviceInfo().get("languageConfig"));
    host.pages()
        .raised<account::LanguageMC>("LanguageMC", std::move(languages))
        .show({this, [this](const std::string& code) { host.reLoadLanguage(code); }});
}

// --- Friends.

void MenuGame::onFriend() {
    auto& page = host.pages().raised<ScreenFriends>("screenFriends", host);
    page.onRequests = {this, &MenuGame::showMessageMakeFriend};
    page.onQuickMakeFriend = {this, &MenuGame::showCompoQuickMakeFriend};
    page.show();
}

void MenuGame::showMessageMakeFriend(const Json& requests) {
    host.pages().raised<CompoMessageMakeFriend>("compoMessageMakeFriend", host).show(requests);
}

void MenuGame::showCompoQuickMakeFriend() {
    host.pages().raised<CompoQuickMakeFriend>("compoQuickMakeFriend", host).show();
}

void MenuGame::onThongBao(CompoThongBao::Tab tab) {
    auto& page = host.pages().raised<CompoThongBao>("compoThongBao", host);
    page.onRead = {this, [this] { showUnread(0); }};
    page.show(tab);
}

void MenuGame::onSignOut() {
    const auto& info = host.account().loginInfo;
    std::string nick = ui::StringUtils::plainText(info ? info->shownName() : "");
    host.compoNotify().ShowWithArgreeAndNoAgree(
        ui::StringUtils::formatString(shell::TextContentConstants::SIGN_OUT, {nick}),
        {this, [this] { host.logOut(); }}, {}, {.closeButton = false});
}

void MenuGame::onLinkToFanPage() {
    std::string app = host.webserviceInfo().text("FanPageApp");
    bool hasApp = device::kind().isPhone() && !app.empty() && device::canOpen(app, {"fb"});
    device::openAddress(hasApp ? app : host.webserviceInfo().text("FanPageBrowser"), {"fb"});
}

void MenuGame::go(std::string_view button) {
    if (opens(button)) std::ranges::find(allWays, button, &Way::button)->open();
}

void MenuGame::onPromotion(int type, const std::string& link) {
    switch (type) {
    case CompoBigBannerPromotion::OPEN_LINK: device::openAddress(link); break;
    case CompoBigBannerPromotion::NAP_GOLD: go("BtnNapGold"); break;
    case CompoBigBannerPromotion::LOAD_GAME: host.loadGame(base::whole(base::toNumber(link))); break;
    case CompoBigBannerPromotion::MY_PROFILE: go("ProfilePanel"); break;
    }
}

void MenuGame::onMouseUp(const stage::Node* target) {
    bool isOnIt =
        target && (compoFuntionInMenuLeft->contains(target) || btnCompoFunctionInMenu->contains(target));
    if (!isOnIt && compoFuntionInMenuLeft->isOpen()) compoFuntionInMenuLeft->hide();
}

// --- Moving and resting.

void MenuGame::show() {
    visible = true;
    shell::MAnalytics::trackingScreen("MenuGame", "Show");
    if (offline) offline->showSound(); // a table can change it too
    switchStatusEnterFrame(true);
    refeshMyCoinAndName();
    requestMessageUnread();
}

void MenuGame::switchStatusEnterFrame(bool active) {
    isUp = active;
    rest();
}

// It moves while nothing lies over it.
void MenuGame::rest() {
    bool moves = isUp && !host.pages().top() && !offline;
    if (std::exchange(isMoving, moves) == moves) return;
    if (!moves) {
        compoListGame->disable();
        topHeaderPanel->disable();
        bottomPanel->disable();
        return broadcast->disable();
    }
    compoListGame->enable(host.features().isActiveScrollListGame);
    topHeaderPanel->enable();
    bottomPanel->enable();
    broadcast->enable();
    if (isNewsDue) refeshBottomPanel();
}

void MenuGame::onActivated() {
    topHeaderPanel->giftAds->catchUp();
    bottomPanel->eventHighLight->bindingData();
}

// --- What depends on the player and on what is open to him.

void MenuGame::refeshButtonHaveConfig() {
    bool isLocal = host.account().getIsLoginLocal(), isReviewed = host.features().IsCloseNapGoldForAndroid();
    if (isLocal && !isPlayGameOffline()) category->currentCategoryID = ListGameCategory::GAME_OFFLINE;
    if (!isLocal) ads.initialize(host.webserviceInfo().get("AdsConfig"));
    showOffline(isLocal);
    // Some kinds of games are hidden from a store that looks at the program, and none shows without a game.
    category->refeshButtonVisibility([&](int kind) {
        bool isExtra = kind >= ListGameCategory::GAME_KY_NANG && kind <= ListGameCategory::GAME_SLOT;
        return !(isExtra && isReviewed) && !listOf(kind).empty();
    });
    category->x = 1256 - category->wide();
    broadcast->fit(category->x - broadcast->x - 16);
    auto isThere = [this](std::string_view button) { return opens(button); };
    topHeaderPanel->showButtons(isThere);
    bottomPanel->showButtons(isThere);
    // With the account for playing offline there are the language and the way out. A store that looks at the
    // program sees only the latter.
    bool isClosed = host.features().isCloseNapGold && !isLocal;
    Json rows = Json::array();
    for (auto& entry :
         isClosed ? host.urlGamePath().MenuFunctionLeftReview() : host.urlGamePath().MenuFunctionLeft()) {
        auto action = static_cast<Action>(base::integer(entry, "actionId"));
        bool works = !isLocal || action == Action::LANGUAGE || action == Action::DANG_XUAT;
        auto way = std::ranges::find(allWays, action, &Way::action);
        if (works && way != allWays.end() && (way->button.empty() || opens(way->button)))
            rows.push_back(entry);
    }
    compoFuntionInMenuLeft->Load(rows, {this, &MenuGame::showMenuFunction});
}

void MenuGame::showOffline(bool isLocal) {
    for (auto& part : online) part->visible = !isLocal;
    if (isLocal) broadcast->visible = false;
    if (isLocal == (offline != nullptr)) return;
    if (offline) offline->removeFromParent();
    offline = isLocal ? stage::make<OfflineMenu>(host) : nullptr;
    if (offline) {
        add(offline, 1);
    } else {
        category->currentCategoryID = ListGameCategory::GAME_THUONG_ALL;
    }
    reloadListGame(category->currentCategoryID);
    refeshMyCoinAndName();
    rest();
}

void MenuGame::refeshMyCoinAndName() {
    const auto& info = host.account().loginInfo;
    if (!info) return;
    topHeaderPanel->myInfoMC->setCoin(info->coin);
    bottomPanel->profilePanel->setNickName(info->shownName());
    bottomPanel->vipInfo->updateDataUserVipInfo(host.account());
    auto vipInfo = host.pages().made<CompoVipInfo>("compoVipInfo");
    if (vipInfo && vipInfo->isOpen()) vipInfo->fill();
    host.profiles().refreshMyProfile();
    const std::string& path = info->avatarPath;
    std::string address = path.empty() ? "" : ui::avatarAddress(host.urlGamePath().imagePath, path);
    bottomPanel->profilePanel->showAvatar(info->userId, address);
    if (offline) offline->showPlayer(*info, address);
}

void MenuGame::takeVipLevels(const Json& answer) {
    auto& account = host.account();
    const Json &data = base::member(answer, "Data"), &vip = base::member(data, "UserVipInfo");
    if (base::integer(answer, "Result") != 1 || !account.loginInfo) return;
    if (vip.is_object()) {
        account.loginInfo->vipLevel = base::integer(vip, "VipLevel");
        account.loginInfo->vipPoint = base::integer(vip, "VipPoint");
    }
    account.listVipInfo = base::listOf(data, "VipInfo");
    refeshMyCoinAndName();
}

// --- The games.

std::vector<Json> MenuGame::listOf(int categoryId) const {
    auto& paths = host.urlGamePath();
    bool isOffline = categoryId == ListGameCategory::GAME_OFFLINE;
    bool isOther = categoryId == ListGameCategory::GAME_MINI;
    std::vector<Json> list;
    for (auto& entry : isOffline ? paths.GameIconOfflinePath()
                       : isOther ? host.features().ArrayGameKhac
                                 : paths.GameIconPath()) {
        bool isShown = isOffline || isOther || categoryId == ListGameCategory::GAME_THUONG_ALL ||
                       base::integer(entry, "kindGame") == categoryId;
        if (!isShown || !host.canLoad(base::integer(entry, "gameId"))) continue;
        Json icon = iconOf(entry);
        bool isClosed = host.features().IsCloseNapGoldForAndroid() && base::flag(icon, "iscrw");
        if (!isClosed) list.push_back(std::move(icon));
    }
    if (categoryId == ListGameCategory::GAME_SLOT) {
        std::ranges::stable_sort(list, std::greater(),
                                 [](auto& entry) { return base::integer(entry, "rowspan"); });
    }
    return list;
}

// A game has one icon in all lists, the one of the menu's list where that has it. With it comes what shows
// until its picture is there: the one that ships, and the game's name.
Json MenuGame::iconOf(Json entry) const {
    auto& paths = host.urlGamePath();
    int game = base::integer(entry, "gameId");
    for (auto& icon : paths.GameIconPath()) {
        if (base::integer(icon, "gameId") == game) entry = icon;
    }
    const char* title = session::gameOf(game).title;
    entry["standIn"] = paths.packagedIcon(game, base::integer(entry, "rowspan") > 1);
    entry["name"] = *title ? host.text(title) : stage::Clip::caption("web-game");
    return entry;
}

void MenuGame::reloadListGame(int categoryId) {
    auto list = shownGames = listOf(categoryId);
    if (!offline) return compoListGame->Load(list);
    std::vector<int> games;
    for (auto& entry : list) games.push_back(base::integer(entry, "gameId"));
    offline->Load(games);
}

// Most answers change nothing: then nobody loses his page, or the icon under his finger.
void MenuGame::reloadCurrentListGame() {
    if (listOf(category->currentCategoryID) == shownGames) return;
    compoListGame->forgetIcons();
    reloadListGame(category->currentCategoryID);
}

void MenuGame::showCategory(int id) {
    category->currentCategoryID = id;
    refeshButtonHaveConfig();
    reloadListGame(currentCategory());
}

void MenuGame::updateLockIconGame(const Json& locks) {
    if (!locks.is_array()) return;
    for (auto& lock : locks) compoListGame->updateLockIconGame(lock);
}

// --- What the club has to tell.

void MenuGame::refeshBottomPanel() {
    isNewsDue = !isMoving;
    if (isNewsDue) return;
    bottomPanel->btnXepHang->reLoadTopUserRanking();
    topHeaderPanel->jackpot->reLoadTopUserWinJackpot();
    broadcast->initBroadCastMessage();
}

// --- What the club gives away.

void MenuGame::showPopupDailyBonus(const Json& offer) {
    auto& page = host.pages().raised<CompoDailyBonus>("compoDailyBonus", host);
    page.onBalance = {this, &MenuGame::refeshMyCoinAndName};
    page.onCollect = {this, &MenuGame::showEffectCoinFlyDailyBonus};
    page.show(offer);
}

void MenuGame::showEffectCoinFlyDailyBonus(stage::Point from) {
    auto& coins = host.pages().raised<CoinEffectContainer>("coinEffect");
    coins.onLanded = {this, [this] {
                          if (const auto& info = host.account().loginInfo)
                              topHeaderPanel->myInfoMC->setCoinEffect(info->coin);
                      }};
    coins.show(from, {362, 37});
}

CompoBigBannerPromotion& MenuGame::bigBannerPromotion() {
    auto& page = host.pages().raised<CompoBigBannerPromotion>("CompoBigBannerPromotion", host);
    page.onTap = {this, &MenuGame::onPromotion};
    return page;
}

void MenuGame::showPopupVipUpgrade(const Json& event) {
    auto& page = host.pages().raised<CompoVipPointUp>("compoVipPointUp", host);
    page.onReceive = {this, &MenuGame::showEffectCoinFlyDailyBonus};
    page.show(event);
}

void MenuGame::showPopupVipInfo() {
    auto& page = host.pages().raised<CompoVipInfo>("compoVipInfo", host);
    page.onBuy = {this, [this] { go("BtnNapGold"); }};
    page.onLevels = {this, &MenuGame::takeVipLevels};
    page.show(opens("BtnNapGold"));
}

void MenuGame::showUserMission() {
    auto& page = host.pages().raised<CompoUserMission>("compoUserMission", host);
    page.onBalance = {this, &MenuGame::refeshMyCoinAndName};
    page.show();
}

void MenuGame::onSuKien() { host.pages().raised<CompoEvent>("compoEvent", host).show(); }

void MenuGame::onRanking() { host.pages().raised<CompoLeaderBoard>("compoLeaderBoard", host).show(); }

void MenuGame::checkOpenGiftBox() {
    if (opens("BtnGiftAds")) topHeaderPanel->giftAds->checkOpenGiftBox();
}

void MenuGame::showAdvertising() {
    auto& gift = *topHeaderPanel->giftAds;
    switchStatusEnterFrame(false);
    ads.show(gift.sessionID, gift.adsType);
}

void MenuGame::showUnread(int messages) {
    if (host.account().loginInfo) host.account().loginInfo->messageUnread = messages;
    topHeaderPanel->showNotification(messages);
}

void MenuGame::requestMessageUnread() {
    auto& account = host.account();
    if (!account.loginInfo || !account.checkValidCallWS(shell::Account::Later::requestMessageUnread)) return;
    host.askUntilAnswered("notreadmess&uid={0}", {account.getUserLoginID()},
                          {this, [this](const Json& answer) {
                               bool isCounted = !base::text(answer, "message").empty();
                               if (isCounted || shell::isZero(answer, "message"))
                                   showUnread(base::integer(answer, "message"));
                           }});
}

} // namespace menu
