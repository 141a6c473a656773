#pragma once
#include "stage/TextInput.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// The line in which a player writes to the table. It closes with the return key, or when it is left.
class CompoChat : public ui::ZVSprite {
public:
    CompoChat();
    void Show();
    void Hide();

private:
    void onEnter();
    void count();

    Ref<stage::TextInput> input;
    Ref<stage::Text> letters; // how many are written, and may be
};

} // namespace table
