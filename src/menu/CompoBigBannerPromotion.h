#pragma once
#include "menu/MenuHost.h"
#include "stage/Clip.h"
#include "stage/Picture.h"
#include "ui/ClipButton.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"

namespace menu {

using stage::Ref;

// The club's promotion: a picture over the dimmed menu that comes up once after a sign-in and leads
// somewhere.
class CompoBigBannerPromotion : public ui::ZVSprite, public ui::Overlay {
public:
    // Where a tap on it leads.
    enum Type { OPEN_LINK = 1, NAP_GOLD, LOAD_GAME, MY_PROFILE };

    explicit CompoBigBannerPromotion(MenuHost& host);
    void getListBanner();
    // It comes in its turn, as soon as it is there.
    void show();
    // Takes over what that page, of another language, hasn't shown yet.
    void goOn(const CompoBigBannerPromotion& before);
    bool isOpen() const override { return visible; }
    void hide() override;

    base::Call<int, const std::string&> onTap; // with its type and its link

private:
    void take(const base::Json& answer);
    void load();
    void appear();

    MenuHost& host;
    bool isAwaited = false; // asked for, and not seen yet
    bool isDue = false;
    int type = 0;
    std::string link, thumbnail;
    Ref<ui::Veil> mask = addNew<ui::Veil>("maskMC", 0.7f);
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<stage::Clip> ground = content->addNew<stage::Clip>("ground", "PromotionGround");
    Ref<stage::Sprite> picture = content->addNew<stage::Sprite>("containerAds");
    Ref<stage::Clip> thread = content->addNew<stage::Clip>("thread", "PromotionThread");
    Ref<ui::ClipButton> btnClose =
        content->addNew<ui::ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
};

} // namespace menu
