#pragma once
#include "stage/Clip.h"
#include "stage/TextInput.h"

namespace account {

using stage::Ref;

// A field of a form. One that fails a check gets a red frame, with the reason on its lower edge, until
// something else is typed.
class Field : public stage::TextInput {
public:
    Field(float width, const std::string& icon);
    void refuse(const std::string& reason);
    void reset(const std::string& text = "");

private:
    Ref<stage::Sprite> note = addNew<stage::Sprite>("note");
    Ref<stage::Text> reason = note->addNew<stage::Text>("lbReason", "", stage::TextStyle{.size = 16});
};

// The return key leads from each of these to the next empty one, and sends them when there is none.
void sendOnReturn(const std::vector<stage::TextInput*>& fields, const base::Call<>& send);

} // namespace account
