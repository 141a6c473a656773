#include "base/Json.h"
#include "base/Text.h"
#include <charconv>
#include <nlohmann/json.hpp>

namespace base {

namespace {

// Numbers without a fraction become whole ones, in the whole tree.
void makeWhole(Json& value) {
    if (value.is_number_float()) {
        double number = value.get<double>();
        if (std::trunc(number) == number && std::abs(number) < 9007199254740992.0) {
            value = static_cast<std::int64_t>(number);
        }
    } else if (value.is_structured()) {
        for (auto& each : value) makeWhole(each);
    }
}

bool hasFraction(const Json& value) {
    if (value.is_structured()) return std::any_of(value.begin(), value.end(), hasFraction);
    return value.is_number_float();
}

// Deeper, whoever walks through the value may run out of stack.
constexpr int deepest = 100;

bool isTooDeep(std::string_view text) {
    int depth = 0;
    bool inText = false;
    for (std::size_t i = 0; i < text.size() && depth <= deepest; ++i) {
        char each = text[i];
        if (each == '"') {
            inText = !inText;
        } else if (inText) {
            i += each == '\\';
        } else if (each == '[' || each == '{') {
            ++depth;
        } else if (each == ']' || each == '}') {
            --depth;
        }
    }
    return depth > deepest;
}

// The unit that is written there as \uXXXX, or 0.
unsigned unitAt(std::string_view text, std::size_t place) {
    unsigned unit = 0;
    if (place + 6 > text.size() || text.substr(place, 2) != "\\u") return 0;
    std::from_chars(text.data() + place + 2, text.data() + place + 6, unit, 16);
    return unit;
}

// Letters beyond the first 65,536 are written as two units. One without the other is half a letter.
std::string withoutHalves(std::string text) {
    auto isFirst = [&](std::size_t place) { return unitAt(text, place) >> 10 == 0xD800 >> 10; };
    auto isSecond = [&](std::size_t place) { return unitAt(text, place) >> 10 == 0xDC00 >> 10; };
    for (std::size_t place = 0; (place = text.find('\\', place)) != text.npos;) {
        if (isFirst(place) && isSecond(place + 6)) {
            place += 12;
            continue;
        }
        if (isFirst(place) || isSecond(place)) text.replace(place, 6, "\\uFFFD");
        place += 2;
    }
    return text;
}

} // namespace

std::optional<Json> parseJson(std::string_view text) {
    if (isTooDeep(text)) return std::nullopt;
    Json value = Json::parse(text, nullptr, false);
    if (value.is_discarded()) value = Json::parse(withoutHalves(mended(std::string(text))), nullptr, false);
    if (value.is_discarded()) return std::nullopt;
    return value;
}

void completeAddresses(Json& value) {
    if (value.is_structured()) {
        for (auto& each : value) completeAddresses(each);
    } else if (value.is_string()) {
        std::string whole = wholeAddress(value.get_ref<const std::string&>());
        if (whole.starts_with("http")) value = std::move(whole);
    }
}

std::string stringify(const Json& value) {
    if (hasFraction(value)) {
        Json whole = value;
        makeWhole(whole);
        return whole.dump(-1, ' ', false, Json::error_handler_t::replace);
    }
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

const Json& member(const Json& object, std::string_view key) {
    static const Json none;
    if (!object.is_object()) return none;
    auto found = object.find(key);
    return found == object.end() ? none : *found;
}

const Json& element(const Json& list, std::size_t place) {
    static const Json none;
    return list.is_array() && place < list.size() ? list[place] : none;
}

const Json& listOf(const Json& object, std::string_view key) {
    static const Json empty = Json::array();
    const Json& found = member(object, key);
    return found.is_array() ? found : empty;
}

double number(const Json& value) {
    switch (value.type()) {
    case Json::value_t::null: return 0;
    case Json::value_t::boolean: return value.get<bool>() ? 1 : 0;
    case Json::value_t::string: return toNumber(value.get_ref<const std::string&>());
    case Json::value_t::array:
    case Json::value_t::object: return std::numeric_limits<double>::quiet_NaN();
    default: return value.get<double>();
    }
}

std::optional<int> readInteger(const Json& value) {
    if (!value.is_number() && !(value.is_string() && !trim(value.get_ref<const std::string&>()).empty())) {
        return std::nullopt;
    }
    double whole = std::trunc(number(value));
    if (!(std::abs(whole) <= std::numeric_limits<int>::max())) return std::nullopt;
    return static_cast<int>(whole);
}

int integer(const Json& value, int otherwise) {
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    return readInteger(value).value_or(otherwise);
}

std::optional<Id> readId(const Json& value) {
    bool mayBe = value.is_number() || (value.is_string() && !value.get_ref<const std::string&>().empty());
    double id = mayBe ? number(value) : std::numeric_limits<double>::quiet_NaN();
    if (!(std::abs(id) < 9007199254740992.0)) return std::nullopt;
    return static_cast<Id>(id);
}

std::string text(const Json& value) {
    if (value.is_null()) return "";
    if (value.is_string()) return value.get<std::string>();
    if (value.is_number_float()) return numberText(value.get<double>());
    return stringify(value);
}

std::string name(const Json& value) {
    std::string line = part(text(value), 0, longestName);
    std::erase(line, '\r');
    std::ranges::replace(line, '\n', ' ');
    return line;
}

bool flag(const Json& value) {
    if (value.is_string()) {
        auto& text = value.get_ref<const std::string&>();
        return !text.empty() && text != "0" && text != "false";
    }
    if (value.is_structured()) return true;
    double asNumber = number(value);
    return asNumber != 0 && !std::isnan(asNumber);
}

double number(const Json& object, std::string_view key) { return number(member(object, key)); }
int integer(const Json& object, std::string_view key, int otherwise) {
    return integer(member(object, key), otherwise);
}
std::string text(const Json& object, std::string_view key) { return text(member(object, key)); }
std::string name(const Json& object, std::string_view key) { return name(member(object, key)); }
bool flag(const Json& object, std::string_view key) { return flag(member(object, key)); }

} // namespace base
