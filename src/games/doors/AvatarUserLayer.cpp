#include "games/doors/AvatarUserLayer.h"
#include "session/Events.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace doors {

using session::Global;

namespace {
constexpr stage::Rect pictureArea{8, 8, 80, 72};
}

AvatarUserTX::AvatarUserTX() {
    auto plate = stage::make<stage::Clip>("Panel");
    plate->fit(WIDTH, HEIGHT);
    add(plate, 0);
    picture->place(pictureArea.x, pictureArea.y);
    txtName = content->addNew<ui::MarqueeTextField>(
        "txtNameMarquee", stage::TextStyle{.size = 16, .align = stage::Align::center}, WIDTH - 8, 24);
    txtName->place(4, 83);
    txtCoin = content->addNew<stage::Text>(
        "txtCoin", "",
        stage::TextStyle{.size = 16, .color = {0xEFC36A}, .weight = 800, .align = stage::Align::center});
    txtCoin->setField(WIDTH - 8, stage::Overflow::shrink);
    txtCoin->place(4, 105);
    dealer = content->addNew<stage::Clip>("dealer", "Dealer");
    dealer->place(pictureArea.x + pictureArea.width - 8, pictureArea.y + 8);
    dealer->visible = false;
    childrenTouchable = false;
    on(stage::Pointer::click, this, [this] {
        if (UserID > 0)
            raise(session::IconUserFullEvent(session::IconUserFullEvent::USER_INFO, {.UserId = UserID}));
    });
    reset();
}

void AvatarUserTX::show(net::User* user) {
    session::UserInfo info(user);
    UserID = info.userId();
    hand = content->visible = true;
    txtName->setText(info.nickName());
    setCoin(info.coin());
    std::string base = Global::getInstance().configured("AvatarPath");
    ui::showPortrait(*picture, {pictureArea.width, pictureArea.height}, UserID,
                     base.empty() ? "" : ui::avatarAddress(base, info.emotionPath()));
}

void AvatarUserTX::setCoin(double coin) { txtCoin->setText(ui::Format::MobileCoinFormat(coin)); }

void AvatarUserTX::reset() {
    UserID = 0;
    hand = content->visible = false;
    picture->removeAll();
}

AvatarUserLayer::AvatarUserLayer(const std::vector<Point>& places) {
    for (auto& place : places) {
        auto seat = addNew<AvatarUserTX>("player-" + std::to_string(listUserSeat.size()));
        seat->place(place.x, place.y);
        listUserSeat.push_back(seat);
    }
}

void AvatarUserLayer::reset() {
    for (auto& each : listUserSeat) each->reset();
}

void AvatarUserLayer::addUserSitAvatar(net::User* user) {
    if (!user || of(user->getId())) return;
    auto free = std::ranges::find(listUserSeat, 0, [](auto& each) { return each->UserID; });
    if (free == listUserSeat.end()) return;
    (*free)->show(user);
    (*free)->setDealing(user->getId() == dealer);
}

void AvatarUserLayer::showDealer(Id user) {
    dealer = user;
    for (auto& each : listUserSeat) each->setDealing(each == of(dealer));
}

void AvatarUserLayer::seatAt(std::size_t place, net::User* user) {
    auto& wanted = listUserSeat.at(place);
    auto had = std::ranges::find(listUserSeat, user->getId(), [](auto& each) { return each->UserID; });
    if (had == listUserSeat.end()) return wanted->show(user);
    std::swap(wanted->x, (*had)->x);
    std::swap(wanted->y, (*had)->y);
    std::swap(wanted, *had);
}

void AvatarUserLayer::removeUserLeave(Id user) {
    if (auto seat = of(user)) seat->reset();
}

AvatarUserTX* AvatarUserLayer::of(Id user) const {
    if (user == 0) return nullptr;
    auto found = std::ranges::find(listUserSeat, user, [](auto& each) { return each->UserID; });
    return found == listUserSeat.end() ? nullptr : found->get();
}

Point AvatarUserLayer::findAvatarPoint(Id user) const {
    auto seat = of(user);
    return seat ? Point{seat->x + 40, seat->y + 40} : Point{stage::screenWidth, 0};
}

} // namespace doors
