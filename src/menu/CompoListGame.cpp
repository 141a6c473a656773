#include "menu/CompoListGame.h"
#include "base/Json.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace menu {

using namespace std::chrono_literals;

namespace {
constexpr float pageWidth = stage::screenWidth;
constexpr int columns = 5;
constexpr float arrowY = 162, backX = 4, nextX = pageWidth - 6;
} // namespace

CompoListGame::CompoListGame(base::Call<int> onLaunch) : onLaunch(std::move(onLaunch)) {
    auto arrow = [this](const char* name, float x, int way) {
        auto button = addNew<ui::TextureButton>(name, "BtnNextBack");
        if (way > 0) button->scaleX = -1;
        button->place(x, arrowY);
        button->on(stage::Pointer::click, this, [this, way] {
            ui::Root::current().playSoundClick();
            swichPage(way);
        });
        return button;
    };
    btnCategoryBack = arrow("btnCategoryBack", backX, -1);
    btnCategoryNext = arrow("btnCategoryNext", nextX, 1);
}

void CompoListGame::Load(const std::vector<Json>& list) {
    strip->removeAll();
    strip->x = 0;
    std::array<bool, 10> taken{};
    Ref<stage::Sprite> page;
    for (auto& entry : list) {
        auto& icon = icons[base::integer(entry, "gameId")];
        if (!icon) {
            icon = stage::make<ItemGame>();
            icon->ParseData(entry);
            icon->onTap = {this, [this](int game) {
                               if (!scroller->isMoving()) this->onLaunch(game);
                           }};
            if (auto lock = locks.find(icon->gameId); lock != locks.end())
                icon->updateLockStatus(lock->second);
        }
        // A tall icon begins in the upper row.
        auto first = taken.begin(), end = icon->rowSpan > 1 ? first + columns : taken.end();
        if (!page || std::all_of(first, end, std::identity())) {
            taken = {};
            page = strip->addNew<stage::Sprite>("page");
            page->drawing().rect({0, 0, pageWidth, 410}, {0, 0.0f});
            page->x = pageWidth * static_cast<float>(strip->count() - 1);
        }
        icon->pauseAnimation();
        put(icon, taken, page);
    }
    for (auto& each : strip->children()) centre(dynamic_cast<stage::Sprite&>(*each));
    if (strip->count() == 0)
        strip->addNew<stage::Sprite>("page")->drawing().rect({0, 0, pageWidth, 410}, {0, 0.0f});
    scroller = stage::make<ui::IPhonePageScroller>(strip, pageWidth, 410, 418);
    scroller->on(ui::IPhonePageScrollerEvents::PAGE_FOCUS_END, this, [this] {
        showArrows();
        animatePage();
    });
    scroller->enableScroll(isActive);
    showArrows();
    animatePage();
}

// Into the first free cell; a tall icon takes the one below as well.
void CompoListGame::put(ItemGame* icon, std::array<bool, 10>& taken, stage::Sprite* page) {
    auto slot = static_cast<int>(std::ranges::find(taken, false) - taken.begin());
    taken[static_cast<std::size_t>(slot)] = true;
    if (icon->rowSpan > 1) taken[static_cast<std::size_t>(slot + columns)] = true;
    icon->place(static_cast<float>(slot % columns) * ItemGame::MAX_WIDTH,
                static_cast<float>(slot / columns) * ItemGame::MAX_HEIGHT);
    page->add(icon);
}

// Few games stand in the middle of their page.
void CompoListGame::centre(stage::Sprite& page) {
    stage::Point end;
    for (auto& [game, icon] : icons) {
        if (icon->parent() != &page) continue;
        end.x = std::max(end.x, icon->x + ItemGame::MAX_WIDTH);
        end.y = std::max(end.y, icon->y + ItemGame::MAX_HEIGHT * (icon->rowSpan > 1 ? 2 : 1));
    }
    for (auto& icon : page.children()) {
        icon->x += (pageWidth - end.x) / 2;
        icon->y += (2 * ItemGame::MAX_HEIGHT - end.y) / 2;
    }
}

void CompoListGame::forgetIcons() { icons.clear(); }

void CompoListGame::updateLockIconGame(const Json& lock) {
    int game = base::integer(lock, "GameId");
    locks[game] = lock;
    if (auto icon = icons.find(game); icon != icons.end()) icon->second->updateLockStatus(lock);
}

void CompoListGame::swichPage(int way) {
    int wanted = std::clamp(scroller->pageIndex + way, 0, strip->count() - 1);
    if (wanted == scroller->pageIndex) return;
    auto page = strip->children()[static_cast<std::size_t>(wanted)];
    isActive ? scroller->forceFocusOnPage(page) : scroller->slideToPage(page);
}

void CompoListGame::showArrows() {
    btnCategoryBack->visible = scroller->pageIndex > 0;
    btnCategoryNext->visible = scroller->pageIndex < strip->count() - 1;
    pulse(btnCategoryBack, backX, 1);
    pulse(btnCategoryNext, nextX, -1);
}

// Those that show draw the eye, for as long as the games move.
void CompoListGame::pulse(ui::TextureButton* arrow, float x, float side) {
    constexpr float growth = 0.3f, shift = 0.05f;
    stage::stopMotions(arrow);
    arrow->place(x, arrowY);
    arrow->scaleX = side;
    arrow->scaleY = 1;
    if (!arrow->visible || !isMoving) return;
    stage::To large{.x = x - arrow->width() * shift,
                    .y = arrowY - arrow->height() * shift,
                    .scaleX = side * (1 + growth),
                    .scaleY = 1 + growth};
    stage::To small{.x = x, .y = arrowY, .scaleX = side, .scaleY = 1};
    stage::sequence({stage::tween(arrow, 1s, large), stage::tween(arrow, 1s, small)}, {.repeat = -1})->play();
}

// Only the icons that can be seen move.
void CompoListGame::animatePage() {
    auto* shown = strip->children()[static_cast<std::size_t>(scroller->pageIndex)].get();
    for (auto& [game, icon] : icons)
        icon->parent() == shown&& isMoving ? icon->playAnimation() : icon->pauseAnimation();
}

void CompoListGame::enable(bool scrolls) {
    isActive = scrolls;
    isMoving = true;
    if (!scroller) return;
    scroller->enableScroll(scrolls);
    lastFrame = base::Loop::current().now();
    if (scrolls) tick.watch();
    animatePage();
    showArrows();
}

void CompoListGame::disable() {
    isMoving = false;
    tick.stop();
    for (auto& [game, icon] : icons) icon->pauseAnimation();
    if (scroller) showArrows();
}

void CompoListGame::follow() {
    base::Time now = base::Loop::current().now();
    scroller->process(now - lastFrame);
    lastFrame = now;
}

} // namespace menu
