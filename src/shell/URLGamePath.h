#pragma once
#include "net/Message.h"

namespace shell {

using net::Json;

// What the menu's functions are called by; the same number chooses the title of the page that opens.
enum class Action {
    DANG_XUAT = 1, // sign out
    THONG_TIN,     // about a player
    NAP_GOLD,      // buy coins
    CAI_DAT,       // settings
    BAN_BE,        // friends
    TIN_NHAN,      // messages
    GUIDE,
    XEP_HANG,    // rankings
    CHUYEN_GOLD, // give coins
    THONG_BAO,   // notices
    BANG_HOI,    // guild
    DIEN_DAN,    // forum
    DOI_QUA,     // exchange for gifts
    GAME_MOI,    // new games
    GOLD_FREE,
    GIAI_DAU,      // tournaments
    DANG_KY,       // register
    DANG_NHAP,     // sign in
    QUEN_MAT_KHAU, // forgotten password
    GAME_WEB,
    DOI_THUONG_WEB, // exchange on the web
    SU_KIEN,        // events
    LANGUAGE,
    SEND_MESSAGE,
    USER_MISSION,
    MY_PROFILE,
    MESSGAE_MAKE_FRIEND,
    QUICK_MAKE_FRIEND
};

// Where things are: the configuration on its server, the files and icons of each game, the entries of the
// menu. The games and their icons are built in until a server names others.
class URLGamePath {
public:
    URLGamePath();

    // Each with an end that no cache knows.
    std::string apiConfig() const { return fromServer("apiconfig_online.txt?"); }
    std::string versionConfig() const { return fromServer("version_online.txt?_"); }
    // The UI configuration of a language, below the API configuration's base.
    static std::string gameLoaderConfig(const std::string& base, const std::string& language);
    std::string imagePath; // where pictures of players are
    std::string napgoldLink() const;
    // Invites somebody from outside: the sentence of the language, and where the program can be had.
    std::string inviteTextForGame(const std::string& sentence) const;

    struct Game {
        std::string gamePath, configPath; // a page "….web" or, whatever else it ends in, a game; its texts
        int type = 1;                     // a web game of type 3 asks the link service for its address
        std::string linkKey;
        bool isWeb() const { return gamePath.ends_with(".web"); }
    };
    std::optional<Game> getGameConfig(int game) const { return entryOf(table, game); }
    void setGameAndConfigPath(Json games) { table = std::move(games); }
    // The texts that ship for a game, for a club that calls them otherwise.
    std::string packagedConfigPath(int game) const;
    std::map<int, std::string> servers; // of the games, as "host:port", as far as they are known in this run

    // Lists for the menu: gameId, imagePath ("[lang]" stands for the language), isOpen, kindGame, iscrw.
    const Json& GameIconPath() const { return icons; }
    const Json& GameIconOfflinePath() const { return offlineIcons; }
    void setGameIconPath(Json list) { icons = std::move(list); }
    // The picture that ships for a game's icon, which may be two cells high; empty where there is none.
    std::string packagedIcon(int game, bool isTall) const;
    // {actionId, path: the icon in "atlasGeneral"}; the reduced one holds only signing out.
    const Json& MenuFunctionLeft() const { return functions; }
    Json MenuFunctionLeftReview() const;

private:
    static std::string fromServer(const std::string& file);
    static std::optional<Game> entryOf(const Json& games, int game);
    Json builtTable, builtIcons, table, icons, offlineIcons, functions;
};

} // namespace shell
