#pragma once
#include "games/doors/PhinhAnimationHandler.h"
#include "stage/Button.h"
#include "stage/Text.h"

namespace doors {

// Where coins of players lie: a door, or what they have bought of one.
class BetPlace {
public:
    virtual ~BetPlace() = default;
    virtual PhinhAnimationHandler::Place chips() const = 0; // in the table's units
    virtual void addTotal(double coins) = 0;
    virtual double total() const = 0;
    virtual void addMine(double coins) = 0; // of the player himself, who has them in the total too
    virtual double mine() const = 0;
};

// A field of the table to bet on. It shows what is on it, what all have bet there, whether the player has,
// and whether it has won.
class Door : public stage::Button, public BetPlace {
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
    void label(const std::string& texture, const std::string& game, const std::string& atlas, Point middle,
               float size = 1);
    const Ref<stage::Sprite> content = addNew<stage::Sprite>("content");

    PhinhAnimationHandler::Place chips() const override;
    void addTotal(double coins) override { setTotal(totalBet + coins); }
    double total() const override { return totalBet; }
    void addMine(double coins) override;
    double mine() const override { return myBet; }
    void setHit(bool isOn);
    bool isHit() const { return hit; }
    void reset();

protected:
    void showState() override;

private:
    void setTotal(double coins);
    void write(double coins); // the total

    Look look;
    double totalBet = 0, myBet = 0;
    bool hit = false;
    std::vector<std::pair<Ref<stage::Text>, stage::Color>> texts;
    std::vector<Ref<stage::Sprite>> labels;
    Ref<stage::Text> amount;
};

} // namespace doors
