#pragma once
#include "base/Timer.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// One short message on a dark pill. One that is wider than `widest` takes several lines.
class Notice_MC_Item : public ui::ZVSprite {
public:
    explicit Notice_MC_Item(float widest = 0);
    void SetText(const std::string& text, float darkness = 0.6f);
    base::Timer timeout{std::chrono::seconds(7), {}, 1};

private:
    const float widest;
    Ref<stage::Text> txt;
};

// Short messages at the top left of a table, the newest first; and one in the middle.
class Notice_MC : public ui::ZVSprite {
public:
    Notice_MC();
    void Notice(const std::string& text);
    void NoticeTLMN(const std::string& text, base::Time time = std::chrono::seconds(3));

private:
    std::vector<Ref<Notice_MC_Item>> objectShowing; // the oldest first
    Ref<Notice_MC_Item> item_TLMN;
};

} // namespace table
