#pragma once

namespace samloc {

// The numbers that the Sâm lốc table and its server use for what happens in a match.
struct SamLocConstants {
    // Hands that win at once.
    static constexpr int SAM_NGHEO_SAM_GIAU = 1; // a poor hand, without face cards, or a rich one
    static constexpr int NAM_DOI = 2;            // five pairs
    static constexpr int BA_XAM_CO = 3;          // three threes of a kind
    static constexpr int ALL_CARD_SAME_COLOR = 4;
    static constexpr int TU_QUY_2 = 5;  // four 2s
    static constexpr int SANH_RONG = 6; // the dragon straight
    static constexpr int AN_TRANG = 7;  // an outright win

    // Why a player pays for all. Any other number below 0 is shown as DEN_BAO.
    static constexpr int KHONG_DEN = 0;  // he doesn't
    static constexpr int DEN_BAO = -1;   // after a warning
    static constexpr int DEN_SAM = -2;   // after a call of Sâm
    static constexpr int DEN_TRANG = -3; // after an outright win

    // Marks on a seat.
    static constexpr int SAM = 1;  // called Sâm
    static constexpr int BAO = 2;  // the warning that comes with a play
    static constexpr int CONG = 3; // still holds all ten

    // How a call of Sâm ended.
    static constexpr int SAM_THANH_CONG = 1, SAM_THAT_BAI = 2; // won, lost

    // Sounds, by the frame of their clip.
    static constexpr int SOUND_TOI_LUOT = 2;      // it is my turn
    static constexpr int SOUND_BO_QUA = 3;        // a pass
    static constexpr int SOUND_DOWN_CARD1 = 4;    // several cards are played
    static constexpr int SOUND_DOWN_CARD2 = 5;    // a single one: this
    static constexpr int SOUND_DOWN_CARD3 = 6;    // or this
    static constexpr int SOUND_CHAT_DUNG_LAI = 7; // a cut
    static constexpr int SOUND_TOI = 8;           // the player has won
    static constexpr int SOUND_THANG_TRANG = 10;  // a hand won at once
    static constexpr int SOUND_THANG_SAM = 11;    // a call of Sâm was won
    static constexpr int SOUND_THUA_SAM = 12;     // or lost
    static constexpr int SOUND_OTHER_WINS = 13;   // somebody else than the player has won
};

} // namespace samloc
