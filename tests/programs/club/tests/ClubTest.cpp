/*
 * Drives halls through programs that talk to them as clients do, and checks what these hear and
 * what is in the purses afterwards. The fixture has one list of members, which the further halls
 * of a test share, so coins carry over between them. A Player answers by itself when its turn
 * comes, while a plain Program makes no move unless the test gives it one. Tests wait with
 * passUntil(), which moves time on until a condition holds. A program keeps what it heard last
 * under each code, so a test drops the old message before it waits for a new one.
 */
#include "Program.h"
#include "base/Text.h"
#include "club/ForeignPortal.h"
#include "club/ScriptedDealer.h"
#include "games/tienlen/offline/AIEngine.h"
#include "games/tienlen/rules/TLMNProtocol.h"
#include "kit/Kit.h"

using club::Json;
using tienlen::Cards;
using tienlen::TLMNCommand;
using tienlen::TLMNRequests;

namespace {

// Plays Tiến lên as the bots do, by what it is told.
class Player : public Program {
public:
    Player(club::Hall& hall, base::Id user) : Program(hall, user) {
        onPlay = [this](const Json& message) { follow(message); };
    }
    // Rebuilds hand, seat and the cards to beat from the snapshot sent after a cut line, and moves
    // at once if it is his turn. The start time and the opening card are not read here, so this
    // fits a return to the same match only.
    void takeUp(const Json& snapshot) {
        const Json& match = snapshot["mt"];
        number = 0;
        for (auto& each : match["upi"]) {
            if (each["uid"] != user) continue;
            number = each["pn"];
            hand = tienlen::readCards(each["c"]);
        }
        toBeat.clear();
        // Here the cards are text joined by commas. With no cards down there may be an empty
        // piece, on which std::stoi would throw.
        for (auto& card : base::split(base::text(match, "lc"), ",")) {
            if (!card.empty()) toBeat.push_back(std::stoi(card));
        }
        play(match["cp"]);
    }

    Cards hand, dealt;
    int number = 0; // 0: he looks on

private:
    // Keeps the state that a move needs: a deal resets it, cards put down change it, and the
    // message about the next player leads to play().
    void follow(const Json& message) {
        switch (base::integer(message, "cmd")) {
        case TLMNCommand::RAND_CARD:
            number = 0;
            for (auto& each : message["upi"]) {
                if (each["uid"] == user) number = each["pn"];
            }
            hand = dealt = tienlen::readCards(message["lc"]);
            // Counts for the opening of the match alone; the first cards put down set it back to
            // -1.
            first = message["cfp"];
            startTime = message["st"];
            toBeat.clear();
            return play(message["pgf"]);
        case TLMNCommand::DOWN_CARD:
            first = -1;
            toBeat = tienlen::readCards(message["lc"]);
            // Serves for his own cards and those of others alike: what others put down isn't in
            // his hand, so nothing is erased then.
            std::erase_if(hand, [this](int card) { return std::ranges::count(toBeat, card) > 0; });
            return;
        case TLMNCommand::NEXT_PLAYER:
            // A new round: with nothing to beat, play() chooses freely instead of looking for an
            // answer.
            if (message["ier"]) toBeat.clear();
            return play(message["pn"]);
        }
    }
    // Does nothing out of turn or without cards. If the bot finds nothing that beats the cards on
    // the table, he passes. The start time of the match goes along with each move.
    void play(int turn) {
        if (turn != number || hand.empty()) return;
        Cards cards = toBeat.empty() ? bot.selectCardForFirstPlay(hand, first)
                                     : bot.selectCardForNextPlay(toBeat, hand);
        ask("g", cards.empty() ? TLMNRequests::passPlay(number, startTime)
                               : TLMNRequests::downCard(cards, number, startTime));
    }

    tienlen::offline::AIEngine bot;
    Cards toBeat;
    int first = -1;
    std::string startTime;
};

// Behind some web servers it comes in small letters.
TEST(ForeignClubTest, ACookieCountsHoweverItsHeaderIsWritten) {
    // The session stands behind another cookie, so it has to be found there too.
    EXPECT_EQ(club::foreign::sessionOf({.headers = {{"cookie", "lang=vi; JSESSIONID=7"}}}), "7");
}

class ClubTest : public LoopTest {
protected:
    static constexpr base::Id an = 1001, binh = 1002;

    ClubTest() {
        // A fixed seed makes the cards and the bots' choices repeatable from run to run.
        loop.random.seed(7);
        members->admit({an, "An", 250000, "geheim"});
        members->admit({binh, "Bình", 90000, "geheim"});
    }
    // Time passes, and all that anybody says on the way arrives.
    void passUntil(const std::vector<Program*>& programs, const std::function<bool()>& condition) {
        // Each turn sends a question to every program and waits for the answers, so that what was
        // said before them has arrived too, and then moves the clock by 500 ms. That makes at most
        // 4000 * 0.5 = 2000 seconds. A program whose line is cut must not be in the list, as its
        // answer would never come.
        for (int i = 0; i < 4000 && !condition(); ++i) {
            for (auto* each : programs) {
                // Without this the answer of the turn before would count as the new one.
                each->heard.erase("umb");
                each->ask("umb");
                until([&] { return !each->last("umb").is_null(); });
            }
            if (!condition()) advance(500ms);
        }
        // A failure leaves this function only; the test that called it goes on.
        ASSERT_TRUE(condition());
    }
    // The invitation to a table.
    void accept(Program& player, const std::vector<Program*>& programs) {
        // Sends the invitation back as it came, with the consent added. It is then forgotten, so
        // that a later call waits for another one.
        passUntil(programs, [&] { return !player.last("iv").is_null(); });
        Json answer = player.last("iv");
        answer["cft"] = true;
        player.heard.erase("iv");
        player.ask("cfi", answer);
    }

    // Declared before the hall, whose initializer uses it.
    std::shared_ptr<club::Members> members = std::make_shared<club::Members>();
    club::Hall hall{club::gameOf(40), members};
};

TEST_F(ClubTest, TwoProgramsPlayAtOneTable) {
    Player one(hall, an), other(hall, binh);
    std::vector<Program*> both{&one, &other};
    // Old hands are cleared first, or the match before would satisfy the condition. That 13 + 13
    // cards make 26 different ones shows that none was dealt twice.
    auto deal = [&] {
        one.dealt.clear();
        other.dealt.clear();
        passUntil(both, [&] { return one.dealt.size() == 13 && other.dealt.size() == 13; });
        Cards all = one.dealt;
        all.insert(all.end(), other.dealt.begin(), other.dealt.end());
        EXPECT_EQ(std::set(all.begin(), all.end()).size(), 26u);
    };
    // Waits for the end of the match that is running now and returns its rows, one for each
    // player.
    auto end = [&] {
        one.heard.erase("em");
        passUntil(both, [&] { return !one.last("em").is_null(); });
        return one.last("em", "rd");
    };
    accept(one, both);
    accept(other, both);
    deal();
    EXPECT_EQ(one.last("4", "r")[0], other.last("4", "r")[0]);
    end();

    // One leaves in the middle. His hand is played on, and he gains or pays.
    deal();
    double before = members->find(binh)->coin;
    other.system(50, {{"gr", "b"}});
    passUntil(both, [&] { return base::element(one.last("45", "u"), 0) == binh; });
    Json rows = end();
    auto his = std::ranges::find_if(rows, [](auto& row) { return row[0] == binh; });
    ASSERT_NE(his, rows.end());
    EXPECT_NE(members->find(binh)->coin, before);
    // The purse has to agree with his row: its second and third number add up to what he owns
    // after the match.
    EXPECT_EQ(members->find(binh)->coin, (*his)[1].get<double>() + (*his)[2].get<double>());

    // The other invites him back, and he gets cards in the next match.
    Json invitation = hall.game.setup;
    invitation.update({{"uid", binh}, {"pos", 4}, {"emn", ""}, {"ln", 1}, {"cmp", 4}});
    one.ask("iv", invitation);
    accept(other, both);
    deal();

    // A cut line leads back to the same hand.
    passUntil(both, [&] { return one.hand.size() < 12; });
    Cards hand = one.hand;
    // Emptied, so that only the snapshot can fill it again.
    one.hand.clear();
    hall.cut();
    one.forget();
    one.resume();
    other.resume();
    until([&] { return !one.last("recodt").is_null(); });
    one.takeUp(one.last("recodt"));
    EXPECT_EQ(one.hand, hand);
    // In the snapshot only his own entry may have cards; those of the others stay hidden from him.
    for (auto& each : one.last("recodt", "mt")["upi"]) EXPECT_EQ(each.contains("c"), each["uid"] == an);
    end();

    // The company's host has gone by now, and the table is the first guest's.
    passUntil(both, [&] { return one.last("du", "uid") == an; });
    one.ask("rsg", hall.game.setup);
    deal();
    end();
}

// Whoever still holds thirteen cards when the first one is done is out of the match as well.
TEST_F(ClubTest, WhoIsOutOfAMatchIsOutForWhoComesBack) {
    Program idle(hall, an);
    std::set<Json> out;
    bool hasAll = false; // of his cards
    // Collects the numbers of those who are out, beginning anew with each deal. The finish type
    // for thirteen cards left sets hasAll.
    idle.onPlay = [&](const Json& message) {
        if (message["cmd"] == TLMNCommand::RAND_CARD) {
            out.clear();
            hasAll = false;
        }
        if (message["cmd"] != TLMNCommand::LIST_USER_FINISH) return;
        out.insert(message["pn"].begin(), message["pn"].end());
        for (auto& type : message["ty"]) hasAll |= type == tienlen::FinishType::FINISH_CHET13LA;
    };
    accept(idle, {&idle});
    // Fewer than four may be out, so that the match still runs when the line is cut and the
    // snapshot has players of both kinds.
    passUntil({&idle}, [&] { return hasAll && out.size() < 4; });
    hall.cut();
    idle.resume();
    until([&] { return !idle.last("recodt").is_null(); });
    for (auto& each : idle.last("recodt", "mt")["upi"])
        EXPECT_EQ(each["pst"], out.contains(each["pn"]) ? 1 : 0) << each;
}

TEST_F(ClubTest, WhoseLineIsCutWhenAMatchEndsPlaysInTheNextOne) {
    Player one(hall, an), other(hall, binh);
    std::vector<Program*> both{&one, &other};
    accept(one, both);
    accept(other, both);
    passUntil(both, [&] { return one.dealt.size() == 13 && other.dealt.size() == 13; });
    // From here until he resumes, time passes for the other alone, since passUntil() would wait in
    // vain for an answer over the cut line.
    one.hangUp();
    other.forget();
    passUntil({&other}, [&] { return !other.last("em").is_null(); });
    // Cleared before he returns, so that thirteen cards can only come from a new deal.
    one.dealt.clear();
    one.resume();
    passUntil(both, [&] { return one.dealt.size() == 13; });
}

TEST_F(ClubTest, AQuestionThatWasLostWithTheLineIsAskedAgain) {
    Player one(hall, an);
    accept(one, {&one});
    // He hears the question and says nothing. After the cut he is ready to answer, but gets cards
    // only if it is put to him once more.
    one.answers = false;
    passUntil({&one}, [&] { return !one.last("resg").is_null(); });
    hall.cut();
    one.forget();
    one.answers = true;
    one.resume();
    passUntil({&one}, [&] { return one.dealt.size() == 13; });
}

// The company makes room for them, and the table is theirs.
TEST_F(ClubTest, FourGuestsFillATable) {
    std::vector<std::unique_ptr<Player>> players;
    std::vector<Program*> programs;
    for (base::Id id = 1011; id <= 1014; ++id) {
        members->admit({id, "Guest", 250000, "geheim"});
        programs.push_back(players.emplace_back(std::make_unique<Player>(hall, id)).get());
    }
    for (auto* each : programs) {
        passUntil(programs, [&] { return !each->last("iv").is_null(); });
        Json answer = each->last("iv");
        answer["cft"] = true;
        each->ask("cfi", answer);
        // The next guest accepts only when this one has been told whose table it is, so they come
        // in one after another.
        passUntil(programs, [&] { return !each->last("du").is_null(); });
    }
    // Any of the four may have become the owner, so the message decides who starts the match.
    auto owner = std::ranges::find_if(
        players, [&](auto& each) { return players[0]->last("du", "uid") == each->user; });
    ASSERT_NE(owner, players.end());
    (*owner)->ask("rsg", hall.game.setup);
    passUntil(programs, [&] {
        return std::ranges::all_of(players, [](auto& each) { return each->dealt.size() == 13; });
    });
    // Four hands of thirteen without a repeated card are the whole pack of 52.
    std::set<int> all;
    for (auto& each : players) all.insert(each->dealt.begin(), each->dealt.end());
    EXPECT_EQ(all.size(), 52u);
    passUntil(programs, [&] { return !programs[3]->last("em").is_null(); });
}

// A program that signs in with the account of another ends that one, also from the hall of another game.
TEST_F(ClubTest, AnAccountHasOnePurseAndOneProgram) {
    club::Game game = club::gameOf(40);
    game.id = 41;
    // Another game in a hall of its own, but with the same members: that is what the two programs
    // have in common.
    club::Hall next(game, members);
    Program first(hall, an);
    passUntil({&first}, [&] { return !first.last("15").is_null(); });
    hall.pay(*hall.find(an), 5000);
    Program second(next, an);
    until([&] { return !first.last("los").is_null() && !second.last("4").is_null(); });
    // The 5000 paid in the first hall are found in the second: 250000 + 5000.
    EXPECT_EQ(next.find(an)->account.coin, 255000);
    first.resume(); // too late
    until([&] { return !first.last("49", "rs").is_null(); });
    EXPECT_EQ(first.last("49", "rs"), false);
}

// A new line costs one round trip, a question another one.
TEST_F(ClubTest, AClubFarAwayAnswersLater) {
    // Set only while this hall is built, which keeps the value; halls made later are near again.
    club::roundTrip = 20ms;
    club::Hall far(club::gameOf(40), members);
    club::roundTrip = 0ms;
    auto start = std::chrono::steady_clock::now();
    Program guest(far, an);
    until([&] { return !guest.last("15").is_null(); });
    // 20 ms for the line and 20 ms for the question. Real time is measured here, so only a lower
    // limit can be checked.
    EXPECT_GE(std::chrono::steady_clock::now() - start, 40ms);
    guest.hangUp();
    // Who hangs up is still known to the hall; just his line is gone.
    until([&] { return !far.find(an)->line; });
}

TEST_F(ClubTest, TheHallIsFullOfLife) {
    Program guest(hall, an);
    until([&] { return !guest.last("15").is_null(); });
    // A copy, because it is needed again after the guest has forgotten what he heard.
    const Json groups = guest.last("lgi", "lgd");
    ASSERT_EQ(groups.size(), 3u);
    EXPECT_GT(guest.last("15", "rl").size(), 12u);
    // Everything that can happen to a table or in the lobby is heard.
    for (const char* code :
         {"6", "11", "41", "42", "44", "45", "48", "urd", "ubt", "lb", "cbps", "csb", "utu"}) {
        // Names the code in a failure, which would otherwise look the same for all of them.
        SCOPED_TRACE(code);
        passUntil({&guest}, [&] { return !guest.last(code).is_null(); });
    }
    // One of the groups has a server of its own.
    EXPECT_NE(groups[1][3], hall.key());
    guest.hangUp();
    guest.forget();
    // Signs in at the server named in the group's entry. The room he gets and the tables listed
    // there must both belong to that group.
    guest.server = groups[1][3];
    guest.signIn();
    until([&] { return !guest.last("15").is_null(); });
    EXPECT_EQ(guest.last("4", "r")[1], "a");
    EXPECT_EQ(guest.last("15", "rl")[0][2], "a");
}

TEST_F(ClubTest, AtATableOfTheHouseMatchesBeginByThemselves) {
    Program guest(hall, an);
    until([&] { return !guest.last("15").is_null(); });
    const Json tables = guest.last("15", "rl");
    // Looks for a table of the house whose seventh field is above 0 and below its eighth, so that
    // it is neither empty nor full.
    auto open = std::ranges::find_if(tables, [](const Json& each) {
        return base::text(each[1]).starts_with("Default_") && each[6] > 0 && each[6] < each[7];
    });
    ASSERT_NE(open, tables.end());
    guest.ask("jr", {{"rid", (*open)[0]}, {"pos", 1}});
    // Nobody has asked for a start, and yet thirteen cards come.
    passUntil({&guest}, [&] { return base::listOf(guest.last("pm"), "lc").size() == 13; });
    EXPECT_EQ(guest.last("du", "uid"), 0); // nobody owns it
}

TEST_F(ClubTest, WhoKnowsThePasswordComesIn) {
    Program owner(hall, an), friendly(hall, binh);
    std::vector<Program*> both{&owner, &friendly};
    // Takes the message out as it returns it. The errors below come under one code, and each call
    // has to wait for its own.
    auto said = [&](Program& program, const char* code) {
        passUntil(both, [&] { return !program.last(code).is_null(); });
        return std::exchange(program.heard[code], nullptr);
    };
    said(friendly, "15");
    friendly.forget();
    Json setup{{"bc", 3000}, {"to", 15}, {"rules", "3"}, {"isolo", false}, {"cmp", 4}};
    owner.ask("cr", setup); // nobody there deals by the northern rules
    EXPECT_EQ(said(owner, "err")["ec"], 0);
    setup["rules"] = "1";
    owner.ask("cr", setup);
    Json opened = said(friendly, "6")["r"], id = opened[0];
    EXPECT_EQ(said(owner, "du")["uid"], an);
    owner.ask("lb", {{"lb", 1}});
    owner.ask("pwb", {{"scm", "sp"}, {"pass", "sesam"}});
    passUntil(both, [&] { return friendly.last("cbps", "rid") == id; });

    // Three tries with different results: without a password error 0, with a wrong one error 20,
    // with the right one he is in.
    friendly.ask("jr", {{"rid", id}, {"pos", -1}});
    EXPECT_EQ(said(friendly, "err")["ec"], 0);
    friendly.ask("pwb", {{"scm", "jrwp"}, {"rid", id}, {"pos", -1}, {"pass", "salami"}});
    EXPECT_EQ(said(friendly, "err")["ec"], 20);
    friendly.ask("pwb", {{"scm", "jrwp"}, {"rid", id}, {"pos", -1}, {"pass", "sesam"}});
    passUntil(both, [&] { return base::element(friendly.last("4", "r"), 0) == id; });
    // He came in to look on, with position -1, and now takes seat 2, of which the owner hears.
    friendly.ask("pwb", {{"scm", "jrwp"}, {"rid", id}, {"pos", 2}, {"pass", "sesam"}});
    EXPECT_EQ(said(owner, "17")["u"], binh);
    // The start carries new terms: the table was opened with 3000 and is played for 2000, which
    // the guest must be told.
    owner.ask("rsg", {{"bc", 2000}, {"to", 15}, {"rules", "1"}, {"isolo", false}});
    passUntil(both, [&] { return friendly.last("pm", "lc").size() == 13; });
    EXPECT_EQ(friendly.last("ubt", "bc"), 2000);
}

TEST_F(ClubTest, AtABoardForTwoNobodyElseSits) {
    club::Hall solo(club::gameOf(41), members);
    Program owner(solo, an);
    Json setup{{"bc", 1000}, {"to", 15}, {"rules", "1,4"}, {"isolo", true}, {"cmp", 4}};
    until([&] { return !owner.last("15").is_null(); });
    owner.ask("cr", setup);
    passUntil({&owner}, [&] { return base::integer(owner.last("41"), "ron") == an; }); // company
    owner.ask("rsg", setup);
    // Though the setup names 4 for "cmp", two players are dealt in.
    passUntil({&owner}, [&] { return base::listOf(owner.last("pm"), "upi").size() == 2; });
}

// Its bots find no move that is allowed.
class StuckDealer : public club::Dealer {
public:
    using Dealer::Dealer;
    void deal() override { table.ask(table.count()); }
    void take(int, const Json&) override {}
    // Leaves the question of deal() unanswered. The match can end only through playPlainly(), so
    // the test passes just when the table falls back on that.
    void playFor(int) override {}
    void playPlainly(int) override { table.end(Json::array(), ""); }
    Json snapshot(int) override { return Json::object(); }
};

TEST_F(ClubTest, ABotWhoseMoveIsRefusedHoldsNobodyUp) {
    club::Hall stuck({.id = 41, .makeTable = club::CardClub::with<StuckDealer>()}, members);
    Program guest(stuck, an);
    passUntil({&guest}, [&] { return !guest.last("iv").is_null(); });
    Json answer = guest.last("iv");
    answer["cft"] = true;
    guest.ask("cfi", answer);
    passUntil({&guest}, [&] { return !guest.last("em").is_null(); });
}

// Both leave a match for two, before anybody has bet or after it: who stayed longer has won.
TEST_F(ClubTest, ABetIsNeverLostWhoeverLeaves) {
    constexpr base::Id cuc = 1003;
    members->admit({cuc, "Cúc", 90000, "geheim"});
    // Both rounds begin with the same purses, since the first one gives everything back.
    for (int command : {0, 3}) { // the deal, the opening bet
        SCOPED_TRACE(command);
        club::Hall betting(club::gameOf(42), members);
        Program owner(betting, an), other(betting, binh), watcher(betting, cuc);
        std::vector<Program*> all{&owner, &other, &watcher};
        for (auto* each : all) until([&] { return !each->last("15").is_null(); });
        Json setup{{"bc", 1000}, {"to", 15}, {"rules", "1,3"}, {"isolo", true}, {"cmp", 5}};
        owner.ask("cr", setup);
        until([&] { return !owner.last("umi").is_null(); });
        for (auto* each : {&other, &watcher}) {
            // One takes seat 2 and the other looks on. The watcher is needed to hear the end after
            // both players have gone.
            each->ask("jr", {{"rid", owner.last("umi", "rid")}, {"pos", each == &other ? 2 : -1}});
            until([&] { return !each->last("umi").is_null(); });
        }
        bool hasCome = false;
        watcher.onPlay = [&](const Json& message) { hasCome |= message["cmd"] == command; };
        owner.ask("rsg", setup);
        passUntil(all, [&] { return hasCome; });
        double before = members->find(an)->coin + members->find(binh)->coin;
        // The owner goes first, and the other only after that was heard, so it is clear who stayed
        // longer.
        for (auto* each : {&owner, &other}) {
            each->system(50, {{"gr", "b"}});
            until([&] { return base::element(watcher.last("45", "u"), 0) == each->user; });
        }
        passUntil({&watcher}, [&] { return !watcher.last("em").is_null(); });
        // After the opening bet the owner has lost his 1000, 250000 - 1000 = 249000. Straight
        // after the deal there is nothing to lose. In both cases the sum of the two purses stays
        // the same.
        EXPECT_EQ(members->find(an)->coin, command == 3 ? 249000 : 250000);
        EXPECT_EQ(members->find(an)->coin + members->find(binh)->coin, before);
    }
}

// The best open cards may belong to somebody who has bet all that he had.
TEST_F(ClubTest, WhoOpensARoundOfBetsHasSomethingToBet) {
    club::Hall betting(club::gameOf(42), members);
    Program guest(betting, an);
    int number = 0, leader = 0, opener = 0;
    bool isSeen = false;
    Json startTime, match;
    guest.onPlay = [&](const Json& message) {
        for (auto& each : base::listOf(message, "upi")) {
            if (each["uid"] == an) number = each["pn"];
        }
        if (message["cmd"] == 0) {
            startTime = message["st"];
            match = guest.last("11", "vl")[0][2];
        }
        int next = base::integer(message, "np");
        // A message with "rfp" opens a round and names who bets first, unless its flag says
        // otherwise. The next message with "np" must then come from that player. With "pgf" 2 and
        // "rfp" 3, the move has to carry "pn" 3, and as 3 differs from 2 the case looked for has
        // been seen.
        if (message.contains("rfp")) {
            next = opener = base::flag(message, "jouhc") ? 0 : base::integer(message, "rfp");
            leader = base::integer(message, "pgf");
        } else if (int first = message.contains("np") ? std::exchange(opener, 0) : 0) {
            EXPECT_EQ(message["pn"], first);
            isSeen |= first != leader;
        }
        // Only his own turn gets an answer. He asks for 90000 each time, so that somebody soon has
        // everything in the pot.
        if (next != number) return;
        Json raise{{"cmd", 3}, {"rac", 90000}, {"st", startTime}, {"mt", match}};
        if (base::integer(message, "nac") == 91)
            raise = {{"cmd", 10}, {"pn", number}, {"rac", 90000}, {"st", startTime}};
        guest.ask("g", raise);
    };
    accept(guest, {&guest});
    passUntil({&guest}, [&] {
        // After each match he brings 5000 to the next one, so that he runs out before the others
        // and the case can come up.
        if (guest.heard.erase("em") > 0)
            guest.ask("g", {{"cmd", 28}, {"uid", an}, {"dtc", 5000}}); // less than the others
        return isSeen;
    });
}

// A game without seats has a table of its own kind in the same hall: everybody there looks on, and bets.
class BettingTable : public club::Table {
public:
    using Table::Table;

private:
    void entered(club::Person& person) override { person.say("gd", {{"bets", bets}}); }
    // Whoever comes back gets the same full state as somebody new, so nothing missed in between
    // has to be sent again.
    void returned(club::Person& person) override { entered(person); }
    // Adds a bet to the common sum, takes it from the purse and tells everybody at the table.
    // Other codes are ignored.
    void request(club::Person& person, const std::string& code, const Json& move) override {
        if (code != "g") return;
        bets += base::integer(move, "coins");
        hall.pay(person, -base::number(move, "coins"));
        say("pm", {{"uid", person.id()}, {"bets", bets}});
    }
    int bets = 0;
};

TEST_F(ClubTest, PeopleBetAtATableWithoutSeats) {
    club::Hall betting(
        {.id = 48,
         .seats = 0,
         .tables = 2,
         .makeTable = [](auto& room, auto& group, base::Id id) -> std::unique_ptr<club::Table> {
             return std::make_unique<BettingTable>(room, group, id);
         }},
        members);
    Program one(betting, an), other(betting, binh);
    std::vector<Program*> both{&one, &other};
    for (auto* each : both) {
        passUntil(both, [&] { return !each->last("15").is_null(); });
        each->ask("jr", {{"rid", each->last("15", "rl")[0][0]}, {"pos", -1}});
        passUntil(both, [&] { return !each->last("gd").is_null(); });
    }
    one.ask("g", {{"coins", 500}});
    passUntil(both, [&] { return other.last("pm", "bets") == 500; });
    // The bet is paid at once and not at the end of a match: 250000 - 500.
    EXPECT_EQ(members->find(an)->coin, 249500);
    // Whose line was cut sees how things stand.
    betting.cut();
    other.forget();
    other.resume();
    // The message from his arrival said 0 and is forgotten, so 500 can only come from his return.
    until([&] { return other.last("gd", "bets") == 500; });
    one.resume();
}

TEST_F(ClubTest, AScriptShowsWhatHardlyEverComesUp) {
    // In the steps "$1" and "$2" stand for the ids of the players at these seats, and "$1n" for
    // the name of the first, as the results below show.
    club::Hall scripted(club::ScriptedDealer::play(Json::parse(R"({"game": 40, "steps": [
        {"say": {"cmd": 0, "lc": [48, 49, 50, 51], "uid": "$1"}, "to": 1},
        {"expect": {"cmd": 2, "c": [51]}},
        {"wait": 500},
        {"pay": [4000, -4000]},
        {"end": [["$1", 4000], ["$2", -4000]], "more": "$1,$1n"}]})")),
                        members);
    Program guest(scripted, an);
    until([&] { return !guest.last("iv").is_null(); });
    Json answer = guest.last("iv");
    answer["cft"] = true;
    guest.ask("cfi", answer);
    passUntil({&guest}, [&] { return !guest.last("pm").is_null(); });
    EXPECT_EQ(guest.last("pm", "uid"), an);
    // This move must leave the script where it is. Only the 51 sent after it meets the step and
    // lets the payment and the end follow.
    guest.ask("g", {{"cmd", 2}, {"c", {3}}}); // not what it waits for
    guest.ask("g", {{"cmd", 2}, {"c", {51}}});
    passUntil({&guest}, [&] { return !guest.last("em").is_null(); });
    EXPECT_EQ(guest.last("em", "rd"), Json::parse("[[1001, 4000], [2002, -4000]]"));
    EXPECT_EQ(guest.last("em", "rmi"), "1001,An");
    // The payment alone moves coins. The rows of the end repeat the 4000 without adding them
    // again.
    EXPECT_EQ(members->find(an)->coin, 254000);
}

} // namespace
