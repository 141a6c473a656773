/*
 * Parses SVG drawings with pugixml and refuses what the renderer would draw wrong, naming file and
 * line. Construction parses, indexes the ids in `defs`, then runs check and, once shared
 * definitions are known, checkReferences. Shared loads its files without that last step, merges
 * their ids and then makes it up for each file. Nodes are handles into the document that parsed
 * them, so the Svg or Shared that gave one has to outlive its use. The free functions read single
 * facts from nodes or from printed SVG text.
 */
#include "Svg.h"
#include <array>
#include <cmath>
#include <numbers>
#include <regex>
#include <sstream>

namespace art {

namespace {

constexpr std::array refusedElements = {"feDropShadow", "textPath", "foreignObject",
                                        "style",        "script",   "image"};
constexpr std::array refusedAttributes = {"textLength", "dominant-baseline", "transform-origin"};
// Searched for inside attribute values, so `style="fill: var(--a)"` is caught by "var(". The
// property names stand here as well as above because a style can set them without an attribute of
// that name.
constexpr std::array refusedWords = {"var(", "circle(", "textLength", "dominant-baseline",
                                     "transform-origin"};

} // namespace

// Raw format adds no indentation or line breaks, which could show up as blanks in text. An empty
// node prints nothing.
std::string print(pugi::xml_node node) {
    std::ostringstream text;
    node.print(text, "", pugi::format_raw | pugi::format_no_declaration);
    return std::move(text).str();
}

// Looks at each '#' and takes it only right after `url(` or `href="`, so the colour in
// `fill="#f00"` is no reference, while `url(#red)` gives "red".
std::set<std::string> references(const std::string& text) {
    std::set<std::string> found;
    for (auto at = text.find('#'); at != text.npos; at = text.find('#', at + 1)) {
        auto before = std::string_view(text).substr(0, at);
        if (!before.ends_with("url(") && !before.ends_with("href=\"")) continue;
        found.insert(text.substr(at + 1, text.find_first_of(")\"", at) - at - 1));
    }
    return found;
}

std::string property(pugi::xml_node node, const std::string& name, const std::string& otherwise) {
    for (; node; node = node.parent()) {
        // The leading ';' and the erased blanks let one search match whole names: "stroke-width:
        // 2; fill: red" becomes ";stroke-width:2;fill:red", where ";width:" isn't found but
        // ";fill:" is. The style is tried before the attribute, and both before the parent.
        std::string style = std::string(";") + node.attribute("style").value();
        std::erase(style, ' ');
        if (auto at = style.find(";" + name + ":"); at != style.npos) {
            at += name.size() + 2;
            // Without a closing ';' the find gives npos, and the length is then large enough to
            // take the rest of the style.
            return style.substr(at, style.find(';', at) - at);
        }
        if (auto attribute = node.attribute(name.c_str())) return attribute.value();
    }
    return otherwise;
}

// Reads the list from left to right and builds one matrix from it; a missing or empty attribute
// gives the identity.
cairo_matrix_t transformOf(const Svg& svg, pugi::xml_node node) {
    cairo_matrix_t all;
    cairo_matrix_init_identity(&all);
    std::string text = node.attribute("transform").value();
    static const std::regex pattern(R"((\w+)\s*\(([^)]*)\)[\s,]*)");
    std::size_t read = 0;
    for (std::sregex_iterator each(text.begin(), text.end(), pattern), end; each != end; ++each) {
        std::string kind = (*each)[1], list = std::regex_replace((*each)[2].str(), std::regex(","), " ");
        std::istringstream stream(list);
        std::vector<double> v{std::istream_iterator<double>(stream), {}};
        // Guards the indexing of v below: a wrong count of numbers falls through to the refusal.
        auto has = [&](std::size_t least, std::size_t most) { return v.size() >= least && v.size() <= most; };
        cairo_matrix_t one;
        cairo_matrix_init_identity(&one);
        if (kind == "translate" && has(1, 2)) {
            cairo_matrix_translate(&one, v[0], v.size() > 1 ? v[1] : 0);
        } else if (kind == "scale" && has(1, 2)) {
            cairo_matrix_scale(&one, v[0], v.size() > 1 ? v[1] : v[0]);
        } else if (kind == "rotate" && (has(1, 1) || has(3, 3))) {
            // Cairo applies the translation added last first, so a point is moved by minus the
            // centre, turned, and moved back. Cairo wants radians, SVG has degrees.
            if (v.size() == 3) cairo_matrix_translate(&one, v[1], v[2]);
            cairo_matrix_rotate(&one, v[0] * std::numbers::pi / 180);
            if (v.size() == 3) cairo_matrix_translate(&one, -v[1], -v[2]);
        } else if (kind == "matrix" && has(6, 6)) {
            cairo_matrix_init(&one, v[0], v[1], v[2], v[3], v[4], v[5]);
        } else {
            svg.refuse(node, "can't read the transform " + each->str());
        }
        // Multiplying with `one` first makes the transform written last act first, as SVG asks:
        // "translate(10 5) scale(2)" takes (1, 0) to (2, 0) and then to (12, 5).
        cairo_matrix_multiply(&all, &one, &all);
        read += static_cast<std::size_t>(each->length());
    }
    // The iterator skips text that doesn't match the pattern, so a sum of matched lengths below
    // the whole length tells that something was left unread.
    if (read != text.size()) svg.refuse(node, "can't read the transform " + text);
    return all;
}

Svg::Svg(Path path, std::string content, const Shared* shared)
    : file(std::move(path)), text(std::move(content)), shared(shared) {
    // The option keeps a text of blanks alone when it is the only child of its element; the
    // default would drop it. `text` stays a member because lineOf counts lines in it.
    auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result)
        throw Fault(file, art::lineOf(text, static_cast<std::size_t>(result.offset)), result.description());
    if (std::string(root().name()) != "svg") refuse(root(), "isn't an SVG drawing");
    // Indexed before the checks, so that a drawing may use an id above its definition. Only direct
    // children of a `defs` directly below the root count.
    for (auto block : root().children("defs")) {
        for (auto each : block.children()) {
            std::string id = each.attribute("id").value();
            if (id.empty()) continue;
            if (!own.emplace(id, each).second) refuse(each, "a second definition of " + id);
        }
    }
    check(root());
    // Without `shared` an id can't yet be told from a missing one, so Shared calls this itself
    // later.
    if (shared) checkReferences(root());
}

int Svg::lineOf(pugi::xml_node node) const {
    auto offset = node.offset_debug();
    // pugixml gives a negative offset when it knows none; the first line then stands in.
    return offset < 0 ? 1 : art::lineOf(text, static_cast<std::size_t>(offset));
}

void Svg::refuse(pugi::xml_node node, const std::string& why) const { throw Fault(file, lineOf(node), why); }

double Svg::number(pugi::xml_node node, const char* name) const {
    auto attribute = node.attribute(name);
    char* end = nullptr;
    double value = std::strtod(attribute.value(), &end);
    // strtod leaves `end` at the start when it reads no number. Text after a number is accepted:
    // "12px" gives 12.
    if (!attribute || end == attribute.value()) refuse(node, std::string("needs a number as ") + name);
    return value;
}

void Svg::check(pugi::xml_node node) const {
    if (std::ranges::count(refusedElements, std::string_view(node.name()))) {
        refuse(node, std::string("the renderer can't draw ") + node.name());
    }
    for (auto attribute : node.attributes()) {
        std::string_view name = attribute.name(), value = attribute.value();
        bool refused =
            std::ranges::count(refusedAttributes, name) ||
            std::ranges::any_of(refusedWords, [&](auto word) { return value.find(word) != value.npos; });
        if (refused)
            refuse(node, "the renderer draws " + std::string(name) + "=\"" + std::string(value) + "\" wrong");
    }
    for (auto child : node.children()) {
        if (child.type() == pugi::node_element) check(child);
    }
}

void Svg::checkReferences(pugi::xml_node node) const {
    std::string all;
    for (auto attribute : node.attributes()) {
        all += std::string(attribute.name()) + "=\"" + attribute.value() + "\" ";
        // An empty href is refused too, as its first character is the terminating null.
        if (std::string_view(attribute.name()).ends_with("href") && attribute.value()[0] != '#') {
            refuse(node, std::string("refers to another file: ") + attribute.value());
        }
    }
    // The attributes were joined as name="value" because references needs to see the `href="` in
    // front of the '#'.
    for (auto& id : references(all)) {
        if (!definition(id)) refuse(node, "nothing is defined as #" + id);
    }
    for (auto child : node.children()) {
        if (child.type() == pugi::node_element) checkReferences(child);
    }
}

pugi::xml_node Svg::definition(const std::string& id) const {
    auto found = own.find(id);
    // The drawing's own definition wins over a shared one of the same id.
    if (found != own.end()) return found->second;
    return shared ? shared->find(id) : pugi::xml_node();
}

std::string Svg::definitionsFor(const std::string& piece) const {
    std::string all;
    std::set<std::string> taken, waiting = references(piece);
    while (!waiting.empty()) {
        std::string id = *waiting.begin();
        waiting.erase(waiting.begin());
        // An id can come up again through another definition, or through a cycle. Taking it once
        // keeps the output free of doubles and ends the loop.
        if (!taken.insert(id).second) continue;
        std::string text = print(definition(id));
        waiting.merge(references(text));
        all += text;
    }
    return all;
}

Shared::Shared(const Path& folder) {
    for (auto& file : entries(folder)) {
        if (file.extension() != ".svg") continue;
        // A null `shared` puts off the check of references until the ids of the whole folder are
        // known.
        auto& svg = files.emplace_back(std::make_unique<Svg>(file, nullptr));
        for (auto& [id, node] : svg->own) {
            if (!definitions.emplace(id, node).second) svg->refuse(node, "a second definition of " + id);
        }
    }
    // The second pass lets a file refer to definitions in a file that was read after it.
    for (auto& svg : files) {
        svg->shared = this;
        svg->checkReferences(svg->root());
    }
}

pugi::xml_node Shared::find(const std::string& id) const {
    auto found = definitions.find(id);
    return found == definitions.end() ? pugi::xml_node() : found->second;
}

} // namespace art
