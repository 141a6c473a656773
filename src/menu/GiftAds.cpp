#include "menu/GiftAds.h"
#include "shell/LanguageManager.h"
#include "shell/PushNotifications.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <ctime>
#include <nlohmann/json.hpp>

namespace menu {

using shell::InfoStoredOnClientManager;

namespace {

constexpr float middle = 38;

// Milliseconds since 1970: what stands on the device has to hold for the next start.
std::int64_t today() { return static_cast<std::int64_t>(std::time(nullptr)) * 1000; }

bool isToday(std::int64_t date) {
    std::time_t one = date / 1000, other = std::time(nullptr);
    std::tm day = *std::localtime(&one), now = *std::localtime(&other);
    return day.tm_year == now.tm_year && day.tm_yday == now.tm_yday;
}

// "00:59", "01:02:05"
std::string clockText(int seconds) {
    char text[32];
    int hours = seconds / 3600;
    std::snprintf(text, sizeof(text), "%02d:%02d:%02d", hours, seconds % 3600 / 60, seconds % 60);
    return hours > 0 ? text : text + 3;
}

} // namespace

GiftAds::GiftAds(MenuHost& host) : host(host) {
    childrenTouchable = false;
    for (auto& [animation, key] :
         {std::pair{&box, "animation.header.giftbox"}, {&open, "animation.header.giftopen"}}) {
        *animation = ui::DynamicAnimationManager::getAnimation(key);
        (*animation)->place(middle, middle);
        add(*animation);
    }
    box->play(0);
    open->on(stage::Skeleton::completed, this, &GiftAds::onOpened);
    bringToFront(reward);
    reward->drawing().round({2, 45, 72, 22}, 11, {0x06101D, 0.9f});
    txtReward = reward->addNew<stage::Text>(
        "txtReward", "",
        stage::TextStyle{.size = 16, .color = {0xEFC36A}, .weight = 800, .align = stage::Align::center});
    txtReward->setField(64, stage::Overflow::shrink);
    txtReward->place(6, 61.5f - txtReward->baseline());
    enter(idle);
}

void GiftAds::enter(State next) {
    state = next;
    touchable = hand = state == ready;
    icon->visible = state == idle || state == waiting;
    icon->find("waitingTime")->visible = state == waiting;
    box->visible = state == ready;
    open->visible = state == opening;
    reward->visible = state == ready && rewardCoin > 0;
    txtReward->setText(ui::Format::MobileCoinFormat(rewardCoin));
    state == waiting ? timer.restart() : timer.stop();
}

// --- Waiting.

void GiftAds::checkOpenGiftBox() {
    bool isHis = seen.watcher == host.account().getUserLoginID();
    if (isHis && (state == claiming || state == opening)) return; // the next offer comes with the coins
    patience.stop();
    sessionID = 0;
    rewardCoin = 0;
    enter(idle);
    if (!readStored()) askServer();
}

void GiftAds::catchUp() {
    if (state == waiting) readStored();
}

bool GiftAds::readStored() {
    auto stored = InfoStoredOnClientManager::getDataGiftAds();
    if (!stored) return false;
    auto date = static_cast<std::int64_t>(stored->adsDateTime);
    if (!isToday(date)) {
        InfoStoredOnClientManager::resetDataGiftAds();
        return false;
    }
    sessionID = stored->adsSessionID;
    adsType = stored->adsType;
    rewardCoin = stored->rewardCoin;
    startCountDown(date);
    return true;
}

void GiftAds::askServer() {
    host.askUntilAnswered("GET_USER_INFO_ADS", {},
                          {this, [this](const base::Json& answer) {
                               if (state != idle) return; // it is known already
                               bool isGood = base::integer(answer, "Result") == 1;
                               takeOffer(isGood ? base::member(answer, "Data") : base::Json());
                           }});
}

void GiftAds::takeOffer(const base::Json& data) {
    sessionID = base::integer(data, "ProviderID");
    adsType = base::integer(data, "AdverType");
    int received = base::integer(data, "NumberViewAdReceived");
    double seconds = base::number(data, "AdShowTime");
    if (base::integer(data, "NumberViewAdRemain") <= 0 || !(seconds < 1e9)) {
        InfoStoredOnClientManager::resetDataGiftAds();
        return enter(idle);
    }
    const base::Json& next = received < 0 ? data
                                          : base::element(base::member(data, "ProviderRewardConfig"),
                                                          static_cast<std::size_t>(received));
    double coins = base::number(next, "RewardCoin");
    rewardCoin = coins > 0 ? coins : 0;
    startCountDown(today() + static_cast<std::int64_t>(seconds) * 1000);
}

void GiftAds::startCountDown(std::int64_t date) {
    auto left = std::chrono::milliseconds(date - today());
    readyAt = base::Loop::current().now() + left;
    if (left < 0s) return enter(ready);
    InfoStoredOnClientManager::setDataGiftAds({.adsSessionID = sessionID,
                                               .adsType = adsType,
                                               .adsDateTime = static_cast<double>(date),
                                               .rewardCoin = rewardCoin});
    remind(date);
    enter(waiting);
    showTime();
}

void GiftAds::remind(std::int64_t date) {
    auto text = [this](const char* key, const char* packaged) {
        std::string own = host.text(key);
        return own.empty() ? stage::Clip::caption(packaged) : own;
    };
    shell::PushNotifications::pushNotification({.id = shell::PushNotifications::COUNT_DOWN_ADS,
                                                .title = text("notifyTitle_CountDown_Ads", "gift-title"),
                                                .text = text("notifyMessage_CountDown_Ads", "gift-ready"),
                                                .time = date});
}

void GiftAds::showTime() {
    auto left = std::chrono::floor<std::chrono::seconds>(readyAt - base::Loop::current().now()).count();
    if (left < 0) return enter(ready);
    icon->find<stage::Text>("lbTime")->setText(clockText(static_cast<int>(left)));
}

void GiftAds::pauseAnimation() {
    for (auto& animation : {box, open}) animation->setTimeScale(0);
    timer.stop();
}

void GiftAds::resumeAnimation() {
    for (auto& animation : {box, open}) animation->setTimeScale(1);
    if (state == waiting) timer.restart();
}

// --- The coins for an ad that was seen.

void GiftAds::reloadWattingGift(int logID, double amount) {
    constexpr int REWARDED = 3;
    if (logID <= 0 || (adsType == REWARDED && amount == 0)) return;
    rewardAmount = amount;
    seen = {logID, host.account().getUserLoginID()};
    enter(claiming);
    claimCoins();
}

void GiftAds::claimCoins() {
    ++seen.tries;
    host.coverScreen();
    patience.restart();
    claim = host.askForCoins("RECEIVE_ADS", {std::to_string(seen.logID), "0"}, {this, &GiftAds::onReceived},
                             {this, &GiftAds::lose});
}

void GiftAds::onReceived(const base::Json& answer) {
    const base::Json& data = base::member(answer, "Data");
    if (base::integer(answer, "Result") != 1 || !data.is_object())
        return refuse(base::text(answer, "Message"));
    patience.stop();
    ui::Root::current().endLoad();
    offer = std::make_shared<base::Json>(data);
    enter(opening);
    open->play(0, false);
    onCoin();
}

void GiftAds::lose() { refuse(shell::TextContentConstants::CANNOT_LOAD_WS); }

// The coins may have been given all the same: the club knows what he has, and what comes next.
void GiftAds::refuse(const std::string& reason) {
    if (claim) claim->destroy();
    bool isHis = seen.watcher == host.account().getUserLoginID();
    if (isHis && seen.tries == 1) return claimCoins();
    patience.stop();
    claim.reset();
    ui::Root::current().endLoad();
    InfoStoredOnClientManager::resetDataGiftAds();
    enter(idle);
    askServer();
    if (!isHis) return;
    host.checkRefeshGoldInfo();
    host.say(reason);
}

void GiftAds::onOpened() {
    if (state != opening) return; // somebody else has signed in
    double coins = rewardCoin > 0 ? rewardCoin : rewardAmount;
    if (coins > 0) {
        host.compoNotify().Show(
            ui::StringUtils::formatString(host.text("msgGoldBonus"), {ui::Format::MobileCoinFormat(coins)}));
    }
    takeOffer(*std::exchange(offer, nullptr));
}

} // namespace menu
