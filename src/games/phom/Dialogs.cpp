#include "games/phom/Dialogs.h"
#include "games/phom/rules/U9LaRule.h"
#include "stage/Effects.h"
#include "stage/Input.h"

namespace phom {

namespace {

constexpr float cardWidth = 91.5f, cardHeight = 122;

Ref<stage::Text> addTitle(stage::Sprite& to, float width) {
    auto title = to.addNew<stage::Text>(
        "lbTitle", "", stage::TextStyle{.size = 28, .weight = 800, .align = stage::Align::center});
    title->setField(width, stage::Overflow::shrink);
    return title;
}

} // namespace

// --- Which of two melds.

namespace {

constexpr float selectWidth = 420, rowHeight = 150, selectTop = 58;

} // namespace

DialogSelect::DialogSelect()
    : PopupRed(selectWidth, selectTop + 2 * rowHeight, 25, {}, false),
      lbTitle(addTitle(*container, selectWidth)) {
    addRow("DongHang_mc", DONG_HANG);
    addRow("LienTiep_mc", LIEN_TIEP);
    visible = false;
}

void DialogSelect::setTitle(const std::string& markup) { lbTitle->setMarkup(markup); }

void DialogSelect::addRow(const std::string& childName, Choice choice) {
    auto row = container->addNew<stage::Button>(childName);
    row->y = selectTop + rowHeight * static_cast<float>(choice);
    row->drawing().round({0, 0, selectWidth, rowHeight - 12}, 12, stage::Fill(0x06101D, 0.7f),
                         {1.6f, {0xD9A040}});
    auto glow = [node = row.get()](bool isOver) {
        node->setEffects(isOver ? std::optional(stage::Effects{.glow = 8, .glowColor = {0xEFC36A}})
                                : std::nullopt);
    };
    row->on(stage::Pointer::enter, this, [glow] { glow(true); });
    row->on(stage::Pointer::leave, this, [glow] { glow(false); });
    row->on(stage::Pointer::click, this, [this, choice] {
        hide();
        onSelect(choice);
    });
    rows.push_back(row->addNew<cards::CardRow>("cards", &U9LaRule::getCard,
                                               cards::CardRow::Form{cardWidth, cardHeight, {44, 0}}));
}

void DialogSelect::Show(const Cards& group, const Cards& run) {
    for (Choice choice : {DONG_HANG, LIEN_TIEP}) {
        auto& row = rows[choice];
        row->show(choice == DONG_HANG ? group : run);
        row->place((selectWidth - row->length()) / 2, (rowHeight - 12 - cardHeight) / 2);
    }
    appear();
}

// --- Another meld around an eaten card.

namespace {

constexpr float changeWidth = 760, phomTop = 66, buttonTop = 198, handTop = 288, changeHeight = 412;
constexpr float gap = 3, lift = 15; // beside the eaten card; of a card that is picked
constexpr float phomWidth = 2 * cardWidth + gap + 44, phomStep = phomWidth + 30;

} // namespace

BoxChangePhom_mc::BoxChangePhom_mc()
    : PopupRed(changeWidth, changeHeight), lbTitle(addTitle(*container, changeWidth)) {
    on(CLOSED, this, &BoxChangePhom_mc::hide);
    visible = false;
}

void BoxChangePhom_mc::setTitle(const std::string& title) { lbTitle->setText(title); }

void BoxChangePhom_mc::show(const std::vector<Phom>& melds, const Cards& hand) {
    laid->removeAllChild();
    boxes.clear();
    hints.clear();
    float left = (changeWidth - phomStep * static_cast<float>(melds.size()) + 30) / 2;
    for (auto& phom : melds) {
        addBox(phom, left);
        left += phomStep;
    }
    float room = (changeWidth - cardWidth) / std::max(1.0f, static_cast<float>(hand.size()) - 1);
    myCards_mc =
        addCards("myCards_mc", cards::sortedDown(hand), {changeWidth / 2, handTop}, std::min(80.0f, room));
    addHint(myCards_mc, changeWidth / 2);
    Cards proposed;
    for (auto& phom : melds) {
        Cards more = ChangePhom::candidates(phom, hand);
        proposed.insert(proposed.end(), more.begin(), more.end());
    }
    auto pick = [&](cards::Hand& row) {
        Cards own = row.Cards();
        std::erase_if(own, [&](int card) { return !U9LaRule::ExistInList(card, proposed); });
        row.select(own);
    };
    pick(*myCards_mc);
    for (auto& box : boxes) pick(*box.free);
    showHideButtonChangePhom();
    appear();
}

Ref<cards::Hand> BoxChangePhom_mc::addCards(const std::string& childName, const Cards& ids, Point middle,
                                            float step) {
    auto row = laid->addNew<cards::Hand>(childName, &U9LaRule::getCard,
                                         cards::HandForm{.width = cardWidth,
                                                         .height = cardHeight,
                                                         .lift = lift,
                                                         .step = [step](std::size_t) { return step; },
                                                         .middle = middle.x});
    row->y = middle.y;
    row->AddCards(ids);
    row->showAll();
    row->onSelection = {this, &BoxChangePhom_mc::showHideButtonChangePhom};
    return row;
}

void BoxChangePhom_mc::addBox(const Phom& phom, float left) {
    std::size_t number = boxes.size();
    auto eaten = laid->addNew<cards::Card>("cardAn", phom.cardAnId, &U9LaRule::getCard);
    eaten->fit(cardWidth, cardHeight);
    eaten->place(left, phomTop);
    eaten->touchable = false;
    eaten->cover();
    Cards free = phom.listCards;
    std::erase(free, phom.cardAnId);
    auto row = addCards("phom_" + std::to_string(number + 1), free,
                        {left + phomWidth - (cardWidth + 44) / 2, phomTop}, 44);
    auto button = laid->addNew<ui::TextureButton>("changePhom_btn_" + std::to_string(number + 1),
                                                  "BtnDoiPhom", atlasPhom.gameId, atlasPhom.name);
    button->place(left + (phomWidth - 136) / 2, buttonTop);
    button->on(stage::Pointer::click, this, [this, number] { change(number); });
    for (std::size_t i = 0; i < free.size(); ++i)
        addHint(row, left + phomWidth - cardWidth - 44 + 44 * static_cast<float>(i) + 22);
    boxes.push_back({phom, row, button});
}

void BoxChangePhom_mc::addHint(const Ref<cards::Hand>& row, float x) {
    constexpr float size = 0.6f;
    auto arrow = laid->addNew<HintArrow>("arrowPlaying_mc");
    arrow->scaleX = arrow->scaleY = size;
    arrow->place(x - 20 * size, row->y - 52 * size);
    arrow->show(true);
    hints.push_back({row, arrow});
}

void BoxChangePhom_mc::hide() {
    visible = false;
    for (auto& hint : hints) hint.arrow->show(false); // they would go on
}

std::optional<Cards> BoxChangePhom_mc::changed(const Box& box) const {
    return ChangePhom::newPhom(box.phom, box.free->selectedCards(), myCards_mc->selectedCards());
}

void BoxChangePhom_mc::showHideButtonChangePhom() {
    for (auto& hint : hints) {
        if (!hint.row->selectedCards().empty()) hint.arrow->show(false);
    }
    for (auto& box : boxes) box.changePhom_btn->visible = changed(box).has_value();
}

void BoxChangePhom_mc::change(std::size_t number) {
    auto cards = changed(boxes[number]);
    if (!cards) return;
    hide();
    onChangePhom(boxes[number].phom, *cards);
}

} // namespace phom
