#pragma once
#include "account/Field.h"
#include "ui/ClipButton.h"
#include "ui/ZVSprite.h"

namespace account {

// A panel of the login screen in which somebody signs in or up: fields and buttons in a frame, with the lotus
// of the club's emblem on its upper rim. The drawing has all but the fields.
class Form : public ui::ZVSprite {
public:
    Form(const std::string& drawing, float top);

    virtual void appear();
    void leave();

    Ref<Field> addField(const std::string& name, float x, float y, float width, const std::string& icon = "");
    Ref<ui::ClipButton> button(const std::string& part, base::Call<> act); // with its sound

    static constexpr float wide = 560, fieldLeft = 48, fieldWidth = 464;

protected:
    Ref<stage::Clip> drawing;
};

} // namespace account
