#pragma once
#include "base/Json.h"
#include <functional>
#include <vector>

namespace phom {

// How a match has ended for one player: a record of 17 fields, "user,kind of U,score,...". What is missing
// counts as 0 and empty.
struct MoreInfo {
    MoreInfo() = default;
    explicit MoreInfo(const std::string& record);
    // All records of a match, which have "|" between them.
    static std::vector<MoreInfo> all(const std::string& moreInfo);

    base::Id userId = 0;
    int uType = 0; // U9LaConstants::U_TRON and others; below 0 he pays for the U of somebody else
    int diem = 0;  // his score
    int haveDenLao = 0;
    int haveUK = 0, haveDongHoa = 0, haveDongHoaTrang = 0, haveUThong = 0;
    int numMom = 0;         // above 0: he has ended without a meld
    int isLeaver = 0;       // above 0: he has left
    std::string anK, biAnK; // in which rounds a king was eaten, "0:1:0"
    int intGa = 0, intLooseGa = 0, intChot = 0, intLooseChot = 0;
    int winrank = 0; // 1 to 4

    // What decided his result, with dots between and a blank behind it. `isSeated`: he still has his place;
    // `isU`: somebody has won by U.
    using Texts = std::function<std::string(const char* key)>;
    std::string getMoreInfo(const Texts& text, bool isSeated, bool isU) const;
};

} // namespace phom
