#pragma once
#include "base/Loop.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace ui {

// A row of dots: one for each page, the one in focus lit.
class IconPage : public ZVSprite {
public:
    void Init(int count);
    void UpdatePage(int index);
};

// Raised on the pager: a page has become the target, or has come to rest.
class IPhonePageScrollerEvents : public stage::Event {
public:
    static constexpr std::string_view PAGE_FOCUS_START = "iphone_events_PAGE_FOCUS_START";
    static constexpr std::string_view PAGE_FOCUS_END = "iphone_events_PAGE_FOCUS_END";
    IPhonePageScrollerEvents(std::string_view type, stage::Node* page) : Event(type), transport(page) {}
    Ref<stage::Node> transport; // the page
};

// Pages side by side that follow a swipe and come to rest one at a time. Its owner calls process() in each
// frame while swiping is on. A swipe moves one page at the most.
class IPhonePageScroller : public base::EventSource {
public:
    // The content's children are the pages, from left to right. Dots stand at `dotsY` of the content's
    // parent.
    IPhonePageScroller(stage::Sprite* content, float viewWidth, float viewHeight,
                       std::optional<float> dotsY = {});
    ~IPhonePageScroller() override;

    void process(base::Time elapsed);
    void enableScroll(bool on);
    // Reads a content that was filled anew; it begins at the first page.
    void reLoad();
    void forceFocusOnPage(stage::Node* page);
    // For pagers that aren't swiped: moves there at once, without process().
    void slideToPage(stage::Node* page);

    // From a swipe until its page rests: what is tapped then doesn't count.
    bool isMoving() const { return moving; }
    int pageIndex = 0;
    float pageWidth = 0;
    float pagePosition = 0; // where a resting page's left edge stands
    Ref<IconPage> iconPage;

private:
    void onPress();
    void onRelease();
    void aim(stage::Node* page);
    void arrive();
    int indexOf(const stage::Node* page) const;
    float pointer() const;
    void showAll();

    Ref<stage::Sprite> content;
    float viewWidth, viewHeight;
    std::optional<float> dotsY;
    std::vector<Ref<stage::Node>> pages;
    Ref<stage::Node> currentPage, nearestPage; // at rest, and the target
    bool isPressed = false, moving = false;
    float startX = 0, lastX = 0;
    base::Time dragged{0};
};

} // namespace ui
