#pragma once
#include "base/Json.h"
#include "club/WebServer.h"
#include "net/Message.h"
#include <atomic>

namespace club {

// The portal that the program finds behind its configuration server: version, configuration, art, and the web
// API with its accounts. It checks the signature of each request by itself; what it answers stands by topic
// in the other Portal….cpp.
class Portal {
public:
    // The game server that it sends the players of each game to, as "host:port".
    explicit Portal(std::map<int, std::string> gameServers = {});

    // Settings that point a program here.
    net::Json settings() const;
    // The same as a file; its path.
    std::string writeSettings(const std::string& folder) const;

    struct Account {
        std::string name, password, nick;
        int id;
        double coin;
        std::string phone = "", email = ""; // once he has told them
        std::string network = "";           // the social one behind it
        bool isInstant = false;             // made for playing at once, and not completed yet
        std::set<base::Id> friends{};
        int vipPoints = 810, toldPoints = 810, visits = 0; // toldPoints: those that he has heard of
        std::map<base::Id, std::string> requests{}; // from those who want to be friends, with what they say
        std::chrono::steady_clock::time_point lastSeen{};
        bool tellsOnPage = false; // his phone number, on a page of the club instead of in the program
        std::string avatar = "", guild = "";
        bool isOnlyLocal = false; // he may play only what needs no network
        int signIns = 0;          // a foreign club counts them
    };
    // The web server's threads write here while somebody is signed in: then tests read accountsNow().
    std::vector<Account> accounts{
        {"an", "matkhau", "An", 1001, 250000},    {"binh", "matkhau", "Bình", 1002, 90000},
        {"chi", "matkhau", "Chi", 1003, 7500000}, {"duc", "matkhau", "Đức", 1004, 640000},
        {"em", "matkhau", "Em", 1005, 3000},      {"giao", "matkhau", "Giao", 1006, 1200000}};
    std::vector<Account> accountsNow() const;
    using Form = std::vector<std::pair<std::string, std::string>>; // in the order in which it came
    struct Call {
        Form form;
        Account* account = nullptr;                           // who asks
        std::string session = "";                             // of his program; only a foreign club knows it
        std::string operator[](std::string_view field) const; // empty where the form hasn't got it
    };
    using Reply = std::function<net::Json(const Call&)>;
    // Answers an API for whoever is signed in, on the web server's thread. What it touches here is its alone
    // meanwhile.
    void serve(const std::string& api, Reply reply);
    // The same for everybody: signing in and what comes before.
    void serveStrangers(const std::string& api, Reply reply);
    // The forms of an answer: a row and a no, and both in the newer style.
    static net::Json row(net::Json first);
    static net::Json refusal(const std::string& message);
    static net::Json result(net::Json body);
    static net::Json no(const std::string& message);
    static std::string gameName(const Call& call, int game); // by its id
    // The levels of VIP players, and where each begins.
    static std::string vipName(const Call& call, int level);
    static int vipPoints(int level);
    static int vipLevel(int points);
    static constexpr int levelGift = 50000; // coins for a new one

    // An account with an id of its own, which the game servers know from now on.
    Account& add(Account account);
    Account* find(const std::string& name);
    net::Json signedIn(Account& account); // with a new token

    // The one that it issues for the game servers; a foreign club does with each sign-in, and takes no older
    // one.
    static std::string gamePassword(const Account& account) {
        return "game-" + account.name + (account.signIns ? "-" + std::to_string(account.signIns) : "");
    }

    // What has been written to players, by others and by the club.
    struct Letter {
        std::string to, from, title, text;
        std::time_t at;
        std::string Serial = "", Pin = ""; // of a prize card
        bool isRead = false;
    };
    std::vector<Letter> letters;
    std::vector<Letter> lettersNow() const;

    // Coins that somebody is given here; the game server hears of them.
    void give(Account& account, double coins);
    std::function<void(base::Id, double)> onGift = [](auto...) {}; // called on the web server's thread

    // Some seconds after the club has answered; at once where nobody keeps the time.
    std::function<void(std::function<void()>)> later = [](auto act) { act(); };

    // From the game server.
    void setCoin(base::Id account, double coin);
    void befriend(base::Id one, base::Id other);
    // Somebody has got an account, another name or another password there. Called on the web server's thread.
    std::function<void(const Account&)> onAccount = [](auto&) {};
    // One more call of an API is refused, because the club is busy; or the line breaks before the club has
    // heard it; or it does what is asked, and the answer gets lost.
    void refuse(const std::string& api);
    void miss(const std::string& api);
    void lose(const std::string& api);
    void expireTokens();             // all that have been given out
    std::atomic<int> digits = 48275; // on the last picture for somebody who signs up
    std::atomic<int> busy = 0;       // so many sign-ins are refused, because too many people are here
    // What comes up over the menu; set them before anybody comes.
    bool promotes = false; // a promotion
    bool gives = false;    // a turn of the wheel, and VIP points
    bool greets = false;   // a page about what goes on
    // From now on only players in Vietnam find what costs money, and all of them are in this country.
    void checkCountry(const std::string& code);
    // The names of the APIs that were called; "!" before those that were refused.
    std::vector<std::string> calls() const;
    // Called before the answer of an API goes out, on the web server's thread. It keeps no other waiting.
    std::function<void(const Asked&)> beforeAnswer = [](auto&) {};
    // No API is answered while this lives.
    [[nodiscard]] auto hold() const { return std::unique_lock(guard); }

private:
    net::Json configuration() const;
    void serveConfiguration(const net::Json& configuration);
    void serveFiles(const net::Json& configuration); // version, texts, icons, art
    void serveArt(const std::string& game, const net::Json& group);
    Answer api(const Asked& asked, const std::string& session);

    std::map<int, std::string> gameServers;
    std::atomic<bool> checksCountry = false;
    std::map<std::string, Reply> replies, strangersReplies;
    mutable std::recursive_mutex guard;
    // All that an account was given, by its id. The last one is good; an empty one has ended them.
    std::map<std::string, std::vector<std::string>> tokens;
    int made = 0;
    std::vector<std::string> called;
    std::map<std::string, int> refused, missed, lost;

public:
    WebServer web; // ends first: until then it answers with all of the above
};

void serveAccounts(Portal&); // signing in and up
void servePeople(Portal&);   // who is who
void serveFriends(Portal&);  // and who is whose friend
void serveNews(Portal&);     // what goes on in the club
void servePages(Portal&);    // help, and pages of the web
void serveRewards(Portal&);  // what it gives away, and its rankings
void serveLetters(Portal&);  // articles, and what is written to a player
void serveStore(Portal&);    // coins that were paid for in an app store, and prizes for coins
void serveShop(Portal&);     // what the shop lists, and phone cards

// What the app stores sell.
struct Pack {
    std::string id, name;
    double price, coins;
    int bonus; // percent
};
extern const std::vector<Pack> packs;

// The picture of an atlas or a game's icon as servers have it. The build puts them beside the package.
std::string servedFile(const std::string& path);
std::string packagedFile(const std::string& path); // of the program that comes with this club
// One that is the club's own.
std::string clubPicture(const std::string& name);
// In the language of the program that asks.
std::string said(const Portal::Call& call, const char* vi, const char* en, const char* km);

} // namespace club
