#include "games/xito/XiTo4.h"
#include "kit/DictatedMatch.h"

namespace {

class XiToTable : public TableHost<xito::XiTo4> {
public:
    explicit XiToTable(stage::Stage& root) : TableHost(42, "xito.txt", &root) {}
};

class XiToTest : public DictatedMatch<XiToTable> {};

TEST_F(XiToTest, ADealWithoutCardsForThePlayerChangesNothing) {
    Json message{{"cmd", 0}, {"upi", players(2)}, {"rfp", 2}, {"pgf", 1}, {"st", "S1"}};
    for (auto& hands : {Json(), Json::array(), Json::parse("[[], [7, 8]]")}) {
        message["lc"] = hands;
        game->playMove(message);
        EXPECT_FALSE(global.isPlaying()) << hands;
    }
    message["lc"] = Json::parse("[[7, 8], [9, 10]]");
    game->playMove(message);
    EXPECT_TRUE(global.isPlaying());
}

} // namespace
