#pragma once
#include "base/Json.h"
#include "stage/Motion.h"
#include "ui/PlateButton.h"
#include "ui/ZVSprite.h"

namespace doors {

using stage::Point;
using stage::Ref;

// Where the player puts together what each tap on a door bets ("đặt cược"): chips add up, in thousands or in
// millions, up to all that he owns.
class DatCuocLayer : public ui::ZVSprite {
public:
    struct Places {
        Point amount; // of its groove
        float chips;  // the centre of the first one
        float buttons;
        float amountWidth = 180, step = 74;
        float unit = 160, arrows = 24, all = 122, clear = 116, gap = 16; // widths; the arrows' margin
    };
    explicit DatCuocLayer(const Places& places);

    double currentCuocCoin() const { return amount; }
    void reset(); // nothing is chosen; the unit stays
    // The words for the units, in the game's texts.
    void refeshGiaTriCoTheCuoc(const base::Json& gameConfig);
    Point purse() const; // where the player's chips start

private:
    void addCoins(double chips);
    void showUnit();

    double donVi = 1000, amount = 0, score = 0;
    std::string thousand, million;
    Ref<stage::Sprite> goldDatCuocUser = addNew<stage::Sprite>("goldDatCuocUser");
    Ref<stage::Text> coinTxt, txtType;
    Ref<ui::PlateButton> btnPhinhMax, clear_btn;
    Ref<stage::Motion> counting;
};

} // namespace doors
