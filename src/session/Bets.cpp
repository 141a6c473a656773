// What the state of the session says about bets and turn times.
#include "base/Text.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"

namespace session {

using Constants = GlobalConstants;

namespace {

double rounded(double amount) { return std::floor(amount + 0.5); }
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

double Global::getMaxBet() const {
    UserInfo me = MyInfo();
    double coin = me.coin();
    if (std::isnan(coin)) coin = 0;
    switch (gameID) {
    case Constants::PokerGameId: return std::max(rounded(coin / 8), minBet);
    case Constants::LiengId: return rounded(coin * 0.5) < minBet ? coin : rounded(coin * 0.5);
    case Constants::CoCaNguaId: return thousands(rounded(coin / 5));
    case Constants::TienlenMNGameId: return std::max(rounded(coin / 15), minBet);
    case Constants::U9LaGameId: return std::max(rounded(coin / 20), minBet);
    case Constants::BinhGameId: return std::max(rounded(coin / 10), minBet);
    case Constants::SamId: return rounded(coin / 10);
    case Constants::XiToGameId: return std::max(rounded(coin), minBet);
    }
    if (isTourRoom()) return maxBet;
    double limit = maxBet * me.levelUser() * std::max(maxItem, guildFactor(me));
    if (!std::isnan(maxMillionItem)) limit = std::max(limit, maxMillionItem * 1e6);
    if (coin >= 1e9) limit = std::max(limit, thousands(rounded(coin * 0.05)));
    return thousands(std::min(coin, std::max(limit, minBet)));
}

double Global::getBetCondition(const std::string& ofRules) const {
    bool own = gameID == Constants::TienlenMNGame41Id && roomType() == Constants::RoomType_B &&
               ofRules == Constants::LUAT_MIEN_NAM;
    return own ? Constants::TLMN41_BETCONDITION : MyInfo().betCondition();
}

bool Global::checkUserCoinWithBetCoin() const {
    return MyInfo().coin() >= getRoomBetCoin() * getBetCondition(getRoomRules());
}

void Global::ShowCompoSettingForRoomowner() {
    if (isTourRoom() || isGameTaiXiu() || isGameXocDia() || getRoomBetCoin() <= getMaxBet()) return;
    bool visible = !isRoomDefault() && !(isGameXiTo() && checkUserCoinWithBetCoin());
    table->offerSettings({isRoomDefault() ? getRoomBetCoin() : getMaxBet(), getRoomRules(), visible});
}

bool Global::isDifferenceSetting(double bet, int time, std::optional<std::string> newRules, bool solo) const {
    return bet != betCoin || time != betTime ||
           (newRules && withoutLastComma(*newRules) != withoutLastComma(rules)) ||
           (table->hasRulePanel() && solo != isSolo);
}

std::string Global::timeOutText() const {
    if (isGameBinh()) return configured("TimeOutTextBinh");
    return configured(gameID == Constants::CoCaNguaId ? "TimeOutTextCoCaNgua" : "TimeOutTextDefault");
}

std::string Global::timeOutToText(int seconds) const {
    for (auto& choice : base::split(timeOutText(), ";")) {
        auto parts = base::split(choice, ",");
        if (parts.size() > 1 && base::toNumber(parts[0]) == seconds) return parts[1];
    }
    return "";
}

} // namespace session
