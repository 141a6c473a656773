#include "ui/IPhonePageScroller.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace ui {

using namespace std::chrono_literals;
using Events = IPhonePageScrollerEvents;
using stage::Pointer;

namespace {
constexpr float MIN_DISTANCE = 1, MIDIUM_DISTANCE = 300, sensitiveness = 10;
} // namespace

void IconPage::Init(int count) {
    removeAllChild();
    for (int i = 0; count > 1 && i < count; ++i) addNew<stage::Clip>("dot", "pageIConSource");
    UpdatePage(0);
}

void IconPage::UpdatePage(int index) {
    constexpr float dot = 10, lit = 26, gap = 8;
    float right = 0;
    for (int i = 0; i < count(); ++i) {
        auto& each = dynamic_cast<stage::Clip&>(*children()[static_cast<std::size_t>(i)]);
        each.gotoAndStop(i == index ? 2 : 1);
        each.x = right;
        right += (i == index ? lit : dot) + gap;
    }
}

IPhonePageScroller::IPhonePageScroller(stage::Sprite* content, float viewWidth, float viewHeight,
                                       std::optional<float> dotsY)
    : iconPage(stage::make<IconPage>()), content(content), viewWidth(viewWidth), viewHeight(viewHeight),
      dotsY(dotsY) {
    reLoad();
    enableScroll(true);
}

IPhonePageScroller::~IPhonePageScroller() {
    content->childrenTouchable = true;
    iconPage->removeFromParent();
}

void IPhonePageScroller::reLoad() {
    stage::stopMotions(content);
    content->x = 0;
    content->childrenTouchable = true;
    pageIndex = 0;
    moving = isPressed = false;
    nearestPage = nullptr;
    pages.assign(content->children().begin(), content->children().end());
    std::stable_sort(pages.begin(), pages.end(), [](auto& one, auto& other) { return one->x < other->x; });
    currentPage = pages.empty() ? nullptr : pages[0];
    pageWidth = pages.empty() ? viewWidth : pages.back()->width();

    stage::Sprite* around = content->parent();
    // A press between the pages' contents moves them too.
    content->drawing().clear();
    content->drawing().rect({0, 0, std::max(content->width(), viewWidth), viewHeight}, {0, 0.0f});
    iconPage->Init(static_cast<int>(pages.size()));
    around->add(iconPage);
    iconPage->place(std::trunc((viewWidth - iconPage->width()) / 2),
                    dotsY.value_or(content->y + viewHeight + 10));
    around->setClip(stage::Rect{0, std::min(0.0f, iconPage->y), viewWidth, content->y + viewHeight + 47});
}

void IPhonePageScroller::enableScroll(bool on) {
    stage::Stage& root = stage::Stage::current();
    if (on) {
        content->on(Pointer::press, this, &IPhonePageScroller::onPress);
        root.on(Pointer::release, this, &IPhonePageScroller::onRelease, {.capture = true});
    } else {
        onRelease();
        content->off(Pointer::press, this, &IPhonePageScroller::onPress);
        root.off(Pointer::release, this, &IPhonePageScroller::onRelease, true);
    }
}

float IPhonePageScroller::pointer() const { return content->parent()->pointer().x; }

int IPhonePageScroller::indexOf(const stage::Node* page) const {
    auto found = std::find(pages.begin(), pages.end(), page);
    return found == pages.end() ? -1 : static_cast<int>(found - pages.begin());
}

void IPhonePageScroller::showAll() {
    for (auto& page : pages) page->visible = true;
}

void IPhonePageScroller::onPress() {
    if (isPressed) return;
    if (moving && nearestPage) currentPage = std::exchange(nearestPage, nullptr);
    isPressed = true;
    dragged = 0s;
    startX = lastX = pointer();
    showAll();
}

void IPhonePageScroller::process(base::Time elapsed) {
    if (isPressed) {
        float now = pointer();
        if (dragged == 0s && std::abs(now - startX) <= sensitiveness) return;
        dragged += elapsed;
        if (dragged > 100ms) content->childrenTouchable = false; // no clicks
        content->x += now - lastX;
        lastX = now;
        moving = true;
        return;
    }
    if (!nearestPage) return;
    base::Loop::current().wantFrame();
    float gap = pagePosition - (content->x + nearestPage->x);
    float step = std::min(1.0f, static_cast<float>(elapsed / 1us) / 100000);
    content->x += gap * step;
    gap -= gap * step;
    if (std::abs(gap) < MIDIUM_DISTANCE && pageIndex != indexOf(nearestPage)) {
        pageIndex = indexOf(nearestPage);
        iconPage->UpdatePage(pageIndex);
    }
    if (std::abs(gap) < MIN_DISTANCE) arrive();
}

void IPhonePageScroller::onRelease() {
    if (!isPressed) return;
    isPressed = false;
    content->childrenTouchable = true;
    if (pages.empty() || !moving) return;
    // Where the swipe would carry the pages in a while tells which one is meant.
    float speed = dragged > 0s ? (pointer() - startX) * 1000 / (static_cast<float>(dragged / 1us) / 1000) : 0;
    stage::Node* best = nullptr;
    float least = 0;
    for (auto& page : pages) {
        int steps = static_cast<int>(std::abs((currentPage ? currentPage->x : 0) - page->x) /
                                     std::max(pageWidth, 1.0f));
        float away = std::abs(content->x + page->x + speed - pagePosition);
        if (steps > 1 || (best && away >= least)) continue;
        best = page;
        least = away;
    }
    if (best) aim(best);
}

void IPhonePageScroller::aim(stage::Node* page) {
    nearestPage = page;
    page->visible = true;
    raise(Events(Events::PAGE_FOCUS_START, page));
}

void IPhonePageScroller::forceFocusOnPage(stage::Node* page) {
    if (indexOf(page) >= 0) aim(page);
}

void IPhonePageScroller::slideToPage(stage::Node* page) {
    if (moving || indexOf(page) < 0) return;
    moving = true;
    aim(page);
    stage::animate(content, 700ms, {.x = pagePosition - page->x},
                   {.ease = stage::Ease::backOut(1.5f), .onEnd = {this, &IPhonePageScroller::arrive}});
}

void IPhonePageScroller::arrive() {
    moving = false;
    currentPage = std::exchange(nearestPage, nullptr);
    stage::stopMotions(content);
    content->x = pagePosition - currentPage->x;
    pageIndex = indexOf(currentPage);
    iconPage->UpdatePage(pageIndex);
    for (auto& page : pages) page->visible = page == currentPage;
    raise(Events(Events::PAGE_FOCUS_END, currentPage));
}

} // namespace ui
