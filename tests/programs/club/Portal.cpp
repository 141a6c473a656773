#include "club/Portal.h"
#include "base/Md5.h"
#include "base/Package.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/ForeignPortal.h"
#include "club/Person.h"
#include "device/Files.h"
#include <fstream>
#include <iostream>
#include <regex>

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

// Each request tells from what program it comes, and has something in each place of its template.
bool isWhole(const Asked& asked, const Portal::Call& call) {
    static const std::regex place(R"(\{\d+\})");
    auto isSaid = [&](const char* field) { return !call[field].empty(); };
    auto type = asked.headers.find("Content-Type"), device = asked.headers.find("DeviceInfo");
    return asked.method == "POST" && type != asked.headers.end() && device != asked.headers.end() &&
           type->second.starts_with("application/x-www-form-urlencoded") && !device->second.empty() &&
           std::ranges::all_of(std::array{"version", "did", "lang", "platformId", "bundleId"}, isSaid) &&
           std::ranges::none_of(call.form, [&](auto& each) { return std::regex_match(each.second, place); });
}

} // namespace

Portal::Portal(std::map<int, std::string> servers) : gameServers(std::move(servers)) {
    if (isForeign) {
        for (auto& account : accounts) account.id += foreign::firstId;
        serveConfiguration(foreign::configuration(configuration()["APIServiceTemplate"], web, gameServers));
        foreign::serveFiles(*this);
    } else {
        Json api = configuration();
        serveConfiguration(api);
        serveFiles(api);
    }
    web.put("/w/home/CheckHash/", [](const Asked& asked) {
        auto value = [&](const char* name) {
            auto found = asked.form.find(name);
            return found == asked.form.end() ? "" : found->second;
        };
        bool fits = base::md5(value("idmm")) == value("idm");
        return Answer{value("id") + ": " + (fits ? "the key fits the hash" : "the key doesn't fit")};
    });
    serve("roomgame", [this](const Call& call) {
        auto server = gameServers.find(base::integer(Json(call["gid"])));
        return server == gameServers.end() ? refusal(said(call, "Trò chơi này chưa mở",
                                                          "This game isn't open yet", "ហ្គេមនេះមិនទាន់បើកទេ"))
                                           : row({{"serverid", server->second}});
    });
    serveAccounts(*this);
    servePeople(*this);
    serveFriends(*this);
    serveNews(*this);
    servePages(*this);
    serveRewards(*this);
    serveStore(*this);
    serveShop(*this);
    serveLetters(*this);
    web.put("/mobile/api", [this](const Asked& asked) {
        std::string known = foreign::sessionOf(asked),
                    session = isForeign && known.empty() ? foreign::newSession() : known;
        Answer answer = this->api(asked, session);
        if (session != known) answer.headers["Set-Cookie"] = foreign::cookie(session);
        beforeAnswer(asked);
        return answer;
    });
}

Json Portal::configuration() const {
    Json api = Json::parse(packagedFile("config/apiconfig-offline.json"));
    // All that programs may ask: what is built in, and what only a server names.
    Json templates = Json::parse(packagedFile("config/apiconfig.json"))["APIServiceTemplate"];
    templates.update(api["APIServiceTemplate"]);
    templates["CHECK_NICK_OPENID"] =
        "register_openid&nick={0}&email={1}&auth={2}&phone={3}&domainOpenId={4}&pushToken={5}&fullname={6}"
        "&avatar={7}";
    templates["UPDARE_FROFILE_OPENID"] = "updateprofileopenid&phone={0}&nick={1}";
    templates["ADD_USER_TO_FRIENDLIST"] = "AddUserToFriendlist&friend={0}";
    templates["GET_BANNER_PROMOTION"] = "GetBannerPromotion";
    templates["GET_PUSH_NOTIFICATION"] = "GetPushNotification&channelId={0}";
    api["APIServiceTemplate"] = templates;
    api["IsActiveRegCapcha"] = true;
    api["APIWebServicePath"] = web.address("/mobile/api");
    api["GLConfigPath"] = web.address("/glconfig/");
    api["ImagePath"] = web.address("/images/");
    api["IsOpenNapGold"] = true;
    api["FanPageBrowser"] = web.address("/fans");
    api["IsActiveGiftAds"] = api["AdsConfig"]["android"]["isActive"] = true;
    api["DynamicResourceConfig"]["DynamicResourcePath"] = web.address("/art/");
    api["IsOpenHopThuBangHoi"] = true;
    api["IsShowEncrypt45"] = true;
    api["LinkCheckEncrypt45"] = web.address("/w/home/CheckHash/?id={0}&idm={1}&idmm={2}");
    for (auto& [game, server] : gameServers) {
        // For Tài xỉu programs ask: see "roomgame".
        if (game != 48) api["ServerPort_" + std::to_string(game)] = server;
    }
    api["LinkCheckLocation"] = web.address("/country");
    api["CheckLocationConditionTypeAND"] = true;
    auto other = [this](int game, int type, const char* link, const char* picture) {
        return Json{
            {"gameId", game}, {"type", type}, {"getlinkkey", link}, {"imagePath", web.address(picture)}};
    };
    api["ArrayGame"] = {other(1001, 1, "Lucky", "/art/[lang]/lucky.png"),
                        other(1002, 3, "DoiQua", "/art/[lang]/prizes.png"),
                        other(1003, 3, "GoldFree", "/art/[lang]/free-coins.png"),
                        other(1004, 3, "GiaiDau", "/art/[lang]/tournaments.png"),
                        other(1005, 3, "GameMoi", "/art/[lang]/new-games.png")};
    // With the tournament of each game they need a second page.
    for (const char* game : {"tienlen", "phom", "samloc", "binh", "lieng", "xito", "taixiu", "xocdia"}) {
        int id = 1001 + static_cast<int>(api["ArrayGame"].size());
        api["ArrayGame"].push_back(
            other(id, 3, "GiaiDau", ("/art/[lang]/" + std::string(game) + ".png").c_str()));
    }
    api["IsActiveScrollListGame"] = true;
    return api;
}

void Portal::serveConfiguration(const Json& configuration) {
    web.put("/global/config/apiconfig_online.txt", [this, api = configuration](const Asked&) mutable {
        api["IsActiveCheckLocation"] = checksCountry.load();
        return Answer{isForeign ? foreign::written(api) : api.dump()};
    });
}

void Portal::serveFiles(const Json& api) {
    web.put("/global/config/version_online.txt", {R"({"version": "1.0.0", "MustUpgrade": 0})"});
    for (std::string language : {"vi", "en", "km"}) {
        web.put("/glconfig/" + language + "/glconfig.txt",
                {packagedFile("config/glconfig-" + language + ".json")});
        for (std::string game :
             {"lucky", "tienlen", "phom", "samloc", "binh", "lieng", "xito", "taixiu", "xocdia"}) {
            std::string icon = language + "/" + game + ".png";
            web.put("/art/" + icon, {servedFile("iconGame/" + icon), 200, "image/png"});
        }
        for (const char* page : {"prizes", "free-coins", "tournaments", "new-games"}) {
            web.put("/art/" + language + "/" + page + ".png",
                    {clubPicture("icons/" + std::string(page) + "-" + language + ".png"), 200, "image/png"});
        }
    }
    for (auto& game : api["DynamicResourceConfig"]["DynamicListResource"]) {
        for (auto& group : game["Data"]) serveArt(base::text(game, "ID"), group);
    }
    serveStrangers("config", [this](const Call& call) {
        return row({{"SupportLink", ""},
                    {"HotLine", "0900.000.123,0900.000.456"},
                    {"Viber", web.address("/chat")},
                    {"IsShowPopUpEvents", true},
                    {"IsOnOrOffNapGoldWeb", "1"},
                    {"TyGiaText", said(call, "50,000 VND = 500,000 Xu", "50,000 VND = 500,000 coins",
                                       "50,000 VND = 500,000 កាក់")},
                    {"GameAndConfigPath", Json::parse(packagedFile("config/games.json"))["games"].dump()},
                    {"MessageRepeat", 1}});
    });
}

void Portal::checkCountry(const std::string& code) {
    web.put("/country", {Json{{"country", code}}.dump(), 200, "application/json"});
    checksCountry = true;
}

std::string packagedFile(const std::string& path) {
    return device::readFile(base::packaged(path)).value_or("");
}
std::string servedFile(const std::string& path) { return packagedFile("../served/" + path); }
std::string clubPicture(const std::string& name) {
    return device::readFile(CLUB_PICTURES "/" + name).value_or("");
}

std::string said(const Portal::Call& call, const char* vi, const char* en, const char* km) {
    std::string language = call["lang"];
    return language == "vi" ? vi : language == "km" ? km : en;
}

std::string Portal::Call::operator[](std::string_view field) const {
    for (auto& [key, value] : form) {
        if (key == field) return value;
    }
    return "";
}

void Portal::serve(const std::string& api, Reply reply) {
    std::lock_guard lock(guard);
    replies[api] = std::move(reply);
}

void Portal::serveStrangers(const std::string& api, Reply reply) { strangersReplies[api] = std::move(reply); }

Json Portal::row(Json first) {
    return {{"status", 1}, {"message", ""}, {"data", Json::array({std::move(first)})}};
}

Json Portal::result(Json body) { return {{"Result", 1}, {"Message", ""}, {"Data", std::move(body)}}; }

Json Portal::no(const std::string& message) {
    return {{"Result", 0}, {"Message", message}, {"Data", nullptr}};
}

Json Portal::refusal(const std::string& message) {
    return {{"status", 0}, {"message", message}, {"data", Json::array()}};
}

// The atlases of a game in each language, as the program has them itself.
void Portal::serveArt(const std::string& game, const Json& group) {
    for (auto& file : base::split(base::text(group, "Resource"), ",")) {
        for (std::string language : {"vi", "en", "km"}) {
            web.put("/art/" + language + "/" + base::text(group, "Version") + "/" + file, [=](const Asked&) {
                std::string path = "atlas/" + language + "/" + game + "/" + file;
                return Answer{.body = file.ends_with(".png") ? servedFile(path) : packagedFile(path),
                              .type = "application/octet-stream"}; // the server would press texts together
            });
        }
    }
}

Json Portal::settings() const {
    return {{"configServer", web.address()},
            {"images", web.address("/images/")},
            {"portal", web.address("/portal")},
            {"creditedBefore", 2}};
}

std::string Portal::writeSettings(const std::string& folder) const {
    std::string path = folder + "/club-settings.json";
    std::ofstream(path) << settings().dump(2) << "\n";
    return path;
}

void Portal::give(Account& account, double coins) {
    account.coin += coins;
    onGift(account.id, coins);
}

void Portal::setCoin(base::Id id, double coin) {
    std::lock_guard lock(guard);
    for (auto& account : accounts) {
        if (account.id != id) continue;
        account.coin = coin;
        account.lastSeen = std::chrono::steady_clock::now(); // at a table he asks for nothing else
    }
}

void Portal::befriend(base::Id one, base::Id other) {
    std::lock_guard lock(guard);
    for (auto& account : accounts) {
        if (account.id == one) account.friends.insert(other);
        if (account.id == other) account.friends.insert(one);
    }
}

void Portal::refuse(const std::string& api) {
    std::lock_guard lock(guard);
    ++refused[api];
}

void Portal::miss(const std::string& api) {
    std::lock_guard lock(guard);
    ++missed[api];
}

void Portal::lose(const std::string& api) {
    std::lock_guard lock(guard);
    ++lost[api];
}

void Portal::expireTokens() {
    std::lock_guard lock(guard);
    for (auto& [id, issued] : tokens) issued.emplace_back();
}

std::vector<Portal::Account> Portal::accountsNow() const {
    std::lock_guard lock(guard);
    return accounts;
}

std::vector<Portal::Letter> Portal::lettersNow() const {
    std::lock_guard lock(guard);
    return letters;
}

std::vector<std::string> Portal::calls() const {
    std::lock_guard lock(guard);
    return called;
}

Answer Portal::api(const Asked& asked, const std::string& session) {
    Call call{.session = session};
    for (auto& piece : base::split(asked.body, "&")) {
        auto place = piece.find('=');
        if (place != piece.npos)
            call.form.emplace_back(decode(piece.substr(0, place)), decode(piece.substr(place + 1)));
    }
    if (!isWhole(asked, call)) {
        std::cerr << call["apiName"] << " lacks something\n";
        return {"", 400};
    }
    std::string values;
    for (auto& [key, value] : call.form) {
        if (key == "sign") break;
        values += value;
    }
    if (isForeign) call.form = foreign::understood(std::move(call.form));
    std::string name = call["apiName"], uid = call["uid"];
    auto written = [&](const Json& reply) { return isForeign ? foreign::answer(name, reply) : reply.dump(); };
    std::lock_guard lock(guard);
    auto open = strangersReplies.find(name);
    bool isOpen = open != strangersReplies.end();
    auto fits = [&](const std::string& token) { return call["sign"] == base::md5(values + token); };
    const auto& issued = tokens[uid];
    // What is open to everybody is open to who is signed in, too.
    bool isSigned =
        (isOpen && fits("")) || (!issued.empty() && !issued.back().empty() && fits(issued.back()));
    // A foreign club only knows the newest one.
    bool isExpired = !isSigned && !isForeign && std::ranges::any_of(issued, fits);
    called.push_back((isSigned ? "" : "!") + name);
    if (isExpired) return {written({{"status", 1002}, {"message", ""}, {"data", Json::array()}})};
    if (!isSigned) return {written({{"status", 1003}, {"message", "sign"}, {"data", Json::array()}})};
    for (auto& account : accounts) {
        if (uid == std::to_string(account.id)) call.account = &account;
    }
    auto answered = [&](const Json& reply) {
        return Answer{.body = written(reply), .broken = lost[name] > 0 && lost[name]-- > 0};
    };
    if (isOpen) return answered(open->second(call));
    if (!call.account) return {written(refusal("unknown"))};
    if (refused[name] > 0) {
        --refused[name];
        return {written(refusal(said(call, "Hệ thống đang bận, bạn hãy thử lại sau",
                                     "The club is busy, please try again", "ក្លឹបកំពុងរវល់ សូមព្យាយាមម្តងទៀត")))};
    }
    if (missed[name] > 0) {
        --missed[name];
        return {.body = "{}", .broken = true};
    }
    call.account->lastSeen = std::chrono::steady_clock::now();
    auto reply = replies.find(name);
    return answered(reply == replies.end() ? result({{"echo", uid}}) : reply->second(call));
}

Portal::Account& Portal::add(Account account) {
    account.id = accounts.front().id + static_cast<int>(accounts.size());
    account.friends = {accounts[1].id};
    accounts.push_back(std::move(account));
    onAccount(accounts.back());
    return accounts.back();
}

Portal::Account* Portal::find(const std::string& name) {
    auto found = std::ranges::find(accounts, name, &Account::name);
    return found == accounts.end() ? nullptr : &*found;
}

Json Portal::signedIn(Account& account) {
    std::lock_guard lock(guard);
    if (isForeign) {
        ++account.signIns;
        onAccount(account);
    }
    std::string token = "token-" + std::to_string(++made);
    tokens[std::to_string(account.id)].push_back(token);
    std::string friends;
    for (auto id : account.friends) friends += std::to_string(id) + ",";
    return {{"uid", account.id},
            {"nick", account.network.empty() ? account.name : account.nick},
            {"disname", account.nick},
            {"pass", gamePassword(account)},
            {"email", account.name},
            {"coin", account.coin},
            {"token", token},
            {"islocalgame", account.isOnlyLocal ? "1" : "0"},
            {"friends", friends},
            {"avatar", "avatar.png"},
            {"pub", publicId(account.id)},
            {"messunread", 2},
            {"assid", account.guild.empty() ? 0 : 7},
            {"assname", account.guild}};
}

} // namespace club
