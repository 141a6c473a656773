#include "table/GameLoader.h"
#include "net/ZVoroExtension.h"
#include "session/VariableKeys.h"
#include "shell/Account.h"
#include "shell/LanguageManager.h"
#include "shell/MAnalytics.h"
#include "shell/Settings.h"
#include "stage/Stage.h"
#include "ui/Root.h"
#include "ui/SoundControler.h"
#include "ui/Veil.h"

namespace table {

using session::CustomEvent, session::HeaderEvent;

GameLoader::GameLoader(TableRoot& root) : root(root) {
    global.attach(this);
    table->visible = lobby->visible = false;
    auto& bar = *table->bottomBar;
    bar.onChat = {this, &GameLoader::onOpenChat};
    bar.onEmotion = {this, [this] { raise(HeaderEvent(HeaderEvent::showEmotion)); }};
    bar.onLeave = {this, [this] {
                       if (isLobby()) return lobby->onBack(); // nobody has let him in yet
                       raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO, false));
                   }};
    bar.onSound = {this, [this] {
                       this->root.setSoundOn(!this->root.soundOn());
                       table->bottomBar->showSound(this->root.soundOn());
                   }};
    bar.onResult = {this, [this] { raise(HeaderEvent(HeaderEvent::viewMatchResult, false)); }};
    bar.hasResult = [this] { return components.hasMatchResult(); };
    bar.onSettings = {this, [this] { raise(HeaderEvent(HeaderEvent::SETTING)); }};
    bar.onCoins = {this, [this] { raise(CustomEvent(CustomEvent::OPEN_POPUP_NAP_GOLD)); }};
    bar.sellsCoins = [this] { return this->root.isShopOpen(); };
    table->starMC->sendActiveStar = {this, [this](bool on) { controller.sendActiveStar(on); }};
    table->onLock = {this, &GameLoader::onLock};
    table->on(GameScreen::LOADING_TIME_OUT, this, [this](base::Event& event) {
        event.stopAll();
        if (components.hasShowNotifyReconnect()) return table->showOnItsWay(); // that has a time of its own
        controller.leaveForMenu(global.configured("CannotConnectMessage"));
    });
    lobby->on(ui::CompoWithLoading::LOADING_TIME_OUT, this, &GameLoader::onNoBoard);
    on(CustomEvent::REMOVE_GAME, this, &GameLoader::stopWaiting);
    components.onThoat = {this, [this](const std::string& message) { controller.leaveForMenu(message); }};
    lobby->onMyProfile = {this, [this] { this->root.showMyProfile(); }};
    lobby->onBackToMenu = {this, [this](const std::string& message) {
                               // Who waits for the line there may give up.
                               if (components.hasShowNotifyReconnect() || !components.closeOne())
                                   controller.leaveForMenu(message);
                           }};
}

GameLoader::~GameLoader() { global.attach(nullptr); }

// --- A launch.

void GameLoader::clearResource() {
    hideComponentNotUsed();
    table->clearGame();
}

void GameLoader::createResources(Ref<IGame> module, const Json& configuration, const Json& texts) {
    global.updateConfig(configuration);
    const std::string language = shell::LanguageManager::packaged(languageId());
    global.updateBuzz(base::listOf(shell::Settings::packaged("remarks-" + language + ".json"), "remarks"));
    table->setGame(module, texts);
    if (!module->keepsRulePanel()) components.setCompoLuatGame(module->rulePanel());
    components.refreshComponents();
    table->bottomBar->showSound(root.soundOn());
    screen = Screen::lobby;
    // Its server may have to be asked for: the lobby shows that somebody waits, and has the way back. Without
    // a lobby the table does.
    global.isBackingToMenuGame = false;
    if (!isOnline()) return;
    if (!hasLobby()) {
        add(table, 0);
        return table->showOnItsWay();
    }
    showLobby();
    shell::MAnalytics::trackingScreen("MENU_TO_LOBBY", global.GetGameName(global.gameID));
}

void GameLoader::setWebConfig(const Json& params) {
    components.hideEffectWaitingReconnect();
    global.updateWebConfig(params);
    global.isLoginOtherSession = global.isBackingToMenuGame = false;
    if (net::VeskClient::isConnectLocal)
        return initBoardInLocal(base::member(params, "board"), base::member(params, "coin"));
    if (hasLobby()) showLobby();
    auto& client = net::VeskClient::getInstance();
    client.defaultSocket = global.socketKey;
    if (client.isConnected(global.socketKey)) return lobby->endLoading();
    client.connectSocket(global.socketKey, global.timeToDelayReconnect, Global::numRepeatReconnect,
                         Global::socketTimeOut);
}

void GameLoader::leave() { controller.leaveForMenu(); }

// Whoever invited him may have gone. It isn't the line.
void GameLoader::onNoBoard(base::Event& event) {
    if (!lobby->isTurnedAway() || components.hasShowNotifyReconnect()) return;
    event.stopAll();
    components.compoNotify().Show(stage::Clip::caption("not-let-in"));
    controller.onNoTable();
}

void GameLoader::stopWaiting() {
    lobby->destroy();
    table->endLoad();
}

void GameLoader::initBoardInLocal(const Json& board, const Json& coin) {
    if (!board.is_object()) return;
    global.players().most = base::integer(board, "maxplayer");
    auto room = net::VeskClient::getInstance().initRoomDataInLocal(base::member(board, "roomdata"));
    if (!room) return;
    if (global.Me() && coin.is_number()) global.Me()->setVariable(session::VariableKeys::COIN, coin);
    net::ZVoroExtension::getInstance().init(table->game.get(), room);
    controller.onJoinRoomLocal(room);
    controller.setDealerLocal();
}

// --- Screens.

void GameLoader::hideComponentNotUsed() {
    for (auto& child : children()) child->visible = false;
}

void GameLoader::goToGameScreen() {
    stopWaiting();
    if (isGame()) return;
    if (isLobby()) shell::MAnalytics::trackingScreen("LOBBY_TO_GAME", global.GetGameName(global.gameID));
    ui::SoundControler::playSoundVaoPhong();
    hideComponentNotUsed();
    components.compoNotify().Hide(); // such as that a table is looked for
    components.hideInvitation();
    screen = Screen::game;
    table->visible = true;
    add(table, 0);
    global.setPlaying(false); // until its own match is heard of
    table->refreshUI();
}

void GameLoader::goToLobbyScreen() {
    if (isLobby()) return;
    shell::MAnalytics::trackingScreen("GAME_BACK_LOBBY", global.GetGameName(global.gameID));
    clearTable();
    hasLobby() ? showLobby() : controller.leaveForMenu();
}

bool GameLoader::isOnline() const { return !net::VeskClient::isConnectLocal && !root.isOfflineOnly(); }
bool GameLoader::hasLobby() const { return isOnline() && global.game().kind != session::Game::doors; }

// Empty, until its boards have come. A server may send them before it lets the player in.
void GameLoader::showLobby() {
    add(lobby, 0);
    lobby->visible = true;
    if (!lobby->hasBoards()) lobby->clear();
}

void GameLoader::clearTable() {
    ui::SoundControler::playSoundRoiPhong();
    hideComponentNotUsed();
    table->visible = !hasLobby(); // until the menu has come
    table->clearUI();
    screen = Screen::lobby;
    global.stopTimerToUpdateTimePlay();
}

void GameLoader::onBack() {
    if (isLobby() && !table->closeOne()) return lobby->onBack();
    if (!isGame() || components.closeOne() || table->closeOne()) return;
    raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO, false));
}

void GameLoader::onOpenChat() {
    if (global.isTourRoomAndShowMessage()) return;
    auto& chat = components.compoChat();
    chat.visible ? chat.Hide() : chat.Show();
}

void GameLoader::onLock() {
    playSoundClick();
    if (!global.MyInfo().isRoomOwner() || global.isRoomDefault()) return;
    global.isLocked = !global.isLocked;
    controller.sendLockBoard(global.isLocked);
}

void GameLoader::coverForDisconnect() {
    auto veil = child("maskForDisconnect");
    if (!veil) veil = addNew<ui::Veil>("maskForDisconnect", 0.5f).get();
    bringToFront(veil);
    veil->visible = true;
}

void GameLoader::playSoundClick() { ui::Root::current().playSoundClick(); }
std::string GameLoader::deviceId() const { return shell::Account::getUniqueId(); }
std::string GameLoader::platformInfo() const { return shell::Account::getOSAndVersionInfo(); }
std::string GameLoader::languageId() const { return shell::LanguageManager::languageId; }

// --- What the session's state asks.

void GameLoader::updateCompoUserInfoPlay(Id user) {
    if (isGame()) table->updateCompoUserInfoPlay(user);
}

void GameLoader::clearLobby() {
    components.hideBetDialog();
    lobby->clear();
}

std::string GameLoader::defaultRule() const {
    auto panel = components.compoLuatGame();
    return panel ? panel->defaultRule() : "";
}

void GameLoader::offerSettings(const Offer& offer) {
    auto setup = global.getRoomSetup();
    setup.betCoin = offer.bet;
    components.updateBetLimits(global.minBet, global.getMaxBet());
    components.updateSettings(setup);
    if (!offer.visible) return components.hideSettings();
    components.showSettings();
}

} // namespace table
