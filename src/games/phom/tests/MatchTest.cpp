#include "games/phom/tests/PhomTable.h"
#include "kit/DictatedMatch.h"

namespace {

// Cards are ids: 0 is the ace of spades, 51 the king of hearts.
class PhomMatchTest : public DictatedMatch<PhomTable> {
protected:
    void begin(const Json& more = {}, base::Time time = 2s) {
        Json message{{"cmd", 0}, {"upi", players()}, {"lc", {50, 31, 23, 19, 18, 17, 16, 13, 9, 41}},
                     {"pgf", 1}, {"aw", false},      {"st", "S1"}};
        if (more.is_object()) message.update(more);
        game->playMove(message);
        advance(time);
    }
    // The last discard is the 7 of hearts, and the player has to do that.
    void myTurn(int action) {
        game->playMove({{"cmd", 2}, {"pn", 4}, {"c", 27}, {"np", 1}, {"na", 90}, {"vhp", action != 90}});
        if (action != 90) game->playMove({{"cmd", 94}, {"pn", 4}, {"np", 1}, {"na", action}});
        advance(600ms);
    }
    std::string offers() {
        std::string all;
        for (auto& button : {game->play_btn, game->anphom_btn, game->haphom_btn, game->guiNoi_btn,
                             game->skip_btn, game->U_Btn}) {
            if (button->isShown()) all += button->name + (button->isEnabled() ? " " : "- ");
        }
        return all + (game->cardRemain_btn->isEnabled() ? "draw" : "");
    }
    auto state() {
        return std::tuple(game->CardOwner->Cards(), game->CardOwner->selectedCards(), offers(),
                          game->ownPhoms->length(), game->seats->at(1)->find("clock_mc")->visible);
    }
    static Json meld(int id, int eaten, int owner, std::vector<int> cards) {
        return {{"id", id}, {"eac", eaten}, {"pn", owner}, {"lc", cards}};
    }
    void eat() {
        game->playMove({{"cmd", 3},
                        {"pn", 1},
                        {"ph", meld(5, 27, 4, {31, 23, 27})},
                        {"sta", 2},
                        {"psk", 1},
                        {"ag", 1},
                        {"na", 2}});
        advance(600ms);
    }
};

TEST_F(PhomMatchTest, ARefusedMoveLeavesAllAsItWas) {
    Json targets = {{{"ph", 8}, {"lc", {41}}}};
    struct {
        int action;
        const char* button;
        std::vector<int> picked;
        Json sent;
    } cases[] = {{2, "Play_btn", {50}, {{"cmd", 2}, {"c", 50}}},
                 {90,
                  "AnPhom_btn",
                  {31, 23},
                  {{"cmd", 3}, {"lc", {31, 23}}, {"c", 27}, {"pn", 1}, {"prp", 4}, {"st", "S1"}}},
                 {90, "CardRemain_btn", {}, {{"cmd", 6}, {"crt", 0}}},
                 {4, "HaPhom_btn", {18, 17, 16}, {{"cmd", 4}, {"lc", {18, 17, 16}}}},
                 {4, "HaPhom_btn", {}, {{"cmd", 4}, {"lc", Json::array()}}},
                 {7, "GuiNoi_btn", {41, 50}, {{"cmd", 7}, {"pl", targets}}},
                 {7, "Skip_btn", {}, {{"cmd", 94}, {"st", "S1"}}}};
    begin();
    say(R"({"cmd": 55, "lc": [[18, 17, 16]]})");
    game->playMove({{"cmd", 4}, {"pn", 1}, {"ph", Json::array()}, {"pl", targets}, {"np", 1}, {"na", 7}});
    for (auto& each : cases) {
        myTurn(each.action);
        game->CardOwner->select(each.picked);
        auto before = state();
        table.press(each.button);
        EXPECT_EQ(sent(1), std::vector{each.sent}) << each.button;
        EXPECT_NE(state(), before);
        game->playMove({{"cmd", each.sent["cmd"]}, {"pn", 1}, {"em", "Không được"}});
        EXPECT_EQ(state(), before) << each.button;
    }
}

TEST_F(PhomMatchTest, ATapThatClosesTheMenuDrawsNothingButStillPicksACard) {
    begin();
    myTurn(90);
    auto tap = [&](stage::Node* card) {
        auto place = card->toStage({10, 10});
        root->pressPointer(place);
        root->releasePointer(place);
        advance(1s);
        EXPECT_FALSE(table.shows("menu_mc"));
    };
    table.press("btnMenu");
    tap(game->CardOwner->getCardMC(50));
    EXPECT_THAT(game->CardOwner->selectedCards(), testing::Contains(50));
    table.press("btnMenu");
    tap(game->cardRemain_btn->top);
    EXPECT_TRUE(game->cardRemain_btn->isEnabled());
    tap(game->cardRemain_btn->top);
    EXPECT_EQ(sent(1), std::vector{Json({{"cmd", 6}, {"crt", 0}})});
}

// Clubs tell it in two ways.
TEST_F(PhomMatchTest, WhoComesBackToAnotherTurnSeesNoSecondsThatHeMayNotHave) {
    Json all = players(), match{{"upi", all}, {"na", 90}, {"cp", 1}, {"lcard", 27}, {"prp", 4}};
    begin();
    game->handleUnknownObject("recodt", {{"isp", true}, {"mt", match}});
    EXPECT_TRUE(table.shows("yourTurn") && table.textOf("yourTurn/seconds").empty());
    begin();
    game->playMove({{"cmd", 17}, {"isp", true}, {"mt", match}});
    EXPECT_TRUE(table.shows("yourTurn") && table.textOf("yourTurn/seconds").empty());
}

// It may come again with the next match, or with a list of those who sit there.
TEST_F(PhomMatchTest, WhoWantedToLeaveAfterAMatchIsNotStoodUpInTheNextOne) {
    Json match{{"upi", players()}, {"na", 2}, {"cp", 1}},
        nobodyPlays = match, withoutHim = match, result{{"rd", {{111111, 500, 0, 1, 0, "an"}}}, {"rmi", ""}};
    for (auto& each : nobodyPlays["upi"]) each["pst"] = 1;
    withoutHim["upi"].erase(0);
    for (auto& [running, leaves] : {std::pair{match, false}, {nobodyPlays, true}, {withoutHim, true}}) {
        begin();
        global.isTakingLeave = false;
        global.isStandUpAfterPlaying = true;
        game->handleUnknownObject("recodt", {{"isp", true}, {"mt", running}, {"DataResult", result}});
        EXPECT_EQ(global.isTakingLeave, leaves) << running;
    }
}

TEST_F(PhomMatchTest, AMoveThatIsGivenBackIsUndone) {
    begin();
    myTurn(90);
    auto before = state();
    const char* eatReturned = R"({"cmd": 54, "pn": 1, "ty": 3, "csd": [31, 23], "c": 27, "prp": 4})";
    table.press("AnPhom_btn");
    say(eatReturned); // before it was told
    EXPECT_EQ(state(), before);
    eat();
    EXPECT_EQ(offers(), "");
    EXPECT_TRUE(game->doiphom_btn->visible); // the 5 can take the place of the 8
    click(game->doiphom_btn);
    EXPECT_TRUE(game->closeOne());
    EXPECT_FALSE(table.shows("boxChangePhom_mc"));
    say(eatReturned);
    EXPECT_EQ(state(), before);

    eat();
    game->CardOwner->select({50});
    before = state();
    game->playMove({{"cmd", 2}, {"pn", 1}, {"c", 50}, {"np", 2}, {"na", 90}});
    say(R"({"cmd": 54, "pn": 1, "ty": 2, "csd": [50]})");
    game->CardOwner->select({50});
    EXPECT_EQ(state(), before);
}

// Nothing has moved for them yet.
TEST_F(PhomMatchTest, MeldsThatAreGivenBackCanGoDownAgain) {
    begin({{"lc", {50, 31, 23, 18, 17, 16, 41}}});
    myTurn(4);
    auto before = state();
    table.press("HaPhom_btn");
    say(R"({"cmd": 54, "pn": 1, "ty": 4, "csd": [18, 17, 16]})");
    EXPECT_EQ(state(), before);
}

// The meld may be numbered by its owner, or by nobody; and all may hear of it before he sees its cards.
TEST_F(PhomMatchTest, AnEatIsMadeHoweverItIsTold) {
    Json usual = meld(5, 27, 4, {31, 23, 27}), owned = usual, plain = usual, hidden = usual;
    owned["pn"] = 1;
    plain.erase("pn");
    plain.erase("eac");
    hidden["lc"] = {52, 27, 52};
    for (auto& melds : std::vector<std::vector<Json>>{{owned}, {plain}, {hidden, usual}, {usual, hidden}}) {
        begin();
        myTurn(90);
        table.press("AnPhom_btn");
        for (auto& each : melds)
            game->playMove(
                {{"cmd", 3}, {"pn", 1}, {"ph", each}, {"sta", 2}, {"psk", 1}, {"ag", 1}, {"na", 2}});
        EXPECT_EQ(handSize(), 8) << melds[0];
        EXPECT_TRUE(game->ownPhoms->find("card_31")) << melds[0];
        EXPECT_FALSE(game->userSeats[3]->find("card_27")) << melds[0];
        game->CardOwner->select({50});
        EXPECT_EQ(offers(), "Play_btn ") << melds[0];
    }
}

TEST_F(PhomMatchTest, AChangedMeldNeedsNoListOfAll) {
    for (Json all : {Json(), Json{{19, 23, 27}}, Json{meld(5, 27, 4, {19, 23, 27})}}) {
        begin();
        myTurn(90);
        eat();
        game->playMove({{"cmd", 5}, {"pn", 1}, {"ph", meld(5, 27, 4, {19, 23, 27})}, {"lpa", all}});
        EXPECT_THAT(game->CardOwner->Cards(), testing::Contains(31)) << all;
        EXPECT_EQ(handSize(), 8) << all;
        EXPECT_TRUE(game->ownPhoms->find("card_19")) << all;
    }
}

TEST_F(PhomMatchTest, MovesThatAreToldTwiceAreMadeOnce) {
    begin();
    auto discards = [&] { return game->userSeats[3]->find<cards::CardRow>("boxCardsDown")->Cards().size(); };
    for (int i = 0; i < 2; ++i) {
        myTurn(90);
        EXPECT_EQ(discards(), 1u);
    }
    eat();
    auto before = state();
    eat();
    EXPECT_EQ(state(), before);
    game->playMove({{"cmd", 4}, {"pn", 2}, {"ph", {meld(8, -1, -1, {0, 1, 2})}}, {"np", 3}, {"na", 7}});
    for (int i = 0; i < 2; ++i)
        game->playMove({{"cmd", 7}, {"pn", 3}, {"pl", {{{"ph", 8}, {"lc", {3}}}}}, {"np", 4}, {"na", 90}});
    auto phom = static_cast<phom::BoxCardsPhom*>(game->userSeats[1]->find("boxCardsPhom"))->child("phom");
    EXPECT_EQ(static_cast<cards::CardRow*>(phom)->Cards().size(), 4u);
}

// Else it could go out twice.
TEST_F(PhomMatchTest, OnlyItsAnswerEndsTheWaitForAMove) {
    begin();
    myTurn(90);
    eat();
    game->playMove({{"cmd", 2}, {"pn", 1}, {"c", 50}, {"np", 2}, {"na", 90}});
    game->boxChangePhom_mc->onChangePhom(phom::Phom{.id = 5}, {19, 23, 27});
    game->playMove({{"cmd", 2}, {"pn", 4}, {"c", 28}, {"np", 1}, {"na", 90}});
    EXPECT_EQ(offers(), "");
    game->playMove({{"cmd", 5},
                    {"pn", 1},
                    {"phc", meld(5, 27, 4, {31, 23, 27})},
                    {"ph", meld(5, 27, 4, {19, 23, 27})},
                    {"lpa", {meld(5, 27, 4, {19, 23, 27})}}});
    EXPECT_EQ(offers(), "draw");
}

TEST_F(PhomMatchTest, MeldsThatNobodyListsGoDownToo) {
    begin({{"lc", {50, 31, 23, 18, 17, 16, 41}}});
    myTurn(4);
    table.press("HaPhom_btn");
    EXPECT_EQ(sent(1), (std::vector{Json({{"cmd", 4}, {"lc", {18, 17, 16}}})}));
}

// Whoever is named next, also when it is called the end, and also when all hear of it, too.
TEST_F(PhomMatchTest, WhoHasMadeHisLastDiscardLaysDownAndOff) {
    for (Json more : {Json{{"np", 2}}, Json{{"end", true}}, Json{{"np", 1}, {"end", true}}}) {
        begin({{"lc", {50, 31, 23, 18, 17, 16, 41, 1, 5, 9}}});
        for (int card : {50, 1, 5})
            game->playMove({{"cmd", 2}, {"pn", 1}, {"c", card}, {"np", 2}, {"na", 90}});
        Json discard{{"cmd", 2}, {"pn", 1}, {"c", 9}, {"na", 4}, {"vhp", true}};
        discard.update(more);
        game->playMove(discard);
        EXPECT_EQ(offers(), "HaPhom_btn ") << more;
        Json melds{{"cmd", 4}, {"pn", 1}, {"ph", {meld(9, -1, 1, {18, 17, 16})}}, {"na", 7}}, his = melds;
        melds.update(more);
        his.update(more);
        his["pl"] = Json::array({{{"ph", 8}, {"lc", {41}}}});
        for (auto& each : {melds, his, melds}) game->playMove(each);
        EXPECT_EQ(offers(), "GuiNoi_btn Skip_btn ") << more;
        game->playMove({{"cmd", 94}, {"pn", 1}, {"np", 1}, {"na", 7}, {"end", true}});
        EXPECT_EQ(offers(), "") << more;
    }
}

TEST_F(PhomMatchTest, OfTwoMeldsThatShareACardOneIsChosen) {
    begin();
    say(R"({"cmd": 55, "lc": [[18, 17, 16], [17, 13, 9]]})");
    myTurn(4);
    EXPECT_THAT(game->CardOwner->selectedCards(), testing::UnorderedElementsAre(18, 17, 16, 13, 9));
    table.press("HaPhom_btn");
    table.press("selectPhomBox/btnClose"); // nothing is laid down yet
    table.press("HaPhom_btn");
    EXPECT_TRUE(game->closeOne()); // nor by the back key
    EXPECT_FALSE(game->closeOne());
    table.press("HaPhom_btn");
    table.press("selectPhomBox/DongHang_mc");
    auto moves = sent(1);
    ASSERT_EQ(moves.size(), 1u);
    EXPECT_EQ(moves[0]["cmd"], 14);
    EXPECT_EQ(moves[0]["lc"], (Json{18, 17, 16}));
    EXPECT_EQ(moves[0]["lpns"], (Json{17, 13, 9}));
}

// In the last round "Hạ phỏm" comes where the button of the discard was.
TEST_F(PhomMatchTest, ADoubleTapOnADiscardLaysNoMeldDown) {
    begin();
    myTurn(2);
    game->CardOwner->select({50});
    table.press("Play_btn");
    advance(600ms); // a slow line
    say(R"({"cmd": 55, "lc": [[18, 17, 16]]})");
    say(R"({"cmd": 2, "pn": 1, "c": 50, "np": 1, "na": 4, "vhp": true})");
    table.press("HaPhom_btn");
    EXPECT_EQ(offers(), "HaPhom_btn "); // and waits for no answer
    advance(500ms);
    table.press("HaPhom_btn");
    EXPECT_EQ(offers(), "HaPhom_btn- ");
}

TEST_F(PhomMatchTest, SomebodyWhoLeavesDoesNotBeginTheTurnAnew) {
    begin();
    myTurn(2);
    advance(5s);
    game->CardOwner->select({50});
    auto seconds = table.textOf("yourTurn/seconds");
    auto leave = [&] { say(R"({"cmd": 50, "pn": 3, "np": 1, "na": 2, "sta": 1})"); };
    leave();
    advance(100ms);
    EXPECT_EQ(offers(), "Play_btn ");
    EXPECT_EQ(table.textOf("yourTurn/seconds"), seconds);
    table.press("Play_btn");
    leave();
    EXPECT_EQ(offers(), "Play_btn- ");
}

TEST_F(PhomMatchTest, AMatchThatCannotBeSettledLeavesNobodyATurn) {
    begin();
    myTurn(2);
    game->CardOwner->select({50});
    EXPECT_EQ(offers(), "Play_btn ");
    global.setPlaying(false);
    game->handleUnknownObject("em", {{"suc", false}});
    EXPECT_EQ(offers(), "");
    EXPECT_FALSE(table.shows("turnBar/yourTurn") || shows(1, "clock_mc"));
}

TEST_F(PhomMatchTest, AnInstantWinIsAskedForOnceAndNeverAfterTheMatch) {
    begin({{"aw", true}});
    EXPECT_FALSE(game->cardRemain_btn->visible);
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 1}}}));
    begin({{"aw", true}}, 1100ms); // dealt, and not yet asked
    game->clearUI();
    game->laySeatsOut();
    begin();
    advance(1s);
    game->CardOwner->select({50});
    table.press("Play_btn");
    EXPECT_EQ(sent(1)[0]["cmd"], 2);
}

// Nobody has asked for it yet.
TEST_F(PhomMatchTest, AWinWhileCardsFlyShowsThemAll) {
    for (bool isResult : {false, true}) {
        begin({{"aw", true}}, 300ms);
        if (isResult) {
            game->updateInterfaceWhenEndMatchAndGetResultString(
                Json::parse(R"([[222222, 1500, 0, 1, 0, "binh"]])"), "222222,4,0,0,0,0,0,0,0,0,,,0,0,0,0,1");
        } else {
            say(R"({"cmd": 53, "pn": 2, "ty": 4, "nu": 1, "pl": [[0, 7, 10]]})");
        }
        EXPECT_EQ(handSize(), 10);
        for (int card : game->CardOwner->Cards()) EXPECT_TRUE(game->CardOwner->getCardMC(card)->visible);
        EXPECT_FALSE(game->compoChiaBai->isShown() && game->compoChiaBai->count() > 0);
        advance(2s);
        EXPECT_TRUE(sent(0).empty());
    }
}

TEST_F(PhomMatchTest, AUThatIsToldWhileCardsFlyIsOffered) {
    begin({}, 300ms);
    say(R"({"cmd": 16, "pn": 1})");
    EXPECT_EQ(offers(), "");
    advance(2s);
    EXPECT_EQ(offers(), "U_Btn ");
}

TEST_F(PhomMatchTest, AUIsOfferedAsTheServerSays) {
    begin({{"pst", true}});
    EXPECT_EQ(offers(), "U_Btn ");
    table.callU();
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 15}}}));
    say(R"({"cmd": 15, "pn": 1, "em": "Chưa ù"})");
    EXPECT_EQ(offers(), "U_Btn ");
    game->playMove({{"cmd", 2}, {"pn", 1}, {"c", 50}, {"np", 2}, {"na", 90}, {"em", nullptr}});
    EXPECT_EQ(offers(), "");
    say(R"({"cmd": 16, "pn": 1})"); // it isn't his turn
    EXPECT_EQ(offers(), "");
    say(R"({"cmd": 53, "pn": 2, "ty": 1, "nu": 1, "pl": [[0, 1, 2], [4, 8, 12, 16]]})");
    EXPECT_EQ(game->boxCardsU->count(), 2);
    EXPECT_FALSE(game->cardRemain_btn->visible);
}

TEST_F(PhomMatchTest, AUThatIsNoneDoesNotTakeTheTurn) {
    begin({{"pst", true}});
    game->CardOwner->select({50});
    table.callU();
    EXPECT_EQ(offers(), "Play_btn- U_Btn- ");
    advance(3s);
    passOver();
    until([&] { return offers() == "Play_btn U_Btn "; });
    for (int none : {-1, 0}) {
        table.callU();
        game->playMove({{"cmd", 53}, {"pn", 1}, {"ty", none}});
        EXPECT_EQ(offers(), "Play_btn U_Btn ") << none;
    }
}

TEST_F(PhomMatchTest, WhetherAnEatMakesAUIsSaidAnew) {
    begin();
    myTurn(90);
    say(R"({"cmd": 16, "pn": 1})");
    auto before = state();
    table.press("AnPhom_btn");
    EXPECT_EQ(offers(), "AnPhom_btn- ");
    say(R"({"cmd": 3, "pn": 1, "em": "Không được"})");
    EXPECT_EQ(state(), before);
    for (bool isU : {false, true}) {
        table.press("AnPhom_btn");
        if (isU) say(R"({"cmd": 16, "pn": 1})"); // before the eat is told
        eat();
        EXPECT_EQ(offers(), isU ? "U_Btn " : "");
        say(R"({"cmd": 54, "pn": 1, "ty": 3, "csd": [31, 23], "c": 27, "prp": 4})");
    }
}

TEST_F(PhomMatchTest, ResultsStandByPlaceAndOthersLast) {
    begin();
    Json rows = Json::parse(R"([[111111, -500, 0, 1, 0, "an"], [222222, -500, 0, 1, 0, "binh"],
                                [333333, 1000, 0, 1, 0, "cuc"], [444444, 0, 0, 1, 0, "dung"]])");
    EXPECT_EQ(
        game->updateInterfaceWhenEndMatchAndGetResultString(
            rows, "111111,0,12,0,0,0,0,0,0,0,,,1,0,0,0,2|333333,0,4,0,0,0,0,0,0,0,,,0,0,0,0,1|222222,0,40"),
        "cuc,1000,Đ: 4;an,-500,Ăn Gà: 1 · Đ: 12;binh,-500,Đ: 40;dung,0,");
    begin();
    EXPECT_EQ(game->updateInterfaceWhenEndMatchAndGetResultString(
                  rows, "111111,0,12,0,0,0,0,0,1,0,,,0,0,0,0,2|333333,2,0,0,0,0,0,0,0,0,,,0,0,0,0,1"),
              "cuc,1000,Ù ;an,-500,;binh,-500,;dung,0,");
    begin();
    game->updateInterfaceWhenEndMatchAndGetResultString(
        rows, "111111,0,12,1,0,0,0,0,0,0,,,0,0,0,0,2|333333,0,4,0,0,0,0,0,0,0,,,0,0,0,0,1");
    EXPECT_FALSE(game->marks[2]->find("Diem_mc")->visible); // somebody pays for a false meld
    EXPECT_EQ(table.textOf("Diem_mc/txt"), "Đền Ăn Láo");
}

TEST_F(PhomMatchTest, TheEndSaysPlacesCoinsAndWhatIsInPlaceOfAScore) {
    begin();
    myTurn(90);
    game->playMove({{"cmd", 12}, {"lc", {Json::object(), {{"cr", {1, 2}}}}}});
    game->updateInterfaceWhenEndMatchAndGetResultString(
        Json::parse(R"([[111111, -500, 0, 1, 0, "an"], [222222, 1500, 0, 1, 0, "binh"]])"),
        "111111,0,12,0,0,0,0,0,1,0,,,0,0,0,0,2|222222,0,40,0,0,0,0,0,0,0,,,0,0,0,0,1");
    advance(400ms);
    auto said = [&](std::size_t place, const char* name) {
        auto node = game->marks[place]->find(name);
        auto text = dynamic_cast<stage::Text*>(node);
        return !node->isShown() ? "" : text ? text->text() : static_cast<stage::BitmapText*>(node)->text();
    };
    EXPECT_EQ(said(0, "tag/Diem_mc/txt"), "Móm");
    EXPECT_EQ(said(1, "tag/Diem_mc/txt"), "Đ: 40");
    EXPECT_EQ(said(0, "loss"), "-500");
    EXPECT_EQ(said(1, "gain"), "+1,500");
    auto medal = game->marks[0]->find<stage::Clip>("place_mc");
    EXPECT_TRUE(medal->visible && medal->currentFrame() == 2);
    EXPECT_EQ(table.textOf("compoUserInfoPlay_2/badge/lbPlace"), "Nhất");
    EXPECT_EQ(game->userSeats[3]->find("boxCardsDown")->alpha, 0); // the discards have made room

    game->handleUnknownObject("UserWinJackpot", {{"uid", me}, {"c", 5000}});
    auto jackpot = game->marks[0]->find<stage::Clip>("winJackpot_mc");
    EXPECT_TRUE(jackpot->isShown());
    int frame = jackpot->currentFrame();
    advance(50ms);
    EXPECT_NE(jackpot->currentFrame(), frame);
}

TEST_F(PhomMatchTest, ADealFindsAnEmptyTable) {
    begin();
    begin({{"lc", {50, 0, 1, 2, 3, 4, 5, 6, 7}}, {"pgf", 2}}, 0ms);
    EXPECT_EQ(game->CardOwner->Cards(), (std::vector{50, 0, 1, 2, 3, 4, 5, 6, 7}));
    EXPECT_FALSE(game->CardOwner->getCardMC(50)->visible); // it flies
}

TEST_F(PhomMatchTest, ADealNeedNotSayAgainWhoPlays) {
    begin();
    myTurn(90);
    begin({{"upi", nullptr}, {"lc", {50, 0, 1, 2, 3, 4, 5, 6, 7, 8}}});
    EXPECT_FALSE(game->spotOf(27)); // a discard of the match before
    game->CardOwner->select({0});
    table.press("Play_btn");
    EXPECT_EQ(sent(1), (std::vector{Json({{"cmd", 2}, {"c", 0}})}));
}

// Many servers leave out what is 0, and so the lowest card.
TEST_F(PhomMatchTest, TheLowestCardIsDrawnAndDiscardedWithoutANumber) {
    begin();
    const char* draw = R"({"cmd": 6, "pn": 1})";
    say(draw); // a refusal without a word: it isn't his to draw
    EXPECT_FALSE(game->CardOwner->getCardMC(0));
    myTurn(90);
    say(draw);
    EXPECT_TRUE(game->CardOwner->getCardMC(0));
    say(R"({"cmd": 2, "pn": 1, "np": 2, "na": 90})");
    EXPECT_TRUE(game->userSeats[0]->find("card_0"));
}

TEST_F(PhomMatchTest, WhoeverIsDealtToHoldsHisCards) {
    Json numberedBySeats = players(), withoutSeats = players();
    numberedBySeats.erase(1);
    numberedBySeats[0]["pn"] = 4;
    numberedBySeats[2]["pn"] = 1;
    for (auto& each : withoutSeats) each.erase("pos");
    for (auto& [all, first] : {std::pair(numberedBySeats, 4), {withoutSeats, 1}}) {
        begin({{"upi", all}, {"pgf", first}});
        EXPECT_EQ(handSize(), 10) << all;
        game->CardOwner->select({50});
        EXPECT_EQ(offers(), "Play_btn ") << all;
    }
}

TEST_F(PhomMatchTest, WhoHasToDrawFindsTheDeck) {
    begin();
    game->playMove({{"cmd", 6}, {"pn", 4}, {"c", 52}}); // without a count
    EXPECT_EQ(table.textOf("CardRemain_btn/number/txt"), "14");
    game->playMove({{"cmd", 6}, {"pn", 4}, {"c", 52}, {"rct", 0}}); // or one too few
    EXPECT_FALSE(game->cardRemain_btn->isShown());
    myTurn(90);
    table.press("CardRemain_btn");
    game->playMove({{"cmd", 6}, {"pn", 1}, {"c", 0}});
    advance(600ms);
    game->CardOwner->select({0});
    EXPECT_EQ(offers(), "Play_btn ");
}

// The company may be quicker than the deal.
TEST_F(PhomMatchTest, MovesThatComeWhileCardsFlyCount) {
    begin({{"pgf", 3}}, 300ms);
    game->playMove({{"cmd", 2}, {"pn", 3}, {"c", 1}, {"np", 4}, {"na", 90}});
    game->playMove({{"cmd", 6}, {"pn", 4}, {"c", 52}, {"rct", 13}, {"na", 2}});
    myTurn(90);
    advance(1s);
    EXPECT_EQ(table.textOf("CardRemain_btn/number/txt"), "13");
    EXPECT_EQ(game->CardOwner->selectedCards(), (std::vector{31, 23}));
    EXPECT_EQ(offers(), "AnPhom_btn draw");
}

TEST_F(PhomMatchTest, AThirdMeldLeavesButtonsAndTheEdgeFree) {
    begin();
    for (int player : {2, 3, 4}) {
        Json melds = Json::array();
        for (int id = 1; id <= 3; ++id) {
            int card = 4 * (3 * player + id - 7);
            melds.push_back(meld(10 * player + id, -1, -1, {card, card + 1, card + 2}));
        }
        game->playMove({{"cmd", 4}, {"pn", player}, {"ph", melds}, {"np", 1}, {"na", 90}});
    }
    advance(1s);
    for (auto& seat : {game->userSeats[1], game->userSeats[2], game->userSeats[3]}) {
        auto melds = static_cast<phom::BoxCardsPhom*>(seat->find("boxCardsPhom"));
        ASSERT_EQ(melds->count(), 3);
        std::vector<float> tops;
        for (auto& each : melds->children()) tops.push_back(each->toStage({}).y);
        std::ranges::sort(tops);
        EXPECT_GE(tops[0], seat == game->userSeats[3] ? 75 : 7); // below the menu's button
        EXPECT_LE(tops[2] + 84, 632);                            // above the bar
        for (int i : {0, 1}) EXPECT_GE(tops[i + 1] - tops[i], 45) << "its ranks are hidden";
    }
}

TEST_F(PhomMatchTest, WhoComesBackSeesWhoLaysDownLast) {
    Json all = players();
    for (auto& each : all) each["csd"] = Json::array({0, 4, 8});
    auto flag = [&](int discards) {
        if (discards == 4) all[1]["csd"].push_back(12);
        game->handleUnknownObject("recodt",
                                  {{"isp", true}, {"mt", {{"upi", all}, {"nch", 3}, {"cp", 3}, {"na", 90}}}});
        return game->marks[1]->find("AnChot_mc")->visible;
    };
    EXPECT_FALSE(flag(3));
    EXPECT_TRUE(flag(4)); // the second player, before the one with the star
}

// Whatever the server says of them.
TEST_F(PhomMatchTest, WhoComesBackOrWatchesSeesNoHandOfOthers) {
    Json all = players();
    for (int i = 0; i < 4; ++i) all[i]["cr"] = {4 * i, 4 * i + 1, 4 * i + 2};
    auto open = [&] {
        std::string cards;
        for (int card = 0; card < 52; ++card) {
            if (game->spotOf(card)) cards += std::to_string(card) + " ";
        }
        return cards;
    };
    for (bool plays : {true, false}) {
        game->handleUnknownObject("recodt", {{"isp", plays}, {"mt", {{"upi", all}, {"cp", 3}, {"na", 90}}}});
        EXPECT_EQ(open(), "0 1 2 ");
    }
    game->playMove({{"cmd", 12}, {"lc", {Json::object(), {{"cr", {4, 5, 6}}}}}});
    EXPECT_EQ(open(), "0 1 2 4 5 6 ");
}

TEST_F(PhomMatchTest, WhoWatchesSeesTheNextMatch) {
    Json all = players();
    all[0]["uid"] = 555555;
    auto watch = [&](int discard) {
        all[1]["csd"] = {discard};
        game->processGameDataForViewer({{"upi", all}, {"rct", 12}, {"nch", 1}});
        return game->spotOf(discard).has_value();
    };
    game->processGameDataForViewer({{"upi", Json::array()}}); // none runs
    EXPECT_TRUE(watch(20));
    EXPECT_FALSE(watch(30)); // the same match
    game->updateInterfaceWhenEndMatchAndGetResultString(Json::parse(R"([[222222, 500, 0, 1, 0, "binh"]])"),
                                                        "");
    global.setPlaying(false);
    EXPECT_TRUE(watch(40));
}

TEST_F(PhomMatchTest, ArrowsPointToCardsOfWhichNoneIsPicked) {
    auto& dialog = *game->boxChangePhom_mc;
    auto arrows = [&] {
        return std::ranges::count_if(dialog.find<stage::Sprite>("laid")->children(), [](auto& each) {
            return each->name == "arrowPlaying_mc" && each->visible;
        });
    };
    // The 5 of hearts can take the place of the 8. The queens can't change.
    dialog.show({phom::Phom{.id = 1, .cardAnId = 27, .listCards = {31, 23, 27}},
                 phom::Phom{.id = 2, .cardAnId = 44, .listCards = {46, 45, 44}}},
                {19, 1});
    EXPECT_EQ(arrows(), 2);
    dialog.Close();
    EXPECT_EQ(arrows(), 0);
    dialog.show({phom::Phom{.id = 2, .cardAnId = 44, .listCards = {46, 45, 44}}}, {19, 1});
    EXPECT_EQ(arrows(), 3); // one for the hand
    dialog.find<cards::Hand>("phom_1")->select({46});
    EXPECT_EQ(arrows(), 1);
}

TEST_F(PhomMatchTest, WhatNobodyCanMeanIsPassedOver) {
    begin();
    myTurn(90);
    auto before = state();
    for (auto message :
         {R"({"cmd": 0})", R"({"cmd": 2, "pn": 9, "c": 1, "np": 2})", R"({"cmd": 2, "pn": 2, "c": 99})",
          R"({"cmd": 2, "pn": 1})", R"({"cmd": 4, "pn": 1})", R"({"cmd": 7, "pn": 1})",
          R"({"cmd": 94, "pn": 1})", // refused without a word
          R"({"cmd": 6, "pn": 1, "c": 52})", R"({"cmd": 3, "pn": 1, "ph": {"eac": 27, "pn": 7}})",
          R"({"cmd": 3, "pn": 1})", R"({"cmd": 4})", R"({"cmd": 5, "pn": 3})",
          R"({"cmd": 53, "pn": 0, "ty": 1})", R"({"cmd": 54, "pn": 2, "ty": 3})", R"({"cmd": 99})"}) {
        say(message);
        EXPECT_EQ(state(), before) << message;
    }
}

TEST_F(PhomMatchTest, OnABoardForTwoTheyFaceEachOther) {
    global.joinedRoom()->setVariable("isolo", true);
    game->updatePosition({global.Me(), global.getUser(222222)}, false);
    begin({{"upi", players(2)}});
    game->playMove({{"cmd", 2}, {"pn", 1}, {"c", 50}, {"np", 2}, {"na", 90}});
    game->playMove({{"cmd", 2}, {"pn", 2}, {"c", 1}, {"np", 1}, {"na", 90}});
    EXPECT_TRUE(game->userSeats[0]->find("card_50"));
    EXPECT_TRUE(game->userSeats[2]->find("card_1"));
    // His cards are played for who has stood up, also when he has sat down again.
    auto clock = [&] { return game->seats->of(me)->find("clock_mc")->visible; };
    EXPECT_TRUE(clock());
    game->userLeaveGame(me, 1);
    game->updatePosition({global.Me(), global.getUser(222222)}, false);
    game->playMove({{"cmd", 2}, {"pn", 1}, {"c", 49}, {"np", 2}, {"na", 90}});
    game->playMove({{"cmd", 2}, {"pn", 2}, {"c", 2}, {"np", 1}, {"na", 90}});
    EXPECT_FALSE(clock());
    game->userLeaveGame(222222, 2); // his discards stay where they are
    EXPECT_TRUE(game->userSeats[2]->find("card_1"));
}

TEST_F(PhomMatchTest, TheOwnerChoosesWhetherAFlushCounts) {
    auto& panel = *game->rulePanel();
    EXPECT_EQ(panel.Rule(), "1,4");
    panel.setRule("13,3");
    EXPECT_EQ(panel.Rule(), "1,3,4");
}

} // namespace
