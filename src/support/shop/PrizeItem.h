#pragma once
#include "base/Json.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"

namespace support {

using base::Json;
using stage::Ref;

// A prize that can be had for coins, on a tile.
class PrizeItem : public ui::ClipButton {
public:
    explicit PrizeItem(const std::string& clip);
    virtual void show(const Json& entry);

    int id = 0;
    std::string tenVatPham; // its name
    base::Call<int> functionChangeAward;

protected:
    void write(const char* field, const std::string& text) { face->find<stage::Text>(field)->setText(text); }
};

// A prepaid card for a phone.
class CardItem : public PrizeItem {
public:
    static constexpr float ItemWidth = 210, ItemHeight = 146;
    CardItem() : PrizeItem("CardItem") {}
    void show(const Json& entry) override;
};

class AwardItem : public PrizeItem {
public:
    static constexpr float ItemWidth = 250, ItemHeight = 200;
    AwardItem() : PrizeItem("AwardItem") {}
    void show(const Json& entry) override;

private:
    Ref<stage::Sprite> picture = addNew<stage::Sprite>("picture");
};

} // namespace support
