#include "games/doors/DoorTable.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace doors {

using session::Global;

DoorTable::DoorTable(table::IHost& host, const Layout& layout)
    : MatchTable(host), datCuocLayer(stage::make<DatCuocLayer>(layout.selector)),
      avatarUserLayer(stage::make<AvatarUserLayer>(layout.seats)),
      phinhAnimation(stage::make<PhinhAnimationHandler>(layout.flights)),
      hieuUngThangThua(stage::make<HieuUngThangThua>(layout.result, layout.resultSize)), places(layout) {
    add(datCuocLayer, indexOf(underChips));
    add(avatarUserLayer, indexOf(underChips));
    add(phinhAnimation, indexOf(overChips));
    hieuUngThangThua->name = "hieuUngThangThua";
    add(hieuUngThangThua, indexOf(compoHistoryBet));

    auto floor = cloth->addNew<stage::Sprite>("floor");
    floor->touchable = floor->childrenTouchable = false;
    floor->addNew<stage::Clip>("Room", "Room")->spread();
    auto bar = floor->addNew<stage::Sprite>("bar");
    bar->drawing().rect({0, 636, stage::screenWidth, 84}, 0x0B1829);
    bar->spread();
    md5TextField->place(100, 14);

    auto& chips = *phinhAnimation;
    chips.touchable = chips.childrenTouchable = false;
    chips.placeOf = [this](int door) {
        auto place = betPlace(door);
        return place ? place->chips() : PhinhAnimationHandler::Place{};
    };
    auto isMe = [](Id user) { return user == Global::getInstance().MyInfo().userId(); };
    chips.homeOf = [this, isMe](Id user) { return isMe(user) ? datCuocLayer->purse() : edgeOf(user); };
    chips.purseOf = [this, isMe](Id user) { return isMe(user) ? places.purse : edgeOf(user); };
    chips.onBet = {this, [this](int door, double coins) {
                       if (auto place = betPlace(door)) place->addTotal(coins);
                   }};
}

DoorTable::~DoorTable() = default;

void DoorTable::setGameConfig(const Json& texts) {
    MatchTable::setGameConfig(texts);
    datCuocLayer->refeshGiaTriCoTheCuoc(texts);
    for (auto page : pages()) page->drawTitle(places.game, places.atlas);
    compoHistoryBet->setHeadings(text("Col_BoardID"), text("Col_Result"), text("Col_IDBetType"),
                                 text("Col_Status"));
}

// The table shows the result itself: the host has nothing to add.
std::string DoorTable::updateInterfaceWhenEndMatchAndGetResultString(const Json&,
                                                                     const std::string& moreInfo) {
    match->judge(moreInfo);
    if (compoHistoryBet->isOpen()) showHistory();
    return "";
}

void DoorTable::updateCompoUserInfoPlay(Id user) {
    if (user == Global::getInstance().MyInfo().userId()) match->followCoins();
}

void DoorTable::clearUI() {
    match->clearUI();
    match->forget();
    for (auto page : pages()) {
        page->putAway();
        add(page);
    }
    avatarUserLayer->reset();
    md5TextField->show("");
}

std::vector<Ref<net::User>> DoorTable::people() const {
    auto room = Global::getInstance().joinedRoom();
    if (!room) return {};
    auto users = room->getUserList();
    std::vector<Ref<net::User>> all(users.begin(), users.end());
    std::ranges::stable_sort(all, std::ranges::greater(), [](auto& each) {
        double coin = session::UserInfo(each).coin();
        return std::isnan(coin) ? 0 : coin;
    });
    return all;
}

void DoorTable::playOnce(const std::string& sound) {
    constexpr base::Time frame(16'000);
    auto now = base::Loop::current().now();
    auto last = lastPlayed.find(sound);
    if (last != lastPlayed.end() && now - last->second < frame) return;
    lastPlayed[sound] = now;
    stage::Stage::current().speaker.play(sound);
}

// --- Pages. They lie over the host's plate.

Ref<ui::ClipButton> DoorTable::addKey(const std::string& name, const stage::Rect& area,
                                      const std::string& icon, float middle, TablePage* page,
                                      base::Call<> open) {
    auto face = stage::make<stage::Clip>("InkButton");
    face->fit(area.width, area.height);
    auto made = cloth->addNew<ui::ClipButton>(name, face);
    made->place(area.x, area.y);
    auto picture = made->addNew<stage::Picture>(icon, stage::Clip::picture("Icons", icon));
    picture->scaleX = picture->scaleY = 28 / picture->height();
    picture->place(middle - picture->width() / 2, (area.height - 28) / 2);
    made->on(stage::Pointer::click, this, [this, page, open = std::move(open)] {
        host.playSoundClick();
        if (page->isOpen()) return page->hide();
        host.add(page);
        open();
    });
    return made;
}

Ref<ui::ClipButton> DoorTable::addHistoryKey(const std::string& name, const stage::Rect& area, float middle) {
    return addKey(name, area, "history", middle, compoHistoryBet, {this, &DoorTable::showHistory});
}

Ref<ui::ClipButton> DoorTable::addPeopleKey(const std::string& name, const stage::Rect& area,
                                            const std::string& icon, float middle) {
    return addKey(name, area, icon, middle, compoListUserInBoard, {this, &DoorTable::askForPeople});
}

void DoorTable::closeHistory() {
    if (!compoHistoryBet->isOpen()) return;
    compoHistoryBet->hide();
    justClosed.restart();
}

bool DoorTable::closeOne() {
    auto all = pages();
    auto open = std::ranges::find_if(all, [](auto* page) { return page->isOpen(); });
    if (open == all.end()) {
        bool isMeant = justClosed.isRunning();
        justClosed.stop();
        return isMeant;
    }
    (*open)->hide();
    return true;
}

} // namespace doors
