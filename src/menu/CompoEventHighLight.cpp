#include "menu/CompoEventHighLight.h"
#include "device/Device.h"
#include "stage/Input.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr auto period = 10s;
constexpr float gap = 5;
} // namespace

CompoEventHighLight::CompoEventHighLight(MenuHost& host) : host(host) {
    setRoundClip({0, 0, wide, high}, 14);
}

void CompoEventHighLight::getListEventHighLight() {
    host.askUntilAnswered("GET_LIST_EVENT_HIGH_LIGHT", {}, {this, &CompoEventHighLight::take});
}

// What a refusal takes away is still there when the player comes back to the program.
void CompoEventHighLight::take(const base::Json& answer) {
    if (base::integer(answer, "Result") != 1) return clear();
    auto& list = base::listOf(answer, "Data");
    banners.assign(list.begin(), list.end());
    bindingData();
}

void CompoEventHighLight::clear() {
    timer.stop();
    tick.stop();
    scroller = nullptr;
    container->removeAll();
    container->x = 0;
}

void CompoEventHighLight::bindingData() {
    clear();
    for (auto& banner : banners) {
        auto page = makePage(banner);
        page->x = (wide + gap) * static_cast<float>(container->count());
        container->add(page);
    }
    lastAdvance = base::Loop::current().now();
    if (banners.size() > 1) {
        scroller = stage::make<ui::IPhonePageScroller>(container, wide, high, 200);
        scroller->enableScroll(false);
    }
    if (isActive) run();
}

Ref<stage::Sprite> CompoEventHighLight::makePage(const base::Json& banner) {
    auto page = stage::make<stage::Sprite>();
    page->name = "EventHighLight_" + std::to_string(container->count());
    page->hand = true;
    page->childrenTouchable = false;
    page->drawing().rect({0, 0, wide, high}, {0, 0.0f});
    ui::ImageLoader::getInstance().loadImagePath(
        base::text(banner, "Image"),
        {.container = page.get(), .name = "picture", .place = {0, 0, wide, high}, .proportional = true});
    page->on(stage::Pointer::click, this, [this, key = base::text(banner, "Key")] { open(key); });
    return page;
}

void CompoEventHighLight::open(const std::string& key) {
    if (scroller && scroller->isMoving()) return;
    ui::Root::current().playSoundClick();
    host.ask("GET_EVENT_HIGH_LIGHT_DETAIL", {key},
             {this, [](const base::Json& answer) {
                  std::string link = base::text(base::member(answer, "Data"), "Link");
                  if (base::integer(answer, "Result") == 1 && !link.empty()) device::openAddress(link);
              }});
}

// A picture that couldn't be had is tried again.
void CompoEventHighLight::enable() {
    isActive = true;
    bool isWhole = std::ranges::all_of(container->children(), [](auto& page) {
        return static_cast<stage::Sprite&>(*page).child("picture");
    });
    isWhole ? run() : bindingData();
}

void CompoEventHighLight::run() {
    if (!scroller) return;
    auto& loop = base::Loop::current();
    scroller->enableScroll(true);
    lastFrame = loop.now();
    tick.watch();
    timer.restart(std::clamp<base::Time>(period - (loop.now() - lastAdvance), 1ms, period));
}

void CompoEventHighLight::disable() {
    isActive = false;
    timer.stop();
    tick.stop();
    if (!scroller) return;
    scroller->enableScroll(false);
    for (auto& page : container->children()) page->visible = true;
    scroller->reLoad();
}

void CompoEventHighLight::advance() {
    lastAdvance = base::Loop::current().now();
    timer.restart(period);
    auto next = static_cast<std::size_t>(scroller->pageIndex + 1) % banners.size();
    scroller->forceFocusOnPage(container->children()[next]);
    base::Loop::current().wantFrame();
}

void CompoEventHighLight::follow() {
    base::Time now = base::Loop::current().now();
    scroller->process(now - lastFrame);
    lastFrame = now;
}

} // namespace menu
