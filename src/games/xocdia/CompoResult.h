#pragma once
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace xocdia {

using stage::Ref;

// The board beside the table with the last results, a bead each, and how many of them were even and odd.
// Full, it starts over.
class CompoResult : public ui::ZVSprite {
public:
    CompoResult();
    void setCaptions(const std::string& even, const std::string& odd);
    void updateResult(int result);
    void clearAllResult();

private:
    void showCounts();

    std::vector<int> results;
    Ref<stage::Sprite> beads;
    Ref<stage::Text> textFieldChan, textFieldLe, nChan, nLe;
};

} // namespace xocdia
