// What the state of the session says about bets and turn times.
#include "base/Text.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"

namespace session {

using Constants = GlobalConstants;

namespace {

double thousands(double amount) { return amount - std::fmod(amount, 1000); }

// What the rank in a guild multiplies the bet by, for levels 0 to 7 and above.
double guildFactor(const UserInfo& user) {
    static constexpr double owner[]{1, 2, 3, 5, 6, 8, 10, 15, 20}, second[]{1, 1, 2, 3, 4, 5, 8, 12, 15};
    int level = user.levelAss() < 0 ? 8 : std::min(user.levelAss(), 8);
    if (user.isAssOwner()) return owner[level];
    return user.isSubOwner() ? second[level] : 0;
}

std::string withoutLastComma(std::string rules) {
    if (rules.ends_with(',')) rules.pop_back();
    return rules;
}

} // namespace

void Global::updateMaxBet(double items, double millionItems) {
    maxItem = items;
    maxMillionItem = millionItems;
}

// At some clubs what he brings to a table leaves his account. Where that has less, it must have.
double Global::means() const {
    double owned = MyInfo().coin(), brought = table->broughtBy(MyInfo().userId());
    return owned < brought ? owned + brought : owned;
}

double Global::getMaxBet() const {
    UserInfo me = MyInfo();
    double coin = means();
    if (std::isnan(coin)) coin = 0;
    if (auto most = game().maxBet) return most(coin, minBet);
    if (isTourRoom()) return maxBet;
    double limit = maxBet * me.levelUser() * std::max(maxItem, guildFactor(me));
    if (!std::isnan(maxMillionItem)) limit = std::max(limit, maxMillionItem * 1e6);
    if (coin >= 1e9) limit = std::max(limit, thousands(std::floor(coin * 0.05 + 0.5)));
    return thousands(std::min(coin, std::max(limit, minBet)));
}

double Global::getBetCondition(const std::string& ofRules) const {
    bool own = gameID == Constants::TienlenMNGame41Id && roomType() == Constants::RoomType_B &&
               ofRules == Constants::LUAT_MIEN_NAM;
    return own ? Constants::TLMN41_BETCONDITION : MyInfo().betCondition();
}

bool Global::checkUserCoinWithBetCoin() const {
    return means() >= getRoomBetCoin() * getBetCondition(getRoomRules());
}

void Global::ShowCompoSettingForRoomowner() {
    if (isTourRoom() || game().kind == Game::doors || getRoomBetCoin() <= getMaxBet()) return;
    bool visible = !isRoomDefault() && !(gameID == Constants::XiToGameId && checkUserCoinWithBetCoin());
    table->offerSettings({isRoomDefault() ? getRoomBetCoin() : getMaxBet(), getRoomRules(), visible});
}

bool Global::isDifferenceSetting(const Setup& other) const {
    return other.betCoin != setup.betCoin || other.betTime != setup.betTime ||
           withoutLastComma(other.rules) != withoutLastComma(setup.rules) ||
           (table->hasRulePanel() && other.isSolo != setup.isSolo);
}

std::string Global::timeOutText() const { return configured(game().turnTimes); }

std::string Global::timeOutToText(int seconds) const {
    for (auto& choice : base::split(timeOutText(), ";")) {
        auto parts = base::split(choice, ",");
        if (parts.size() > 1 && base::toNumber(parts[0]) == seconds) return parts[1];
    }
    return "";
}

} // namespace session
