#pragma once
#include "base/Json.h"
#include "stage/Text.h"
#include "stage/Tick.h"
#include "ui/IOSScrollArea.h"
#include "ui/Popup.h"
#include <map>
#include <set>

namespace doors {

using base::Json;
using stage::Ref;

// The matches that the player has seen at this table, newest first.
struct History {
    struct Match {
        double matchId = 0;
        std::string desc; // "Total 12 - Big / Even"
        std::vector<int> result;
        std::set<int> hits = {}; // the doors that have won, where they are told
    };
    struct Bet {
        std::string door;
        double coins = 0;
        std::vector<int> result = {}; // a door that stands for one is drawn like it, instead of a name
        bool operator==(const Bet&) const = default;
    };
    struct Bets { // his own in a match
        double matchId = 0, coinWin = 0;
        std::vector<Bet> listCuoc;
    };
    struct Hash { // of a result, and the key that proves it
        std::string rawMd5, rawKey, md5, key;
    };
    std::vector<Match> results;
    std::vector<Bets> bets;
    std::map<double, Hash> hashes;

    // Each match stands there once, however often its result comes.
    void add(Match match);
    void add(Bets match);
    void limit(std::size_t most);
};

// A page over the table with a list on it.
class TablePage : public ui::Popup {
public:
    explicit TablePage(const std::string& title); // a texture of the game's atlas
    void drawTitle(const std::string& game, const std::string& atlas);

    // As it has been filled, from its top. Who has scrolled on an open page goes on reading where he is,
    // below so much that is newer.
    void showList(float newer = 0);

protected:
    static constexpr float listLeft = 143, top = 146, wide = 1113, gap = 8;
    // Fills the list, however long: a row is made when it comes in sight.
    void setRows(const std::vector<float>& heights, std::function<Ref<stage::Sprite>(std::size_t)> make);

private:
    void showRows();

    std::string texture;
    Ref<stage::Sprite> list = content->addNew<stage::Sprite>("list");
    std::function<Ref<stage::Sprite>(std::size_t)> makeRow;
    std::vector<float> rows; // where each one that isn't made yet begins, else -1
    stage::Tick scrolling{this, &TablePage::showRows};
    Ref<stage::Sprite> title = header->addNew<stage::Sprite>("title");
    Ref<ui::IOSScrollArea> area;
};

class CompoHistoryBetTX : public TablePage {
public:
    CompoHistoryBetTX();
    // Draws a result about the point where it is called.
    std::function<void(stage::Sprite&, const std::vector<int>&)> drawResult;
    // Opens the page that checks a hash.
    base::Call<double, const History::Hash&> openLink;
    bool signsZero = false; // a match without win or loss shows "+0"
    char separator = ',';   // between the thousands of its amounts

    void setHeadings(const std::string& match, const std::string& result, const std::string& bets,
                     const std::string& status = "");
    void setTotal(const std::string& label, double coins);
    void show(const History& history);

private:
    struct Row {
        History::Match match;
        std::optional<History::Bets> bets;
        std::optional<History::Hash> hash;
        int columns() const; // of bets
        float betsHeight() const;
        float height() const;
    };
    Ref<stage::Sprite> draw(const Row& row);
    std::string format(double coins) const;
    std::vector<Row> matches;
    Ref<stage::Text> lbBoardID, lbResult, lbBetType, lbStatus, lbTotal, nothing;
};

// Everybody in the room, the richest first.
class CompoListUserInBoard : public TablePage {
public:
    CompoListUserInBoard();
    void show(const Json& users); // "nn" and "c" of each
};

} // namespace doors
