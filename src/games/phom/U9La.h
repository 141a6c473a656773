#pragma once
#include "games/cards/CardTable.h"
#include "games/cards/Hand.h"
#include "games/phom/CardRemain.h"
#include "games/phom/CompoLuatPhom.h"
#include "games/phom/Dialogs.h"
#include "games/phom/U9LaMatch.h"
#include "games/phom/UserSeat_mc.h"

namespace phom {

// Phỏm at the table; U9LaMatch plays its matches.
class U9La : public cards::CardTable {
public:
    explicit U9La(table::IHost& host);

    void setGameConfig(const Json& texts) override;
    table::ICompoLuat* rulePanel() const override { return luat; }
    bool closeOne() override; // a dialog that is open
    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    // These looks are kept apart from those of the other card games. Only the board's can be chosen.
    void setInterfaceBoard(bool modern) override;
    bool getInterfaceBoard() const override;
    void setCardStyle(bool) override {}
    bool getCardStyle() const override;

    // --- For U9LaMatch.
    // One of U9LaConstants.
    void playSound(int id);
    // Says once that the last round has begun.
    void huongDanHaBai();
    // His melds, and beside them his hand.
    void layOwnCards(const BoxCardsPhom::View& melds);
    std::optional<float> leftOfOwnCards() const; // nothing when he has none
    // The middle of the lower edge of the hand at that place.
    Point footOfHand(std::size_t place) const;

    // Where a card is to be seen, in units of the stage.
    struct Spot {
        Point place;
        float width;
    };
    std::optional<Spot> spotOf(int card) const;
    Spot spotOf(const table::CompoUserInfoPlay& panel) const;
    Spot spotOfDeck() const; // or of what the player draws
    // It comes to where it lies now from there.
    void fly(int card, const Spot& from);
    // A back goes there from the deck.
    void flyFromDeck(const Spot& to);
    void showCardWaiting(bool isShown); // what the player draws, until he sees it

    // On the cloth, from below to above.
    std::vector<Ref<UserSeat_mc>> userSeats; // by their places
    const Ref<CardRemain> cardRemain_btn = cloth->addNew<CardRemain>("CardRemain_btn");
    const Ref<BoxCardsPhom> ownPhoms =
        cloth->addNew<BoxCardsPhom>("ownPhoms", BoxCardsPhom::Form{98, 127, 44, {}});
    const Ref<cards::Hand> CardOwner;
    const Ref<ui::ZVSprite> boxCardsU = cloth->addNew<ui::ZVSprite>("boxCardsU"); // the hand of a U
    const Ref<cards::Card> cardWaiting_mc;

    // Over the seats.
    std::vector<Ref<SeatMarks>> marks; // by their places
    Ref<cards::ActionButton> play_btn, anphom_btn, haphom_btn, guiNoi_btn, skip_btn, U_Btn;
    Ref<ui::TextureButton> doiphom_btn;
    const Ref<stage::Sprite> vongHaBai = addNew<stage::Sprite>("VongHaBai_mc");
    const Ref<DialogSelect> selectPhomBox = addNew<DialogSelect>("selectPhomBox");
    const Ref<BoxChangePhom_mc> boxChangePhom_mc = addNew<BoxChangePhom_mc>("boxChangePhom_mc");

private:
    void showJackpot(net::Id user, double coins) override;
    void drawNotice();

    U9LaMatch& match;
    Ref<CompoLuatPhom> luat;
};

} // namespace phom
