#include "table/GameLauncher.h"
#include "base/Package.h"
#include "device/Device.h"
#include "device/Files.h"
#include "session/GlobalConstants.h"
#include "shell/LanguageManager.h"
#include "shell/MAnalytics.h"
#include "shell/Settings.h"
#include "shell/UserOfflineInfoManager.h"
#include "ui/Root.h"

namespace table {

using shell::TextContentConstants;

namespace {

// Empty when the club names none.
std::string serverIn(const Json& answer) {
    const Json& first = base::element(base::member(answer, "data"), 0);
    return base::integer(answer, "status") == 0 ? "" : base::text(first, "serverid");
}

} // namespace

GameLauncher::GameLauncher(GameLoader& table, LaunchHost& host, shell::Account& account,
                           shell::WebserviceInfo& configuration, const shell::Features& features,
                           shell::URLGamePath& paths)
    : table(table), host(host), account(account), configuration(configuration), features(features),
      paths(paths) {
    client.on(net::VeskServerEvent::SECURITY_ERROR, this, &GameLauncher::onNoServer);
    client.on(net::VeskServerEvent::RECEIVE_SERVER_DATA, this, [this] { silence.stop(); });
}

void GameLauncher::loadGame(int id) {
    ui::Root::current().playSoundClick();
    drop();
    bool isOffline = id > OFFLINE;
    if (isOffline) id -= OFFLINE;
    if (id > 1000) return openOther(id);
    // What the club doesn't have can still be played without it.
    auto entry = paths.getGameConfig(id);
    if (!entry && !isOffline) return;
    if (entry && entry->isWeb()) {
        return entry->type == 3 ? host.openLink(entry->linkKey) : host.openWebGame(id, entry->linkKey);
    }
    auto texts = readTexts(id, entry ? entry->configPath : "");
    if (!makers.contains(id) || !texts) return host.notice(TextContentConstants::CANNOT_LOAD_WS);
    bool isLocal = isOffline || account.getIsLoginLocal() ||
                   (account.loginInfo && account.loginInfo->userId == shell::Account::localUserId);
    launch = {id, isLocal, std::move(*texts)};
    session::Global::getInstance().gameID = id;
    host.loadResources(id);
}

bool GameLauncher::canLoad(int id) const {
    if (id > OFFLINE) return makers.contains(id - OFFLINE);
    if (id > 1000) return other(id).is_object();
    auto entry = paths.getGameConfig(id);
    return entry && (entry->isWeb() || makers.contains(id));
}

// One of the server's list of further games; null when it has none by that id.
const Json& GameLauncher::other(int id) const {
    static const Json none;
    auto found = std::ranges::find_if(features.ArrayGameKhac,
                                      [id](auto& game) { return base::integer(game, "gameId") == id; });
    return found == features.ArrayGameKhac.end() ? none : *found;
}

// They are pages in the browser, and links.
void GameLauncher::openOther(int id) {
    const Json& game = other(id);
    if (!game.is_object()) return;
    std::string key = base::text(game, "getlinkkey");
    shell::MAnalytics::trackingScreen("OPEN_GAME_WEB", key);
    switch (base::integer(game, "type")) {
    case 1: return host.openWebGame(id, key);
    case 2: device::openAddress(base::text(game, "link")); return;
    case 3: return host.openLink(key);
    }
}

// The file that the club names, else the game's own: a club may know it by a name that doesn't ship.
std::optional<Json> GameLauncher::readTexts(int game, const std::string& named) const {
    for (const std::string& language : {shell::LanguageManager::languageId, std::string("en")}) {
        for (const std::string& file : {named, paths.packagedConfigPath(game)}) {
            if (file.empty()) continue;
            auto text = device::readFile(base::packaged("game/" + language + "/" + file));
            if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
            if (auto texts = text ? base::parseJson(*text) : std::nullopt) return texts;
        }
    }
    return std::nullopt;
}

void GameLauncher::finishLoadResources() {
    if (!launch) return;
    auto& module = modules[launch->game];
    if (!module) module = makers.at(launch->game)(table);
    table.clearResource();
    configObj["gameID"] = launch->game;
    net::VeskClient::isConnectLocal = launch->isOffline;
    table.createResources(module, configObj, launch->texts);
    if (launch->isOffline) {
        gotoGame("");
    } else if (auto server = getServerAndPort(launch->game); !server.empty()) {
        gotoGame(server);
    } else {
        askForServer({this, &GameLauncher::onServer}, {this, [this] { fail(""); }});
        patience.restart();
    }
    host.slideToTable();
}

std::string GameLauncher::getServerAndPort(int game) {
    std::string& server = paths.servers[game];
    // The club says itself where Tài xỉu is played, once in a run. What its configuration has may be long
    // gone.
    if (game == session::GlobalConstants::TaiXiuId) return server;
    std::string configured = configuration.getServerPortOfGameId(game);
    if (!configured.empty() && configured != "undefined") server = configured;
    return server;
}

void GameLauncher::askForServer(base::Call<const std::string&> onAnswer, base::Call<> onError) {
    lookup.emplace(configuration.wsPath());
    lookup->callWebService(
        {configuration.templateOf("ROOM_GAME"), {account.getUserLoginID(), std::to_string(launch->game)}},
        std::move(onAnswer), {this, [onError](auto&, auto&) { onError(); }});
}

void GameLauncher::onNoAnswer() {
    lookup->destroy();
    fail("");
}

void GameLauncher::onServer(const std::string& answer) {
    patience.stop();
    if (!launch) return;
    Json parsed = base::parseJson(answer).value_or(Json());
    std::string server = serverIn(parsed);
    if (server.empty()) return fail(base::text(parsed, "message"));
    paths.servers[launch->game] = server;
    gotoGame(server);
}

// Nobody answers where the game is known to be played, or something takes the line and says nothing. The game
// may have moved: the club is asked anew, while that place is still tried. Unless it names another one, it is
// asked again at the next launch.
void GameLauncher::onNoServer() {
    std::string tried = session::Global::getInstance().socketKey;
    if (!launch || !silence.isRunning() || paths.servers[launch->game] != tried) return;
    paths.servers.erase(launch->game);
    askForServer({this,
                  [this, tried](const std::string& answer) {
                      std::string server = serverIn(base::parseJson(answer).value_or(Json()));
                      if (server.empty() || server == tried || !silence.isRunning()) return;
                      client.destroy(tried);
                      paths.servers[launch->game] = server;
                      gotoGame(server);
                      silence.stop(); // the club has just said that it is there
                  }},
                 {this, [this, tried] { paths.servers[launch->game] = tried; }}); // the next try asks again
}

void GameLauncher::fail(const std::string& message) {
    patience.stop();
    launch.reset();
    table.stopWaiting();
    host.slideToMenu();
    host.notice(message.empty() ? TextContentConstants::CANNOT_LOAD_WS : message);
}

void GameLauncher::gotoGame(const std::string& serverAndPort) {
    shell::UserOfflineInfoManager::addRecentGame(launch->game);
    const auto& info = account.loginInfo;
    Json params{{"userId", info ? info->userId : 0},
                {"email", info ? info->email : ""},
                {"pass", info ? info->pass : ""},
                {"gameId", launch->game},
                {"serverAndPort", serverAndPort},
                {"board", shell::Settings::packaged("localboard.json")},
                {"coin", localCoins()}};
    for (auto key : {"IsShowEncrypt45", "EncryptText", "KeyEncryptText", "LinkCheckEncrypt45"})
        params[key] = configuration.get(key);
    table.setWebConfig(params);
    bool isThere = launch->isOffline || client.isConnected(session::Global::getInstance().socketKey);
    isThere ? silence.stop() : silence.restart();
}

void GameLauncher::drop() {
    patience.stop();
    silence.stop();
    launch.reset();
    if (lookup) lookup->destroy();
    lookup.reset();
}

// What the player has at offline tables. The account for playing offline owns it; beside another one it lasts
// as long as the games.
double& GameLauncher::localCoins() {
    return account.isLoginLocalGame && account.loginInfo ? account.loginInfo->coin : coinsBesideAccount;
}

void GameLauncher::leave() {
    drop();
    double coins = session::Global::getInstance().MyInfo().coin();
    if (net::VeskClient::isConnectLocal && !std::isnan(coins)) localCoins() = coins;
}

void GameLauncher::forgetGames() {
    drop();
    modules.clear();
    coinsBesideAccount = startCoins;
}

} // namespace table
