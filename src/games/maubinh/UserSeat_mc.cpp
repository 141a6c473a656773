#include "games/maubinh/UserSeat_mc.h"
#include "games/maubinh/Atlas.h"
#include "stage/Clip.h"
#include "ui/Format.h"

namespace maubinh {

namespace {

// A hand of three rows, and the gain or loss beside the panel.
struct Form {
    Point hand;
    float width, height;
    Point step;
    float label;
    Point pile, pileStep;
    Point notice;
    stage::Align align;
};
constexpr cards::CardRow::Form pile{.width = 60, .height = 80, .step = {0, 0}};

const Form& formOf(int place, bool isMine) {
    using stage::Align;
    static const Form mine{{453, 334}, 102, 135, {68, 80}, 40, {}, {}, {650, 580}, Align::left};
    static const Form others[] = {
        {{516, 323}, 80, 106, {42, 62}, 32, {506, 590}, {5.5f, 0}, {650, 580}, Align::left},
        {{884, 250}, 80, 106, {42, 65}, 32, {1112, 287}, {0, 5.5f}, {1208, 448}, Align::center},
        {{316, 6}, 80, 106, {42, 65}, 32, {567, 60}, {7, 0}, {712, 68}, Align::left},
        {{152, 250}, 80, 106, {42, 65}, 32, {128, 287}, {0, 5.5f}, {76, 448}, Align::center}};
    return isMine ? mine : others[std::clamp(place, 1, 4) - 1];
}

constexpr const char* chiTextures[]{"",     "MauThau", "Dzach", "Thu",   "Xam",
                                    "Sanh", "Thung",   "CuLu",  "TuQui", "ThungPhaSanh"};

stage::TextStyle words(float size, stage::Align align) {
    return {.size = size, .color = {0xF8DC9A}, .weight = 800, .align = align, .contour = 5};
}

} // namespace

UserSeat_mc::UserSeat_mc()
    : baiXoe_mc(addNew<cards::CardRow>("baiXoe_mc", &XapXamRule::getCard, pile)),
      mauBinhText(addNew<stage::Text>("mauBinhText", "", words(34, stage::Align::center))),
      playingNotice_mc(addNew<stage::Text>("playingNotice_mc", "", words(28, stage::Align::left))) {
    touchable = childrenTouchable = false;
    for (auto& above : {Ref<stage::Node>(boBaiXoChi), Ref<stage::Node>(sapHam_mc)}) bringToFront(above);
    bringToFront(mauBinhText);
    bringToFront(winJackpot_mc);
}

void UserSeat_mc::alignUI(int place, bool mine) {
    if (at == place && isMine == mine) return;
    at = place;
    isMine = mine;
    lay();
}

Point UserSeat_mc::pilePlace(int number) const {
    auto& form = formOf(at, isMine);
    auto steps = static_cast<float>(number);
    return {form.pile.x + form.pileStep.x * steps, form.pile.y + form.pileStep.y * steps};
}

void UserSeat_mc::AddCard() {
    baiXoe_mc->add(cards::back);
    layPile();
}

void UserSeat_mc::showPile() {
    baiXoe_mc->show(Cards(13, cards::back));
    layPile();
}

void UserSeat_mc::layPile() {
    for (int i = 0; auto& each : baiXoe_mc->children()) {
        Point place = pilePlace(i++);
        each->place(place.x, place.y);
    }
}

void UserSeat_mc::layDown() {
    baiXoe_mc->show({});
    rows = {};
    for (int chi = 0; chi < 3; ++chi) rows[chi].cards.assign(chi == 0 ? 3 : 5, cards::back);
    lay();
}

void UserSeat_mc::open(const Arrangement& chi) {
    baiXoe_mc->show({});
    for (int i = 0; i < 3; ++i) rows[i] = {.cards = chi[i].cardList};
    lay();
}

void UserSeat_mc::compare(const Arrangement& chi, int number, int won) {
    for (int i = 0; i < number; ++i) rows[i] = {.cards = chi[i].cardList, .isOver = true};
    Chi compared = chi[number];
    rows[number] = {.cards = compared.cardList, .type = compared.Type(), .won = won};
    lay();
}

void UserSeat_mc::endComparison() {
    for (auto& row : rows) {
        row.type = 0;
        row.isOver = false;
    }
    lay();
}

void UserSeat_mc::lay() {
    auto& form = formOf(at, isMine);
    boBaiXoChi->removeAllChild();
    boBaiXoChi->place(form.hand.x, form.hand.y);
    int compared = -1;
    for (int i = 0; i < 3; ++i) {
        if (rows[i].type > 0)
            compared = i;
        else
            layRow(i);
    }
    if (compared >= 0) layRow(compared); // on top of the others
    Point middle{form.hand.x + form.step.x * 2 + form.width / 2, form.hand.y + form.step.y + form.height / 2};
    // One above the other: who hasn't arranged his hand may be swept too.
    mauBinhText->place(middle.x, middle.y - 38 - mauBinhText->textHeight() / 2);
    sapHam_mc->place(middle.x - sapHam_mc->width() / 2, middle.y + 32 - sapHam_mc->height() / 2);
    winJackpot_mc->place(middle.x - 85, middle.y - 85);
    auto style = playingNotice_mc->style();
    style.align = form.align;
    playingNotice_mc->setStyle(style);
    // Beside the cards there is little room.
    float wide = form.align == stage::Align::center ? 144 : 300;
    playingNotice_mc->setField(wide, stage::Overflow::shrink);
    playingNotice_mc->place(form.notice.x - (form.align == stage::Align::center ? wide / 2 : 0),
                            form.notice.y);
    layPile();
}

void UserSeat_mc::layRow(int number) {
    auto& form = formOf(at, isMine);
    auto& row = rows[number];
    if (row.cards.empty()) return;
    auto holder = boBaiXoChi->addNew<ui::ZVSprite>("chi" + std::to_string(number + 1));
    holder->place(number == 0 ? form.step.x : 0, form.step.y * static_cast<float>(number));
    auto shown = holder->addNew<cards::CardRow>(
        "cards", &XapXamRule::getCard,
        cards::CardRow::Form{.width = form.width, .height = form.height, .step = {form.step.x, 0}});
    Cards cards = row.cards;
    XapXamRule::XepGiam(cards);
    shown->show(cards);
    if (row.isOver) shown->coverAll();
    if (row.type == 0) return;
    float wide = shown->length();
    holder->drawing().round({-4, -4, wide + 8, form.height + 8}, 10, row.won > 0 ? 0xE9B857 : 0x7F98AE);
    if (!mauBinhText->text().empty()) return; // a misarranged hand loses, whatever its rows are
    auto label = holder->addNew<stage::Sprite>("TypeCard_mc");
    draw(chiTextures[row.type], *label);
    label->scaleX = label->scaleY =
        std::min(form.label / std::max(1.0f, label->height()), (wide + 20) / std::max(1.0f, label->width()));
    label->place((wide - label->width()) / 2, form.height - label->height() - 4);
}

void UserSeat_mc::showName(const std::string& text) {
    mauBinhText->setText(text);
    lay();
}

void UserSeat_mc::showSapHam(int won) {
    sapHam_mc->drawing().clear();
    sapHam_mc->scaleX = sapHam_mc->scaleY = 0.6f;
    if (won != 0) draw(won > 0 ? "ThangSapHamEffect" : "ThuaSapHamEffect", *sapHam_mc);
    lay();
}

void UserSeat_mc::showNotice(const std::string& text, bool hasWon) {
    playingNotice_mc->setText(text);
    playingNotice_mc->setColor({hasWon ? 0xF8DC9Au : 0xDCE6EEu});
}

void UserSeat_mc::showEffectWinJackpot(double coins) {
    mauBinhText->setText("");
    showSapHam(0);
    showNotice("", false);
    endComparison();
    winJackpot_mc->removeAllChild();
    winJackpot_mc->addNew<stage::Clip>("light", "HUHili")->play();
    auto medal = winJackpot_mc->addNew<stage::Clip>("medal", "HUThangSamLoc");
    medal->find<stage::Text>("lbPlace")->setText("+" + ui::Format::MobileCoinFormat(coins));
}

void UserSeat_mc::reset() {
    winJackpot_mc->removeAllChild();
    rows = {};
    baiXoe_mc->show({});
    showNotice("", false);
    mauBinhText->setText("");
    showSapHam(0);
}

} // namespace maubinh
