#include "menu/rewards/CompoUserMission.h"
#include "menu/rewards/DailySpinSound.h"
#include "shell/LanguageManager.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr float windowHigh = 485, slack = 5; // a list that is longer by no more than this stands still
constexpr const char* allKinds = "3";
} // namespace

CompoUserMission::CompoUserMission(MenuHost& host) : host(host) {
    addHeader(25);
    content->addNew<stage::Clip>("clouds", "PageClouds")->place(119, 628);
    auto effect = [this](const char* key) {
        auto made = ui::DynamicAnimationManager::getAnimation(key);
        content->add(made);
        made->touchable = made->visible = false;
        made->place(264, 168);
        made->play(0);
        return made;
    };
    effectLight = effect("animation.mission.light");
    gift = effect("animation.header.giftbox");
    effectLight->scaleX = effectLight->scaleY = 0.75f;
    gift->scaleX = gift->scaleY = 1.15f;
    panelGameInfo = content->addNew<ui::PanelGameInfo>("panelGameInfo");
    panelGameInfo->place(162, 211);
    panelGameInfo->visible = false;
    panelGameInfo->onChoose = {this, &CompoUserMission::choose};
    containerMission = content->addNew<stage::Sprite>("containerMission");
    containerMission->place(412, 120);
    scrollMissionInfo = content->addNew<ui::IOSScrollArea>("scrollMissionInfo", 840.0f, windowHigh, false);
    scrollMissionInfo->place(412, 120);
    scrollMissionInfo->Initialize(ui::IOSScrollArea::VERTICAL, containerMission);
    note = content->addNew<ui::EmptyNote>("note", stage::Rect{156, 120, 1096, windowHigh},
                                          [this] { return containerMission->count() == 0; });
}

void CompoUserMission::show() {
    clear();
    slideIn({this, [this] { load("GET_LIST_GAME_HAVE_MISSION", {}, &CompoUserMission::showGames); }});
}

void CompoUserMission::putAway() {
    clear();
    Popup::putAway();
}

void CompoUserMission::clear() {
    games.clear();
    note->clear();
    note->x = 0;
    panelGameInfo->show({});
    containerMission->removeAll();
    panelGameInfo->visible = effectLight->visible = gift->visible = false;
}

void CompoUserMission::setMoving(bool moves) {
    for (auto& effect : {effectLight, gift}) effect->setTimeScale(moves ? 1 : 0);
}

void CompoUserMission::load(std::string_view request, std::vector<std::string> values,
                            void (CompoUserMission::*show)(const Json&)) {
    host.load(*this, request, std::move(values),
              {this,
               [this, show](const Json& answer) {
                   if (base::integer(answer, "Result") == 1)
                       return (this->*show)(base::member(answer, "Data"));
                   host.refuse(*note, base::text(answer, "Message"));
               }},
              {.note = note});
}

void CompoUserMission::showGames(const Json& data) {
    std::vector<std::string> names;
    for (auto& game : base::listOf(base::element(base::member(data, "Achievement"), 0), "ListGame")) {
        games.push_back(base::text(game, "GameId"));
        names.push_back(base::name(game, "Name"));
    }
    if (games.empty()) return note->say(stage::Clip::caption("no-missions"));
    panelGameInfo->show(names);
    panelGameInfo->visible = effectLight->visible = gift->visible = true;
    setMoving(true);
    note->x = 128; // beside the games
    choose(0);
}

void CompoUserMission::choose(int place) {
    containerMission->removeAll();
    game = static_cast<std::size_t>(place);
    loadMissions();
}

void CompoUserMission::loadMissions() {
    load("GET_USER_MISSION", {games[game], allKinds}, &CompoUserMission::showMissions);
}

void CompoUserMission::showMissions(const Json& data) {
    containerMission->removeAll();
    const Json none = Json::array();
    for (auto& mission : data.is_array() ? data : none) {
        int place = containerMission->count();
        auto row = containerMission->addNew<MissionItem>("mission_" + std::to_string(place), mission,
                                                         place % 2 == 0);
        row->y = static_cast<float>(place) * MissionItem::HIGH;
        row->btnReceive->on(stage::Pointer::click, this, [this, item = row.get()] { receive(item); });
    }
    note->say(stage::Clip::caption("no-missions"));
    scrollMissionInfo->reset();
    scrollMissionInfo->isActive = containerMission->height() > windowHigh + slack;
}

// The coins are the player's even when the row has gone meanwhile.
void CompoUserMission::receive(MissionItem* row) {
    ui::Root::current().playSoundClick();
    row->btnReceive->setEnabled(false);
    base::Weak<MissionItem> item = row;
    host.askForCoins(
        "RECEIVE_USER_MISSION", {base::text(row->missionInfo, "ID"), base::text(row->missionInfo, "Star")},
        {this, [this, item](const Json& answer) { received(item.get(), answer); }},
        {this, [this, item] { onNothing(item.get(), shell::TextContentConstants::CANNOT_LOAD_WS); }});
}

void CompoUserMission::received(MissionItem* item, const Json& answer) {
    auto& info = host.account().loginInfo;
    if (!info) return;
    if (base::integer(answer, "Result") != 1) return onNothing(item, base::text(answer, "Message"));
    const Json &data = base::member(answer, "Data"), &updated = base::member(data, "Updated");
    info->levelUser = base::integer(data, "NewLevel", info->levelUser);
    onBalance();
    if (!updated.is_object()) return;
    DailySpinSound::playSound(DailySpinSound::COLLECT);
    if (item) item->update(updated);
}

// This answer or one before it may have got lost, after the coins had come.
void CompoUserMission::onNothing(MissionItem* item, const std::string& reason) {
    if (item) item->btnReceive->setEnabled(true);
    host.say(reason);
    host.checkRefeshGoldInfo();
    if (isOpen() && !games.empty()) loadMissions();
}

} // namespace menu
