#pragma once
#include "stage/TextInput.h"
#include "ui/Choices.h"
#include "ui/PlateButton.h"

namespace support {

using stage::Ref;

// Coins for the credit of a phone card: whose card it is, its serial number, and the code that was scratched
// free. It lets only what can be a card go to the club.
class CardForm : public ui::ZVSprite {
public:
    enum Type { MOBI = 0, VIETTEL = 2, VINA = 3 }; // as the club counts them

    CardForm();
    // For a Viettel card again; what has been typed stays.
    void reset(const std::string& rate);
    void clear(); // that card is used up

    struct Card {
        std::string serial, code;
        Type type;
    };
    base::Call<const Card&> onSend;
    base::Call<const std::string&> onMistake; // what is wrong with it, in words

private:
    Ref<stage::TextInput> addInput(const char* name, float y, const char* filter);
    void choose(int type);
    void send();

    int type = VIETTEL;
    Ref<stage::Clip> cardSelectedMC = addNew<stage::Clip>("cardSelectedMC", "PhoneCard");
    Ref<stage::Text> lblTyGia;
    Ref<ui::Choices> operators = addNew<ui::Choices>("operators", 64.0f, 22.0f);
    Ref<stage::TextInput> txtSerial, txtCode;
    Ref<ui::PlateButton> btnNapGold;
};

} // namespace support
