#include "support/shop/ProductList.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace support {

namespace {

constexpr int onPage = 4, heaps = 4;                                  // pictures, from little to much
constexpr float step = 245, tileHigh = 385, around = 24, dotsY = 444; // around: a tile's shadow
constexpr float viewWide = 3 * step + 230 + 2 * around;

} // namespace

void ProductList::show(const std::vector<Product>& products, const std::string& money) {
    typeCurrency = money;
    scroller = nullptr;
    window->removeAll();
    window->place(-around, -around);
    auto pages = window->addNew<stage::Sprite>("pages");
    Ref<stage::Sprite> page;
    int count = static_cast<int>(products.size());
    for (int i = 0; i < count; ++i) {
        if (i % onPage == 0) {
            page = pages->addNew<stage::Sprite>("page");
            page->x = static_cast<float>(i / onPage) * stage::screenWidth;
            page->drawing().rect({0, 0, viewWide, tileHigh + 2 * around}, {0, 0.0f});
        }
        addTile(*page, products[static_cast<std::size_t>(i)], static_cast<float>(i % onPage) * step,
                std::min(i + 1, heaps));
    }
    scroller = stage::make<ui::IPhonePageScroller>(pages, viewWide, tileHigh + 2 * around, dotsY);
    lastFrame = base::Loop::current().now();
    tick.watch();
}

void ProductList::addTile(stage::Sprite& page, const Product& product, float x, int heap) {
    auto face = stage::make<stage::Clip>("BtnInappPurchase");
    face->find<stage::Clip>("heap")->gotoAndStop(heap);
    face->find<stage::Text>("lblGold")->setText(ui::Format::amount(product.value));
    face->find<stage::Text>("lbCurrency")->setText(ui::Root::current().currency());
    face->find<stage::Text>("lblPrice")->setText(ui::Format::amount(product.price) + " " + typeCurrency);
    face->find("saleOff")->visible = product.percentbonus > 0;
    face->find<stage::Text>("saleOff/lbValue")->setText(std::to_string(product.percentbonus) + "%");
    auto tile = page.addNew<ui::ClipButton>(product.id + "|" + product.name, face);
    tile->place(around + x, around);
    tile->on(stage::Pointer::click, this, [this, product] {
        if (!scroller->isMoving()) onBuy(product);
    });
}

void ProductList::follow() {
    base::Time now = base::Loop::current().now();
    scroller->process(now - lastFrame);
    lastFrame = now;
}

} // namespace support
