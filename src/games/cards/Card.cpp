#include "games/cards/Card.h"
#include "stage/Clip.h"
#include "ui/AssetsLoader.h"

namespace cards {

Card::Card(int id, Face face) : id(id), face(ui::Assets::getCardResource(face(id))) {
    name = nameOf(id);
    childrenTouchable = false;
    draw("");
}

void Card::fit(float width, float height) {
    scaleX = width / WIDTH;
    scaleY = height / HEIGHT;
}

void Card::draw(const std::string& edge) {
    bool chosen = !edge.empty();
    auto shadow = stage::Clip::picture(chosen ? "LiftedCardShadow" : "CardShadow");
    float drop = chosen ? 11 : 4;
    auto& layers = drawing();
    layers.clear();
    if (shadow) {
        layers.image(shadow, Point{(WIDTH - shadow->width()) / 2, (HEIGHT - shadow->height()) / 2 + drop});
    }
    if (chosen) layers.image(stage::Clip::picture(edge), {-4, -4.4f, WIDTH + 8, HEIGHT + 8.8f});
    layers.image(face, {0, 0, WIDTH, HEIGHT});
}

void Card::cover() {
    if (!child("coverSprite")) addNew<stage::Clip>("coverSprite", "CoverSprite_MC");
}

void Card::uncover() {
    if (auto sprite = child("coverSprite")) sprite->removeFromParent();
}

bool Card::covers(Point point) const { return stage::Rect{0, 0, WIDTH, HEIGHT + foot}.contains(point); }

} // namespace cards
