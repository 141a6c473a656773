#pragma once
#include "base/Json.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"
#include <array>

namespace taixiu {

using stage::Ref;

// Three dice.
struct Dice {
    std::vector<int> faces;
    static Dice read(const std::string& text); // "4,3,5"; none when they are no three dice
    bool areThere() const { return faces.size() == 3; }
    int total() const;
    bool isTriple() const;
};

// The plate with the dice of a match: large in the middle while they are read, then at the top of the table.
class ResultDicesMc : public ui::ZVSprite {
public:
    ResultDicesMc();
    void showResult(const Dice& dice, const base::Json& gameConfig);
    void moveEffect(); // to its small place
    bool hasResult() const { return dice[0]->visible; }
    void clear(); // an empty plate at its small place

private:
    std::array<Ref<stage::Clip>, 3> dice;
    Ref<stage::Sprite> pill;
    Ref<stage::Text> diemTong;             // under the large plate
    Ref<stage::Text> txtTotal, txtReading; // beside the small one
};

} // namespace taixiu
