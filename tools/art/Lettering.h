#pragma once
#include <string>

namespace art {

// A line of text, or several about one middle, as the outline of its letters. The SVG renderer gets the
// vowels of Khmer wrong; Pango doesn't.
struct Lettering {
    // `weight` is 400 to 800.
    Lettering(const std::string& text, double size, int weight);

    double width = 0, rise = 0; // from the last line up to the first
    std::string path;           // from the left end of the line on which the first letters stand
};

// How many characters of a text no font that ships has.
int countMissing(const std::string& text);

} // namespace art
