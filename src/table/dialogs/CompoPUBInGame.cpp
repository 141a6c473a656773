#include "table/dialogs/CompoPUBInGame.h"
#include "session/Events.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include "ui/TextureButton.h"

namespace table {

using session::Global;
using session::MakeFriendEvent;
using session::MenuInviteEvent;

namespace {
constexpr float wide = 851, high = 480, row = 96, top = 60; // rows begin below the title
} // namespace

CompoPUBInGame::CompoPUBInGame() : PopupRed(wide, high + top) {
    visible = false;
    lbTitle = container->addNew<stage::Text>(
        "lbTitle", Global::getInstance().configured("TitlePhongDoi"),
        stage::TextStyle{.size = 26, .weight = 800, .align = stage::Align::center});
    lbTitle->place(wide / 2, 6);
    list = container->addNew<stage::Sprite>("list");
    list->y = top;
    area = container->addNew<ui::IOSScrollArea>("area", wide, high, true);
    area->y = top;
    empty = container->addNew<stage::Text>(
        "empty", stage::Clip::caption("nobody-in-lobby"),
        stage::TextStyle{.size = 24, .color = {0xA9B5C0}, .weight = 600, .align = stage::Align::center});
    empty->place(wide / 2, top + row / 2);
}

void CompoPUBInGame::Show(std::vector<UserData> users) {
    std::ranges::sort(users, {}, &UserData::nickName);
    list->removeAll();
    list->y = top;
    int place = 0;
    for (auto& user : users) addRow(user, place++);
    area->Initialize(ui::IOSScrollArea::VERTICAL, list);
    area->isActive = list->height() > high; // a short list stays where it is
    empty->visible = users.empty();
    resize(wide, top + std::clamp(static_cast<float>(place) * row, 2 * row, high));
    appear();
}

void CompoPUBInGame::addRow(const UserData& user, int place) {
    auto& global = Global::getInstance();
    auto item = list->addNew<stage::Clip>(user.nickName, "itemUser_resource");
    item->place(10, static_cast<float>(place) * row);
    item->find<stage::Text>("txt_Name")->setText(user.nickName);
    item->find<stage::Text>("txt_Coin")
        ->setText(global.currency() + " " + ui::Format::MobileCoinFormat(user.coin));
    auto profile = item->find("btnMask");
    profile->hand = true;
    profile->on(stage::Pointer::click, this, [this, id = user.userId] { callBackViewProfile(id); });

    auto button = [&](const char* texture, float x, base::Call<> action) {
        auto made = item->addNew<ui::TextureButton>(texture, texture, "0", "atlasGameLoader");
        made->place(x, 21);
        made->on(stage::Pointer::click, this, [action, made = made.get()] {
            ui::Root::current().playSoundClick();
            made->visible = false;
            action();
        });
        return made;
    };
    button("BtnInvite", 530, {this, [this, user] {
                                  MenuInviteEvent event(MenuInviteEvent::INVITE, {.Position = Position});
                                  event.data.guests.push_back({user.userId, user.nickName});
                                  raise(event);
                              }});
    auto friends =
        button("BtnAddFriend", 680,
               {this, [this, user] {
                    listHadCallMakeFriend.insert(user.userId);
                    raise(MakeFriendEvent(MakeFriendEvent::MAKE_FRIEND, {user.userId, user.nickName}));
                }});
    friends->visible = !global.isFriend(user.userId) && !listHadCallMakeFriend.contains(user.userId);
}

void CompoPUBInGame::showBtnMoiChoi(const std::string& nick) {
    for (auto& item : list->children()) {
        if (item->name == nick) static_cast<stage::Sprite*>(item.get())->find("BtnInvite")->visible = true;
    }
}

} // namespace table
