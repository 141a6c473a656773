#include "support/shop/CardForm.h"
#include "base/Text.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace support {

using stage::Clip;

namespace {

// How many signs an operator's cards have.
struct Operator {
    CardForm::Type type;
    const char *name, *radio;
    int frame; // of the card's picture
    int serialFrom, serialTo, codeFrom, codeTo;
};
constexpr Operator all[] = {{CardForm::MOBI, "Mobifone", "raMobi", 2, 9, 15, 12, 14},
                            {CardForm::VIETTEL, "Viettel", "raViettel", 3, 11, 15, 13, 15},
                            {CardForm::VINA, "Vinaphone", "raVina", 4, 9, 15, 12, 14}};

constexpr float cardX = 217, fieldsX = 641, wide = 541;

} // namespace

CardForm::CardForm() {
    cardSelectedMC->place(cardX, 222);
    for (auto [field, text] :
         {std::pair("lbFirst", "1"), {"lbSecond", "2"}, {"lbSerial", "12345678901"}, {"lbCode", "1234 56"}})
        cardSelectedMC->find<stage::Text>(field)->setText(text);
    lblTyGia = addNew<stage::Text>(
        "lblTyGia", "", stage::TextStyle{.size = 20, .color = {0xC4D0DC}, .align = stage::Align::center});
    lblTyGia->setField(388, stage::Overflow::wrap);
    lblTyGia->place(cardX, 520);
    lblTyGia->touchable = false;
    operators->place(fieldsX, 222);
    operators->onChoose = {this, &CardForm::choose};
    txtSerial = addInput("txtSerial", 314, "A-Za-z0-9");
    txtCode = addInput("txtCode", 398, "0-9");
    btnNapGold = addNew<ui::PlateButton>("btnNapGold", "RedButton", wide, 72.0f, 26.0f);
    btnNapGold->place(fieldsX, 498);
    btnNapGold->on(stage::Pointer::click, this, &CardForm::send);
    txtSerial->on(stage::TextInput::entered, txtCode.get(), &stage::TextInput::focus);
    txtCode->on(stage::TextInput::entered, this, &CardForm::send);
    std::vector<ui::Choices::Choice> choices;
    for (auto& each : all) choices.push_back({each.type, each.radio, each.name});
    operators->show(choices, wide, true);
    choose(type);
    for (auto& [input, caption] : {std::pair{&txtSerial, "card-serial"}, {&txtCode, "card-code"}}) {
        auto label = (*input)->find<stage::Text>("label");
        label->setText(Clip::caption(caption));
        (*input)->setStart(std::max(164.0f, label->x + label->textWidth() + 20));
    }
    btnNapGold->setText(Clip::caption("card-send"));
}

// Its number is that on the picture of the card.
Ref<stage::TextInput> CardForm::addInput(const char* inputName, float y, const char* filter) {
    auto input = addNew<stage::TextInput>(inputName, wide, 64.0f, stage::TextStyle{.size = 26});
    input->place(fieldsX, y);
    input->filter = filter;
    input->limit = 30;
    input->on(stage::Keys::closed, this, [] { stage::Stage::current().setFocus(nullptr); });
    auto mark = input->addNew<stage::Sprite>("mark");
    mark->place(32, 32);
    mark->drawing().circle({0, 0}, 15, {0xEFC36A});
    mark->addNew<stage::Text>(
            "number", txtSerial ? "2" : "1",
            stage::TextStyle{.size = 18, .color = {0x0B1829}, .weight = 800, .align = stage::Align::center})
        ->place(0, -12);
    auto label = input->addNew<stage::Text>("label", "", stage::TextStyle{.size = 20, .color = {0xA9B5C0}});
    label->place(62, 39 - label->baseline());
    return input;
}

void CardForm::reset(const std::string& rate) {
    choose(VIETTEL);
    lblTyGia->setText(rate);
}

void CardForm::clear() {
    txtSerial->setText("");
    txtCode->setText("");
}

void CardForm::choose(int value) {
    type = value;
    operators->choose(value);
    auto chosen = std::ranges::find(all, value, &Operator::type);
    cardSelectedMC->gotoAndStop(chosen->frame);
    cardSelectedMC->find<stage::Text>("lbOperator")->setText(chosen->name);
}

void CardForm::send() {
    ui::Root::current().playSoundClick();
    auto& card = *std::ranges::find(all, type, &Operator::type);
    struct Rule {
        stage::TextInput* input;
        int from, to; // signs
        const char* otherwise;
    };
    for (auto& [input, from, to, otherwise] :
         {Rule{txtSerial, 1, txtSerial->limit, "card-no-serial"},
          {txtCode, 1, txtCode->limit, "card-no-code"},
          {txtSerial, card.serialFrom, card.serialTo, "card-serial-length"},
          {txtCode, card.codeFrom, card.codeTo, "card-code-length"}}) {
        int signs = base::length(input->text());
        if (signs >= from && signs <= to) continue;
        input->setWrong(true);
        return onMistake(ui::captioned(otherwise, {card.name, std::to_string(from), std::to_string(to)}));
    }
    onSend({txtSerial->text(), txtCode->text(), card.type});
}

} // namespace support
