#pragma once
#include "games/cards/ActionButton.h"
#include "stage/Clip.h"

// What the table draws from the textures of its own atlas.
namespace tienlen {

using stage::Ref;

inline const cards::Atlas atlasTLMN{"40", "atlasTLMN"};

// The win or lose banner at a seat.
class ThangThuaEffect : public stage::Sprite {
public:
    enum Kind {
        THANG_3DOITHONG_3BICH = 1, // a run of three pairs with the 3 of spades
        THANG_4DOITHONG_3BICH,
        SANH_RONG, // the dragon
        TU_QUY_2,
        TU_QUY_3,
        NAM_DOI_THONG,
        SAU_DOI,
        THANG_TRANG_3_BICH,
        THUA_TRANG, // lost with a full hand
        THANG_TRANG,
        THANG_TRANG_13_LA,
        DEN, // pays for the others
        THANG_3_BICH
    };
    void show(Kind kind);
};

// Names a strong combination on the table.
class GiaTriBaiEffect : public stage::Sprite {
public:
    GiaTriBaiEffect();
    // A moment after the cards have started; nothing for an ordinary play.
    void show(const std::vector<int>& play);
    void hide();

private:
    Ref<stage::Clip> star = addNew<stage::Clip>("StarEffect", "StarEffect");
    Ref<stage::Sprite> word = addNew<stage::Sprite>("word");
};

} // namespace tienlen
