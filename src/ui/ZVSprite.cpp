#include "ui/ZVSprite.h"
#include "stage/Motion.h"

namespace ui {

namespace {

void end(stage::Node* node) {
    Ref<stage::Node> held = node;
    if (auto* disposable = dynamic_cast<ZVSprite*>(node)) return disposable->dispose();
    if (auto* sprite = dynamic_cast<stage::Sprite*>(node)) {
        auto inside = std::vector<Ref<stage::Node>>(sprite->children().begin(), sprite->children().end());
        for (auto& each : inside) end(each);
    }
    node->cutTies();
    node->removeListeners();
    stage::stopMotions(node);
}

} // namespace

void ZVSprite::dispose() {
    removeAllChild();
    cutTies();
    removeListeners();
    stage::stopMotions(this);
}

void ZVSprite::removeAllChild() {
    while (count() > 0) {
        Ref<stage::Node> child = children().back();
        remove(child);
        end(child);
    }
}

} // namespace ui
