#pragma once
#include "stage/Clip.h"
#include "stage/Tick.h"
#include "ui/IPhonePageScroller.h"

namespace support {

using stage::Ref;

// The packs of coins on sale, four to a page, and the pages are swiped.
class ProductList : public ui::ZVSprite {
public:
    struct Product {
        std::string id, name, price, value; // the coins in it
        int percentbonus = 0;               // more of them than the price would give
    };
    // Their prices are in that money.
    void show(const std::vector<Product>& products, const std::string& money);
    base::Call<const Product&> onBuy;

private:
    void addTile(stage::Sprite& page, const Product& product, float x, int heap);
    void follow();

    std::string typeCurrency;
    Ref<stage::Sprite> window = addNew<stage::Sprite>("window");
    Ref<ui::IPhonePageScroller> scroller;
    base::Time lastFrame{0};
    stage::Tick tick{this, &ProductList::follow};
};

} // namespace support
