#pragma once
#include "base/Timer.h"
#include "menu/MenuHost.h"
#include "menu/rewards/CircleWheel.h"
#include "menu/rewards/StatusButton.h"
#include "menu/rewards/VipBonusInfo.h"
#include "stage/Skeleton.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"

namespace menu {

// The daily bonus: one turn of a wheel. The club has decided where it rests and what it gives; the player
// sees it come, and collects.
class CompoDailyBonus : public ui::ZVSprite, public ui::Overlay {
public:
    explicit CompoDailyBonus(MenuHost& host);
    void show(const Json& offer);
    bool isOpen() const override { return state != hidden; }
    bool handleBack() override; // folds the bonuses of the VIP levels
    void hide() override;
    void putAway() override;
    void pauseAnimation() override;
    void resumeAnimation() override;

    base::Call<> onBalance;             // it has changed, and may be seen now
    base::Call<stage::Point> onCollect; // from where coins fly

private:
    enum State { hidden, offered, asking, turning, revealing, collectable };
    struct Amount {
        Ref<stage::BitmapText> text;
        const char* key; // in the result
        stage::Point place;
        float room, scale;
    };

    void addAwards();
    void addWheel();
    void showDays(const Json& loginBonus, int day);
    void showAmounts();
    void offerSpin();
    void pulse();
    void stopPulse();
    void spin();
    void take(const Json& answer);
    void refuse(const std::string& message);
    void onNoAnswer();
    void reveal();
    void onRevealed();
    void collect();
    void leave();
    void rest();
    void animateBackground(bool moves);

    MenuHost& host;
    State state = hidden;
    Json result; // of the spin
    base::Timer patience;
    Ref<ui::Veil> mask = addNew<ui::Veil>("mask", 0.7f);
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<stage::Sprite> title;
    Ref<stage::Clip> headerBar, bottom;
    Ref<CircleWheel> circleWheel;
    Ref<VipBonusInfo> vipBonusInfo;
    Ref<StatusButton> btnSpin, btnCollect;
    Ref<stage::Skeleton> effectBackground, petals, effectSpin, effectCoin;
    std::vector<Amount> amounts;
};

} // namespace menu
