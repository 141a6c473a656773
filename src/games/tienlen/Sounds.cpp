#include "games/tienlen/Sounds.h"

namespace tienlen {

const char* TLMNConstants::sound(int id) {
    switch (id) {
    case TOUCH_BAI: return "flip";
    case CONGTIEN: return "coin";
    case DEN:
    case THUA: return "lose";
    case TOI: return "out";
    case TOI_LUOT: return "turn";
    case DUNG_LAI: return "run";
    case DOWN_CARD_1: return "place";
    case DOWN_CARD_2: return "slap";
    case CHAT_NE: return "cut";
    case BO_LUOT: return "pass";
    case THANG_3_BICH:
    case VE_NHAT: return "win";
    case THANG_TRANG_13_LA:
    case CHIA_BAI_TOI_TRANG: return "bigwin";
    case OTHER_WINS: return "out";
    default: return nullptr;
    }
}

} // namespace tienlen
