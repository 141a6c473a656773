/*
 * Shows the card games in the gallery without a server. A table lets one deal, play from a hand
 * and see the others answer, with the deck and the last play kept in the table itself. Each button
 * calls one of its methods, and the events of the flying cards reveal the hand bit by bit. Two
 * further sections show how a won jackpot looks at a seat.
 */
#include "gallery/Gallery.h"
#include "games/cards/CompoChiaBai.h"
#include "games/cards/ThrownPile.h"
#include "games/maubinh/UserSeat_mc.h"
#include "games/phom/SeatMarks.h"
#include "games/tienlen/BoxCardsOwner.h"
#include "games/tienlen/UserSeat_mc.h"
#include "games/tienlen/rules/SmartSelection.h"
#include "ui/AssetsLoader.h"

namespace gallery {

using namespace stage;

namespace {

// Places at the table count from 1 and this array from 0, so place 1, the player himself, is the
// first entry.
constexpr Point seats[] = {{454, 553}, {1148, 278}, {580, 4}, {19, 278}};

// A table on which one player deals, plays his own hand, and sees plays of the others.
class Table : public Sprite {
public:
    Table() {
        addNew<Clip>("cloth", "GreenBoard");
        hand->y = 493;
        int place = 1;
        for (auto& point : seats) {
            auto panel = addNew<Clip>("panel", "UserInGame_mc_Resource");
            panel->place(point.x, point.y);
            // The player's own panel stays hidden, while the overlay for his seat is made like the
            // others.
            panel->visible = place != 1;
            auto seat = make<tienlen::UserSeat_mc>();
            seat->place(point.x, point.y);
            add(seat);
            seat->alignUI(place, place == 1);
            overlays.push_back(seat);
            ++place;
        }
        word->place(640, 280);
        // These four were added by their initializers, before this body put the cloth and the
        // seats over them. Each is brought to the front in turn, so the flight ends up on top,
        // then the hand, the word and the pile.
        for (Node* each : {static_cast<Node*>(pile), static_cast<Node*>(word), static_cast<Node*>(hand),
                           static_cast<Node*>(flight)}) {
            bringToFront(each);
        }
        struct Act {
            const char* texture;
            float x;
            void (Table::*act)();
        };
        for (auto& [texture, x, act] :
             {Act{"BtnLayLuot", 580, &Table::marks}, Act{"BtnPass", 800, &Table::others},
              Act{"BtnPlay", 1030, &Table::play}}) {
            std::string name = texture;
            auto button =
                addNew<cards::ActionButton>(name, tienlen::atlasTLMN, name + "Active", name + "Disable");
            button->place(x, 646);
            button->on(Pointer::click, this, act);
        }
        flight->on(session::DealCardEvent::FINISH, this, &Table::landed);
        flight->on(session::DealCardEvent::FINISH_ALL, this, [this] { hand->Sort(); });
        auto deal = addNew<ui::TextureButton>("deal", "BtnStartGame");
        deal->place(20, 640);
        deal->on(Pointer::click, this, &Table::deal);
        // With no play on the table there is nothing to answer, and the hand gets no suggestion.
        hand->complete = [this](const std::vector<int>& picked) -> std::optional<std::vector<int>> {
            if (last.empty()) return {};
            return tienlen::SmartSelection::selectCardAutomatically(picked, last, hand->Cards(), true);
        };
    }

private:
    // The hand gets its cards before the flight starts, and landed then shows them one by one as
    // the flying ones arrive. What was last played is forgotten, so that the new round starts
    // free.
    void deal() {
        pile->removeAllCards();
        last.clear();
        deck = cards::shuffledDeck(base::Loop::current().random);
        hand->RemoveAll();
        hand->AddCards(take(13));
        flight->DealCards({{1, cards::inRow({4, 493}, {96, 0}), 2, 0},
                           {2, cards::inRow({1078, 333}, {}), 1.05f, -90},
                           {3, cards::inRow({635, 74}, {}), 1.05f, -180},
                           {4, cards::inRow({9, 333}, {}), 1.05f, -90}},
                          13);
    }
    // Takes from the end of the deck, which must hold at least that many cards. They come back
    // sorted by id.
    std::vector<int> take(int count) {
        std::vector<int> taken(deck.end() - count, deck.end());
        deck.resize(deck.size() - static_cast<std::size_t>(count));
        std::sort(taken.begin(), taken.end());
        return taken;
    }
    void landed(session::DealCardEvent& event) {
        // The flight reports the cards of all four places, but only place 1 has a hand to show
        // them in.
        if (event.data.UserIndex == 1) hand->showCardByIndex(event.data.CurrentNumCard);
    }
    void play() {
        std::vector<cards::ThrownPile::Start> from;
        last = hand->selectedCards();
        std::sort(last.begin(), last.end());
        for (int id : last) {
            // The places are read while the cards are still in the hand, so this has to come
            // before removeCards. A card's place is relative to the hand, and adding the hand's
            // own gives the one on the table.
            Node* card = hand->getCardMC(id);
            from.push_back({id, {hand->x + card->x, hand->y + card->y}, 116, 140});
        }
        // With nothing picked, last has already been emptied here, so no play is left to answer.
        if (last.empty()) return;
        pile->addDownCards(from, 1);
        hand->removeCards(last);
        word->show(last);
        hand->isCompleted = false;
    }
    void others() {
        // A play takes three cards at most, so with three left any of them can be served.
        if (deck.size() < 3) return;
        // Goes 1, 2, 3 and then 1 again, and is also the number of cards played. For who = 2 two
        // cards start from seats[2], which is place 3, hence the + 1 below.
        who = who % 3 + 1;
        std::vector<cards::ThrownPile::Start> from;
        last = take(who);
        for (int id : last) from.push_back({id, seats[who]});
        pile->addDownCards(from, who + 1);
    }
    void marks() {
        static const int types[] = {11, 12, 2, 1, 6, 4, 3, 14, 13, -4};
        for (auto& each : overlays) {
            each->reset();
            // round moves on with each seat, so the lines below already see the next number. At
            // the first press the four seats get 11, 12, 2 and 1 and the numbers 1 to 4; the next
            // press goes on with 6.
            each->playEffectUserFinish(types[round++ % 10]);
            each->showEffectNotInRound(round % 3 == 0);
            each->showTextHuongSoai(round % 3 == 1);
            each->showNumRemainCard(round);
        }
        word->show({8, 9, 12, 13, 16, 17});
    }

    Ref<cards::ThrownPile> pile = addNew<cards::ThrownPile>("pile", &tienlen::TienLenMNRule::getCard);
    Ref<tienlen::BoxCardsOwner> hand = addNew<tienlen::BoxCardsOwner>("hand");
    Ref<cards::CompoChiaBai> flight = addNew<cards::CompoChiaBai>("flight");
    Ref<tienlen::GiaTriBaiEffect> word = addNew<tienlen::GiaTriBaiEffect>("word");
    std::vector<Ref<tienlen::UserSeat_mc>> overlays;
    std::vector<int> deck, last;
    int who = 0, round = 0;
};

} // namespace

void Gallery::cards() {
    section("cards", "")->addNew<Table>("table");
    // No server tells of this at a table yet.
    auto jackpot = section("jackpot", "");
    jackpot->addNew<Clip>("cloth", "GreenBoard");
    auto seat = jackpot->addNew<maubinh::UserSeat_mc>("seat");
    seat->alignUI(1, true);
    // The thirteen ids of a whole hand are split first, and the seat opens the result.
    seat->open(maubinh::XapXamRule::splitChi({0, 1, 2, 8, 12, 16, 20, 24, 32, 36, 40, 44, 48}));
    seat->showEffectWinJackpot(2480500);
    auto phomJackpot = section("jackpot-phom", "");
    phomJackpot->addNew<Clip>("cloth", "GreenBoard");
    auto marks = phomJackpot->addNew<phom::SeatMarks>("marks");
    marks->alignUI(1, 320.0f, {850, 633}, true);
    marks->showEffectWinJackpot(2480500);
    marks->showWinnerOrder(1);
    marks->showCoins(480500);
}

} // namespace gallery
