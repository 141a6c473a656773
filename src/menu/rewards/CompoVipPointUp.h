#pragma once
#include "menu/MenuHost.h"
#include "menu/rewards/VipIconMagic.h"
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"
#include "ui/Overlay.h"
#include "ui/TextureButton.h"
#include "ui/Veil.h"

namespace menu {

using base::Json;

// Tells of new VIP points. When they have led to a new level, its bar fills, the badges change, and what the
// level brings comes in.
class CompoVipPointUp : public ui::ZVSprite, public ui::Overlay {
public:
    explicit CompoVipPointUp(MenuHost& host);
    void show(const Json& event);
    bool isOpen() const override { return open; }
    void hide() override;
    void putAway() override;
    void pauseAnimation() override { setMoving(false); }
    void resumeAnimation() override { setMoving(true); }

    base::Call<stage::Point> onReceive; // from where coins fly

private:
    void addPanels();
    void showPoints();
    void resize(float high);
    void showLevelUp();
    void showAwards();
    void onFull();
    void onArrived();
    void showWay(const Json& from, const Json& to, bool inCapitals);
    void setRatio(float width);
    void receive();
    void rest();
    void setMoving(bool moves);

    MenuHost& host;
    bool open = false;
    Json event;
    Ref<ui::Veil> mask = addNew<ui::Veil>("mask", 0.6f);
    Ref<stage::Skeleton> congratulation, light;
    Ref<stage::Clip> background;
    Ref<stage::Sprite> frame, title, panelVipPointUp, panelGift, ratio;
    Ref<stage::Text> lbVipPoint, lbNeedMore, lbCurrentVipLevel, lbNextVipLevel;
    Ref<VipIconMagic> current, next;
    Ref<ui::ClipButton> btnClose;
    Ref<ui::TextureButton> btnReceive;
    Ref<stage::Motion> filling;
    float giftWide = 0, high = 0; // of the awards, and of the frame
};

} // namespace menu
