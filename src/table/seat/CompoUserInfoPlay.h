#pragma once
#include "session/UserInfo.h"
#include "stage/Clip.h"
#include "stage/Effects.h"
#include "table/seat/CoinEffect.h"
#include "table/seat/CompoClock.h"
#include "table/seat/CompoTooltipChat.h"
#include "ui/Marquee.h"

namespace table {

using net::Id;

// The panel of a seated player, in every game: his picture, name, coins and stars, the clock of his turn,
// what he says and feels, and how he has finished. A tap on it raises IconUserFullEvent::USER_INFO. A game
// gives each seat that is taken one of these as its child "compoUserInfoPlay_" + seat.
class CompoUserInfoPlay : public ui::ZVSprite {
public:
    static constexpr float WIDTH = 116, HEIGHT = 162;

    CompoUserInfoPlay();
    // Takes over all that the server says of this user.
    void show(const session::UserInfo& user);

    Id UserId = 0;
    int PositionSeat = -1;
    int IndexStartFromMe = 1; // 1: the player's own place
    bool isMe = false;
    bool lockChat = false;
    bool isAlwayHighest = false;             // a chat line brings it in front of its neighbours
    base::Call<const std::string&> onMyChat; // the player's own lines show elsewhere
    base::Call<double> onMyCoin;
    base::Call<int> onMyClock; // seconds; 0: stopped

    double Coin() const { return coin; }
    void setCoin(double value);
    const std::string& NickName() const { return nick; }
    void setNickName(const std::string& name);
    void setAvatar(const std::string& address);
    void setLevel(int level);
    void setIsOwner(bool isOwner);
    // His number in the match; 0: he doesn't play, and is dimmed while others do.
    void setNoPlayer(int number);
    // Who has passed is dimmed too.
    void setPassed(bool hasPassed);
    // The player's own panel makes room for his cards.
    void setAside(bool isAside);
    bool isAside() const { return !view->visible; }
    // Dimmed, all but what he says, while the player has to decide something.
    void setVeiled(bool isVeiled) { view->setEffects(veil(isVeiled)); }
    static std::optional<stage::Effects> veil(bool isVeiled);
    void setTooltipChatPosition(int orient);

    void StartClock(int seconds, bool dispatch = true);
    void StopClock();
    void hideSeconds(); // of the clock that runs
    // A clock that is hidden runs on, and stays hidden until it is shown again.
    void HideClock();
    void ShowClock() { clock->setHidden(false); }
    // Told the seconds that have passed, at every step.
    void setUpdateTimerClockFunction(base::Call<float> onStep) {
        clock->callBackFunction = std::move(onStep);
    }

    void AppendChat(const std::string& text, base::Time time = std::chrono::milliseconds(1500));
    // For so long; a new one takes the place of the last.
    void ShowFunnyEmotion(const std::string& name, base::Time time);
    void showEffectCoin(double amount);
    void setCoinPlace(std::optional<stage::Point> rest) { coinEffect->rest = rest; }
    // Counts up by the amount within half a second, never past the ceiling.
    void updateCoinWithEffect(double amount, double ceiling = 0);
    void showRankEffect(int rank);
    void showWinSamLoc();
    void resetNewMatch();

private:
    void showPicture(); // the avatar, his place, or what he feels
    void showDim();
    void addCoin();
    void wobble();

    double coin = 0;
    std::string nick, avatar;
    Ref<stage::Sprite> view = addNew<stage::Sprite>("main_movie");
    Ref<stage::Clip> resource = view->addNew<stage::Clip>("resource", "UserInGame_mc_Resource");
    Ref<stage::Sprite> avatarLoader = view->addNew<stage::Sprite>("avatarLoader");
    Ref<stage::Sprite> emotionLoader = view->addNew<stage::Sprite>("emotionLoader");
    Ref<stage::Sprite> notaPlayerMask = view->addNew<stage::Sprite>("notaPlayerMask");
    Ref<ui::MarqueeTextField> txtNickName;
    Ref<stage::Text> txtCoin;
    Ref<stage::Clip> starPanel = view->addNew<stage::Clip>("starPanel_mc", "StarPanel_mc");
    Ref<RankEffect> rank = view->addNew<RankEffect>("randkEffect");
    Ref<CompoClock> clock = view->addNew<CompoClock>("clock_mc", WIDTH, HEIGHT);
    Ref<stage::Node> owner;
    Ref<CompoTooltipChat> tooltipChat = addNew<CompoTooltipChat>("tooltipChat_mc");
    Ref<CoinEffect> coinEffect = addNew<CoinEffect>("coinEffect");
    bool hasRank = false, hasPassed = false;

    base::Timer emotion{std::chrono::seconds(10), this, &CompoUserInfoPlay::showPicture, 1};
    base::Timer count{std::chrono::milliseconds(100), this, &CompoUserInfoPlay::addCoin, 5};
    double step = 0, ceiling = 0;
    base::Timer wobbling{std::chrono::milliseconds(33), this, &CompoUserInfoPlay::wobble, 8};
};

// Art for the emotions of the configured list, by their number, in a square of this size. Null for another
// name.
Ref<stage::Clip> emotionPicture(const std::string& name, float size);

} // namespace table
