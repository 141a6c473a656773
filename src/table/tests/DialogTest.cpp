#include "base/Package.h"
#include "device/Files.h"
#include "kit/Kit.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "table/bars/Notice_MC.h"
#include "table/dialogs/CompoBetDialogM.h"
#include "table/dialogs/CompoInputPassword.h"
#include "table/dialogs/CompoMatchResult.h"
#include "table/dialogs/CompoReceiveInviteJoinBoard.h"
#include "table/dialogs/CompoSettingM.h"
#include "table/dialogs/StandUpPopUpMC.h"
#include "table/seat/CompoClock.h"
#include "table/seat/CompoTooltipChat.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/tests/QuietRoot.h"
#include <filesystem>
#include <fstream>

using namespace session;
using namespace table;
using testing::ElementsAre;

namespace {

// The dialogs and small pieces of a table, each by itself.
class DialogTest : public LoopTest, public ui::QuietRoot {
protected:
    DialogTest() {
        std::ifstream file(base::packaged("config/glconfig-en.json"));
        global.updateConfig(net::Json::parse(file));
        language = "en";
    }

    void press(const char* name) { root->find(name)->raise(stage::PointerEvent(stage::Pointer::click, {})); }
    // Of all that show below this name, from the top down.
    std::vector<std::string> texts(const char* name) {
        std::vector<std::string> found;
        collect(root->find(name), found);
        return found;
    }
    void collect(stage::Node* node, std::vector<std::string>& found) {
        if (!node || !node->isShown()) return;
        auto text = dynamic_cast<stage::Text*>(node);
        if (text && !text->text().empty()) found.push_back(text->text());
        if (auto sprite = dynamic_cast<stage::Sprite*>(node)) {
            for (auto& each : sprite->children()) collect(each, found);
        }
    }

    Ref<stage::Stage> root = stage::make<stage::Stage>();
    net::VeskClient client;
    Global global;
};

TEST_F(DialogTest, ABetIsWithinReachAndAMultipleOfTen) {
    auto dialog = root->addNew<CompoBetDialogM>("dialog");
    dialog->guests = {{7, "An"}};
    dialog->MinBet = 1005;
    dialog->MaxBet = 50000;
    double agreed = 0;
    root->on(MenuInviteEvent::INVITE_DIALOG, &client,
             [&](base::Event& event) { agreed = static_cast<MenuInviteEvent&>(event).data.setup.betCoin; });
    auto input = root->find<stage::TextInput>("betCoin");
    struct Case {
        const char *typed, *shown, *afterOK;
        double agreed;
    };
    for (auto& [typed, shown, afterOK, bet] : {Case{"0012340", "12,340", "12,340", 12340},
                                               {"", "0", "1,010", 0},
                                               {"1005", "1,005", "1,010", 0},
                                               {"12345", "12,345", "12,340", 0},
                                               {"9999999", "50,000", "50,000", 50000}}) {
        dialog->Show(CompoBetDialogM::CREATE);
        agreed = 0;
        input->focus();
        input->selectAll();
        root->pressKey("Backspace");
        for (const char* digit = typed; *digit; ++digit) root->typeText(std::string(1, *digit));
        EXPECT_EQ(input->text(), shown);
        press("btnSetup");
        EXPECT_EQ(input->text(), afterOK);
        EXPECT_EQ(agreed, bet) << typed;
        EXPECT_EQ(dialog->visible, bet == 0); // and open until it can be agreed
    }
}

// What lies below waits a moment then, for whoever taps twice.
TEST_F(DialogTest, AnAnswerClosesTheDialogAsItsCloseButtonDoes) {
    auto invitation = root->addNew<CompoReceiveInviteJoinBoard>("invitation");
    auto leaving = root->addNew<StandUpPopUpMC>("leaving");
    auto password = root->addNew<CompoInputPassword>("password");
    int closings = 0;
    root->on(ui::Overlay::CLOSING, &client, [&] { ++closings; });
    invitation->Show({"Mai", {500}, 0, 10s}, {}, {});
    press("btnAgree");
    EXPECT_EQ(closings, 1);
    leaving->Show({});
    press("dongY_btn");
    EXPECT_EQ(closings, 2);
    password->show(7, 1, "", "");
    root->typeText("1234");
    press("btnOk");
    EXPECT_EQ(closings, 3);
}

TEST_F(DialogTest, TheTurnTimeIsOneOfThoseOnOffer) {
    auto dialog = root->addNew<CompoBetDialogM>("dialog");
    dialog->setTimeOut("30,30s;60,60s");
    dialog->setSetup({.betTime = 60});
    EXPECT_EQ(dialog->setup().betTime, 60);
    dialog->setSetup({.betTime = 45});
    EXPECT_EQ(dialog->setup().betTime, 60);

    // The words beside a choice take the tap too.
    dialog->Show(CompoBetDialogM::CREATE);
    auto label = root->find<stage::Text>("radio/text");
    ASSERT_EQ(label->text(), "30s");
    auto place = label->toStage({label->width() / 2, label->height() / 2});
    root->movePointer(place);
    root->pressPointer(place);
    root->releasePointer(place);
    EXPECT_EQ(dialog->setup().betTime, 30);
}

TEST_F(DialogTest, ABoardForTwoStaysOneWhenItsBetChanges) {
    struct Panel : ICompoLuat {
        std::string Rule() const override { return "1"; }
        void setRule(const std::string&) override {}
        void showEnable(bool) override {}
        std::string defaultRule() const override { return "1"; }
        bool isSolo() const override { return forTwo; }
        void setSolo(bool value) override { forTwo = value; }
        bool forTwo = false;
    };
    auto dialog = root->addNew<CompoSettingM>("dialog");
    dialog->setCompoLuatGame(stage::make<Panel>());
    dialog->MaxBet = 1000;
    dialog->setSetup({500, 20, "1", true});
    session::Setup agreed;
    root->on(SettingEvent::SETUP, &client,
             [&](base::Event& event) { agreed = static_cast<SettingEvent&>(event).data.setup; });
    dialog->setBetCoin(800);
    press("btnSetup");
    EXPECT_EQ(agreed.betCoin, 800);
    EXPECT_TRUE(agreed.isSolo);

    // Only a game with such a panel has boards for two.
    auto creating = root->addNew<CompoBetDialogM>("creating");
    for (bool has : {true, false}) {
        creating->setCompoLuatGame(has ? stage::make<Panel>() : nullptr);
        creating->Show(CompoBetDialogM::CREATE);
        EXPECT_EQ(creating->find("checkSolo")->isShown(), has);
    }
}

TEST_F(DialogTest, SeveralGuestsAreInvitedAtOnce) {
    auto dialog = root->addNew<CompoBetDialogM>("dialog");
    dialog->guests = {{7, "An"}, {8, "Bé"}};
    dialog->MaxBet = 1000;
    std::vector<std::string> invited;
    root->on(MenuInviteEvent::INVITE_DIALOG, &client, [&](base::Event& event) {
        for (auto& guest : static_cast<MenuInviteEvent&>(event).data.guests)
            invited.push_back(guest.NickName);
    });
    dialog->Show(CompoBetDialogM::INVITE);
    press("btnSetup");
    EXPECT_THAT(invited, ElementsAre("An", "Bé"));
}

TEST_F(DialogTest, AResultHasARowForEachPlayer) {
    auto box = root->addNew<CompoMatchResult>("box");
    box->NickName = "An;1";
    box->ResultData = "<b>Mai</b>,126000,First;" + resultName(box->NickName) + ",-126000,;";
    box->Show();
    box->Show();
    EXPECT_THAT(texts("box/list"),
                ElementsAre("1", "<b>Mai</b>", "+126,000", "First", "2", "An 1", "-126,000"));
}

TEST_F(DialogTest, NoPackagedNoteOfAResultIsCutInTheMiddle) {
    for (auto& language : std::filesystem::directory_iterator("config/game")) {
        for (auto& game : std::filesystem::directory_iterator(language)) {
            auto texts = base::parseJson(*device::readFile(game.path())).value();
            for (auto& [key, text] : texts.items()) {
                bool isNote = key.starts_with("{") && !key.starts_with("{ButtonText_");
                EXPECT_FALSE(isNote && base::text(text).find_first_of(",;") != std::string::npos)
                    << game << key;
            }
        }
    }
}

TEST_F(DialogTest, WhoLosesTheSameHasTheSamePlace) {
    auto box = root->addNew<CompoMatchResult>("box");
    box->ResultData = "a,900,;b,-300,;c,-300,;d,-500,";
    box->Show();
    EXPECT_THAT(texts("box/list"),
                ElementsAre("1", "a", "+900", "2", "b", "-300", "2", "c", "-300", "4", "d", "-500"));
}

TEST_F(DialogTest, CoinsRiseClearOfTheNameWhereverTheSeatStands) {
    auto seat = root->addNew<CompoUserInfoPlay>("seat");
    for (float y : {4.0f, 30.0f, 85.0f, 107.0f, 135.0f, 365.0f}) {
        SCOPED_TRACE(y);
        seat->place(600, y);
        seat->showEffectCoin(-1000);
        auto amount = seat->find("coinEffect/fontB");
        for (auto time : {0s, 3s}) {
            advance(time);
            float middle = amount->toStage({0, amount->height() / 2}).y, half = 20;
            EXPECT_TRUE(middle + half <= y || middle - half >= y + 28) << middle;
            EXPECT_GE(middle - half, 58); // the header ends there
        }
    }
}

TEST_F(DialogTest, CoinsRiseAboveTheSeatOfATableThatStillSlidesIn) {
    auto table = root->addNew<stage::Sprite>("table");
    auto seat = table->addNew<CompoUserInfoPlay>("seat");
    seat->place(600, 400);
    for (float from : {-1280.0f, 1280.0f}) {
        table->x = from;
        seat->showEffectCoin(50000);
        table->x = 0;
        auto amount = seat->find("coinEffect/fontG");
        EXPECT_NEAR(amount->toStage({150, 0}).x, 600 + CompoUserInfoPlay::WIDTH / 2, 1) << from;
    }
}

TEST_F(DialogTest, ALossSoonAfterAWinIsShownAsLong) {
    auto effect = root->addNew<CoinEffect>("effect");
    effect->showEffectCoinWin("+500");
    advance(2s);
    effect->showEffectCoinLose("-200");
    advance(2s);
    EXPECT_TRUE(effect->visible);
    advance(2s);
    EXPECT_FALSE(effect->visible);
}

TEST_F(DialogTest, AnInvitationFadesAwayUnansweredAndANewerOneTakesItsPlace) {
    auto dialog = root->addNew<CompoReceiveInviteJoinBoard>("dialog");
    std::string answer;
    auto invite = [&](const std::string& nick) {
        dialog->Show(
            {nick, {500}, 0, 10s}, [&, nick] { answer += "yes " + nick; }, [&] { answer += "no"; });
    };
    invite("Mai");
    advance(10100ms); // it fades already
    invite("Giang");
    advance(9900ms);
    press("btnAgree");
    EXPECT_EQ(answer, "yes Giang");
    invite("Mai");
    advance(10500ms);
    EXPECT_FALSE(dialog->visible);
    EXPECT_EQ(answer, "yes Giang");
}

TEST_F(DialogTest, AClockTellsOnceWhenATurnIsNearlyOverAndOver) {
    auto clock = root->addNew<CompoClock>("clock", 116.0f, 162.0f);
    clock->playerNo = 3;
    std::vector<int> over, late;
    auto noteIn = [&](std::vector<int>& list) {
        return [&](base::Event& event) { list.push_back(static_cast<TimeOverEvent&>(event).data.playerNo); };
    };
    root->on(TimeOverEvent::TIME_OUT, &client, noteIn(over));
    root->on(TimeOverEvent::LAST_SECONDS, &client, noteIn(late));
    float passed = 0;
    clock->callBackFunction = {&client, [&](float seconds) { passed = seconds; }};
    clock->Start();
    advance(14s);
    clock->Start(); // the next turn
    EXPECT_EQ(passed, 0);
    advance(9900ms);
    EXPECT_THAT(late, ElementsAre(3)); // of the first turn
    advance(5s);
    EXPECT_THAT(late, ElementsAre(3, 3));
    EXPECT_TRUE(clock->visible && over.empty());
    advance(200ms);
    EXPECT_FALSE(clock->visible);
    clock->Start(false);
    advance(20s);
    EXPECT_THAT(over, ElementsAre(3));
    EXPECT_EQ(late.size(), 2);
}

TEST_F(DialogTest, AHiddenClockRunsOnUnseen) {
    auto clock = root->addNew<CompoClock>("clock", 116.0f, 162.0f);
    int over = 0;
    root->on(TimeOverEvent::TIME_OUT, &client, [&] { ++over; });
    clock->Start();
    clock->setHidden(true);
    advance(16s);
    EXPECT_EQ(over, 1);
    clock->Start();
    EXPECT_FALSE(clock->visible);
    clock->setHidden(false);
    EXPECT_TRUE(clock->visible);
}

TEST_F(DialogTest, ABalloonHoldsFourLinesWithTheNewestAtItsTail) {
    auto balloon = root->addNew<CompoTooltipChat>("balloon");
    for (auto line : {"a", "b", "c", "d", "e"}) balloon->AppendText(line);
    EXPECT_THAT(texts("balloon"), ElementsAre("a\nb\nc\nd"));
    balloon->setOrient(CompoTooltipChat::BOTTOM_LEFT);
    advance(1600ms);
    EXPECT_THAT(texts("balloon"), ElementsAre("d\nc\nb"));
    advance(4500ms);
    EXPECT_FALSE(balloon->visible);
}

TEST_F(DialogTest, FiveToastsAtMostEachForSevenSeconds) {
    auto notices = root->addNew<Notice_MC>("notices");
    for (auto text : {"1", "2", "3", "4", "5", "6"}) {
        notices->Notice(text);
        advance(1s);
    }
    EXPECT_THAT(texts("notices"), ElementsAre("2", "3", "4", "5", "6"));
    advance(2500ms);
    EXPECT_THAT(texts("notices"), ElementsAre("3", "4", "5", "6"));
}

TEST_F(DialogTest, ALongToastLeavesTheSeatAtTheTopInSight) {
    auto notices = root->addNew<Notice_MC>("notices");
    notices->Notice(
        "You will be removed from the table after this match, because its host has asked for it.");
    EXPECT_LT(notices->find("item")->bounds().right(), 582);
}

} // namespace
