#include "stage/Markup.h"
#include "base/Text.h"
#include <algorithm>
#include <vector>

namespace stage {

namespace {

struct Tag {
    std::string name;       // in small letters
    std::string attributes; // Pango's
};

// Reads the entity at `place` and moves behind it; what is none stands for itself.
std::string entity(std::string_view text, std::size_t& place) {
    std::size_t end = text.find(';', place);
    std::string name(end == text.npos || end - place > 10 ? "" : text.substr(place + 1, end - place - 1));
    std::string found;
    if (name.starts_with("#")) {
        double code = base::toNumber((name[1] == 'x' || name[1] == 'X' ? "0" : "") + name.substr(1));
        bool isHalf = code >= 0xD800 && code < 0xE000; // of a pair, which is no letter by itself
        if (code >= 32 && code < 0x110000 && !isHalf) found = base::character(static_cast<char32_t>(code));
    } else {
        constexpr std::pair<const char*, const char*> known[] = {
            {"lt", "<"}, {"gt", ">"}, {"amp", "&"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00A0"}};
        for (auto& [key, letter] : known) {
            if (name == key) found = letter;
        }
    }
    if (found.empty()) {
        ++place;
        return "&";
    }
    place = end + 1;
    return found;
}

std::string escaped(std::string_view text) {
    std::string result;
    for (char each : text) {
        if (each == '<') {
            result += "&lt;";
        } else if (each == '&') {
            result += "&amp;";
        } else {
            result += each;
        }
    }
    return result;
}

std::string attribute(std::string_view tag, std::string_view name) {
    std::string small = base::lower(tag);
    std::size_t place = small.find(" " + std::string(name) + "=");
    if (place == small.npos) return "";
    place += name.size() + 2;
    char quote = place < tag.size() ? tag[place] : ' ';
    bool quoted = quote == '"' || quote == '\'';
    std::size_t start = place + (quoted ? 1 : 0);
    std::size_t end = quoted ? tag.find(quote, start) : tag.find_first_of(" />", start);
    return std::string(tag.substr(start, end == tag.npos ? end : end - start));
}

std::string attributesOf(const std::string& name, std::string_view tag) {
    if (name == "b" || name == "strong") return " weight=\"800\"";
    if (name == "i" || name == "em") return " style=\"italic\"";
    if (name == "u") return " underline=\"single\"";
    if (name != "font") return "";
    std::string found;
    std::string color = attribute(tag, "color");
    if (color.starts_with("0x")) color = "#" + color.substr(2);
    bool isColor = color.size() == 7 && color[0] == '#' &&
                   color.find_first_not_of("0123456789abcdefABCDEF", 1) == color.npos;
    if (isColor) found += " foreground=\"" + color + "\"";
    double size = base::toNumber(attribute(tag, "size"));
    if (size >= 1 && size <= 400) found += " size=\"" + std::to_string(static_cast<int>(size * 1024)) + "\"";
    return found;
}

} // namespace

std::string toPangoMarkup(const std::string& markup, std::string& plain) {
    std::string result, run;
    std::vector<Tag> open;
    plain.clear();
    auto finish = [&] {
        if (run.empty()) return;
        // Each run carries all that holds for it, so that tags need not be nested.
        std::string attributes;
        for (auto tag = open.rbegin(); tag != open.rend(); ++tag) {
            std::string_view rest = tag->attributes;
            while (!rest.empty()) {
                std::size_t end = rest.find('"', rest.find('"') + 1) + 1;
                std::string one(rest.substr(0, end));
                if (attributes.find(one.substr(0, one.find('='))) == attributes.npos) attributes += one;
                rest.remove_prefix(end);
            }
        }
        result += "<span" + attributes + ">" + escaped(run) + "</span>";
        plain += run;
        run.clear();
    };
    for (std::size_t place = 0; place < markup.size();) {
        char next = markup[place];
        std::size_t end = next == '<' ? markup.find('>', place) : markup.npos;
        if (next == '&') {
            run += entity(markup, place);
        } else if (end == markup.npos) {
            if (next != '\r') run += next;
            ++place;
        } else {
            std::string_view tag(markup.data() + place + 1, end - place - 1);
            place = end + 1;
            bool closing = tag.starts_with("/");
            if (closing) tag.remove_prefix(1);
            std::string name = base::lower(tag.substr(0, tag.find_first_of(" /\t\n")));
            if (name == "br" || (closing && name == "p")) {
                // Spaces around a break would move centred lines aside.
                while (run.ends_with(' ')) run.pop_back();
                place = std::min(markup.find_first_not_of(' ', place), markup.size());
                if (place < markup.size() || name == "br") run += '\n';
            } else if (closing) {
                finish();
                auto partner =
                    std::find_if(open.rbegin(), open.rend(), [&](auto& each) { return each.name == name; });
                if (partner != open.rend()) open.erase(std::next(partner).base());
            } else {
                finish();
                open.push_back({name, attributesOf(name, tag)});
            }
        }
    }
    finish();
    return result;
}

} // namespace stage
