#include "device/Device.h"
#include "games/cards/CompoChiaBai.h"
#include "games/cards/ThrownPile.h"
#include "games/tienlen/BoxCardsOwner.h"
#include "games/tienlen/rules/SmartSelection.h"
#include "games/tienlen/rules/tests/CardText.h"
#include "kit/Kit.h"
#include "stage/Stage.h"

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using tienlen::BoxCardsOwner, tienlen::SmartSelection, tienlen::TienLenMNRule;

namespace {

const auto ids = &tienlen::cardsOf;

class HandTest : public LoopTest {
protected:
    HandTest() {
        hand->onSelection = [this] { ++changes; };
        hand->complete = [this](const std::vector<int>& picked) -> std::optional<std::vector<int>> {
            if (toBeat.empty()) return {};
            return SmartSelection::selectCardAutomatically(picked, toBeat, hand->Cards(), true);
        };
    }
    ~HandTest() override { device::kind() = {}; }

    void deal(const std::string& text) {
        hand->AddCards(ids(text));
        hand->showAll();
    }
    stage::Point at(const std::string& card) { return hand->getCardMC(ids(card)[0])->toStage({10, 100}); }
    void tap(stage::Point place) {
        root->movePointer(place);
        root->pressPointer(place);
        root->releasePointer(place);
        advance(600ms);
    }
    void tap(const std::string& card) { tap(at(card)); }
    auto areSelected(const std::string& text) { return ElementsAreArray(ids(text)); }

    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    stage::Ref<BoxCardsOwner> hand = root->addNew<BoxCardsOwner>("hand");
    std::vector<int> toBeat;
    int changes = 0;
};

TEST_F(HandTest, APressLiftsACardAndTheNextOneLowersIt) {
    deal("3s 5h 9d");
    auto foot = hand->getCardMC(ids("5h")[0])->toStage({100, 200}); // which the card leaves when it is lifted
    tap(foot);
    EXPECT_THAT(hand->selectedCards(), areSelected("5h"));
    EXPECT_EQ(hand->getCardMC(ids("5h")[0])->y, -hand->form.lift);
    tap(foot);
    EXPECT_THAT(hand->selectedCards(), IsEmpty());
    EXPECT_EQ(hand->getCardMC(ids("5h")[0])->y, 0);
    // A nervous finger changes nothing while the card moves.
    root->pressPointer(at("5h"));
    root->releasePointer(at("5h"));
    root->pressPointer(at("5h"));
    EXPECT_THAT(hand->selectedCards(), areSelected("5h"));
    // A release without a press on the hand only ends the gesture.
    root->releasePointer(at("9d"));
    EXPECT_THAT(hand->selectedCards(), areSelected("5h"));
}

TEST_F(HandTest, OnlyAFingerSelectsBySliding) {
    deal("3s 5h 9d 10c");
    auto slide = [&] {
        root->movePointer(at("3s"));
        root->pressPointer(at("3s"));
        for (auto card : {"5h", "9d"}) root->movePointer(at(card));
        root->releasePointer(at("9d"));
        advance(600ms);
    };
    slide();
    EXPECT_THAT(hand->selectedCards(), areSelected("3s"));
    hand->select({});
    advance(600ms);
    device::kind().system = device::Kind::android;
    slide();
    EXPECT_THAT(hand->selectedCards(), areSelected("3s 5h 9d"));
}

TEST_F(HandTest, APickIsCompletedOnceAMove) {
    deal("6c 6d 6h 8s 8c 8d");
    toBeat = ids("5s 5h");
    tap("6h");
    EXPECT_THAT(hand->selectedCards(), areSelected("6d 6h"));
    tap("8d"); // and nothing but that now
    EXPECT_THAT(hand->selectedCards(), areSelected("6d 6h 8d"));
    hand->isCompleted = false;
    hand->select({});
    toBeat.clear();
    advance(600ms);
    tap("8s");
    tap("8d");
    EXPECT_THAT(hand->selectedCards(), areSelected("8s 8d")); // switched off
}

TEST_F(HandTest, PlayedCardsLeaveAndTheRestClosesUp) {
    deal("3s 3c 4s 4c 5s 5c 6s 6c 7s 7c 8s 8c 9s");
    auto edges = [&] {
        auto first = hand->getCardMC(hand->Cards().front())->toStage({0, 0}).x;
        return std::pair{first, hand->getCardMC(hand->Cards().back())->toStage({154, 0}).x};
    };
    EXPECT_EQ(edges(), std::pair(10.0f, 1278.0f));
    tap("3s");
    hand->removeCards(ids("3s 3c 2h")); // the last isn't there
    advance(300ms);
    EXPECT_EQ(hand->Cards().size(), 11u);
    EXPECT_THAT(hand->selectedCards(), IsEmpty());
    EXPECT_EQ(edges(), std::pair(11.0f, 1277.0f));
    // A refused play comes back once.
    hand->AddCards(ids("3c 4s"));
    EXPECT_EQ(hand->Cards().size(), 12u);
    hand->Sort();
    EXPECT_EQ(hand->Cards().front(), ids("3c")[0]);
}

TEST_F(HandTest, TheMustPlayMarkGoesWhenItsCardIsTouched) {
    deal("3s 4h");
    auto marked = [&] { return hand->find("CardMustDown_mc") != nullptr; };
    hand->effectCardFirstPlay(0);
    hand->effectCardFirstPlay(0);
    tap("4h");
    EXPECT_TRUE(marked());
    tap("3s");
    EXPECT_FALSE(marked());
}

TEST_F(HandTest, AllCardsLandBeforeTheDealEnds) {
    auto flight = root->addNew<cards::CompoChiaBai>("flight");
    std::map<int, int> landed;
    int ends = 0;
    flight->on(session::DealCardEvent::FINISH, hand.get(), [&](base::Event& event) {
        ++landed[static_cast<session::DealCardEvent&>(event).data.UserIndex];
    });
    flight->on(session::DealCardEvent::FINISH_ALL, hand.get(), [&] {
        ++ends;
        EXPECT_THAT(landed, ElementsAre(std::pair(1, 13), std::pair(3, 13)));
    });
    flight->DealCards({{.playerNo = 1}, {.playerNo = 3}}, 13);
    advance(1s);
    EXPECT_EQ(ends, 1);
    flight->DealCards({{.playerNo = 1}}, 13);
    flight->stopDealCards();
    advance(1s);
    EXPECT_EQ(ends, 1);
}

TEST_F(HandTest, OnePlayLiesAsideAndOneInTheMiddle) {
    auto pile = root->addNew<cards::ThrownPile>("pile", &TienLenMNRule::getCard);
    auto play = [&](const std::string& text, int place) {
        std::vector<cards::ThrownPile::Start> start;
        for (int id : ids(text)) start.push_back({id, {500, 500}});
        pile->addDownCards(start, place);
    };
    play("3s", 1);
    play("4s 4h", 2); // the first is still on its way
    play("6s", 3);
    advance(1s);
    std::vector<std::string> names;
    for (auto& each : pile->children()) names.push_back(each->name);
    EXPECT_THAT(names, ElementsAre("card_4", "card_7", "card_12"));
    EXPECT_EQ(pile->child("card_12")->x, 592);
    EXPECT_GT(pile->child("card_4")->x, 700); // away from the player at the top
    EXPECT_EQ(pile->child("card_7")->x - pile->child("card_4")->x, 84);
}

} // namespace
