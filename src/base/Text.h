#pragma once
#include <string>
#include <string_view>
#include <vector>

// Small work on texts. All are UTF-8; where a length or a place is asked for, it counts UTF-16 units, so that
// a letter is one and an emoji two.
namespace base {

int length(std::string_view text);
// What comes from outside may be longer than anybody reads, and to measure it would take minutes: names and
// notices are cut to this before they are shown.
constexpr int longestName = 1000, longestNotice = 10000;
// The units from `from` up to `to`, without splitting a character.
std::string part(std::string_view text, int from, int to);

// What comes from outside may hold broken UTF-8: a sign takes the place of each broken letter.
std::string mended(std::string text);

std::string_view trim(std::string_view text);
// People write addresses with blanks around, and without what a browser puts before "www.".
std::string wholeAddress(std::string_view text);
// The letter of that code, in UTF-8.
std::string character(char32_t code);
// Always at least one piece; an empty separator gives the text whole.
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string join(const std::vector<std::string>& pieces, std::string_view separator);
std::string replaceFirst(std::string_view text, std::string_view what, std::string_view with);
std::string replaceAll(std::string_view text, std::string_view what, std::string_view with);
// A to Z only.
std::string lower(std::string_view text);
// Every letter that has a small form.
std::string lowerAll(const std::string& text);
std::string capitals(const std::string& text); // every letter that has a large one

// As ECMAScript reads and writes numbers: blanks around are ignored, nothing is 0, anything else is NaN.
double toNumber(std::string_view text);
std::string numberText(double value);
// Towards zero, and to the nearest that an int can hold; NaN is 0.
int whole(double value);
// Letters, digits and @*_+-./ stay; the others become %XX or %uXXXX. And back.
std::string escape(std::string_view text);
std::string unescape(std::string_view text);

// Letters, digits, "-", "_" and inner dots: safe as one piece of a path, whoever it comes from.
bool isPlainName(std::string_view name);

} // namespace base
