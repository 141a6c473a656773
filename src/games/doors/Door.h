#pragma once
#include "games/doors/PhinhAnimationHandler.h"
#include "stage/Button.h"
#include "stage/Text.h"

namespace doors {

// A field of the table to bet on. It shows what is on it, what all have bet there, whether the player has,
// and whether it has won.
class Door : public stage::Button {
public:
    enum Face { plain, red, ink };
    struct Look {
        stage::Rect area;
        Face face = plain;
        float amountSize = 16;
        float amountLeft = 3; // where the room for the amount begins
        float amountBottom = 6;
        float radius = 9;
        PhinhAnimationHandler::Place chips; // on the door
    };
    Door(int id, const Look& look);

    const int id;
    // What is drawn on it. Its texts turn dark when the door lights up.
    stage::Text* write(const std::string& text, Point place, stage::TextStyle style);
    // The same for a texture of an atlas, centred on `middle`. Once more, it is drawn anew.
    void label(const std::string& texture, const std::string& game, const std::string& atlas, Point middle);
    const Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    // In the table's units.
    PhinhAnimationHandler::Place chips() const;

    void addTotal(double coins) { setTotal(totalBet + coins); }
    double total() const { return totalBet; }
    void addMine(double coins); // what the player himself has bet here, of the total
    double mine() const { return myBet; }
    void setHit(bool isOn);
    bool isHit() const { return hit; }
    void reset();

protected:
    void showState() override;

private:
    void setTotal(double coins);

    Look look;
    double totalBet = 0, myBet = 0;
    bool hit = false;
    std::vector<std::pair<Ref<stage::Text>, stage::Color>> texts;
    std::vector<Ref<stage::Sprite>> labels;
    Ref<stage::Text> amount;
};

} // namespace doors
