#include "support/shop/PrizeItem.h"
#include "base/Text.h"
#include "stage/Input.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace support {

PrizeItem::PrizeItem(const std::string& clip) : ClipButton(stage::make<stage::Clip>(clip)) {
    on(stage::Pointer::click, this, [this] { functionChangeAward(id); });
}

void PrizeItem::show(const Json& entry) {
    id = base::integer(entry, "Id");
    tenVatPham = base::text(entry, "TenVatPham");
    write("lblPrice",
          ui::captioned("exchange-price", {ui::Format::MobileCoinFormat(base::number(entry, "SaoDoi"))}));
}

// Its name is the network, "_", and the value in thousands.
void CardItem::show(const Json& entry) {
    PrizeItem::show(entry);
    struct Network {
        std::string name;
        int frame; // its colour
    };
    static const std::map<std::string, Network> networks{
        {"mobi", {"Mobi", 2}}, {"viettel", {"Viettel", 3}}, {"vina", {"Vina", 4}}, {"bitcard", {"Bit", 1}}};
    auto parts = base::split(tenVatPham, "_");
    std::string word = base::lower(parts[0]);
    auto known = networks.find(word);
    Network network = known == networks.end() ? Network{word, 1} : known->second;
    face->find<stage::Clip>("band")->gotoAndStop(network.frame);
    write("lblOperator", network.name);
    write("lblValue", parts.size() > 1 ? parts[1] + "K" : "");
}

void AwardItem::show(const Json& entry) {
    PrizeItem::show(entry);
    write("lblName", tenVatPham);
    picture->removeAll();
    ui::ImageLoader::getInstance().loadImagePath(
        base::text(entry, "ImagePath"),
        {.container = picture.get(), .place = {10, 46, ItemWidth - 20, 106}, .proportional = true});
}

} // namespace support
