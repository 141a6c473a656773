#pragma once
#include "stage/Text.h"
#include "ui/ZVSprite.h"
#include <array>
#include <optional>

namespace maubinh {

// What the player wins or loses at the show-down: with each chi, with aces, and in all.
class NewNotice3Chi_mc : public ui::ZVSprite {
public:
    static constexpr int aces = 3;

    NewNotice3Chi_mc();
    void show(int cell, int won);                     // 0 to 2 for the chi
    void showTotal(const std::string& text, int chi); // "Total: {0} chi"
    void setNameOfAces(const std::string& text) { nameOfAces = text; }
    void reset();

private:
    void lay();

    std::array<std::optional<int>, 4> won;
    int last = -1;
    std::string nameOfAces;
    const stage::Ref<stage::Sprite> cells = addNew<stage::Sprite>("cells");
    const stage::Ref<stage::Text> total, boxtong;
};

std::string withSign(int number);

} // namespace maubinh
