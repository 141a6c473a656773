#pragma once

namespace session {

// Ids of games, rooms, people and tournaments, and the codes of house rules. The same rule code means
// different rules in different games.
struct GlobalConstants {
    // Games.
    static constexpr int BinhGameId = 34;      // Mậu binh
    static constexpr int TienlenMNGameId = 40; // Tiến lên miền Nam
    static constexpr int U9LaGameId = 41;      // Phỏm
    static constexpr int XiToGameId = 42;      // Xì tố
    static constexpr int PokerGameId = 43;     // Poker
    static constexpr int DanhChanGameId = 44;  // Đánh Chắn
    static constexpr int TaiXiuId = 48;        // Tài xỉu
    static constexpr int LiengId = 200;        // Liêng
    static constexpr int SamId = 201;          // Sâm lốc
    static constexpr int CoCaNguaId = 202;     // Cờ Cá Ngựa
    static constexpr int BarGameId = 203;      // Bar
    static constexpr int KenoGameId = 204;     // Keno
    static constexpr int QuaySoGameId = 205;   // Quay Số
    static constexpr int CoTuongGameId = 206;  // Cờ Tướng
    static constexpr int XocdiaId = 209;       // Xóc đĩa
    static constexpr int DanhChanBetaId = 250; // the second Đánh chắn variant ("Đánh Chắn")
    static constexpr int TienlenMNGame41Id = 251; // the Tiến lên miền Nam variant with its own bet condition

    // Kinds of rooms; a name that holds ROOM_DEFAULT is a default board.
    static constexpr int RoomType_B = 1, RoomType_A = 2, RoomType_VIP = 3, RoomType_Tournament = 5;
    static constexpr const char* ROOM_DEFAULT = "default";

    // Staff: they only watch.
    static constexpr int ADMIN_USERTYPE = 55, MOD_USERTYPE = 44;

    // Rounds of a tournament. Nobody sees who the others are in them.
    static constexpr int TOUR_ID_VONG_LOAI = 1;   // the first, qualifying round
    static constexpr int TOUR_ID_CHUNG_KET_3 = 7; // the last one, the third final

    // House rules.
    static constexpr const char* LUAT_TU_DONG_THEO_2LA = "1"; // Xì tố: automatic follow from the second card
    static constexpr const char* LUAT_TAY_LA_THU_5 = "2";     // Xì tố: all-in at the fifth card
    static constexpr const char* LUAT_TAY_MAX_XITO = "3";     // Xì tố: maximum all-in
    static constexpr const char* LUAT_JACK_POT = "9";         // Xì tố, Phỏm: jackpot bet
    static constexpr const char* LUAT_DONG_HOA = "3";         // Phỏm: the configured RulePhom_DongHoa rule
    static constexpr const char* LUAT_MIEN_NAM =
        "1"; // Tiến lên: southern rules, the configured RuleTLMNN_NhatNhi
    static constexpr const char* LUAT_DEM_LA = "2";   // Tiến lên: the configured RuleTLMNN_NhatAnTat
    static constexpr const char* LUAT_MIEN_BAC = "3"; // Tiến lên: northern rules ("Miền Bắc")
    static constexpr const char* LUAT_MAX_TAY = "1";  // Poker: "Max Tẩy"
    static constexpr const char* LUAT_BAO = "1";   // Đánh chắn (44, 250): the report rule ("Luật báo")
    static constexpr const char* THAP_THANH = "2"; // Đánh chắn (44): chicken bet "Thập thành"
    static constexpr const char* CA_LOI_SAN_DINH = "3"; // Đánh chắn (44): chicken bet "Cá lội sân đình"
    static constexpr const char* HOA_ROI_CUA_PHAT = "4"; // Đánh chắn (44): chicken bet "Hoa rơi cửa phật"
    static constexpr const char* NHA_LAU_XE_HOI_HOA_ROI_CUA_PHAT =
        "5"; // Đánh chắn (44): chicken bet "Nhà lầu xe hơi hoa rơi cửa phật"
    static constexpr const char* BO_U = "2";               // Đánh chắn (250): "Bỏ ù"
    static constexpr const char* CHOI_U_XUONG = "3";       // Đánh chắn (250): "Chơi ù xuông"
    static constexpr const char* KHONG_CHOI_U_XUONG = "4"; // Đánh chắn (250): "Không chơi ù xuông"
    static constexpr const char* KHONG_CHOI_U_DUOI_4_DIEM =
        "5"; // Đánh chắn (250): "Không chơi ù dưới 4 điểm"
    static constexpr const char* CHOI_NUOI_GA = "6";     // Đánh chắn (250): "Chơi nuôi gà"
    static constexpr const char* HAI_NGUA = "1";         // Cờ cá ngựa: first code: two horses
    static constexpr const char* BA_NGUA = "2";          // Cờ cá ngựa: first code: three horses
    static constexpr const char* BON_NGUA = "3";         // Cờ cá ngựa: first code: four horses
    static constexpr const char* SAMNGHEO_SAMGIAU = "1"; // Sâm: the configured RuleSam_GiauNgheo rule

    static constexpr int KICK_OUT = 0;                         // the notice for who is removed after a match
    static constexpr const char *INVITE = "1", *CONFIRM = "0"; // an invitation to a guild, and its answer
    static constexpr int TAB_PHONG = -2;                       // chat of the table
    static constexpr int MaxChatLen = 1000;
    static constexpr int TLMN41_BETCONDITION = 5;
};

} // namespace session
