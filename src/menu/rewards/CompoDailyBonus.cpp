/*
 * Runs the daily bonus as a sequence of states: show() fills the panel and offers a turn, spin()
 * sends the request, take() keeps the answer and turns the wheel, reveal() shows the amounts and
 * onRevealed() lets the player collect. leave() fades the panel out, and putAway() finishes. The
 * state decides which late answers, timeouts and effect ends still count, so it is set before the
 * calls that read it. A non-null result means that an answer has been taken. onBalance is held
 * back until the award has been revealed or the player leaves.
 */
#include "menu/rewards/CompoDailyBonus.h"
#include "base/Text.h"
#include "menu/rewards/DailySpinSound.h"
#include "shell/LanguageManager.h"
#include "ui/AssetsLoader.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

using namespace std::chrono_literals;
using ui::Format;

namespace {

constexpr float begin = 518, wide = 682, gap = 34, cell = (wide - 2 * gap) / 3; // of the three awards
constexpr float awardsY = 314, sumY = awardsY + 170;
constexpr stage::Point wheelMiddle{258, 368};
constexpr stage::Color gold{0xEFC36A}, dim{0x5F7488}, pearl{0xFBF7EE}, quiet{0xA9B5C0};
// The offset keeps the point 640, 360 still while the panel scales: 128 + 0.8 * 640 = 640 and 72 +
// 0.8 * 360 = 360.
const stage::To small{
    .x = 128, .y = 72, .scaleX = 0.8f, .scaleY = 0.8f}; // before it comes, and when it has gone
constexpr const char* captions[] = {"lbBasicAward", "lbVipBonus", "lbLoginBonus"};

void start(stage::Skeleton* effect, bool loop = true) {
    effect->visible = true;
    // rest() and reveal() leave effects at time scale 0, so a start has to set it again.
    effect->setTimeScale(1);
    effect->play(0, loop);
}

} // namespace

CompoDailyBonus::CompoDailyBonus(MenuHost& host)
    : host(host), patience(15s, this, &CompoDailyBonus::onNoAnswer, 1) {
    visible = false;
    content->addNew<stage::Clip>("background", "BackgroundDailyBonus")->place(200, 124);
    auto inside = content->addNew<stage::Sprite>("glow");
    inside->touchable = inside->childrenTouchable = false;
    inside->setClip(stage::Rect{223, 147, 1010, 442});
    inside->add(effectBackground = ui::DynamicAnimationManager::getAnimation("animation.loginbonus.bgbonus"));
    effectBackground->place(wheelMiddle.x, wheelMiddle.y);
    effectBackground->play(0);
    inside->add(petals = ui::DynamicAnimationManager::getAnimation("animation.loginbonus.petals"));
    petals->place(wheelMiddle.x + 205, wheelMiddle.y);
    petals->play(0);
    auto plaque = content->addNew<stage::Clip>("plaque", "Plaque");
    plaque->fit(440, 68);
    plaque->place(begin + wide / 2 - 220, 92);
    title = content->addNew<stage::Sprite>("title");
    headerBar = content->addNew<stage::Clip>("headerBar", "HeaderBar");
    headerBar->place(begin + 14, 194);
    addAwards();
    addWheel();
    vipBonusInfo = content->addNew<VipBonusInfo>("vipBonusInfo");
    vipBonusInfo->place(begin + wide / 2 - VipBonusInfo::WIDTH / 2, awardsY);
    for (auto node :
         {static_cast<stage::Node*>(bottom->find("btnInfo")), static_cast<stage::Node*>(vipBonusInfo)}) {
        node->hand = true;
        node->on(stage::Pointer::click, this, [this](base::Event& event) {
            // Without this the tap would go on to the panel's own click handler, handleBack(),
            // which folds what was just unfolded.
            event.stop();
            vipBonusInfo->swichShowHide();
        });
    }
    on(stage::Pointer::click, this, &CompoDailyBonus::handleBack); // a tap beside them
    content->add(effectCoin = ui::DynamicAnimationManager::getAnimation("animation.loginbonus.coin"));
    effectCoin->touchable = effectCoin->visible = false;
    effectCoin->place(begin + wide / 2, awardsY + 70);
    effectCoin->on(stage::Skeleton::completed, this, &CompoDailyBonus::onRevealed);
    ui::AssetsLoader::drawTextureOfAtlas("TitleDailyBonus", *title, "0", ui::AssetsLoader::general);
    title->place(begin + (wide - title->width()) / 2, 126 - title->height() / 2);
    for (auto key : captions) bottom->find<stage::Text>(key)->setText(host.text(key));
}

void CompoDailyBonus::addAwards() {
    bottom = content->addNew<stage::Clip>("bottom", "BottomBar");
    bottom->place(begin, awardsY);
    auto add = [this](const char* key, stage::Align align, float x, float middle, float room, float scale) {
        auto text =
            content->addNew<stage::BitmapText>(key, stage::BitmapFont::packaged("NumberFont"), "0", align);
        text->touchable = false;
        // The key names both the text and the member of the result that showAmounts() reads into
        // it.
        amounts.push_back({text, key, {x, middle}, room, scale});
    };
    const char* parts[] = {"TotalBasicAward", "TotalVip", "TotalCombo"};
    for (int i = 0; i < 3; ++i)
        add(parts[i], stage::Align::center, begin + cell / 2 + static_cast<float>(i) * (cell + gap),
            awardsY + 61, cell - 24, 0.6f);
    add("Total", stage::Align::left, begin + 78, sumY, 340, 0.8f);
    btnCollect = content->addNew<StatusButton>("btnCollect", "BtnCollect", "BtnCollectDisable");
    btnCollect->place(begin + wide - 224, sumY - 32);
    btnCollect->on(stage::Pointer::click, this, &CompoDailyBonus::collect);
}

void CompoDailyBonus::addWheel() {
    circleWheel = content->addNew<CircleWheel>("circleWheel");
    circleWheel->place(wheelMiddle.x, wheelMiddle.y);
    effectSpin = ui::DynamicAnimationManager::getAnimation("animation.loginbonus.spin");
    effectSpin->touchable = effectSpin->visible = false;
    circleWheel->animationContainer->add(effectSpin);
    btnSpin = circleWheel->cirlePin->addNew<StatusButton>("btnSpin", "BtnSpin", "BtnSpinDisable");
    btnSpin->on(stage::Pointer::click, this, &CompoDailyBonus::spin);
}

// --- The offer.

void CompoDailyBonus::show(const Json& offer) {
    const Json &bonus = base::member(offer, "Bonus"), &user = base::member(offer, "UserBonus");
    vipBonusInfo->bindingInfo(host.text("lbVipBonus"), base::listOf(bonus, "VipBonus"),
                              base::integer(user, "VipLevel"));
    circleWheel->bindingData(base::listOf(bonus, "RotateRingBonus"));
    showDays(base::listOf(bonus, "LoginBonus"), base::integer(user, "DayLogin"));
    // Cleared before showAmounts(), which then draws the amounts dim, and so that take() accepts a
    // new answer.
    result = Json();
    showAmounts();
    // Stops what an earlier showing left running; offerSpin() has to follow, as rest() also ends
    // the pulse.
    rest();
    offerSpin();
    btnCollect->setEnabled(false);
    content->childrenTouchable = true;
    visible = true;
    parent()->bringToFront(this);
    raise(OPENED, true);
    alpha = 0.5f;
    stage::animate(this, 500ms, {.alpha = 1});
    // Jumps to the small size first, so that the next motion grows from there.
    stage::animate(content, 0ms, small);
    stage::animate(content, 500ms, {.x = 0, .y = 0, .scaleX = 1, .scaleY = 1});
    animateBackground(true);
}

void CompoDailyBonus::showDays(const Json& loginBonus, int day) {
    // Keeps the frame of the bar and the width of the highlight within the seven days.
    day = std::clamp(day, 1, 7);
    for (auto& each : loginBonus) {
        std::string index = std::to_string(base::integer(each, "Index"));
        auto name = headerBar->find<stage::Text>("lbDay" + index),
             percent = headerBar->find<stage::Text>("lbPercent" + index);
        if (!name || !percent) continue;
        name->setText(base::capitals(base::name(each, "Name")));
        percent->setText("+" + base::text(each, "Number") + "%");
        int place = base::integer(each, "Index");
        name->setColor(place == day ? gold : place < day ? pearl : quiet);
        percent->setColor(place <= day ? stage::Color{0x5A1012} : stage::Color{0xC4D0DC});
    }
    headerBar->find<stage::Clip>("statusBar")->gotoAndStop(day);
    // Day 1 uncovers 55, day 3 uncovers 255 and day 7 uncovers 655.
    headerBar->find("highlight")->setClip(stage::Rect{0, 0, static_cast<float>(day - 1) * 100 + 55, 75});
}

// They lie in the middle of their line, and shrink where they wouldn't fit.
void CompoDailyBonus::showAmounts() {
    for (auto& [text, key, place, room, scale] : amounts) {
        // Back to full size before measuring, or the width would be that of the text as last
        // shrunk.
        text->scaleX = text->scaleY = 1;
        text->setText(Format::MobileCoinFormat(base::number(result, key)));
        text->setColor(result.is_null() ? dim : gold);
        text->scaleX = text->scaleY = std::min(scale, room / text->width());
        text->place(place.x, place.y - text->height() / 2);
    }
}

// --- The turn.

void CompoDailyBonus::offerSpin() {
    state = offered;
    btnSpin->setEnabled(true);
    pulse();
}

// It beats about its centre.
void CompoDailyBonus::pulse() {
    // The button scales from its corner: at a width of 200 it grows by 20 and moves back by 10.
    // The same shift serves for y, which centres it if it is as high as it is wide.
    float more = btnSpin->width() * 0.05f;
    stage::sequence({stage::tween(btnSpin, 400ms, {.x = -more, .y = -more, .scaleX = 1.1f, .scaleY = 1.1f},
                                  {.ease = stage::Ease::bounceIn()}),
                     stage::tween(btnSpin, 400ms, {.x = 0, .y = 0, .scaleX = 1, .scaleY = 1},
                                  {.ease = stage::Ease::bounceOut()})},
                    {.repeat = -1})
        ->play();
}

void CompoDailyBonus::stopPulse() {
    stage::stopMotions(btnSpin);
    // A beat may have been cut short anywhere, so place and size are put back.
    btnSpin->place(0, 0);
    btnSpin->scaleX = btnSpin->scaleY = 1;
}

void CompoDailyBonus::spin() {
    DailySpinSound::playSound(DailySpinSound::CLICK);
    stopPulse();
    btnSpin->setEnabled(false);
    // Set before the request, since refuse() and onNoAnswer() do nothing in another state. The
    // timer and a failed request share onNoAnswer(); the first of them leaves this state, and the
    // other is then ignored.
    state = asking;
    patience.restart();
    host.askForCoins("GET_RANDOM_BONUS_DAILY", {}, {this, &CompoDailyBonus::take},
                     {this, &CompoDailyBonus::onNoAnswer});
}

// The coins are the player's from now on, even if he has left the wheel meanwhile.
void CompoDailyBonus::take(const Json& answer) {
    // A second answer, as to a turn asked again after a timeout, finds the result filled and is
    // dropped.
    if (!host.account().loginInfo || !result.is_null()) return;
    if (base::integer(answer, "Result") != 1) return refuse(base::text(answer, "Message"));
    const Json& data = base::member(answer, "Data");
    // He has left: there is nothing to show, but the balance has changed.
    if (state == hidden) return onBalance();
    patience.stop();
    // The answer may come after the timeout, when offerSpin() has made the button live and beating
    // again.
    stopPulse();
    btnSpin->setEnabled(false);
    result = data;
    state = turning;
    animateBackground(true);
    int segment = circleWheel->findSpinIndexByRatio(base::integer(data, "RotationID"));
    // An id that the wheel hasn't got skips the turn but still shows the award.
    if (segment < 0) return reveal();
    start(effectSpin);
    circleWheel->spin(segment, {this, &CompoDailyBonus::reveal});
}

// An answer before this one may have got lost, after the coins had come.
void CompoDailyBonus::refuse(const std::string& message) {
    // A refusal that comes after the timeout or after the player has left is passed over.
    if (state != asking) return;
    // Otherwise the timer could offer a new turn while the message is up, as the state stays
    // asking until hide().
    patience.stop();
    host.checkRefeshGoldInfo();
    if (message.empty()) return hide();
    host.compoNotify().Show(
        message, {.timeOut = ui::CompoNotify::usualTime, .onGone = {this, &CompoDailyBonus::hide}});
}

void CompoDailyBonus::onNoAnswer() {
    if (state != asking) return;
    patience.stop();
    host.checkRefeshGoldInfo();
    offerSpin();
    host.say(shell::TextContentConstants::CANNOT_LOAD_WS);
}

void CompoDailyBonus::reveal() {
    state = revealing;
    effectSpin->visible = false;
    effectSpin->setTimeScale(0);
    showAmounts();
    start(effectCoin, false);
}

void CompoDailyBonus::onRevealed() {
    // The effect may end after the player has left, and must not enable the button then.
    if (state != revealing) return;
    state = collectable;
    animateBackground(true);
    effectCoin->visible = false;
    btnCollect->setEnabled(true);
    onBalance();
}

// --- Leaving.

void CompoDailyBonus::collect() {
    DailySpinSound::playSound(DailySpinSound::COLLECT);
    leave();
    // The coins start from the middle of the button. The panel already counts as closed here,
    // since leave() has set the state.
    onCollect(btnCollect->toStage({btnCollect->width() / 2, btnCollect->height() / 2}));
}

// Gives the old visibility, so it is true just when there was something to fold.
bool CompoDailyBonus::handleBack() { return std::exchange(vipBonusInfo->visible, false); }

void CompoDailyBonus::hide() {
    // Once leave() has begun the state is hidden, so a second hide() during the fade does nothing.
    if (isOpen()) leave();
}

// Whoever leaves early has his coins all the same. While it goes it takes no taps.
void CompoDailyBonus::leave() {
    // Read before the state is overwritten: in collectable, onRevealed() has already called
    // onBalance, so it isn't called again below.
    bool isSeen = state == collectable;
    state = hidden;
    raise(CLOSING, true);
    rest();
    content->childrenTouchable = false;
    if (!isSeen) onBalance();
    stage::animate(this, 500ms, {.alpha = 0});
    stage::animate(content, 500ms, small, {.onEnd = {this, &CompoDailyBonus::putAway}});
}

void CompoDailyBonus::putAway() {
    state = hidden;
    rest();
    result = Json();
    // This may run in mid-fade, whose end would otherwise call it again.
    stage::stopMotions(this);
    stage::stopMotions(content);
    if (std::exchange(visible, false)) raise(CLOSED, true);
}

// Nothing moves any more.
void CompoDailyBonus::rest() {
    patience.stop();
    stopPulse();
    circleWheel->stop();
    animateBackground(false);
    for (auto& effect : {effectSpin, effectCoin}) effect->setTimeScale(0);
    effectSpin->visible = effectCoin->visible = false;
}

// The rays fill half the screen, which costs a core where no graphics card helps: they turn with the wheel.
void CompoDailyBonus::animateBackground(bool moves) {
    // The rays turn in two of the six states, so callers change the state first.
    bool turns = state == turning || state == revealing;
    petals->setTimeScale(moves ? 1 : 0);
    effectBackground->setTimeScale(moves && turns ? 1 : 0);
}

void CompoDailyBonus::pauseAnimation() {
    animateBackground(false);
    stopPulse();
}

void CompoDailyBonus::resumeAnimation() {
    animateBackground(true);
    if (state == offered) pulse();
}

} // namespace menu
