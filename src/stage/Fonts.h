#pragma once
#include <string>

struct _PangoContext;

namespace stage {

// The fonts that ship with the program, and no others: a text is laid out the same on every machine.
namespace fonts {

// Made on first use, for texts in stage units without rounding to whole pixels.
_PangoContext* context();

// The family, followed by those that hold the other scripts.
std::string chain(const std::string& family);

// In which size a text that is meant to have `size` is written. Khmer letters are low, and carry marks above
// and below: they are a little larger, and never small.
float sizeOf(const std::string& text, float size);

} // namespace fonts
} // namespace stage
