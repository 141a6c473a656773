#pragma once
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace doors {

using stage::Ref;

// The hash of a match's result, which is known before anybody bets, and later the key that goes with it.
class HashLines : public ui::ZVSprite {
public:
    HashLines();
    void show(const std::string& hash, const std::string& key = "");
    void showMatch(const std::string& text); // its number, below

private:
    Ref<stage::Text> lines, txtMatch;
};

} // namespace doors
