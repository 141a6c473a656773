#pragma once
#include "ui/Root.h"

namespace ui {

// The program's root object where a test has no program.
class QuietRoot : public Root {
public:
    std::string language = "vi", coins = "Chip";
    std::string languageId() const override { return language; }
    std::string currency() const override { return coins; }
    void playSoundClick() override {}
    void playSoundShowPopup() override {}
    bool shakeOn() const override { return false; }
    void setShakeOn(bool) override {}
    void endLoad() override {}
};

} // namespace ui
