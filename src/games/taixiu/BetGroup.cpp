#include "games/taixiu/BetGroup.h"
#include "games/taixiu/rules/TaiXiuRules.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include <nlohmann/json.hpp>

namespace taixiu {

using doors::Door;
using stage::Align;
using stage::TextStyle;

namespace {

// The inside of the tray, and its rows.
constexpr float edge = 136, top = 122, wide = 1008, gap = 6, sideWidth = 150;
constexpr float middleLeft = edge + sideWidth + 8, middleWidth = wide - 2 * sideWidth - 16;
constexpr float totalsTop = 238, pairsTop = 383, facesTop = 488, facesHeight = 119;
constexpr stage::Color soft{0xE3BDB2};
constexpr const char* atlas = "atlasTaiXiu";

void face(Door& on, int value, float x, float y, float size) {
    auto die = on.content->addNew<stage::Picture>(
        "die", stage::Clip::picture("Dice", "die-" + std::to_string(value)));
    die->fit(size, size * die->height() / die->width());
    die->place(x, y);
}

} // namespace

BetGroup::BetGroup() { name = "betGroup"; }

Door* BetGroup::add(int id, Door::Look look) {
    auto made = stage::make<Door>(id, look);
    made->on(stage::Pointer::click, this, [this, id] {
        if (EnableBetGroup) onBet(id);
    });
    Sprite::add(made);
    return (all[id] = made);
}

void BetGroup::heading(float x, float baseline, const std::string& text, int rate) {
    auto name = addNew<stage::Text>("heading", text, TextStyle{.size = 16, .weight = 800});
    name->place(x, baseline - name->baseline());
    auto pays = addNew<stage::Text>("rate", "×" + std::to_string(rate), TextStyle{.size = 16, .color = soft});
    pays->place(x + name->textWidth() + 8, name->y);
}

void BetGroup::initialize(const Json& config) {
    removeAll();
    all.clear();
    auto text = [&](const char* key) { return base::text(config, key); };
    auto& rates = TaiXiuRules::CuocRateList;

    // Doubles, any triple, triples.
    constexpr float small = 67, smallHeight = 87, smallTop = top + 21, right = edge + wide;
    heading(edge + 2, top + 13, text("lbCouple"), rates.at(36));
    heading(right - 6 * small - 5 * gap + 2, top + 13, text("lbTriple"), rates.at(42));
    for (int i = 0; i < 6; ++i) {
        float step = static_cast<float>(i) * (small + gap);
        auto both = add(
            36 + i, {.area = {edge + step, smallTop, small, smallHeight}, .chips = {{small / 2, 64}, 22, 4}});
        for (float x : {4.0f, 35.0f}) face(*both, i + 1, x, 9, 28);
        auto three = add(42 + i, {.area = {right - 6 * small - 5 * gap + step, smallTop, small, smallHeight},
                                  .chips = {{small - 11, 28}, 18, 4}});
        face(*three, i + 1, 21, 6, 25);
        for (float x : {7.0f, 35.0f}) face(*three, i + 1, x, 34, 25);
    }
    constexpr float anyLeft = edge + 6 * small + 5 * gap + 10, anyWidth = wide - 12 * small - 10 * gap - 20;
    auto any =
        add(50, {.area = {anyLeft, top, anyWidth, 108}, .amountLeft = 28, .chips = {{18, 100}, 20, 4}});
    // In two lines of the same length; Khmer has no spaces to break at.
    float margin = text("lbAnyPoint").find(' ') != std::string::npos ? 17 : 6;
    auto name =
        any->write(text("lbAnyPoint"), {margin, 3}, {.size = 20, .weight = 800, .align = Align::center});
    name->setField(anyWidth - 2 * margin, stage::Overflow::wrap, 56);
    any->write("×" + std::to_string(rates.at(50)), {anyWidth / 2, 58},
               {.size = 16, .color = soft, .align = Align::center});

    // Small, fourteen totals, big.
    auto side = [&](int id, const char* label, float x, float y, float height, Door::Face color,
                    const char* range) {
        auto made = add(id, {.area = {x, y, sideWidth, height},
                             .face = color,
                             .amountSize = 20,
                             .amountLeft = 44,
                             .chips = {{26, height - 12}, 32, 8}});
        made->label(label, "48", atlas, {sideWidth / 2, 38});
        if (*range) {
            made->write(range, {sideWidth / 2, 62}, {.size = 20, .align = Align::center});
        }
    };
    side(48, "Xiu", edge, totalsTop, 138, Door::ink, "4 – 10");
    side(49, "Tai", right - sideWidth, totalsTop, 138, Door::red, "11 – 17");
    constexpr float totalWidth = (middleWidth - 6 * gap) / 7;
    for (int i = 0; i < 14; ++i) {
        int id = 22 + i;
        auto made = add(id, {.area = {middleLeft + static_cast<float>(i % 7) * (totalWidth + gap),
                                      totalsTop + static_cast<float>(i / 7) * 72, totalWidth, 66},
                             .amountLeft = 24,
                             .chips = {{14, 59}, 20, 4}});
        made->write(std::to_string(id - 18), {10, 0}, {.size = 26, .weight = 800});
        made->write("×" + std::to_string(rates.at(id)), {totalWidth - 9, 10},
                    {.size = 16, .color = soft, .align = Align::right});
    }

    // Fifteen pairs.
    constexpr float pairGap = 5, pairWidth = (wide - 14 * pairGap) / 15;
    heading(edge + 2, pairsTop + 13, text("lbCouple"), rates.at(7));
    int id = 7;
    for (int a = 1; a <= 6; ++a) {
        for (int b = a + 1; b <= 6; ++b, ++id) {
            auto made = add(id, {.area = {edge + static_cast<float>(id - 7) * (pairWidth + pairGap),
                                          pairsTop + 20, pairWidth, 78},
                                 .chips = {{pairWidth / 2, 56}, 20, 4}});
            face(*made, a, pairWidth / 2 - 28, 7, 27);
            face(*made, b, pairWidth / 2 + 1, 7, 27);
        }
    }

    // Even, six faces, odd.
    side(52, "Chan", edge, facesTop, facesHeight, Door::ink, "");
    side(51, "Le", right - sideWidth, facesTop, facesHeight, Door::red, "");
    constexpr float faceWidth = (middleWidth - 5 * gap) / 6;
    for (int i = 0; i < 6; ++i) {
        auto made = add(1 + i, {.area = {middleLeft + static_cast<float>(i) * (faceWidth + gap), facesTop,
                                         faceWidth, facesHeight},
                                .chips = {{faceWidth - 15, 66}, 24, 5}});
        face(*made, i + 1, faceWidth / 2 - 25, 12, 50);
    }
}

Door* BetGroup::door(int id) const {
    auto found = all.find(id);
    return found == all.end() ? nullptr : found->second.get();
}

void BetGroup::reset() {
    for (auto& [id, each] : all) each->reset();
    EnableBetGroup = true;
}

void BetGroup::turnOnHighLightDiceCuoc(const std::set<int>& hit) {
    for (int id : hit) {
        if (auto each = door(id)) each->setHit(true);
    }
}

} // namespace taixiu
