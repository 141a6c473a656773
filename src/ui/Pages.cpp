#include "ui/Pages.h"

namespace ui {

Pages::Pages() {
    for (auto change : {Overlay::OPENED, Overlay::CLOSED}) on(change, this, &Pages::rest);
}

std::vector<Overlay*> Pages::all() const {
    std::vector<Overlay*> found;
    for (auto& node : children()) {
        if (auto page = dynamic_cast<Overlay*>(node.get())) found.push_back(page);
    }
    return found;
}

Overlay* Pages::top() const {
    auto pages = all();
    auto found = std::find_if(pages.rbegin(), pages.rend(), [](auto* page) { return page->isOpen(); });
    return found == pages.rend() ? nullptr : *found;
}

bool Pages::handleBack() {
    auto page = top();
    if (page && !page->handleBack()) page->hide();
    return page;
}

// Closed ones too: they may still hold what the last player saw.
void Pages::putAway() {
    for (auto page : all()) page->putAway();
}

void Pages::rest() {
    auto moving = top();
    for (auto page : all()) {
        if (page->isOpen()) page == moving ? page->resumeAnimation() : page->pauseAnimation();
    }
}

} // namespace ui
