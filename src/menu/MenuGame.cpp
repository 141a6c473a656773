#include "menu/MenuGame.h"
#include "account/Profiles.h"
#include "net/VeskClient.h"
#include "shell/LanguageManager.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace menu {

using shell::Action;
using shell::LanguageManager;

MenuGame::MenuGame(MenuHost& host) : host(host) {
    name = "menuGame";
    addNew<stage::Clip>("background", "BG")->spread();
    auto bottomPanel = addNew<stage::Clip>("bottomPanel", "BgBottomBar");
    bottomPanel->y = stage::screenHeight - 142;
    bottomPanel->spread();
    compoListGame = addNew<CompoListGame>(
        "compoListGame", base::Call<int>{this, [this](int game) { this->host.loadGame(game); }});
    compoListGame->y = 136;
    category = addNew<ListGameCategory>(
        "categoryGame", base::Call<>{this, [this] { reloadListGame(category->currentCategoryID); }});
    category->y = 80;
    profilePanel = addNew<ProfilePanel>("ProfilePanel");
    profilePanel->place((stage::screenWidth - profilePanel->width()) / 2, stage::screenHeight - 134);
    profilePanel->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        this->host.profiles().showMyProfile();
    });

    auto header = addNew<stage::Clip>("header", "MyInfoMC_BG");
    header->spread();
    auto logo = addNew<stage::Clip>("logo", "Logo");
    logo->place((stage::screenWidth - 240) / 2, 4);
    myInfoMC = addNew<MyInfoMC>("myInfoMC");
    myInfoMC->place(24, 11);
    btnCompoFunctionInMenu =
        addNew<ui::ClipButton>("btnCompoFunctionInMenu", stage::make<stage::Clip>("BtnCompoFunctionInMenu"));
    btnCompoFunctionInMenu->place(1192, 9);
    btnCompoFunctionInMenu->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        compoFuntionInMenuLeft->isOpen() ? compoFuntionInMenuLeft->hide() : compoFuntionInMenuLeft->show();
    });
    compoFuntionInMenuLeft = addNew<CompoFunctionInMenu>("compoFuntionInMenuLeft");
    compoFuntionInMenuLeft->place(968, 76); // over the last two tabs
    online = {bottomPanel, compoListGame, category, profilePanel, header, logo, myInfoMC};
    refeshButtonHaveConfig();
    reloadListGame(category->currentCategoryID);
}

void MenuGame::show() {
    visible = true;
    if (offline) offline->showSound(); // a table can change it too
    switchStatusEnterFrame(true);
    refeshMyCoinAndName();
    requestMessageUnread();
}

void MenuGame::switchStatusEnterFrame(bool active) {
    active ? compoListGame->enable(host.features().isActiveScrollListGame) : compoListGame->disable();
}

void MenuGame::reLoadGUI() {
    category->reLoadGUI();
    compoFuntionInMenuLeft->reLoadGUI();
    profilePanel->reLoadGUI();
    compoListGame->reloadGUI();
    refeshButtonHaveConfig();
    reloadListGame(category->currentCategoryID);
}

void MenuGame::refeshButtonHaveConfig() {
    bool isLocal = host.account().getIsLoginLocal(), isReviewed = host.features().IsCloseNapGoldForAndroid();
    if (isLocal && !isPlayGameOffline()) category->currentCategoryID = ListGameCategory::GAME_OFFLINE;
    showOffline(isLocal);
    // Some kinds of games are hidden from a store that looks at the program, and none shows without a game.
    category->refeshButtonVisibility([&](int kind) {
        bool isExtra = kind >= ListGameCategory::GAME_KY_NANG && kind <= ListGameCategory::GAME_SLOT;
        return !(isExtra && isReviewed) && !listOf(kind).empty();
    });
    category->x = stage::screenWidth - category->width() - 20;
    // With the account for playing offline there are the language and the way out; the other functions come
    // with their screens.
    Json rows = Json::array();
    for (auto& entry : host.urlGamePath().MenuFunctionLeft()) {
        auto action = static_cast<Action>(base::integer(entry, "actionId"));
        if (action == Action::LANGUAGE || action == Action::DANG_XUAT) rows.push_back(entry);
    }
    compoFuntionInMenuLeft->Load(rows, {this, &MenuGame::showMenuFunction});
}

void MenuGame::showOffline(bool isLocal) {
    for (auto& part : online) part->visible = !isLocal;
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
}

void MenuGame::refeshMyCoinAndName() {
    const auto& info = host.account().loginInfo;
    if (!info) return;
    myInfoMC->setCoin(info->coin);
    profilePanel->setNickName(info->nickName);
    const std::string& path = info->avatarPath;
    std::string address = path.empty() ? "" : ui::avatarAddress(host.urlGamePath().imagePath, path);
    profilePanel->showAvatar(info->userId, address);
    if (offline) offline->showPlayer(*info, address);
}

// --- The games.

std::vector<Json> MenuGame::listOf(int categoryId) const {
    bool isOffline = categoryId == ListGameCategory::GAME_OFFLINE;
    auto& paths = host.urlGamePath();
    std::vector<Json> list;
    for (auto& entry : isOffline ? paths.GameIconOfflinePath() : paths.GameIconPath()) {
        int game = base::integer(entry, "gameId");
        bool isShown = isOffline || categoryId == ListGameCategory::GAME_THUONG_ALL ||
                       base::integer(entry, "kindGame") == categoryId;
        bool isClosed = host.features().IsCloseNapGoldForAndroid() && base::flag(entry, "iscrw");
        if (isShown && !isClosed && host.isBuilt(game)) list.push_back(entry);
    }
    if (categoryId == ListGameCategory::GAME_SLOT) {
        std::ranges::stable_sort(list, std::greater(),
                                 [](auto& entry) { return base::integer(entry, "rowspan"); });
    }
    return list;
}

void MenuGame::reloadListGame(int categoryId) {
    net::VeskClient::isConnectLocal = categoryId == ListGameCategory::GAME_OFFLINE;
    auto list = listOf(categoryId);
    if (!offline) return compoListGame->Load(list, LanguageManager::languageId);
    std::vector<int> games;
    for (auto& entry : list) games.push_back(base::integer(entry, "gameId"));
    offline->Load(games);
}

void MenuGame::reloadCurrentListGame() {
    compoListGame->reloadGUI();
    reloadListGame(category->currentCategoryID);
}

void MenuGame::updateLockIconGame(const Json& locks) {
    if (!locks.is_array()) return;
    for (auto& lock : locks) compoListGame->updateLockIconGame(lock);
}

// --- The functions.

void MenuGame::showMenuFunction(int id) {
    ui::Root::current().playSoundClick();
    if (compoFuntionInMenuLeft->isOpen()) compoFuntionInMenuLeft->hide();
    auto action = static_cast<Action>(id);
    if (action == Action::LANGUAGE) showChangeLanguage();
    if (action == Action::DANG_XUAT) onSignOut();
}

void MenuGame::showChangeLanguage() {
    if (!selectLanguage) {
        selectLanguage = addNew<account::LanguageMC>(
            "LanguageMC",
            account::LanguageSelectPopup::languagesOf(host.webserviceInfo().get("languageConfig")));
    }
    bringToFront(selectLanguage);
    selectLanguage->show({this, [this](const std::string& code) { host.reLoadLanguage(code); }});
}

void MenuGame::onSignOut() {
    const auto& info = host.account().loginInfo;
    std::string name = ui::StringUtils::plainText(info ? info->nickName : "");
    host.compoNotify().ShowWithArgreeAndNoAgree(
        ui::StringUtils::formatString(shell::TextContentConstants::SIGN_OUT, {name}),
        {this, [this] { host.logOut(); }}, {}, {.closeButton = false});
}

bool MenuGame::getBackFromAndroidButton() {
    if (selectLanguage && selectLanguage->visible) {
        selectLanguage->visible = false;
    } else if (compoFuntionInMenuLeft->isOpen()) {
        compoFuntionInMenuLeft->hide();
    } else {
        return false;
    }
    return true;
}

void MenuGame::onMouseUp(const stage::Node* target) {
    bool isOnIt =
        target && (compoFuntionInMenuLeft->contains(target) || btnCompoFunctionInMenu->contains(target));
    if (!isOnIt && compoFuntionInMenuLeft->isOpen()) compoFuntionInMenuLeft->hide();
}

// How many messages are unread; the letter box that shows it isn't there yet, but the account keeps the
// number.
void MenuGame::requestMessageUnread() {
    auto& account = host.account();
    if (!account.loginInfo || !account.checkValidCallWS(shell::Account::Later::requestMessageUnread)) return;
    unread.emplace(host.webserviceInfo().wsPath());
    unread->callWebService({"notreadmess&uid={0}", {account.getUserLoginID()}},
                           {this, [this](const std::string& answer) {
                                auto parsed = base::parseJson(answer);
                                auto count = parsed ? base::readInteger(base::member(*parsed, "message"))
                                                    : std::nullopt;
                                if (count && host.account().loginInfo)
                                    host.account().loginInfo->messageUnread = *count;
                            }});
}

} // namespace menu
