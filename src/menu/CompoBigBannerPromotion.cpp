#include "menu/CompoBigBannerPromotion.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace menu {

namespace {
constexpr float widest = 1120, highest = 600; // so that its button stays on the screen
} // namespace

CompoBigBannerPromotion::CompoBigBannerPromotion(MenuHost& host) : host(host) {
    visible = false;
    thread->touchable = thread->childrenTouchable = false;
    picture->hand = true;
    picture->childrenTouchable = false;
    mask->on(stage::Pointer::click, this, &CompoBigBannerPromotion::hide);
    btnClose->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        hide();
    });
    picture->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        int chosen = type;
        std::string leadsTo = link;
        if (type != OPEN_LINK) hide();
        onTap(chosen, leadsTo);
    });
}

void CompoBigBannerPromotion::getListBanner() {
    isAwaited = true;
    host.askUntilAnswered("GET_BANNER_PROMOTION", {}, {this, &CompoBigBannerPromotion::take});
}

// Of several the first one shows.
void CompoBigBannerPromotion::take(const base::Json& answer) {
    bool isGood = base::integer(answer, "Result") == 1;
    const base::Json& banner = isGood ? base::element(base::member(answer, "Data"), 0) : base::Json();
    type = base::integer(banner, "Type");
    link = base::text(banner, "Link");
    thumbnail = base::text(banner, "Thumbnail");
    if (isDue) load();
}

void CompoBigBannerPromotion::show() {
    isDue = true;
    load();
}

void CompoBigBannerPromotion::goOn(const CompoBigBannerPromotion& before) {
    if (!before.isAwaited) return;
    isDue = before.isDue;
    getListBanner();
}

void CompoBigBannerPromotion::load() {
    if (thumbnail.empty() || visible) return;
    picture->removeAll();
    ui::ImageLoader::getInstance().loadImagePath(
        std::exchange(thumbnail, ""),
        {.container = picture.get(),
         .name = "picture",
         .onComplete = {this, [this] {
                            host.popUpController().pushPopup(PopupController::PROMOTION,
                                                             {this, &CompoBigBannerPromotion::appear});
                        }}});
}

void CompoBigBannerPromotion::appear() {
    float scale = std::min({1.0f, widest / picture->width(), highest / picture->height()});
    auto shown = picture->find<stage::Picture>("picture");
    float width = std::round(shown->width() * scale), height = std::round(shown->height() * scale);
    shown->fit(width, height);
    ground->fit(width, height);
    thread->fit(width, height);
    btnClose->place(width - btnClose->width() / 2, -btnClose->height() / 2);
    content->place(std::floor((stage::screenWidth - width) / 2),
                   std::floor((stage::screenHeight - height) / 2));
    isAwaited = isDue = false;
    visible = true;
    parent()->bringToFront(this);
    ui::Root::current().playSoundShowPopup();
    raise(OPENED, true);
}

void CompoBigBannerPromotion::hide() {
    isAwaited = isDue = false;
    thumbnail.clear();
    if (!std::exchange(visible, false)) return;
    raise(CLOSING, true);
    raise(CLOSED, true);
}

} // namespace menu
