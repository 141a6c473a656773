#include "club/Portal.h"
#include "base/Md5.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Files.h"
#include <fstream>

namespace club {

using net::Json;

namespace {

std::string decode(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            result += static_cast<char>(std::stoi(std::string(text.substr(i + 1, 2)), nullptr, 16));
            i += 2;
        } else {
            result += text[i] == '+' ? ' ' : text[i];
        }
    }
    return result;
}

std::string valueOf(const std::vector<std::pair<std::string, std::string>>& form, const std::string& name) {
    for (auto& [key, value] : form) {
        if (key == name) return value;
    }
    return "";
}

// Passwords come as the numbers of their bytes.
std::string bytes(const std::string& text) {
    std::string result;
    for (auto& each : base::split(text, ",")) result += static_cast<char>(base::toNumber(each));
    return result;
}

std::string packagedFile(const std::string& path) {
    return device::readFile(base::packaged(path)).value_or("");
}

} // namespace

Portal::Portal(std::map<int, std::string> servers) : gameServers(std::move(servers)) {
    Json api = Json::parse(packagedFile("config/apiconfig-offline.json"));
    api["APIWebServicePath"] = web.address("/mobile/api");
    api["GLConfigPath"] = web.address("/glconfig/");
    api["ImagePath"] = web.address("/images/");
    api["DynamicResourceConfig"]["DynamicResourcePath"] = web.address("/art/");
    for (auto& [game, server] : gameServers) {
        // For Tài xỉu programs ask: see "roomgame".
        if (game != 48) api["ServerPort_" + std::to_string(game)] = server;
    }
    web.put("/global/config/apiconfig_online.txt", {api.dump()});
    web.put("/global/config/version_online.txt", {R"({"version": "1.0.0", "MustUpgrade": 0})"});
    for (std::string language : {"vi", "en", "km"}) {
        web.put("/glconfig/" + language + "/glconfig.txt",
                {packagedFile("config/glconfig-" + language + ".json")});
    }
    for (auto& game : api["DynamicResourceConfig"]["DynamicListResource"]) {
        for (auto& group : game["Data"]) serveArt(base::text(game, "ID"), group);
    }
    web.put("/mobile/api", [this](const Asked& asked) { return this->api(asked); });
}

// The atlases of a game in each language, as the program has them itself.
void Portal::serveArt(const std::string& game, const Json& group) {
    for (auto& file : base::split(base::text(group, "Resource"), ",")) {
        for (std::string language : {"vi", "en", "km"}) {
            web.put("/art/" + language + "/" + base::text(group, "Version") + "/" + file, [=](const Asked&) {
                return Answer{.body = packagedFile("atlas/" + language + "/" + game + "/" + file),
                              .type = "application/octet-stream"}; // the server would press texts together
            });
        }
    }
}

Json Portal::settings() const {
    return {{"configServer", web.address()},
            {"images", web.address("/images/")},
            {"portal", web.address("/portal")}};
}

std::string Portal::writeSettings(const std::string& folder) const {
    std::string path = folder + "/club-settings.json";
    std::ofstream(path) << settings().dump(2) << "\n";
    return path;
}

void Portal::setCoin(base::Id id, double coin) {
    std::lock_guard lock(guard);
    for (auto& account : accounts) {
        if (account.id == id) account.coin = coin;
    }
}

void Portal::expireTokens() {
    std::lock_guard lock(guard);
    for (auto& [id, token] : tokens) token = "gone";
}

std::vector<std::string> Portal::calls() const {
    std::lock_guard lock(guard);
    return called;
}

Answer Portal::api(const Asked& asked) {
    Form form;
    for (auto& piece : base::split(asked.body, "&")) {
        auto place = piece.find('=');
        if (place != piece.npos)
            form.emplace_back(decode(piece.substr(0, place)), decode(piece.substr(place + 1)));
    }
    std::string name = valueOf(form, "apiName"), uid = valueOf(form, "uid"), values;
    for (auto& [key, value] : form) {
        if (key == "sign") break;
        values += value;
    }
    std::lock_guard lock(guard);
    bool isSignIn =
        name == "login" || name == "config" || name == "renewtoken" || name == "RegisterInstantPlayApi";
    std::string token = isSignIn ? "" : tokens[uid];
    bool isExpired = token == "gone";
    bool isSigned = valueOf(form, "sign") == base::md5(values + token);
    called.push_back((isExpired || !isSigned ? "!" : "") + name);
    if (isExpired) return {R"({"status": 1002, "message": "", "data": []})"};
    if (!isSigned) return {R"({"status": 1003, "message": "sign", "data": []})"};
    const Account* found = nullptr;
    for (auto& account : accounts) {
        bool knows = name == "login" && valueOf(form, "email") == account.name &&
                     bytes(valueOf(form, "pass")) == account.password;
        if (knows || (name != "login" && uid == std::to_string(account.id))) found = &account;
    }
    return {answer(name, form, found).dump()};
}

Json Portal::signedIn(const Account& account) {
    std::string token = "token-" + std::to_string(++made);
    tokens[std::to_string(account.id)] = token;
    return {{"uid", account.id},       {"nick", account.name},
            {"disname", account.nick}, {"pass", gamePassword(account)},
            {"email", account.name},   {"coin", account.coin},
            {"token", token},          {"islocalgame", "0"},
            {"friends", "1002"},       {"avatar", "avatar.png"},
            {"messunread", 2}};
}

Json Portal::answer(const std::string& name, const Form& form, const Account* account) {
    auto data = [](Json first) {
        return Json{{"status", 1}, {"message", ""}, {"data", Json::array({std::move(first)})}};
    };
    auto result = [](Json body) { return Json{{"Result", 1}, {"Message", ""}, {"Data", std::move(body)}}; };
    if (name == "config") {
        Json games = Json::parse(packagedFile("config/games.json"))["games"];
        return data({{"SupportLink", ""},
                     {"HotLine", "19001234"},
                     {"GameAndConfigPath", games.dump()},
                     {"MessageRepeat", 1}});
    }
    if (name == "RegisterInstantPlayApi") {
        std::string number = std::to_string(accounts.size() + 1);
        accounts.push_back({"5VOR_" + number, "key-" + number, "5VOR_" + number,
                            1000 + static_cast<int>(accounts.size()) + 1, 50000});
        onAccount(accounts.back());
        return result({{"username", accounts.back().name}, {"pass", accounts.back().password}});
    }
    if (name == "login" || name == "renewtoken") {
        if (account) return data(signedIn(*account));
        return {{"status", 0}, {"message", "Sai tên đăng nhập hoặc mật khẩu"}, {"data", Json::array()}};
    }
    if (!account) return {{"status", 0}, {"message", "unknown"}, {"data", Json::array()}};
    if (name == "GetUserBaseInfo") {
        return result({{"Gold", account->coin}, {"Level", 3}, {"Vip", {{"VipPoint", 10}, {"Level", 1}}}});
    }
    if (name == "roomgame") {
        auto server = gameServers.find(base::integer(Json(valueOf(form, "gid"))));
        if (server != gameServers.end()) return data({{"serverid", server->second}});
        return {{"status", 0}, {"message", "Trò chơi này chưa mở"}, {"data", Json::array()}};
    }
    if (name == "notreadmess") return data({{"count", 2}});
    if (name == "listevent" || name == "listnews")
        return {{"status", 1}, {"message", ""}, {"data", Json::array()}};
    return result({{"echo", valueOf(form, "uid")}});
}

} // namespace club
