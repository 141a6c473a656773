/*
 * Plays a scripted offline match of each of two betting games and measures its worst frame. The
 * two script builders share the pieces for players, raises and pots, and `playing` turns a script
 * into a function of table and frame number that feeds in a message every 30 frames and then the
 * result. The scripts are put together when the measures are registered, before a match runs.
 */
#include "WorstFrame.h"
#include "games/lieng/tests/LiengTable.h"
#include "games/xito/tests/XiToTable.h"

namespace {

using net::Json;

// A message every half second, from the deal to the payment of all pots. An empty one lets things fly.
struct Script {
    std::vector<std::string> messages;
    std::string rows, result;
};

// The returned function holds its own copy of the script, so it can outlive this call. It returns
// false from frame 30 * (count + after) on; `after` counts steps of 30 frames that leave time for
// what follows the result. Xito has 52 messages and 8 steps after them, lieng 20 and 40, so both
// last 1800 frames.
template <class Table> std::function<bool(Table&, int)> playing(Script script, int after) {
    return [=](Table& table, int frame) {
        constexpr int pause = 30;
        int count = static_cast<int>(script.messages.size());
        if (frame == pause * count) {
            table.game->updateInterfaceWhenEndMatchAndGetResultString(*base::parseJson(script.rows),
                                                                      script.result);
        } else if (frame % pause == 0 && frame < pause * count) {
            auto& message = script.messages[static_cast<std::size_t>(frame / pause)];
            // An empty text is not valid JSON, so it is not parsed; its 30 frames pass all the
            // same.
            if (!message.empty()) table.game->playMove(*base::parseJson(message));
        }
        return frame < pause * (count + after);
    };
}

// Player 2 gets uid 222222 and 2 as both pn and pos. The results at the end of both scripts name
// the same uids, so change them together.
std::string players(int count) {
    std::string list;
    for (int n = 1; n <= count; ++n) {
        std::string number = std::to_string(n);
        list += (n > 1 ? "," : "") + std::string(R"({"uid":)") + std::to_string(111111 * n) + R"(,"pn":)" +
                number + R"(,"pos":)" + number + R"(,"c":186000})";
    }
    return "[" + list + "]";
}

// All raise by 186 bets, in turn: that flies as one chip of each kind and more.
void addRaises(std::vector<std::string>& messages, int count) {
    // np is the next pn and wraps around: the last of five gets 5 % 5 + 1 = 1. The six of lieng
    // get cmd 4, the five of xito cmd 3.
    for (int n = 1; n <= count; ++n)
        messages.push_back(R"({"cmd":)" + std::string(count > 5 ? "4" : "3") + R"(,"pn":)" +
                           std::to_string(n) + R"(,"rac":37000,"np":)" + std::to_string(n % count + 1) +
                           R"(,"nac":91,"cfl":37000})");
}

// gci counts from 0. Each pot lists the same five pn, also at the lieng table, where six play.
std::string pots(int count) {
    std::string list;
    for (int pot = 0; pot < count; ++pot)
        list += (pot ? "," : "") + std::string(R"({"gci":)") + std::to_string(pot) +
                R"(,"c":186000,"lpn":[1,2,3,4,5]})";
    return R"({"cmd":23,"gdt":[)" + list + "]}";
}

Script xito() {
    Script script;
    script.messages = {R"({"cmd":0,"upi":)" + players(5) +
                           R"(,"lc":[[0,4],[8,52],[12,52],[16,52],[20,52]],"pgf":1,"rfp":2,"st":"S"})",
                       "",
                       "",
                       "",
                       "",
                       "",
                       ""};
    for (int round = 0; round < 3; ++round) {
        std::string cards;
        // The numbers run on from round to round, 24 to 28, 29 to 33 and 34 to 38, so no card
        // comes twice.
        for (int n = 0; n < 5; ++n) cards += (n ? "," : "") + std::to_string(24 + 5 * round + n);
        script.messages.push_back(R"({"cmd":26,"lc":[)" + cards + R"(],"rfp":1,"pgf":1,"jouhc":false})");
        script.messages.insert(script.messages.end(), 6, "");
        addRaises(script.messages, 5);
        // The pots grow with the rounds: two, three, then four.
        script.messages.push_back(pots(round + 2));
        script.messages.insert(script.messages.end(), 2, "");
    }
    // The rows balance: four losses of 186000 make up the 744000 of the first player.
    script.rows = R"([[111111,744000,0,0,0,"an"],[222222,-186000,0,0,0,"b"],[333333,-186000,0,0,0,"c"],
                      [444444,-186000,0,0,0,"d"],[555555,-186000,0,0,0,"e"]])";
    script.result = "111111,1,930000,1|222222,2,0,1|333333,3,0,1|444444,4,0,1|555555,5,0,1#111111#"
                    R"({"lc":[9,13,17,21],"lpn":[2,3,4,5]})";
    return script;
}

Script lieng() {
    Script script;
    script.messages = {R"({"cmd":0,"dp":1,"upi":)" + players(6) + "}",
                       R"({"cmd":1,"lc":[[0,4,20],[],[],[],[],[]],"fprc":1,"cp":1,"abc":1000,"ty":1,"p":3,)"
                       R"("nac":90,"st":"S"})",
                       "",
                       "",
                       "",
                       "",
                       "",
                       "",
                       "",
                       ""};
    addRaises(script.messages, 6);
    script.messages.push_back(pots(5));
    script.messages.insert(script.messages.end(), 2, "");
    // Both lists have 15 entries that belong together by position, three for each pn from 2 to 6.
    // The cards 0, 4 and 20 are left out because the deal above has already used them.
    script.messages.push_back(
        R"({"cmd":30,"lc":"1,2,3,5,6,7,9,10,11,13,14,15,17,18,19","lpn":"2,2,2,3,3,3,4,4,4,5,5,5,6,6,6"})");
    std::string records, payments;
    for (int n = 1; n <= 6; ++n) {
        std::string id = std::to_string(111111 * n), number = std::to_string(n), comma = n > 1 ? "," : "";
        // Here each row is one JSON string with commas inside, whereas the rows of xito are
        // arrays.
        script.rows += comma + "\"" + id + ",1000,0,0,0,an\"";
        records += (n > 1 ? "|" : "") + id + "," + number + ",186000,5,,-1";
        // There are five pots for six players: pn 1 gets gci 0, pn 5 gets gci 4, and the sixth
        // gets none.
        if (n < 6)
            payments += (n > 1 ? "|" : "") + std::string(R"({"pn":)") + number + R"(,"dgw":[{"gci":)" +
                        std::to_string(n - 1) + R"(,"c":186000}]})";
    }
    script.rows = "[" + script.rows + "]";
    script.result = records + "#111111#1#$" + payments;
    return script;
}

template <class Table> void begin(Table& table) {
    table.launch();
    table.playOffline();
}

bench::Measure xitoFrame("xito-worst-frame", bench::atMost, 0.4,
                         bench::worstOfMatch<XiToTable>(begin<XiToTable>, playing<XiToTable>(xito(), 8)));
bench::Measure liengFrame("lieng-worst-frame", bench::atMost, 0.4,
                          bench::worstOfMatch<LiengTable>(begin<LiengTable>,
                                                          playing<LiengTable>(lieng(), 40)));

} // namespace
