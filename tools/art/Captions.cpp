/*
 * Reads the table of each language and refuses a missing key, an empty text or a letter that the
 * fonts lack. As the tables end up with the same keys, has() can ask just one of them.
 */
#include "Captions.h"
#include "Lettering.h"
#include <nlohmann/json.hpp>

namespace art {

namespace {

int lineOfKey(const std::string& text, const std::string& key) {
    auto at = text.find("\"" + key + "\"");
    return at == text.npos ? 1 : lineOf(text, at);
}

std::map<std::string, std::string> readTable(const Path& file, const std::string& text) {
    using Json = nlohmann::ordered_json;
    std::map<std::string, std::string> table;
    std::string twice;
    std::set<std::string> seen;
    // The parsed object holds a key just once, so a repeated one shows only while parsing.
    // Returning true keeps each value.
    auto look = [&](int, Json::parse_event_t event, Json& value) {
        if (event == Json::parse_event_t::key && !seen.insert(value.get<std::string>()).second) twice = value;
        return true;
    };
    Json parsed;
    try {
        parsed = Json::parse(text, look);
    } catch (const Json::parse_error& error) {
        throw Fault(file, lineOf(text, error.byte), error.what());
    }
    if (!parsed.is_object()) throw Fault(file, 1, "isn't a table of captions");
    if (!twice.empty())
        throw Fault(file, lineOfKey(text, twice), "the key \"" + twice + "\" stands here twice");
    for (auto& [key, value] : parsed.items()) {
        if (!value.is_string() || value.get<std::string>().empty()) {
            throw Fault(file, lineOfKey(text, key), "the caption \"" + key + "\" has no text");
        }
        if (countMissing(value) > 0) {
            throw Fault(file, lineOfKey(text, key),
                        "no font has all letters of \"" + value.get<std::string>() + "\"");
        }
        table[key] = value;
    }
    return table;
}

} // namespace

Captions::Captions(const Path& folder) {
    std::map<std::string, std::string> texts;
    for (std::string language : languages) {
        Path file = folder / (language + ".json");
        texts[language] = readFile(file);
        tables[language] = readTable(file, texts[language]);
    }
    // Compares in both directions, once all tables are read. The fault points to the file that has
    // the key, as the other has no line to show.
    for (auto& [language, table] : tables) {
        for (auto& [other, otherTable] : tables) {
            for (auto& [key, caption] : otherTable) {
                if (table.contains(key)) continue;
                throw Fault(folder / (other + ".json"), lineOfKey(texts[other], key),
                            "the caption \"" + key + "\" is missing in " + language + ".json");
            }
        }
    }
}

} // namespace art
