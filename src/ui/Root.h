#pragma once
#include <string>

namespace ui {

// What the toolkit asks of the program's root object, which implements this. There is one at a time.
class Root {
public:
    Root();
    virtual ~Root();
    Root(const Root&) = delete;
    Root& operator=(const Root&) = delete;
    static Root& current();

    virtual std::string languageId() const = 0; // "vi", "en", "km" …
    virtual std::string currency() const = 0;   // the word for coins
    virtual void playSoundClick() = 0;
    virtual void playSoundShowPopup() = 0;
    // Whether a phone trembles with what happens in a game. Switched on, it does so once.
    virtual bool shakeOn() const = 0;
    virtual void setShakeOn(bool on) = 0;
    // Takes away the cover over the whole program.
    virtual void endLoad() = 0;
};

} // namespace ui
