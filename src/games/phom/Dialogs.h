#pragma once
#include "games/cards/CardRow.h"
#include "games/cards/Hand.h"
#include "games/phom/HintArrow.h"
#include "games/phom/SeatMarks.h"
#include "games/phom/rules/HandSelection.h"
#include "stage/Text.h"
#include "ui/PopupRed.h"
#include "ui/TextureButton.h"

namespace phom {

// Asks which of two melds that share a card is laid down. Who closes it may pick others.
class DialogSelect : public ui::PopupRed {
public:
    DialogSelect();
    void setTitle(const std::string& markup);

    enum Choice { DONG_HANG, LIEN_TIEP }; // of one rank, or a run
    void Show(const Cards& group, const Cards& run);
    void hide() { visible = false; } // without an answer

    base::Call<Choice> onSelect;

private:
    void addRow(const std::string& name, Choice choice);

    const Ref<stage::Text> lbTitle;
    std::vector<Ref<cards::CardRow>> rows;
};

// Exchanges cards between the hand and one of the eaten melds. What could be exchanged is picked already; a
// button shows under each meld that would stay one. Arrows point to cards of which none has been picked yet.
class BoxChangePhom_mc : public ui::PopupRed {
public:
    BoxChangePhom_mc();
    void setTitle(const std::string& title);

    void show(const std::vector<Phom>& melds, const Cards& hand);
    void hide() override;

    // The meld as it was, and its cards after the exchange.
    base::Call<const Phom&, const Cards&> onChangePhom;

private:
    struct Box {
        Phom phom;
        Ref<cards::Hand> free; // its cards without the eaten one
        Ref<ui::TextureButton> changePhom_btn;
    };
    struct Hint {
        Ref<cards::Hand> row;
        Ref<HintArrow> arrow;
    };
    Ref<cards::Hand> addCards(const std::string& name, const Cards& cards, Point middle, float step);
    void addHint(const Ref<cards::Hand>& row, float x);
    void addBox(const Phom& phom, float middle);
    void showHideButtonChangePhom();
    void change(std::size_t number);
    std::optional<Cards> changed(const Box& box) const;

    const Ref<stage::Text> lbTitle;
    const Ref<ui::ZVSprite> laid = container->addNew<ui::ZVSprite>("laid");
    std::vector<Box> boxes;
    std::vector<Hint> hints;
    Ref<cards::Hand> myCards_mc;
};

} // namespace phom
