#include "menu/social/ItemFriend.h"
#include "base/Text.h"
#include "ui/ImageLoader.h"
#include "ui/Portrait.h"

namespace menu {

namespace {
constexpr float inset = 12;
} // namespace

Friend Friend::read(const Json& record, const std::string& imagePath) {
    return {.userId = base::readId(base::member(record, "uid")).value_or(0),
            .nickname = base::name(record, "nickname"),
            .avatar = ui::avatarAddress(imagePath, base::text(record, "avatar")),
            .isOnline = base::text(record, "status") != "offline",
            .message = base::part(base::text(record, "messagecontent"), 0, base::longestNotice)};
}

ItemFriend::ItemFriend(Friend who, const Look& look) : who(std::move(who)), look(look) {
    name = this->who.nickname;
    drawing().rect({0, 0, look.card.x, look.card.y}, {0, 0.0f}); // takes its place before it is drawn
    hand = true;
}

void ItemFriend::onSight(bool isSeen) {
    if (isSeen && !lbNickName) draw();
    if (lbNickName) isSeen ? lbNickName->enable() : lbNickName->disable();
}

void ItemFriend::draw() {
    auto card = stage::make<stage::Sprite>();
    add(card, 0);
    card->touchable = card->childrenTouchable = false;
    card->addNew<stage::Clip>("plate", who.isOnline ? "Panel" : "QuietRow")->fit(look.card.x, look.card.y);
    auto avatar = card->addNew<ui::Portrait>("avatarContainer", look.picture);
    avatar->place((look.card.x - look.picture.x) / 2, inset);
    avatar->show(who.userId, who.avatar);
    lbNickName = card->addNew<ui::MarqueeTextField>("lbNickName", stage::TextStyle{.size = 20},
                                                    look.card.x - 2 * inset, 32.0f);
    lbNickName->place(inset, inset + look.picture.y + 4);
    lbNickName->setText(who.nickname);
    if (who.isOnline) return;
    avatar->alpha = lbNickName->alpha = 0.5f;
    auto moon = stage::Clip::picture("Icons", "moon");
    auto mark = card->addNew<stage::Sprite>("moon");
    mark->drawing().circle({0, 0}, 15, {0x0B1829});
    mark->addNew<stage::Picture>("icon", moon)->fit(20, 20);
    mark->find("icon")->place(-10, -10);
    mark->place(look.card.x - 18, 6);
}

} // namespace menu
