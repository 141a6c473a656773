#pragma once
#include "shell/Account.h"
#include "shell/Features.h"
#include "shell/URLGamePath.h"
#include "table/GameLoader.h"

namespace table {

// What a launch asks of the program around it.
class LaunchHost {
public:
    virtual ~LaunchHost() = default;
    virtual void notice(const std::string& text) = 0;
    // Loads the art of a game, and calls finishLoadResources() of the launcher when it is there.
    virtual void loadResources(int game) = 0;
    // Brings the table in, unless it shows already.
    virtual void slideToTable() = 0;
    virtual void slideToMenu() = 0; // when a launch has failed after that
    // A page of the web: the link service knows its address, or a web game's own screen does.
    virtual void openLink(const std::string& linkKey) = 0;
    virtual void openWebGame(int game, const std::string& linkKey) = 0;
};

// Starts a game by its id: 1 to 999 are games, above 10000 stand their offline forms, between them the
// server's own links. A newer launch takes the place of one that is still under way.
class GameLauncher : public base::Tied {
public:
    GameLauncher(GameLoader& table, LaunchHost& host, shell::Account& account,
                 shell::WebserviceInfo& configuration, const shell::Features& features,
                 shell::URLGamePath& paths);

    // The games that are built into the program, by their ids.
    std::map<int, std::function<Ref<IGame>(IHost&)>> makers;

    void loadGame(int id);
    bool canLoad(int id) const; // else a tap on its icon would lead nowhere
    void finishLoadResources();
    // The player has gone back to the menu: what is still under way for a table ends.
    void leave();
    // After a change of language games are made anew, with new texts.
    void forgetGames();
    // What the player has at offline tables, beside his account.
    double offlineCoins() const { return coinsBesideAccount; }
    void setOfflineCoins(double coins) { coinsBesideAccount = coins; }
    // What the session takes its texts from.
    Json configObj;

    static constexpr int OFFLINE = 10000;

private:
    struct Launch {
        int game;
        bool isOffline;
        Json texts;
    };
    void openOther(int id);
    const Json& other(int id) const;
    std::optional<Json> readTexts(int game, const std::string& named) const;
    std::string getServerAndPort(int game);
    void askForServer(base::Call<const std::string&> onAnswer, base::Call<> onError);
    void onServer(const std::string& answer);
    void onNoAnswer();
    void onNoServer();
    void gotoGame(const std::string& serverAndPort);
    void fail(const std::string& message);
    void drop();
    double& localCoins();

    GameLoader& table;
    LaunchHost& host;
    shell::Account& account;
    shell::WebserviceInfo& configuration;
    const shell::Features& features;
    shell::URLGamePath& paths;
    net::VeskClient& client = net::VeskClient::getInstance();
    std::optional<Launch> launch; // until the player is back in the menu
    std::map<int, Ref<IGame>> modules;
    std::optional<shell::WebServiceControler> lookup;
    // With the lookup, which may have to wait until he is signed in.
    base::Timer patience{std::chrono::seconds(25), this, &GameLauncher::onNoAnswer, 1};
    // Runs until the game server has said something: an address that has been given up may not even refuse.
    base::Timer silence{std::chrono::seconds(3), this, &GameLauncher::onNoServer};
    static constexpr double startCoins = 100000;
    double coinsBesideAccount = startCoins; // see localCoins()
};

} // namespace table
