#pragma once
#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>

// Loose readings of JSON values, as servers send them: a number may come as text, a flag as 0 or "0". Sources
// that build values or walk through lists include <nlohmann/json.hpp> themselves.
namespace base {

using Json = nlohmann::json;

// The value of a text, or nothing when it isn't JSON or goes deeper than 100 levels. Letters that were cut in
// two are mended.
std::optional<Json> parseJson(std::string_view text);
// Makes all addresses in it whole, as wholeAddress() does.
void completeAddresses(Json& value);
// Compact, with whole numbers written without a fraction; broken UTF-8 is replaced.
std::string stringify(const Json& value);

// The member of an object, or null: for a missing key, and for a value that is no object.
const Json& member(const Json& object, std::string_view key);
// The same for a place in a list.
const Json& element(const Json& list, std::size_t place);
// The list under that key, or an empty one.
const Json& listOf(const Json& object, std::string_view key);

// As ECMAScript converts: null is 0, true is 1, a text is read as a whole; NaN when it isn't a number.
double number(const Json& value);
// Towards zero; nothing when the value is neither a number nor the text of one, or doesn't fit.
std::optional<int> readInteger(const Json& value);
int integer(const Json& value, int otherwise = 0);
// The id of a user or a room: a number, or the text of one.
using Id = std::int64_t;
std::optional<Id> readId(const Json& value);
// A number as ECMAScript writes it, "true" and "false"; empty for null; JSON for lists and objects.
std::string text(const Json& value);
// The text that somebody or something is called by, see longestName in base/Text.h.
std::string name(const Json& value);
// False for null, false, 0, NaN, "", "0" and "false".
bool flag(const Json& value);

double number(const Json& object, std::string_view key);
int integer(const Json& object, std::string_view key, int otherwise = 0);
std::string text(const Json& object, std::string_view key);
std::string name(const Json& object, std::string_view key);
bool flag(const Json& object, std::string_view key);

} // namespace base
