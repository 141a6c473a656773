#include "table/lobby/LobbyScreen.h"
#include "stage/Stage.h"
#include "ui/ClipButton.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace table {

using session::HeaderEvent;

namespace {
constexpr float headerTop = 14, listTop = 108, barTop = 625;
} // namespace

LobbyScreen::LobbyScreen() {
    addNew<stage::Clip>("background", "LobbyBackground")->spread();
    listBoard = addNew<ListBoardNew>("listBoard", barTop - listTop);
    listBoard->place(10, listTop);

    auto bar = addNew<stage::Sprite>("bar");
    bar->touchable = false;
    bar->drawing().rect({0, barTop, stage::screenWidth, stage::screenHeight - barTop}, {0x0B1829, 0.95f});
    bar->spread();
    bottomLobbyInfo = addNew<BottomLobbyInfo>("bottomLobbyInfo");
    bottomLobbyInfo->place(10, barTop);

    auto back = addNew<ui::ClipButton>("back_btn", stage::make<stage::Clip>("btnBack"));
    back->place(20, headerTop);
    back->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        onBack();
    });
    title = addNew<stage::Clip>("gameName", "GameName_mc");
    title->place(110, headerTop);

    header_mc = addNew<stage::Sprite>("header_mc");
    addHeaderButton("tb", "BtnTaoBan", 650, HeaderEvent::TAO_BAN_RIENG);
    addHeaderButton("pd", "BtnPhongDoi", 850, HeaderEvent::FRIENDS);
    addHeaderButton("cn", "BtnChoiNhanh", 1050, HeaderEvent::CHOI_NGAY);
    listRoom = header_mc->addNew<ListRoom>("lr");
    listRoom->place(1270, 645);
    showTitle(false);
}

void LobbyScreen::addHeaderButton(const char* name, const char* texture, float x, std::string_view event) {
    auto button = header_mc->addNew<ui::TextureButton>(name, texture, "0", "atlasGameLoader");
    button->place(x, headerTop);
    button->on(stage::Pointer::click, this, [this, event] { raise(HeaderEvent(event)); });
}

void LobbyScreen::showTitle(bool loaded) {
    isLoaded = loaded;
    auto& global = Global::getInstance();
    title->find<stage::Text>("txt")->setText(loaded ? global.GetGameName(global.gameID)
                                                    : stage::Clip::caption("loading"));
    header_mc->touchable = header_mc->childrenTouchable = loaded;
    header_mc->alpha = loaded ? 1 : 0.5f;
}

void LobbyScreen::destroy() {
    showTitle(false);
    listBoard->clear();
    listBoard->endLoading();
}

void LobbyScreen::clear() {
    showTitle(false);
    listBoard->clear();
    // On the way to the menu nothing is waited for, and where there is no lobby it is the table that waits.
    auto& global = Global::getInstance();
    bool isAwaited = !global.isBackingToMenuGame && global.game().kind != session::Game::doors;
    isAwaited ? listBoard->showLoading() : listBoard->endLoading();
}

// --- Groups.

void LobbyScreen::loadHeaderListRoom(const Json& groups) {
    listGroupRoom.clear();
    for (auto& row : groups) listGroupRoom.emplace_back(row);
    listRoom->loadRoom(listGroupRoom);
    markOwnGroup();
}

void LobbyScreen::updateCompMenuListRoom(Room* lobby) {
    ownGroup = groupOf(lobby);
    markOwnGroup();
}

// The list of groups and the lobby come in either order.
void LobbyScreen::markOwnGroup() {
    listRoom->selectRoom(ownGroup);
    for (auto& group : listGroupRoom) {
        if (group.roomId != ownGroup) continue;
        Global::getInstance().minBet = group.MinCoin;
        Global::getInstance().maxBet = group.MaxCoin;
    }
}

// --- The player.

void LobbyScreen::showMyInfo() {
    auto& global = Global::getInstance();
    auto me = global.MyInfo();
    auto& profile = global.profile;
    bottomLobbyInfo->setNickName(me.isSet() ? me.nickName() : profile.name);
    bottomLobbyInfo->setCoin(me.isSet() ? me.coin() : profile.coin);
    std::string base = global.configured("AvatarPath"), picture = profile.avatar;
    if (picture.empty() && me.isSet() && !base.empty()) picture = ui::avatarAddress(base, me.emotionPath());
    bottomLobbyInfo->loadAvatar(me.isSet() ? me.userId() : profile.userId, picture);
}

// --- Boards.

void LobbyScreen::loadDataForCompoListBoard() {
    listBoard->LoadListBoard(net::VeskClient::getInstance().getRoomManager().getRoomList());
    listBoard->endLoading();
    showTitle(true);
}

void LobbyScreen::expectTableNow() {
    if (!isLoaded) return;
    answered = listBoard->waits;
    listBoard->waitAtMost(std::chrono::seconds(3));
}

void LobbyScreen::updateBoardData(Id board) {
    if (auto room = Global::getInstance().getRoom(board)) listBoard->updateArrNick(room);
}

} // namespace table
