#pragma once

namespace tienlen {

// The sounds of the table by their numbers.
struct TLMNConstants {
    static constexpr int TOUCH_BAI = 3; // a card of the own hand
    static constexpr int CONGTIEN = 4;  // coins won
    static constexpr int THANG_3_BICH = 8;
    static constexpr int OTHER_WINS = 9; // somebody else, in a special way
    static constexpr int THANG_TRANG_13_LA = 11;
    static constexpr int DEN = 12;
    static constexpr int TOI = 21;      // somebody goes out
    static constexpr int TOI_LUOT = 22; // the player's turn
    static constexpr int DUNG_LAI = 23; // a long straight on a straight
    static constexpr int DOWN_CARD_1 = 26;
    static constexpr int DOWN_CARD_2 = 27;        // three cards or more
    static constexpr int CHIA_BAI_TOI_TRANG = 28; // an instant win
    static constexpr int CHAT_NE = 29;            // a cut
    static constexpr int BO_LUOT = 30;            // somebody passes
    static constexpr int VE_NHAT = 31;            // the player is the first to go out
    static constexpr int THUA = 32;               // the match has cost him coins

    // The file that plays it, or null.
    static const char* sound(int id);
};

} // namespace tienlen
