#include "games/phom/rules/MoreInfo.h"
#include "base/Text.h"
#include "games/phom/rules/U9LaProtocol.h"
#include <nlohmann/json.hpp>

namespace phom {

using Constants = U9LaConstants;

MoreInfo::MoreInfo(const std::string& record) {
    auto fields = base::split(record, ",");
    fields.resize(17);
    userId = base::readId(base::Json(fields[0])).value_or(0);
    anK = fields[10];
    biAnK = fields[11];
    int* const numbers[]{
        nullptr,     &uType,        &diem,     &haveDenLao, &haveUK, &haveDongHoa, &haveDongHoaTrang,
        &haveUThong, &numMom,       &isLeaver, nullptr,     nullptr, &intGa,       &intLooseGa,
        &intChot,    &intLooseChot, &winrank};
    for (std::size_t i = 0; i < fields.size(); ++i) {
        if (numbers[i]) *numbers[i] = base::integer(base::Json(fields[i]));
    }
}

std::vector<MoreInfo> MoreInfo::all(const std::string& moreInfo) {
    std::vector<MoreInfo> records;
    for (auto& record : base::split(moreInfo, "|")) records.emplace_back(record);
    return records;
}

std::string MoreInfo::getMoreInfo(const Texts& text, bool isSeated, bool isU) const {
    std::string notes;
    auto add = [&](const std::string& note) { notes += (notes.empty() ? "" : "· ") + note + " "; };
    auto named = [&](bool holds, const char* key) {
        if (holds) add(text(key));
    };
    auto counted = [&](int count, const char* key) {
        if (count > 0) add(text(key) + ": " + std::to_string(count));
    };
    auto rounds = [&](const std::string& flags, const char* key) {
        int round = 0;
        for (auto& flag : base::split(flags, ":")) {
            ++round;
            if (base::integer(base::Json(flag)) == 1)
                add(text(key) + " " + text("Round") + " " + std::to_string(round));
        }
    };
    constexpr int whiteFlush = 3; // a kind of U that only somebody who has left is told of
    named(uType == Constants::U_TRON, "UTron");
    named(uType == Constants::U_THUONG && (haveUThong == 0 || !isSeated), "UThuong");
    named(uType == whiteFlush && !isSeated, "DongHoaTrang");
    named(uType == Constants::U_KHAN, "UKhan");
    named(uType < 0, "PN_UDEN");
    named(haveDenLao > 0, "DenAnLao");
    named(haveUK > 2 && uType >= 0, "UK");
    named(haveDongHoa > 0, "DongHoaThuong");
    named(haveDongHoaTrang > 0, "DongHoaTrang");
    named(haveUThong > 0, "UThong");
    named(numMom > 0 && (!isU || !isSeated), "PN_Mom");
    named(isLeaver > 0, "PN_Quit");
    rounds(anK, "AnK");
    rounds(biAnK, "BiAnK");
    counted(intGa, "PN_AnGa");
    counted(intLooseGa, "BiAnGa");
    counted(intChot, "AnChot");
    counted(intLooseChot, "BiAnChot");
    return notes;
}

} // namespace phom
