#pragma once
#include "base/Timer.h"
#include "menu/MenuHost.h"
#include "stage/Tick.h"
#include "ui/IPhonePageScroller.h"

namespace menu {

using stage::Ref;
using namespace std::chrono_literals;

// The banners of what goes on in the club, side by side. They can be swiped, and every ten seconds the next
// one comes by itself. A tap opens the banner's page in the browser.
class CompoEventHighLight : public ui::ZVSprite {
public:
    static constexpr float wide = 406, high = 129;

    explicit CompoEventHighLight(MenuHost& host);
    void getListEventHighLight();
    void bindingData(); // shows those that were loaded last, from the first one on
    void enable();
    void disable(); // it goes back to the first one

private:
    void take(const base::Json& answer);
    void clear();
    Ref<stage::Sprite> makePage(const base::Json& banner);
    void open(const std::string& key);
    void run();
    void advance();
    void follow();

    MenuHost& host;
    std::vector<base::Json> banners;
    Ref<stage::Sprite> container = addNew<stage::Sprite>("container");
    Ref<ui::IPhonePageScroller> scroller; // with more than one
    bool isActive = false;
    base::Time lastAdvance{0}, lastFrame{0};
    base::Timer timer{10s, this, &CompoEventHighLight::advance};
    stage::Tick tick{this, &CompoEventHighLight::follow};
};

} // namespace menu
