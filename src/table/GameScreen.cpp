#include "table/GameScreen.h"
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "session/VariableKeys.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"
#include "ui/SoundControler.h"

namespace table {

using session::Global;

namespace {

// Chat travels with some characters written otherwise, see ConvertTags. People read what was typed.
std::string asTyped(std::string text) {
    for (auto [sent, typed] : {std::pair{"&lt_", "<"}, {"&gt_", ">"}, {":,", ";"}, {"''", "\""}})
        text = base::replaceAll(text, sent, typed);
    return text;
}

} // namespace

GameScreen::GameScreen() : bottomBar(stage::make<CompoBottomBarInGame>()) {
    header->place(stage::screenWidth - 12, 12);
    logo->setEffects(stage::Effects{.fadesInAndOut = true});
    lock->place(17, 80);
    lock->visible = false;
    lock->hand = true;
    lock->childrenTouchable = false;
    lock->on(stage::Pointer::click, this, [this] { onLock(); });
    // A double tap on a board in the lobby isn't meant for the free seat that comes up under the finger.
    for (auto tap :
         {session::JoinBoardEvent::USER_SIT_TO_PLAY, session::CompoFriendEvent::SHOW_BOX_FRIEND_TO_INVITE}) {
        on(tap, this, [this](base::Event& event) {
            if (arrival.isRunning()) event.stopAll();
        });
    }
    notices = addNew<Notice_MC>("notice_MC");
    add(bottomBar); // its menu opens over the notices
    popupEmotion = addNew<PopupEmotion>("popupEmotion");
}

void GameScreen::setGame(Ref<IGame> module, const Json& texts) {
    clearGame();
    game = std::move(module);
    cloth->add(game);
    game->setGameConfig(texts);
}

void GameScreen::clearGame() {
    auto& global = Global::getInstance();
    if (game && global.game().kind == session::Game::doors) game->clearUI();
    cloth->removeAll();
    game = nullptr;
}

void GameScreen::showOnItsWay() {
    InitBg();
    visible = bottomBar->visible = true;
    bottomBar->reset(false);
    header->visible = notices->visible = false;
    checkChangeHeaderGameName();
    startLoad({0, 0, stage::screenWidth, stage::screenHeight}, -1, std::chrono::seconds(30), 0.5f);
    bringToFront(bottomBar);
    bringToFront(popupEmotion);
}

void GameScreen::refreshUI() {
    arrival.restart();
    refreshHeader();
    bottomBar->visible = true;
    bottomBar->reset(net::VeskClient::isConnectLocal);
    notices->visible = false;
    checkChangeHeaderGameName();
}

void GameScreen::clearUI() {
    Global::getInstance().resetBoardInfo();
    if (game) game->clearUI();
    header->ClearAll();
    bottomBar->StopClock();
    bottomBar->closeMenu();
    popupEmotion->visible = false;
    lock->visible = false;
    starMC->reset();
    if (net::VeskClient::isConnectLocal) net::ZVoroExtension::getInstance().destroy();
}

bool GameScreen::closeOne() {
    if (popupEmotion->visible) {
        popupEmotion->Close();
        return true;
    }
    return bottomBar->closeMenu() || (game && game->closeOne());
}

// --- The table around the game.

void GameScreen::InitBg() {
    auto& global = Global::getInstance();
    room->removeAll();
    if (global.game().kind == session::Game::doors) return; // these bring their own
    room->addNew<stage::Clip>("BGBoard", "Room")->spread();
    // The server chooses between ink lacquer and red, whatever they are called.
    room->addNew<stage::Clip>("board", global.IdBg == 1 ? "BlueBoard" : "GreenBoard");
    auto floor = room->addNew<stage::Sprite>("floor");
    floor->drawing().rect({0, 632, stage::screenWidth, 88}, 0x0B1829);
    floor->drawing().rect({0, 632, stage::screenWidth, 14}, 0x070F1C);
    floor->spread();
    checkChangeHeaderGameName();
}

void GameScreen::checkChangeHeaderGameName() {
    auto& global = Global::getInstance();
    bool countsCards = global.setup.rules.find(session::GlobalConstants::LUAT_DEM_LA) != std::string::npos;
    std::string picture = global.game().logo;
    if (picture == "LogoTLMNNhatNhi" && countsCards) picture = "LogoTLMNAnTat";
    logo->drawing().clear();
    if (picture.empty()) return;
    ui::AssetsLoader::drawTextureOfAtlas(picture, *logo, "0", "atlasGeneral");
    logo->alpha = global.game().logoStrength;
    // Between the seat at the top and the cards that are played.
    constexpr float top = 194, height = 128;
    logo->scaleX = logo->scaleY = 1;
    logo->scaleX = logo->scaleY = std::min(1.0f, height / logo->height());
    logo->place((stage::screenWidth - logo->width()) / 2, top);
}

void GameScreen::updateMatchId(const std::string&, double matchId, bool, int roomType) {
    auto& global = Global::getInstance();
    header->SetBoardID(global.isVongGiauMat() ? "" : global.getNameOfRoomType(roomType));
    header->SetMatchID(matchId > 0 ? base::numberText(matchId) : "");
    handleUnknownObject(session::VariableKeys::MATCH_ID, matchId);
    refreshHeader();
}

// What the board is played for.
void GameScreen::refreshHeader() {
    auto& global = Global::getInstance();
    header->SetTimeOut(std::to_string(global.getRoomBetTime()));
    header->SetBetCoin(ui::Format::MobileCoinFormat(global.getRoomBetCoin()));
    header->visible = !global.game().ownerSetsLimit && !global.isTourRoom();
}

void GameScreen::showLock(Lock state) {
    bool mayLock = state == Lock::Open && Global::getInstance().MyInfo().isRoomOwner();
    if (state != Lock::Open || mayLock) lock->visible = state == Lock::Locked || mayLock;
    lock->gotoAndStop(state == Lock::Locked ? 2 : 1);
}

void GameScreen::Notice(const std::string& text) {
    notices->visible = true;
    notices->Notice(text);
    ui::SoundControler::playSoundThongBao();
}

void GameScreen::NoticeTLMN(const std::string& text) {
    notices->visible = true;
    notices->NoticeTLMN(text);
    ui::SoundControler::playSoundThongBao();
}

void GameScreen::showPopupEmotion() {
    std::vector<std::string> names;
    for (auto& each : base::listOf(Global::getInstance().configuration(), "ListEmotionList")) {
        names.push_back(base::text(each));
    }
    bringToFront(popupEmotion);
    popupEmotion->Show(names, Global::getInstance().listBuzzText);
}

// --- Seats.

CompoUserInfoPlay* GameScreen::seat(int number) const {
    if (!game) return nullptr;
    return dynamic_cast<CompoUserInfoPlay*>(
        game->getChildObjectbyName("compoUserInfoPlay_" + std::to_string(number)));
}

void GameScreen::showMyCoins() {
    double mine = Global::getInstance().MyInfo().coin();
    bottomBar->SetCoin(std::isnan(mine) ? 0 : mine);
}

// The player's own panel shares some of its news with the bar below.
void GameScreen::refreshSeats() {
    auto& global = Global::getInstance();
    showMyCoins(); // to who watches, too
    for (int i = 1; i <= global.players().most; ++i) {
        auto panel = seat(i);
        if (!panel || !panel->isMe) continue;
        panel->onMyChat = {bottomBar.get(), [this](const std::string& text) { bottomBar->appendChat(text); }};
        panel->onMyCoin = {bottomBar.get(), [this](double coin) {
                               double owned = Global::getInstance().MyInfo().coin();
                               bool isStack = Global::getInstance().game().showsStacks && !std::isnan(owned);
                               bottomBar->SetCoin(isStack ? owned : coin);
                           }};
        panel->onMyClock = {bottomBar.get(), [this](int seconds) {
                                // The panel makes room for the hand, unless it has to show a stack.
                                bool isHidden = !Global::getInstance().game().showsStacks;
                                seconds > 0 && isHidden ? bottomBar->StartClock(seconds)
                                                        : bottomBar->StopClock();
                            }};
    }
}

bool GameScreen::isChatLocked(int number) const {
    auto panel = seat(number);
    return panel && panel->lockChat;
}

void GameScreen::AppendChat(int number, const std::string& text, base::Time time) {
    if (auto panel = seat(number)) panel->AppendChat(asTyped(text), time);
}

void GameScreen::playEmotion(int number, const std::string& name) {
    auto panel = seat(number);
    if (!panel) return;
    if (panel->isMe &&
        (panel->isAside() || Global::getInstance().gameID == session::GlobalConstants::BinhGameId)) {
        bottomBar->playEmotion(name);
    } else {
        panel->ShowFunnyEmotion(
            name, std::chrono::seconds(Global::getInstance().configuredNumber("TimeDisplayEmotion")));
    }
}

// --- Passed on to the game.

void GameScreen::updatePosition(Room* joined, bool hasEffect) {
    if (!game || !joined) return;
    std::vector<Ref<net::User>> players;
    for (auto& user : joined->getPlayerList()) {
        if (session::UserInfo(user).isPlayer()) players.push_back(user);
    }
    game->updatePosition(players, hasEffect);
    refreshSeats();
}

void GameScreen::addUserSit(Id user) {
    if (!game) return;
    game->addUserSit(user);
    refreshSeats();
}

void GameScreen::userLeaveGame(Id user, int number) {
    if (user == Global::getInstance().MyInfo().userId()) bottomBar->StopClock();
    if (game) game->userLeaveGame(user, number);
}
void GameScreen::updateBoardOwner(Id previousOwner, Id newOwner) {
    if (game) game->updateBoardOwner(previousOwner, newOwner);
}
void GameScreen::updateCompoUserInfoPlay(Id user) {
    if (game) game->updateCompoUserInfoPlay(user);
    auto me = Global::getInstance().MyInfo();
    if (user == me.userId() && !me.isPlayer()) showMyCoins(); // he has no panel
}
void GameScreen::setLockBoard(bool locked) {
    if (game) game->setLockBoard(locked);
}
void GameScreen::updateDealerUser(Id user) {
    if (game) game->setDisplayDealerButton(user);
}
void GameScreen::hideStartButton() {
    if (game) game->hideStartButton();
}
void GameScreen::playMove(const Json& data) {
    if (game) game->playMove(data);
}
void GameScreen::processGameDataForViewer(const Json& data) {
    if (game) game->processGameDataForViewer(data);
}
std::string GameScreen::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) {
    return game ? game->updateInterfaceWhenEndMatchAndGetResultString(resultData, moreInfo) : "";
}
void GameScreen::handleUnknownObject(const std::string& key, const Json& data) {
    if (game) game->handleUnknownObject(key, data);
}
void GameScreen::updateChatInGame(const std::string& nick, const std::string& text, Id target,
                                  const std::string& time) {
    if (game) game->updateChatInGame(nick, text, target, time);
}
bool GameScreen::isPlaying(Id user) const { return game && game->isPlaying(user); }

} // namespace table
