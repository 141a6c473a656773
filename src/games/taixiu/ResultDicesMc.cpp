/*
 * Reads three dice from text and shows them on a plate that has two states. showResult puts it
 * large in the middle with the sum beneath, moveEffect shrinks it to its small place with the
 * texts beside it, and clear empties it there from either state. Whether the first die is visible
 * is also how others learn that a result is lying.
 */
#include "games/taixiu/ResultDicesMc.h"
#include "base/Text.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include <numeric>

namespace taixiu {

using namespace std::chrono_literals;
using stage::Align;

namespace {
constexpr stage::Point small{640, 66}, large{640, 330};
constexpr float enlarged = 2.5f;
constexpr float pillTop = 40, pillHeight = 28;
} // namespace

// Values outside 1 to 6 are dropped, and then anything but exactly three faces becomes none:
// "4,7,5" leaves two and so gives an empty result. Callers can therefore take faces to be either
// empty or three valid numbers.
Dice Dice::read(const std::string& text) {
    Dice dice;
    for (auto& each : base::split(text, ",")) {
        double value = base::toNumber(each);
        if (value >= 1 && value <= 6) dice.faces.push_back(static_cast<int>(value));
    }
    if (!dice.areThere()) dice.faces.clear();
    return dice;
}

int Dice::total() const { return std::accumulate(faces.begin(), faces.end(), 0); }
bool Dice::isTriple() const { return areThere() && faces[0] == faces[1] && faces[1] == faces[2]; }

ResultDicesMc::ResultDicesMc() {
    touchable = childrenTouchable = false;
    addNew<stage::Clip>("plate", "ChenBMP")->place(-88, -40);
    constexpr stage::Point places[]{{-34, -18}, {34, -18}, {0, 6}};
    for (int i = 0; i < 3; ++i) {
        dice[static_cast<std::size_t>(i)] = addNew<stage::Clip>("dice" + std::to_string(i + 1), "ResultDice");
        dice[static_cast<std::size_t>(i)]->place(places[i].x - 22, places[i].y - 25);
    }
    pill = addNew<stage::Sprite>("pill");
    diemTong = addNew<stage::Text>(
        "diemTong", "",
        stage::TextStyle{
            .size = 40, .color = {0xF8DC9A}, .weight = 800, .align = Align::center, .contour = 7.5f});
    // It shows on the large plate only, and is sharp there.
    diemTong->scaleX = diemTong->scaleY = 1 / enlarged;
    txtTotal =
        addNew<stage::Text>("txtTotal", "", stage::TextStyle{.size = 26, .color = {0xEFC36A}, .weight = 800});
    txtTotal->place(106, -44);
    txtReading = addNew<stage::Text>("txtReading", "", stage::TextStyle{.size = 20, .weight = 800});
    txtReading->place(106, -8);
    for (auto& each : {txtTotal, txtReading}) each->setField(190, stage::Overflow::shrink);
    clear();
}

void ResultDicesMc::showResult(const Dice& result, const base::Json& config) {
    auto word = [&](const char* key) { return base::text(config, key); };
    for (std::size_t i = 0; i < 3; ++i) {
        // With no dice the faces must not be indexed, so the pictures are hidden instead.
        dice[i]->visible = result.areThere();
        if (result.areThere()) dice[i]->gotoAndStop(result.faces[i]);
    }
    int total = result.total();
    std::string points = std::to_string(total) + " " + word("lbPoint"),
                size = result.isTriple() ? word("lbBao") : word(total > 10 ? "tai" : "xiu");
    diemTong->setText(points + " " + size);
    // The text is laid out at full size but drawn at 1/2.5, so its measures are divided to get the
    // plate's own units: a width of 250 counts as 100, and the pill becomes 124 wide. It grows in
    // height too if the line needs it.
    float width = diemTong->textWidth() / enlarged + 24, lineHeight = diemTong->textHeight() / enlarged,
          height = std::max(pillHeight, lineHeight + 4);
    diemTong->y = pillTop + (height - lineHeight) / 2;
    pill->drawing().clear();
    pill->drawing().round({-width / 2, pillTop, width, height}, pillHeight / 2, {0x12060A, 0.82f});
    visible = pill->visible = true;
    txtTotal->setText(points);
    txtReading->setText(result.isTriple() ? size : size + " · " + word(total % 2 == 0 ? "chan" : "le"));
    // A move to the small place may still be running and would pull the plate away from where it
    // is put next.
    stage::stopMotions(this);
    place(large.x, large.y);
    scaleX = scaleY = enlarged;
    txtTotal->visible = txtReading->visible = false;
    diemTong->visible = true;
    alpha = 0;
    stage::animate(this, 500ms, {.alpha = 1});
}

void ResultDicesMc::moveEffect() {
    diemTong->visible = pill->visible = false;
    // The side texts wait for the end of the move; until then the plate is still large or on its
    // way.
    stage::animate(this, 500ms, {.x = small.x, .y = small.y, .scaleX = 1, .scaleY = 1},
                   {.onEnd = {this, [this] { txtTotal->visible = txtReading->visible = true; }}});
}

void ResultDicesMc::clear() {
    stage::stopMotions(this);
    place(small.x, small.y);
    // Alpha is set back as well, because the fade of showResult may have been stopped halfway.
    scaleX = scaleY = alpha = 1;
    visible = true;
    for (auto& each : dice) each->visible = false;
    pill->visible = false;
    for (auto& each : {diemTong, txtTotal, txtReading}) each->visible = false;
}

} // namespace taixiu
