#pragma once
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

// Switches, boxes and choices. Their art has two frames: off and on.
namespace ui {

// A switch with a knob that is tapped or dragged over.
class OnOffController : public ZVSprite {
public:
    static constexpr std::string_view EVENT_CHANGE = "ooc_change"; // bubbles

    explicit OnOffController(const std::string& label = "");
    bool isON() const { return mc_control->currentFrame() == 2; }
    void setON(bool on) { mc_control->gotoAndStop(on ? 2 : 1); } // raises nothing

private:
    void onPress();
    void onMove();
    void flip();

    Ref<stage::Clip> face = addNew<stage::Clip>("face", "Switch_mc");
    stage::Clip* mc_control = face->find<stage::Clip>("mc_control"); // its knob and groove
    stage::Text* text = face->find<stage::Text>("txt_label");
    float lastMouseX = 0;
    bool isHeld = false;    // pressed here and not yet released
    bool hasChange = false; // since it was pressed
};

// A box with a label. `change` is raised whenever `selected` is set.
class CheckBox : public ZVSprite {
public:
    static constexpr std::string_view CHANGE = "change";

    explicit CheckBox(const std::string& label = "", const std::string& art = "Check_mc");
    bool isSelected() const { return resource->currentFrame() == 2; }
    void setSelected(bool selected);
    void setEnabled(bool enabled);
    void setLabel(const std::string& label);
    void setColor(stage::Color color) { text->setColor(color); }
    stage::Node* hit(stage::Point point, bool anything = false) override;

protected:
    virtual void onClick() { setSelected(!isSelected()); }
    virtual void onSelected() { raise(CHANGE); }

    Ref<stage::Clip> resource;
    Ref<stage::Text> text;
};

class RadioButton;

// Choices of which one at the most is selected.
class GroupRadio : public base::Object {
public:
    void SetGroupRadio(RadioButton* radio) { listChild.push_back(radio); }
    void ChangeSelectedItem();

private:
    std::vector<base::Weak<RadioButton>> listChild;
};

class RadioButton : public CheckBox {
public:
    static constexpr std::string_view EVENT_CHANGE = "zvororadiochange"; // bubbles; only when selected

    RadioButton(Ref<GroupRadio> group, const std::string& label = "");

protected:
    void onClick() override { setSelected(true); }
    void onSelected() override;

private:
    Ref<GroupRadio> groupRadio;
};

} // namespace ui
