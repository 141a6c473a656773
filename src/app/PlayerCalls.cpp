#include "app/PlayerCalls.h"
#include "base/Text.h"
#include "shell/Answer.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/MAnalytics.h"
#include "shell/PushNotifications.h"
#include "shell/Settings.h"
#include "shell/UserOfflineInfoManager.h"
#include "ui/Format.h"
#include <ctime>

namespace app {

using shell::InfoStoredOnClientManager;
using shell::PushNotifications;
using ui::StringUtils;

namespace {
// That hour by the device's clock, so many days from today.
std::time_t clockTime(int days, int hour) {
    std::time_t now = std::time(nullptr);
    std::tm day = *std::localtime(&now);
    day.tm_mday += days;
    day.tm_hour = hour;
    day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return std::mktime(&day);
}
} // namespace

// --- Signing in again.

void PlayerCalls::CallWebLogin() {
    auto& account = host.account();
    if (!account.loginInfo || account.checkIsUserLocal()) return;
    isSignInDue = true;
    lostSignIn.restart();
    if (!account.loginInfo->isLoginWithOpenID) account.setLoginToken("");
    shell::WebApi::current().reNewToken(host.webserviceInfo().wsPath());
}

void PlayerCalls::onRenewal(const Json& answer) {
    if (isSignInDue) return onLogin(answer);
    if (base::integer(answer, "status") != 1) onRefused(base::text(answer, "message"));
}

void PlayerCalls::onLogin(const Json& answer) {
    auto& account = host.account();
    const Json& data = base::element(base::member(answer, "data"), 0);
    std::string token = base::text(data, "token");
    // What neither refuses nor brings a token is no answer.
    auto status = shell::verdictOf(answer);
    if (!status || (status == 1 && token.empty())) return;
    lostSignIn.stop();
    if (status != 1) return onRefused(base::text(answer, "message"));
    auto& info = *account.loginInfo;
    // Where only the token of a social sign-in is renewed, its answer may have nothing else.
    if (!info.isLoginWithOpenID || data.contains("islocalgame"))
        shell::UserOfflineInfoManager::unlockLocalGame(shell::isZero(data, "islocalgame"));
    menu->refeshButtonHaveConfig();
    auto fresh = shell::LoginInfo::parse(data);
    info.goldLogin = fresh.goldLogin;
    info.goldKhuyenMai = fresh.goldKhuyenMai;
    info.goldVipPoint = fresh.goldVipPoint;
    info.goldKhuyenMaiEvent = fresh.goldKhuyenMaiEvent;
    info.goldKhuyenMaiDangNhapHangNgay = fresh.goldKhuyenMaiDangNhapHangNgay;
    info.pub = fresh.pub;
    info.listFriendsID = fresh.listFriendsID;
    account.setLoginToken(token);
    showPopupGiveGoldLogin(fresh.message);
    refeshGoldInLobby();
    data.contains("friends") ? onFriends(info.listFriendsID) : askForFriends();
}

void PlayerCalls::askForFriends() {
    host.askUntilAnswered("FRIEND", {host.account().getUserLoginID()},
                          {this, [this](const Json& answer) {
                               if (base::integer(answer, "status") != 1) return;
                               std::string ids = ",";
                               for (auto& each : base::listOf(answer, "data"))
                                   ids += base::text(each, "uid") + ",";
                               onFriends(ids);
                           }});
}

void PlayerCalls::tellChange(shell::SignInChange::News news) {
    const char* const captions[]{"sign-in-changed", "sign-in-undone", "sign-in-open"};
    greet(ui::captioned(captions[news], {StringUtils::plainText(host.account().loginInfo->nickName)}));
    host.onNewName();
}

void PlayerCalls::forgetPlayer() {
    isSignInDue = isBonusAsked = false;
    lostSignIn.stop();
    lateCoins.stop();
    nextWheel.stop();
    own.reset();
    host.openQuestions.forget();
}

// --- After a sign-in.

std::string PlayerCalls::giftText(const std::string& nick) const {
    const auto& info = *host.account().loginInfo;
    std::string text;
    for (auto& [key, amount] : {std::pair("msgGiveCoinDaily", info.goldLogin),
                                {"msgGoldVipPointLastWeek", info.goldVipPoint},
                                {"msgGoldNewbie", info.goldKhuyenMaiEvent},
                                {"msgGoldBonus", info.goldKhuyenMai},
                                {"msgGoldBonusDailyOnMobile", info.goldKhuyenMaiDangNhapHangNgay}}) {
        if (!(base::toNumber(ui::Format::removeDot(amount)) > 0)) continue;
        text += "- " + StringUtils::formatString(config.text(key), {amount}) + ".<br/>";
    }
    if (!nick.empty()) {
        text +=
            StringUtils::formatString(config.text("msgAlertUserInfo"), {StringUtils::plainText(nick), ""});
    }
    return text;
}

void PlayerCalls::showPopupGiveGoldLogin(const std::string& messages, const std::string& nick,
                                         bool isLoginWithOpenID) {
    isSignInDue = false;
    if (!host.account().loginInfo) return;
    std::string gifts = giftText(nick);
    if (!isLoginWithOpenID) greet(gifts);
    Json list = base::parseJson(messages).value_or(Json());
    if (list.is_array() && !host.features().IsCloseNapGoldForAndroid()) {
        for (auto& each : list) greet(base::text(each, "mess"));
    }
    onSignIn();
    updateUserBaseInfo();
    menu->loadListEventHighLight();
    menu->loadBannerPromotion();
    menu->checkOpenGiftBox();
    checkDailyLoginBonus();
    getServerPushNotification();
}

void PlayerCalls::greet(const std::string& text) {
    if (text.empty() || text == "undefined") return;
    host.popUpController().pushPopup(menu::PopupController::WELCOME,
                                     {this, [this, text] { host.compoNotify().ShowWithNoAutoOFF(text); }});
}

// Each time that he comes to the menu.
void PlayerCalls::updateUserBaseInfo() {
    if (host.account().loginToken().empty()) return;
    host.askUntilAnswered(
        "GET_USER_BASE_INFO", {},
        {this, [this, question = ++questions](const Json& answer) { onUserBaseInfo(answer, question); }},
        {this, &PlayerCalls::updateNews});
    host.openQuestions.askAgain();
}

void PlayerCalls::onUserBaseInfo(const Json& answer, int question) {
    auto& info = host.account().loginInfo;
    if (!info) return;
    const Json &data = base::member(answer, "Data"), &vip = base::member(data, "Vip");
    if (base::integer(answer, "Result") == 1 && data.is_object()) {
        if (const Json& instance = base::member(data, "InstanceInfo"); instance.is_object()) {
            info->isRandomUserAccount = base::flag(instance, "IsInstantUser");
            // He may have done so since this was asked.
            info->isUpdateProfile |= base::flag(instance, "HasUpdateInfo");
        }
        info->levelUser = base::integer(data, "Level", info->levelUser);
        updateCoin(base::member(data, "Gold"), question);
        if (vip.is_object()) {
            info->vipLevel = base::integer(vip, "Level");
            info->vipPoint = base::integer(vip, "VipPoint");
        }
        menu->refeshMyCoinAndName();
        menu->updateLevelBar(base::number(vip, "LowerPoint"), info->vipPoint,
                             base::number(vip, "UpperPoint"));
        menu->updateLockIconGame(base::member(base::member(data, "VipConfig"), "ListGame"));
        if (!base::member(data, "OpenWithdraw").is_null()) {
            own = {base::flag(data, "OpenWithdraw"), !base::flag(data, "OpenDeposit")};
            applyOwnSwitches();
            menu->refeshButtonHaveConfig();
            menu->reloadCurrentListGame();
        }
    }
    updateNews();
}

// It doesn't wait for an answer that got lost.
void PlayerCalls::updateNews() {
    updateVipUserInfo();
    menu->refeshBottomPanel();
}

// Where he is counts for more than who he is.
void PlayerCalls::applyOwnSwitches() {
    if (!own || host.webserviceInfo().flag("IsActiveCheckLocation")) return;
    config.features.isOpenExchange = own->isOpenExchange;
    config.features.isCloseNapGold = own->isCloseNapGold;
}

// New points come up once the levels are known that they belong to.
void PlayerCalls::updateVipUserInfo() {
    if (!host.account().listVipInfo.empty()) return showPopupEventLobbyAward();
    host.askUntilAnswered("GET_VIP_USER_INFO", {}, {this, [this](const Json& answer) {
                                                        menu->takeVipLevels(answer);
                                                        showPopupEventLobbyAward();
                                                    }});
}

// The club tells of them once: a question that never reached it can be asked again, and after an answer that
// got lost it has nothing more to say. As with the wheel, the menu that is there by then shows them.
void PlayerCalls::showPopupEventLobbyAward() {
    host.askUntilAnswered("CHECK_VIP_LEVEL_UP", {},
                          {this, [this](const Json& answer) {
                               const Json& event = base::element(base::member(answer, "Data"), 0);
                               if (base::integer(answer, "Result") != 1 || !event.is_object()) return;
                               host.popUpController().pushPopup(
                                   menu::PopupController::VIP_POINTS,
                                   {this, [this, event] { menu->showPopupVipUpgrade(event); }});
                               for (auto& award : base::listOf(event, "Award")) {
                                   shell::MAnalytics::trackingBuyCoin(base::text(award, "ItemType"),
                                                                      base::text(award, "ItemAmount"),
                                                                      base::text(award, "Currency"));
                               }
                           }});
}

// --- The wheel of each day, and reminders on a phone.

void PlayerCalls::checkDailyLoginBonus() {
    if (isBonusAsked) return;
    nextWheel.stop();
    remind(PushNotifications::IDLE_TIME, 3);
    isBonusAsked = true;
    auto end = [this] {
        isBonusAsked = false;
        host.popUpController().startShowPopUp();
    };
    host.askUntilAnswered("GET_INFO_BONUS_DAILY", {},
                          {this,
                           [this, end](const Json& answer) {
                               bool isOffered = base::integer(answer, "Result") == 1;
                               const Json& offer = base::member(answer, "Data");
                               bool hasWheel = isOffered && offer.is_object();
                               hasWheel ? offerWheel(offer) : nextWheel.restart(1h);
                               menu->checkAciveBannerPromotion();
                               end();
                               if (isOffered) remind(PushNotifications::DAILY_LOGIN, 1);
                           }},
                          {this, end});
}

// The menu that is there by then shows it: he may choose another language before. The next one comes after
// midnight, but not to all players at once.
void PlayerCalls::offerWheel(const Json& offer) {
    auto show = [this, offer] {
        menu->showPopupDailyBonus(offer);
        auto midnight = std::chrono::seconds(clockTime(1, 0) - std::time(nullptr));
        nextWheel.restart(midnight + std::chrono::seconds(base::Loop::current().random.below(600)));
    };
    host.popUpController().drop(menu::PopupController::DAILY_BONUS);
    host.popUpController().pushPopup(menu::PopupController::DAILY_BONUS, {this, show});
}

// Once he has nothing before him but the menu.
void PlayerCalls::awaitWheel() {
    host.popUpController().pushPopup(menu::PopupController::DAILY_BONUS,
                                     {this, &PlayerCalls::checkDailyLoginBonus});
}

// At 8 in the morning, so many days from today.
void PlayerCalls::remind(int id, int days) {
    std::string text = config.text("notifyMessage_LoginBonus");
    if (text.empty()) return;
    PushNotifications::pushNotification({.id = id,
                                         .title = config.text("notifyTitle_LoginBonus"),
                                         .text = text,
                                         .time = static_cast<std::int64_t>(clockTime(days, 8)) * 1000});
}

void PlayerCalls::getServerPushNotification() {
    host.askUntilAnswered("GET_PUSH_NOTIFICATION", {shell::Settings::text("channelid")},
                          {this, [](const Json& answer) {
                               if (base::integer(answer, "Result") != 1) return;
                               for (auto& each : base::listOf(answer, "Data")) {
                                   double seconds = base::number(each, "time");
                                   if (!(seconds >= 0 && seconds < 1e9)) continue;
                                   PushNotifications::pushNotification(
                                       {.id = base::integer(each, "typeID"),
                                        .payload = base::text(each, "payload"),
                                        .title = base::text(each, "title"),
                                        .text = base::text(each, "message"),
                                        .time = (static_cast<std::int64_t>(std::time(nullptr)) +
                                                 static_cast<std::int64_t>(seconds)) *
                                                1000});
                               }
                           }});
}

// --- Coins.

void PlayerCalls::refeshGoldInLobby() {
    const auto& info = host.account().loginInfo;
    if (!info) return;
    if (isSignInDue || host.account().loginToken().empty()) return CallWebLogin();
    host.askUntilAnswered("GET_INFO_TRANSFER", {host.account().getUserLoginID(), info->nickName},
                          {this, [this, question = ++questions](const Json& answer) {
                               onCompleteCallUpdateCoinInfo(answer, question);
                           }});
}

void PlayerCalls::onCompleteCallUpdateCoinInfo(const Json& answer, int question) {
    if (base::integer(answer, "status") == 0) return;
    const Json& record = base::element(base::member(answer, "data"), 0);
    updateCoin(shell::isZero(record, "currentgold") ? Json(0) : base::member(record, "currentgold"),
               question);
}

void PlayerCalls::credit(const Json& balance) {
    answered = ++questions;
    updateCoin(balance, answered);
}

shell::WebServiceControler PlayerCalls::askForCoins(std::string_view name, std::vector<std::string> values,
                                                    base::Call<const Json&> onAnswer, base::Call<> onError) {
    return host.ask(name, std::move(values),
                    {this,
                     [this, question = ++questions, onAnswer](const Json& answer) {
                         if (base::integer(answer, "Result") == 1)
                             takeReward(base::member(base::member(answer, "Data"), "Coin"), question);
                         onAnswer(answer);
                     }},
                    std::move(onError));
}

// Nobody can tell whether a balance that was asked for after the reward is with or without it: then the club
// is asked once more.
void PlayerCalls::takeReward(const Json& balance, int question) {
    if (!shell::LoginInfo::coins(balance)) return host.checkRefeshGoldInfo();
    bool isLast = question == questions;
    if (question > answered) keepCoin(balance);
    answered = ++questions;
    if (!isLast) host.checkRefeshGoldInfo();
}

// An answer may be overtaken by that to a later question.
void PlayerCalls::updateCoin(const Json& balance, int question) {
    if (question < answered || !keepCoin(balance)) return;
    answered = question;
    menu->refeshMyCoinAndName();
}

bool PlayerCalls::keepCoin(const Json& balance) {
    auto& info = host.account().loginInfo;
    auto coin = shell::LoginInfo::coins(balance);
    if (!info || !coin) return false;
    info->coin = *coin;
    InfoStoredOnClientManager::setCoin(*coin);
    return true;
}

} // namespace app
