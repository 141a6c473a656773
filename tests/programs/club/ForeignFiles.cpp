#include "base/Text.h"
#include "club/ForeignPortal.h"
#include "device/Files.h"

namespace club::foreign {

using net::Json;

namespace {

constexpr std::array languages{"en", "km", "vi"};

// The names of a list in the folder `foreign`; each of its paragraphs begins with what it is about.
std::set<std::string> known(const std::string& list, const std::string& about = "") {
    std::string all = device::readFile(CLUB_FOREIGN "/" + list).value_or("");
    std::set<std::string> names;
    for (auto& paragraph : base::split(all, "\n\n")) {
        auto words = base::split(base::replaceAll(base::trim(paragraph), "\n", " "), " ");
        if (about.empty() || words[0] == about) names.insert(words.begin(), words.end());
    }
    return names;
}

// --- Its games.

// Module and texts of a game are names of the club's own. It has some that no program brings along, and pages
// of the web.
Json games() {
    auto module = [](const char* path, const char* texts) {
        return Json{{"gamePath", path}, {"configPath", texts}, {"type", 1}};
    };
    return {{"40", module("miennam.module", "tienlenmiennam.txt")},
            {"41", module("phom9la.module", "u.txt")},
            {"42", module("xito.2.MODULE", "xito_v2.txt")},
            {"34", module("binh13.module", "")},
            {"201", {{"gamePath", "sam.module"}, {"type", "1"}}},
            {"209", module("xocdia.module", "xocdia.txt")},
            {"48", module("sicbo.module", "sicbo.txt")},
            {"200", module("lieng.module", "lieng.txt")},
            {"45", module("cotuong.module", "cotuong.txt")},
            {"999", {{"gamePath", "banca.web"}, {"type", 2}, {"linkKey", "Lucky"}}}};
}

// Games that are pages of the web. They have their icons among those of the others.
Json otherGames(const WebServer& web) {
    return {{{"gameId", 1207}, {"type", 1}, {"getlinkkey", "Lucky"}},
            {{"gameId", 1208}, {"type", 2}, {"getlinkkey", "Fans"}, {"link", web.address("/fans")}},
            {{"gameId", 1311}, {"type", "3"}, {"getlinkkey", "GiaiDau"}}};
}

// The tabs of games.
constexpr int cardGames = 2, bettingGames = 3, skillGames = 4, slotGames = 6;

// Each has a folder, and somebody has copied them from a page.
std::string iconAddress(const WebServer& web, const std::string& picture) {
    return " " + web.address("/icons/[lang]/" + picture + "/icon.png?v=2 ");
}

Json icons(const WebServer& web) {
    auto icon = [&](int game, int tab, const std::string& picture) {
        return Json{{"gameId", game},
                    {"kindGame", tab},
                    {"imagePath", picture.empty() ? "" : iconAddress(web, picture)}};
    };
    Json moving = icon(42, cardGames, "xito-moving"); // its other files aren't there
    moving["animation"] = true;
    return {icon(201, cardGames, "samloc"),     icon(40, cardGames, "tienlen"),
            icon(41, cardGames, "nowhere"),     icon(48, bettingGames, "taixiu"),
            icon(34, cardGames, "binh"),        icon(200, cardGames, ""),
            icon(209, bettingGames, "neither"), moving,
            icon(1207, skillGames, "lucky"),    icon(45, skillGames, "lieng"),
            icon(1208, skillGames, "not-here"), icon(1311, slotGames, "xocdia"),
            icon(999, skillGames, "phom")};
}

// --- Its texts.

Json texts(const std::string& language, const WebServer& web) {
    Json all = Json::parse(packagedFile("config/glconfig-" + language + ".json"))["config"], own;
    for (auto& name : known("texts.list")) own[name] = all[name];
    own["AvatarPath"] = own["EmotionPath"] = web.address("/images/");
    own["MaxUserInLobby"] = "250";
    own["TimeOutTextDefault"] = "20,20s;15,15s;30,30s";
    own["TimeToUpdateTimePlay"] = "5";
    return {{"resources", {{"gameCategory", icons(web)}}}, {"config", own}};
}

// --- Its art.

constexpr const char* version = "2024.3";

struct Group {
    int game;
    std::vector<const char*> atlases;
};
// The program's own Liêng and Xóc đĩa are good enough for it.
const std::vector<Group> groups{{0, {"atlasGeneral", "atlasGameLoader"}},
                                {34, {"atlasBinh", "fontBinh"}},
                                {40, {"atlasTLMN"}},
                                {41, {"atlasPhom"}},
                                {42, {"atlasXito"}},
                                {48, {"atlasTaiXiu"}},
                                {201, {"atlasSam"}}};

std::string descriptionOf(const std::string& atlas) { return atlas.starts_with("font") ? ".fnt" : ".xml"; }

// Programs find an atlas by a part of its name, and a font by the whole.
std::string ownName(const std::string& atlas) { return atlas.starts_with("font") ? atlas : "lotus-" + atlas; }

Json artList() {
    Json list = Json::array();
    for (auto& [game, atlases] : groups) {
        Json data = Json::array(); // each atlas by itself
        for (std::string atlas : atlases) {
            std::string name = ownName(atlas);
            data.push_back(
                {{"Version", version}, {"Resource", name + descriptionOf(atlas) + "," + name + ".png"}});
        }
        list.push_back({{"ID", std::to_string(game)}, {"Data", data}});
    }
    return list;
}

std::string attribute(const std::string& element, const std::string& name) {
    auto pieces = base::split(element, " " + name + "=\"");
    return pieces.size() < 2 ? "" : pieces[1].substr(0, pieces[1].find('"'));
}

// The pictures have no more than one pixel for each unit, and no texture that programs have added.
std::string description(const std::string& atlas, const std::string& packaged) {
    if (atlas.starts_with("font")) return base::replaceFirst(packaged, " scale=\"2\"", "");
    auto names = known("textures.list", atlas);
    std::string text = "<TextureAtlas imagePath='" + ownName(atlas) + ".png'>";
    for (auto& element : base::split(packaged, "<SubTexture")) {
        std::string name = attribute(element, "name");
        if (!names.contains(name)) continue;
        text += "<SubTexture rotated='false'";
        for (const char* each : {"height", "width", "y", "x"})
            text += std::string(" ") + each + "='" + attribute(element, each) + ".0'";
        text += " name='" + name + "'></SubTexture>";
    }
    return text + "</TextureAtlas>";
}

void serveArt(Portal& portal) {
    for (auto& [game, atlases] : groups) {
        for (std::string atlas : atlases) {
            for (std::string language : languages) {
                std::string path = "atlas/" + language + "/" + std::to_string(game) + "/" + atlas;
                std::string address = "/assets/" + language + "/" + version + "/" + ownName(atlas);
                portal.web.put(address + ".png", [path](const Asked&) {
                    return Answer{repainted(servedFile(path + ".png")), 200, "image/png"};
                });
                portal.web.put(address + descriptionOf(atlas), [path, atlas](const Asked&) {
                    return Answer{description(atlas, packagedFile(path + descriptionOf(atlas))), 200,
                                  "text/xml"};
                });
            }
        }
    }
    for (std::string language : languages) {
        for (std::string icon : {"tienlen", "phom", "samloc", "binh", "lieng", "taixiu", "xocdia", "lucky"})
            portal.web.put("/icons/" + language + "/" + icon + "/icon.png", [=](const Asked&) {
                return Answer{repainted(servedFile("iconGame/" + language + "/" + icon + ".png")), 200,
                              "image/png"};
            });
    }
}

} // namespace

Json configuration(Json templates, const WebServer& web, const std::map<int, std::string>& gameServers) {
    for (auto& each : templates) {
        std::string text = base::replaceFirst(each.get<std::string>(), "&uid=", "&player=");
        auto name = base::split(text, "&")[0];
        each = named(name) + text.substr(name.size());
    }
    Json api{{"APIServiceTemplate", templates},
             {"APIWebServicePath", web.address("/mobile/api")},
             {"GLConfigPath", web.address("/texts/")},
             {"ImagePath", web.address("/images/")},
             {"IsOpenNapGold", 1},
             {"IsActiveRegCapcha", "true"},
             {"IsActiveScrollListGame", true},
             {"IsOpenHopThuBangHoi", 1},
             {"IsShowEncrypt45", true},
             {"EncryptText", "Hash: {0}"},
             {"KeyEncryptText", "Key: {0}"},
             {"LinkCheckEncrypt45", web.address("/w/home/CheckHash/?id={0}&idm={1}&idmm={2}")},
             {"LinkCheckLocation", web.address("/country")},
             {"CheckLocationConditionTypeAND", true},
             {"languageConfig",
              {{"l_menu",
                {{{"value", "km"}, {"name", "ខ្មែរ"}},
                 {{"value", "vi"}, {"name", "Tiếng Việt"}},
                 {{"value", "en"}, {"name", "English"}}}}}},
             {"ArrayGame", otherGames(web)},
             {"DynamicResourceConfig",
              {{"DynamicResourcePath", web.address("/assets/")}, {"DynamicListResource", artList()}}}};
    // Programs ask for the servers of these: see "roomgame". Of Tài xỉu they do so whatever stands here.
    const std::map<int, std::string> unsettled{{42, "undefined"}, {48, "127.0.0.1:9"}, {201, ""}};
    for (auto& [game, server] : gameServers) {
        auto other = unsettled.find(game);
        const std::string& told = other == unsettled.end() ? server : other->second;
        if (!told.empty()) api["ServerPort_" + std::to_string(game)] = told;
    }
    return api;
}

void serveFiles(Portal& portal) {
    auto& web = portal.web;
    web.put("/global/config/version_online.txt",
            {written({{"mustUpgrade", false}, {"versionAndroid", "1.0.0"}, {"versionIOS", "1.0.0"}})});
    for (std::string language : languages)
        web.put("/texts/" + language + "/glconfig.txt", {written(texts(language, web))});
    serveArt(portal);
    portal.serveStrangers("config", [](const Portal::Call&) {
        return Portal::row({{"HotLine", "1900 6789"},
                            {"PhoneNumber", "0900000789"},
                            {"IsOpenExchange", 1},
                            {"IsOnOrOffNapGoldWeb", "0"}, // a text that isn't empty
                            {"TimerFetchBroadCastMessage", "50000"},
                            {"GameAndConfigPath", written(games())}});
    });
}

} // namespace club::foreign
