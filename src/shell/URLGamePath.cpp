#include "shell/URLGamePath.h"
#include "base/Random.h"
#include "base/Text.h"
#include "shell/Settings.h"

namespace shell {

namespace {
std::string anew(const std::string& address) { return address + base::numberText(base::Random().unit()); }
} // namespace

URLGamePath::URLGamePath() : imagePath(Settings::text("images")) {
    Json built = Settings::packaged("games.json");
    table = builtTable = built["games"];
    icons = builtIcons = built["icons"];
    offlineIcons = built["offlineIcons"];
    functions = built["functions"];
}

std::string URLGamePath::fromServer(const std::string& file) {
    std::string server = Settings::text("configServer");
    return server.empty() ? "" : anew(server + "/global/config/" + file);
}

std::string URLGamePath::gameLoaderConfig(const std::string& base, const std::string& language) {
    return base.empty() || !base::isPlainName(language) ? "" : anew(base + language + "/glconfig.txt?");
}

std::string URLGamePath::napgoldLink() const {
    std::string portal = Settings::text("portal");
    return portal.empty() ? "" : portal + "/nap-tien";
}

std::string URLGamePath::inviteTextForGame(const std::string& sentence) const {
    std::string portal = Settings::text("portal");
    return portal.empty() ? sentence : sentence + portal + "/m/download";
}

std::string URLGamePath::packagedConfigPath(int game) const {
    auto built = entryOf(builtTable, game);
    return built ? built->configPath : "";
}

std::optional<URLGamePath::Game> URLGamePath::entryOf(const Json& games, int game) {
    const Json& entry = base::member(games, std::to_string(game));
    if (!entry.is_object()) return std::nullopt;
    Game found{base::lower(base::text(entry, "gamePath")), base::text(entry, "configPath"),
               base::integer(entry, "type", 1), base::text(entry, "linkKey")};
    // It becomes a part of a path.
    if (!base::isPlainName(found.configPath)) found.configPath.clear();
    return found;
}

std::string URLGamePath::packagedIcon(int game, bool isTall) const {
    auto isHis = [game](const Json& icon) { return base::integer(icon, "gameId") == game; };
    auto icon = std::ranges::find_if(builtIcons, isHis);
    if (icon == builtIcons.end()) return "";
    std::string path = base::text(*icon, "imagePath");
    return isTall ? path : base::replaceFirst(path, "-tall", ""); // a game with a tall one has both
}

Json URLGamePath::MenuFunctionLeftReview() const {
    Json list = Json::array();
    for (auto& each : functions) {
        if (base::integer(each, "actionId") == static_cast<int>(Action::DANG_XUAT)) list.push_back(each);
    }
    return list;
}

} // namespace shell
