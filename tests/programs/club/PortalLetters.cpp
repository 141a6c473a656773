#include "club/Portal.h"

namespace club {

using net::Json;

namespace {

using Letter = Portal::Letter;

std::string digits(std::time_t at) {
    char text[16];
    std::strftime(text, sizeof text, "%d%m%Y%H%M%S", std::localtime(&at));
    return text;
}

// What waits for everybody who looks into his letters for the first time.
std::vector<Letter> welcome(const Portal::Call& call) {
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    std::time_t now = std::time(nullptr);
    std::string to = std::to_string(call.account->id);
    std::string club = "Vesk Ploven";
    return {
        {to, said(call, "Đổi thưởng", "Prizes", "រង្វាន់"),
         said(call, "Thẻ điện thoại 50,000 đ của bạn", "Your phone card of 50,000 đ",
              "កាតទូរស័ព្ទ 50,000 đ របស់អ្នក"),
         std::string(said(call, "Chúc mừng bạn đã đổi được thẻ điện thoại 50,000 đ.",
                          "Here is the phone card that you have chosen.", "សូមអបអរសាទរ អ្នកបានប្តូរកាតទូរស័ព្ទ។")) +
             "\n\nSerial: 58420019374\nPin: 7319042655813",
         now - 25 * minute, "58420019374", "7319042655813"},
        {to, "Minh Khôi",
         said(call, "Tối nay 8 giờ làm vài ván Tiến lên nhé!", "A few matches at 8 tonight?",
              "យប់នេះម៉ោង 8 លេងទេ?"),
         said(call, "Bàn quen, mức cược quen. Nhớ rủ cả Lan Anh nữa.", "The usual table. Bring Lan Anh.",
              "តុដដែល។ ហៅ Lan Anh មកផង។"),
         now - 130 * minute},
        {to, club, said(call, "Chào mừng bạn đến với câu lạc bộ", "Welcome to the club", "សូមស្វាគមន៍មកកាន់ក្លិប"),
         said(call, "Chúc bạn chơi vui và gặp nhiều may mắn.", "Have fun, and good luck.", "សូមលេងឱ្យសប្បាយ។"),
         now - 4 * day, "", "", true}};
}

Json article(const std::string& title, const std::string& summary, const std::string& url,
             const std::string& picture) {
    return {{"id", 1},    {"title", title},      {"summary", summary}, {"cdate", digits(std::time(nullptr))},
            {"url", url}, {"avatarurl", picture}};
}

} // namespace

void serveLetters(Portal& portal) {
    // The newest first, each with its number.
    using Own = std::vector<std::pair<std::size_t, Letter*>>;
    auto lettersOf = [&portal, greetings = std::make_shared<std::map<base::Id, std::vector<Letter>>>()](
                         const Portal::Call& call) {
        auto [greeting, isFirstLook] = greetings->try_emplace(call.account->id);
        auto& first = greeting->second;
        if (isFirstLook) first = welcome(call);
        Own own;
        for (auto& each : first) own.emplace_back(own.size() + 1, &each);
        for (std::size_t i = 0; i < portal.letters.size(); ++i) {
            auto& each = portal.letters[i];
            if (each.to == std::to_string(call.account->id)) own.emplace_back(first.size() + i + 1, &each);
        }
        std::ranges::stable_sort(own, std::greater{}, [](auto& each) { return each.second->at; });
        return own;
    };
    portal.serve("notreadmess", [lettersOf](const Portal::Call& call) {
        auto unread = std::ranges::count_if(lettersOf(call), [](auto& each) { return !each.second->isRead; });
        return Json{{"status", 1}, {"message", std::to_string(unread)}, {"data", Json::array()}};
    });
    portal.serve("messages", [lettersOf](const Portal::Call& call) {
        Json list = Json::array();
        for (auto& [number, letter] : lettersOf(call)) {
            list.push_back({{"id", number},
                            {"n", letter->from},
                            {"t", letter->title},
                            {"cdate", digits(letter->at)},
                            {"isread", letter->isRead ? 1 : 0}});
        }
        return Json{{"status", 1}, {"message", ""}, {"data", list}};
    });
    portal.serve("message", [lettersOf](const Portal::Call& call) {
        auto own = lettersOf(call);
        auto found =
            std::ranges::find(own, call["messid"], [](auto& each) { return std::to_string(each.first); });
        if (found == own.end())
            return Portal::refusal(
                said(call, "Không có tin nhắn này", "There is no such message", "គ្មានសារនេះទេ"));
        auto& [number, letter] = *found;
        letter->isRead = true;
        return Portal::row({{"id", number},
                            {"n", letter->from},
                            {"t", letter->text},
                            {"cdate", digits(letter->at)},
                            {"avatar", ""},
                            {"isExchangeCard", !letter->Pin.empty()},
                            {"Serial", letter->Serial},
                            {"Pin", letter->Pin}});
    });
    portal.serve("sendofflinemessagetouser", [&portal](const Portal::Call& call) {
        std::string text = call["messsend"];
        portal.letters.push_back({call["uidreceive"], call.account->nick, text, text, std::time(nullptr)});
        Json answer = Portal::row(Json::object());
        answer["message"] =
            said(call, "Tin nhắn đã được gửi", "Your message has been sent", "សាររបស់អ្នកត្រូវបានផ្ញើហើយ");
        return answer;
    });
    portal.serve("listevent", [&portal](const Portal::Call& call) {
        Json answer = Portal::row(
            article(said(call, "Giải Tiến lên Mừng xuân năm mới", "The New Year tournament", "ការប្រកួតឆ្នាំថ្មី"),
                    said(call, "Từ <b>20:00</b> mỗi tối, giải nhất 10,000,000",
                         "Each evening from <b>20:00</b>, with 10,000,000 for the winner",
                         "រៀងរាល់ល្ងាចចាប់ពីម៉ោង <b>20:00</b>"),
                    portal.web.address("/tournament"), portal.web.address("/news/cup.jpg")));
        answer["data"].push_back(article(said(call, "Xu đầu ngày cho người chơi mới",
                                              "First coins for new players", "កាក់ដំបូងសម្រាប់អ្នកលេងថ្មី"),
                                         said(call, "Vào chơi mỗi ngày để nhận thêm xu",
                                              "Come every day for more", "ចូលលេងរាល់ថ្ងៃដើម្បីទទួលកាក់"),
                                         portal.web.address("/first-coins"),
                                         portal.web.address("/news/ingots.jpg")));
        return answer;
    });
    portal.serve("listnews", [&portal](const Portal::Call& call) {
        return Portal::row(
            article(said(call, "Bảo trì máy chủ từ 2 giờ đến 4 giờ sáng thứ Năm",
                         "The club rests on Thursday from 2 to 4 a.m.", "ថែទាំម៉ាស៊ីនមេថ្ងៃព្រហស្បតិ៍"),
                    "", portal.web.address("/tournament"), ""));
    });
    // An article from which a game starts.
    portal.web.put("/tournament", {"<h1>tournament</h1><a href='triggercode:loadGame,40'>Tiến lên</a>", 200,
                                   "text/html; charset=utf-8"});
}

} // namespace club
