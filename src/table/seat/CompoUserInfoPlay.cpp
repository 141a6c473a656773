#include "table/seat/CompoUserInfoPlay.h"
#include "base/Text.h"
#include "session/Events.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace table {

using session::Global;
using stage::TextStyle;

namespace {
constexpr stage::Rect picture{11, 30, 97, 87};
constexpr float nameWidth = CompoUserInfoPlay::WIDTH - 8;
} // namespace

CompoUserInfoPlay::CompoUserInfoPlay() {
    coinEffect->scaleX = coinEffect->scaleY = 1.2f;
    owner = resource->find("owner_mc");
    owner->visible = false;
    view->add(owner);
    owner->place(95, 41);
    for (auto& loader : {avatarLoader, emotionLoader}) loader->place(picture.x, picture.y);
    emotionLoader->drawing().round({0, 0, picture.width, picture.height}, 8, 0x10233A);
    notaPlayerMask->drawing().round(picture, 8, {0x070F1C, 0.5f});
    txtNickName = view->addNew<ui::MarqueeTextField>("txtNickName", TextStyle{.size = 18}, nameWidth, 28);
    txtNickName->place(4, 2);
    txtCoin = view->addNew<stage::Text>(
        "txtCoin", "",
        TextStyle{.size = 19, .color = {0xEFC36A}, .weight = 800, .align = stage::Align::center});
    txtCoin->setField(WIDTH - 8, stage::Overflow::shrink);
    txtCoin->place(4, 115);
    starPanel->place(13, 143);
    rank->place(7, 17);
    rank->scaleX = rank->scaleY = 0.6f;
    childrenTouchable = false;
    on(stage::Pointer::click, this, [this] {
        raise(session::IconUserFullEvent(session::IconUserFullEvent::USER_INFO,
                                         {.UserId = UserId, .Position = PositionSeat}));
    });
    showPicture();
}

void CompoUserInfoPlay::show(const session::UserInfo& user) {
    auto& global = Global::getInstance();
    UserId = user.userId();
    PositionSeat = user.position();
    isMe = UserId == global.MyInfo().userId();
    hand = !net::VeskClient::isConnectLocal; // a tap shows who he is
    setNickName(user.nickName());
    std::string base = global.configured("AvatarPath");
    setAvatar(base.empty() ? "" : ui::avatarAddress(base, user.emotionPath()));
    setCoin(user.coin());
    setLevel(user.levelUser());
    setIsOwner(user.isRoomOwner());
}

void CompoUserInfoPlay::setCoin(double value) {
    coin = std::isnan(value) ? 0 : value;
    auto& global = Global::getInstance();
    txtCoin->setText(ui::Format::MobileCoinFormat(coin));
    bool showsCoins = global.game().showsStacks || isMe;
    txtCoin->visible = showsCoins || !global.isVongGiauMat();
    if (isMe) onMyCoin(coin);
}

void CompoUserInfoPlay::setNickName(const std::string& name) {
    nick = Global::getInstance().isVongGiauMat() ? Global::defaultNickName : name;
    txtNickName->setText(nick);
}

void CompoUserInfoPlay::setAvatar(const std::string& given) {
    auto& global = Global::getInstance();
    bool isHidden = global.isVongGiauMat(); // then his packaged portrait would tell who he is, too
    std::string address = isHidden ? global.configured("AvatarPath") + global.defaultAvatar() : given;
    if (address == avatar && avatarLoader->count() > 0) return;
    avatar = address;
    ui::showPortrait(*avatarLoader, {picture.width, picture.height}, isHidden ? 0 : UserId, address);
}

// Five stars in ten tiers, one for each five levels.
void CompoUserInfoPlay::setLevel(int level) {
    starPanel->visible = !Global::getInstance().isVongGiauMat();
    int tier = level > 50 ? 10 : std::max(1, (level + 4) / 5),
        lit = level > 50 || level % 5 == 0 ? 5 : level % 5;
    for (int i = 1; i <= 5; ++i) {
        if (auto star = starPanel->find<stage::Clip>("Star" + std::to_string(i))) {
            star->gotoAndStop(i <= lit ? 2 * tier - 1 : 2 * tier);
        }
    }
}

void CompoUserInfoPlay::setIsOwner(bool isOwner) { owner->visible = isOwner; }
void CompoUserInfoPlay::setNoPlayer(int number) {
    clock->playerNo = number;
    showDim();
}
void CompoUserInfoPlay::setPassed(bool passed) {
    hasPassed = passed;
    showDim();
}
void CompoUserInfoPlay::showDim() {
    notaPlayerMask->visible = (clock->playerNo <= 0 && Global::getInstance().isPlaying()) || hasPassed;
}
void CompoUserInfoPlay::setAside(bool isAside) {
    view->visible = !isAside;
    touchable = !isAside;
}
std::optional<stage::Effects> CompoUserInfoPlay::veil(bool isVeiled) {
    return isVeiled ? std::optional(stage::Effects{.tint = 0x666666}) : std::nullopt;
}
void CompoUserInfoPlay::setTooltipChatPosition(int orient) {
    tooltipChat->setOrient(orient);
    tooltipChat->place(0, orient == CompoTooltipChat::TOP_LEFT || orient == CompoTooltipChat::TOP_RIGHT ? 15
                                                                                                        : 20);
}

void CompoUserInfoPlay::StartClock(int seconds, bool dispatch) {
    // Between two matches: until the next one. Who can't pay for that is about to lose his seat.
    if (!dispatch && isMe && !Global::getInstance().checkUserCoinWithBetCoin()) return StopClock();
    clock->TimeCount = seconds;
    clock->isMine = isMe;
    clock->Start(dispatch);
    if (isMe) onMyClock(seconds);
    wobbling.restart();
}

void CompoUserInfoPlay::StopClock() {
    clock->Stop();
    if (isMe) onMyClock(0);
}

void CompoUserInfoPlay::hideSeconds() {
    clock->hideSeconds();
    if (isMe) onMyClock(0);
}

void CompoUserInfoPlay::HideClock() {
    clock->setHidden(true);
    if (isMe) onMyClock(0);
}

// A short shake tells whose turn it is.
void CompoUserInfoPlay::wobble() {
    bool isLast = wobbling.rounds() == wobbling.count;
    view->rotation = isLast ? 0 : base::Loop::current().random.below(2) ? 3 : -3;
    constexpr stage::Point middle{53, 70};
    stage::Matrix turn = view->matrix();
    stage::Point moved = turn.apply(middle);
    view->place(isLast ? 0 : view->x + middle.x - moved.x, isLast ? 0 : view->y + middle.y - moved.y);
}

void CompoUserInfoPlay::AppendChat(const std::string& text, base::Time time) {
    if (isMe && onMyChat) return onMyChat(text);
    bringToFront(tooltipChat);
    tooltipChat->AppendText(text, time);
    if (isAlwayHighest && parent()) parent()->bringToFront(this);
}

void CompoUserInfoPlay::ShowFunnyEmotion(const std::string& name, base::Time time) {
    constexpr float size = picture.height + 8; // the face has room around it
    auto shown = emotionPicture(name, size);
    if (!shown) return;
    emotionLoader->removeAll();
    emotionLoader->add(shown);
    shown->place((picture.width - size) / 2, (picture.height - size) / 2);
    emotion.restart(time);
    showPicture();
}

void CompoUserInfoPlay::showPicture() {
    bool feels = emotion.isRunning();
    emotionLoader->visible = feels;
    if (!feels) emotionLoader->removeAll();
    avatarLoader->visible = !feels && !hasRank;
    rank->visible = !feels && hasRank;
}

void CompoUserInfoPlay::showEffectCoin(double amount) {
    if (amount == 0) return;
    bringToFront(coinEffect);
    std::string text = ui::Format::MobileCoinFormat(amount);
    amount > 0 ? coinEffect->showEffectCoinWin("+" + text) : coinEffect->showEffectCoinLose(text);
}

void CompoUserInfoPlay::updateCoinWithEffect(double amount, double most) {
    if (count.isRunning() || amount <= 0) return;
    step = amount / 5;
    ceiling = most;
    count.restart();
}

void CompoUserInfoPlay::addCoin() {
    if (ceiling > 0 && coin >= ceiling) return;
    setCoin(ceiling > 0 ? std::min(coin + step, ceiling) : coin + step);
}

void CompoUserInfoPlay::showRankEffect(int place) {
    rank->showRank(place);
    hasRank = true;
    showPicture();
}

void CompoUserInfoPlay::showWinSamLoc() {
    rank->showWinSamLoc();
    hasRank = true;
    showPicture();
}

void CompoUserInfoPlay::resetNewMatch() {
    rank->removeAll();
    hasRank = false;
    setPassed(false);
    showPicture();
}

Ref<stage::Clip> emotionPicture(const std::string& name, float size) {
    double number = base::toNumber(name.substr(0, name.rfind('.')));
    if (!(number >= 1 && number <= 30)) return nullptr;
    constexpr float drawn = 64;
    auto clip = stage::make<stage::Clip>("Emotion");
    clip->scaleX = clip->scaleY = size / drawn;
    clip->gotoAndStop(static_cast<int>(number));
    return clip;
}

} // namespace table
