#include "table/bars/Notice_MC.h"
#include "base/Text.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace table {

using namespace std::chrono_literals;

Notice_MC_Item::Notice_MC_Item(float widest) : widest(widest) {
    touchable = childrenTouchable = false;
    txt = addNew<stage::Text>("txt", "", stage::TextStyle{.size = 20});
    txt->place(20, 10);
}

void Notice_MC_Item::SetText(const std::string& text, float darkness) {
    txt->setField(0);
    txt->setMarkup(base::part(text, 0, base::longestNotice));
    if (widest > 0 && txt->textWidth() > widest) txt->setField(widest);
    drawing().clear();
    drawing().round({0, 0, txt->textWidth() + 40, std::max(46.0f, txt->textHeight() + 20)}, 20,
                    {0x070F1C, darkness}, {1, {0x315A80}});
}

Notice_MC::Notice_MC() { touchable = childrenTouchable = false; }

void Notice_MC::Notice(const std::string& text) {
    constexpr std::size_t most = 5;
    if (objectShowing.size() == most) {
        objectShowing.front()->removeFromParent();
        objectShowing.erase(objectShowing.begin());
    }
    auto item = addNew<Notice_MC_Item>("item", 430.0f); // up to the seat at the top
    item->SetText(text);
    item->place(100, -item->height());
    objectShowing.push_back(item);
    item->timeout.call = {this, [this] {
                              // All stay equally long, so it is the oldest.
                              objectShowing.front()->removeFromParent();
                              objectShowing.erase(objectShowing.begin());
                          }};
    item->timeout.restart();
    float y = 8;
    for (std::size_t i = objectShowing.size(); i-- > 0;) {
        stage::animate(objectShowing[i], 200ms, {.y = y});
        y += objectShowing[i]->height() + 4;
    }
}

void Notice_MC::NoticeTLMN(const std::string& text, base::Time time) {
    if (!item_TLMN) item_TLMN = addNew<Notice_MC_Item>("item_TLMN");
    item_TLMN->SetText(text, 0.8f);
    item_TLMN->place(std::floor((stage::screenWidth - item_TLMN->width()) / 2), stage::screenHeight * 0.35f);
    item_TLMN->visible = true;
    item_TLMN->timeout.call = {this, [this] { item_TLMN->visible = false; }};
    item_TLMN->timeout.restart(time);
}

} // namespace table
