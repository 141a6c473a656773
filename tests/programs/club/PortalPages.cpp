#include "base/Text.h"
#include "club/Foreign.h"
#include "club/Portal.h"

namespace club {

using net::Json;

namespace {

constexpr auto otherWays = "BrowserLink01"; // of topping up

Answer page(const std::string& title, const std::string& body = "") {
    return {"<title>" + title + "</title><h1>" + title + "</h1>" + body, 200, "text/html; charset=utf-8"};
}

// A picture comes as the numbers of its bytes.
std::string bytesOf(const std::string& numbers) {
    std::string bytes;
    for (auto& each : base::split(numbers, ",")) {
        if (!each.empty()) bytes += static_cast<char>(std::stoi(each));
    }
    return bytes;
}

struct Guide {
    int game;
    const char *key, *vi, *en, *km;
};
const std::vector<Guide> guides{
    {40, "tienlen", "Tiến lên", "Tien Len", "ទៀនឡេន"}, {41, "phom", "Phỏm", "Phom", "ផម"},
    {201, "samloc", "Sâm lốc", "Sam Loc", "សាំឡុក"},    {34, "maubinh", "Mậu binh", "Mau Binh", "ម៉ៅប៊ិញ"},
    {200, "lieng", "Liêng", "Lieng", "លៀង"},           {42, "xito", "Xì tố", "Xi To", "ស៊ីតូ"},
    {48, "taixiu", "Tài xỉu", "Tai Xiu", "តៃស៊ីវ"},     {209, "xocdia", "Xóc đĩa", "Xoc Dia", "សុកឌៀ"}};

} // namespace

std::string Portal::gameName(const Call& call, int game) {
    auto found = std::ranges::find(guides, game, &Guide::game);
    return found == guides.end() ? "" : said(call, found->vi, found->en, found->km);
}

// Help, and the pages of the club that programs show inside: guides, the forum, a web game, what goes on.
void servePages(Portal& portal) {
    auto address = [&portal](const std::string& path) { return portal.web.address(path); };
    for (auto& each : guides) portal.web.put(std::string("/guide/") + each.key, page(each.vi));
    portal.serveStrangers("guidegame", [address](const Portal::Call& call) {
        Json list = Json::array();
        for (auto& each : guides) {
            list.push_back({{"gid", each.game},
                            {"gname", Portal::gameName(call, each.game)},
                            {"glink", address(std::string("/guide/") + each.key)}});
        }
        return Json{{"status", 1}, {"message", ""}, {"data", list}};
    });

    for (std::string each : {"forum", "lucky", "guild"}) portal.web.put("/" + each, page(each));
    // These ask the program for something.
    for (auto [path, title, command] :
         {std::tuple("/event", "Mừng xuân", "loadGame,40"),
          {"/gifts", "Đổi thưởng", "UploadImage,1,gift"},
          {"/new-games", "Game mới", "loadGame,41"},
          {"/tournaments", "Giải đấu", "loadGame,40"},
          {"/free-coins", "Xu miễn phí",
           "goToStore,market%3A%2F%2Fdetails%3Fid%3Dclub,https%3A%2F%2Fclub.example"}})
        portal.web.put(path, page(title, std::string("<a href='triggercode:") + command + "'>OK</a>"));
    portal.serve("getlinkbytype", [&portal, address](const Portal::Call& call) {
        static const std::map<std::string, std::string> pages{
            {"BangHoi", "/guild"},         {"DienDan", "/forum"},     {"Lucky", "/lucky"},
            {"DoiQua", "/gifts"},          {"GameMoi", "/new-games"}, {"GoldFree", "/free-coins"},
            {"GiaiDau", "/tournaments"},   {"SuKien", "/event"},      {"TyGia", "/rates"},
            {"LichSuNapGold", "/top-ups"}, {"NapXuNH", "/bank"},      {"RutXuVeNH", "/bank"},
            {otherWays, "/top-up"}};
        auto found = pages.find(call["type"]);
        bool isOpen = found != pages.end() && (found->first != "SuKien" || portal.greets);
        if (!isOpen)
            return Portal::refusal(
                said(call, "Trang này chưa mở", "This page isn't open yet", "ទំព័រនេះមិនទាន់បើកទេ"));
        std::string type = found->first == otherWays ? "NapXuNH" : found->first; // where it opens
        return Portal::row({{"type", type}, {"url", address(found->second)}});
    });

    portal.serve("feedback", [&portal](const Portal::Call& call) {
        if (call["messsend"].find("://") != std::string::npos) {
            return Portal::refusal(said(call, "Thư không được có đường dẫn", "Please write without links",
                                        "សំបុត្រមិនអាចមានតំណបានទេ"));
        }
        portal.letters.push_back({"", call.account->nick, call["title"],
                                  call["title"] + ": " + call["messsend"], std::time(nullptr)});
        return Portal::row(Json::object());
    });
    for (std::string api : {"upavatar", "UploadImage"}) {
        portal.serve(api, [&portal, api](const Portal::Call& call) {
            // A foreign club has one place for each player's picture.
            std::string path = "avatars/" + (isForeign ? call["uid"] + ".jpg" : call["originalname"]);
            portal.web.put("/images/" + path, {bytesOf(call["arrbyte"]), 200, "image/jpeg"});
            if (api == "upavatar") call.account->avatar = path;
            return Portal::row({{"avatarpath", path}});
        });
    }
}

} // namespace club
