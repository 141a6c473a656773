#include "session/RuleTexts.h"
#include "base/Text.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"
#include "stage/Clip.h"

namespace session {

using Constants = GlobalConstants;
using stage::Clip;

namespace {

using Words = std::map<std::string, std::string>; // of each code

std::string configured(const char* key) { return Global::getInstance().configured(key); }

std::string joined(const std::vector<std::string>& codes, const Words& words, std::string_view after = "") {
    std::string text;
    for (auto& code : codes) {
        if (auto found = words.find(code); found != words.end()) text += found->second + std::string(after);
    }
    return text;
}

std::string withoutEnd(std::string text, size_t letters = 2) {
    return text.size() > letters ? text.substr(0, text.size() - letters) : "";
}

// "Luật báo" first, whether it holds or not, then the others.
std::string danhChan(std::vector<std::string> codes, const std::string& end, const std::string& heading,
                     const Words& others) {
    auto report = std::ranges::find(codes, Constants::LUAT_BAO);
    std::string text = report == codes.end() ? "Không áp dụng luật báo" : "Luật báo";
    if (report != codes.end()) codes.erase(report);
    text += end;
    return codes.empty() ? text : withoutEnd(text + heading + joined(codes, others, ", "));
}

std::string coCaNgua(const std::vector<std::string>& codes) {
    std::string text = joined({codes[0]}, {{Constants::HAI_NGUA, "- Chơi 2 ngựa \n"},
                                           {Constants::BA_NGUA, "- Chơi 3 ngựa \n"},
                                           {Constants::BON_NGUA, "- Chơi 4 ngựa \n"}});
    const char* const more[]{"- Bắt buộc ra quân\n", "- Sập hầm\n", "- Bắt buộc đá"};
    for (size_t i = 1; i < std::min(codes.size(), std::size(more) + 1); ++i) {
        if (codes[i] == "1") text += more[i - 1];
    }
    return text;
}

} // namespace

RuleText ruleText(const std::string& rules, int game) {
    if (rules.empty()) return {};
    auto codes = base::split(rules, ",");
    std::string with = configured("lbWithRule");
    const char* const fixed = "với luật\n";
    switch (game) {
    case Constants::TienlenMNGameId:
    case Constants::TienlenMNGame41Id:
        if (rules == Constants::LUAT_MIEN_NAM) return {with + " ", configured("RuleTLMNN_NhatNhi") + "\n"};
        if (rules == Constants::LUAT_DEM_LA) return {with + " ", configured("RuleTLMNN_NhatAnTat") + "\n"};
        if (rules == Constants::LUAT_MIEN_BAC) return {with + " ", Clip::caption("rule-north") + "\n"};
        return {};
    case Constants::U9LaGameId:
        return {with + "\n", withoutEnd(joined(codes,
                                               {{Constants::LUAT_DONG_HOA, configured("RulePhom_DongHoa")},
                                                {Constants::LUAT_JACK_POT, Clip::caption("rule-jackpot")}},
                                               ", "))};
    case Constants::XiToGameId:
        return {with + "\n",
                withoutEnd(joined(codes,
                                  {{Constants::LUAT_TU_DONG_THEO_2LA, Clip::caption("rule-follow-second")},
                                   {Constants::LUAT_TAY_LA_THU_5, Clip::caption("rule-fifth-down")},
                                   {Constants::LUAT_TAY_MAX_XITO, Clip::caption("rule-largest-stack")},
                                   {Constants::LUAT_JACK_POT, Clip::caption("rule-jackpot")}},
                                  ", "))};
    case Constants::PokerGameId: return {fixed, joined(codes, {{Constants::LUAT_MAX_TAY, "- Max Tẩy \n"}})};
    case Constants::DanhChanGameId:
        return {fixed,
                danhChan(codes, "", "\n</b>Cước gà: <b>",
                         {{Constants::THAP_THANH, "Thập thành"},
                          {Constants::CA_LOI_SAN_DINH, "Cá lội sân đình"},
                          {Constants::HOA_ROI_CUA_PHAT, "Hoa rơi cửa phật"},
                          {Constants::NHA_LAU_XE_HOI_HOA_ROI_CUA_PHAT, "Nhà lầu xe hơi hoa rơi cửa phật"}})};
    case Constants::DanhChanBetaId:
        return {fixed, danhChan(codes, ", ", "",
                                {{Constants::BO_U, "Bỏ ù"},
                                 {Constants::CHOI_U_XUONG, "Chơi ù xuông"},
                                 {Constants::KHONG_CHOI_U_XUONG, "Không chơi ù xuông"},
                                 {Constants::KHONG_CHOI_U_DUOI_4_DIEM, "Không chơi ù dưới 4 điểm"},
                                 {Constants::CHOI_NUOI_GA, "Chơi nuôi gà"}})};
    case Constants::CoCaNguaId: return {fixed, coCaNgua(codes)};
    case Constants::SamId:
        return {with + "\n", joined(codes, {{Constants::SAMNGHEO_SAMGIAU,
                                             "- " + configured("RuleSam_GiauNgheo") + "\n"}})};
    }
    return {};
}

std::string ruleTextForList(const std::string& rules, int game) {
    if (rules.empty()) return "";
    auto codes = base::split(rules, ",");
    switch (game) {
    case Constants::TienlenMNGameId:
    case Constants::TienlenMNGame41Id:
        return joined(codes, {{Constants::LUAT_MIEN_NAM, configured("RuleTLMNN_NhatNhi")},
                              {Constants::LUAT_MIEN_BAC, Clip::caption("rule-north")},
                              {Constants::LUAT_DEM_LA, configured("RuleTLMNN_NhatAnTat")}});
    case Constants::U9LaGameId: {
        auto text =
            withoutEnd(joined(codes, {{Constants::LUAT_DONG_HOA, configured("RulePhom_DongHoa")}}, ", "));
        return base::length(text) > 24 ? base::part(text, 0, 21) + "..." : text;
    }
    case Constants::PokerGameId: return joined(codes, {{Constants::LUAT_MAX_TAY, "- Max Tẩy \n"}});
    case Constants::SamId:
        return joined(codes, {{Constants::SAMNGHEO_SAMGIAU, configured("RuleSam_GiauNgheo")}});
    }
    return "";
}

} // namespace session
