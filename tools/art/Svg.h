#pragma once
#include "Source.h"
#include <cairo.h>
#include <map>
#include <memory>
#include <pugixml.hpp>
#include <set>
#include <vector>

namespace art {

// What every drawing may use by its id without having it: the gradients, filters, patterns and symbols below
// the folder `shared`.
class Shared {
public:
    explicit Shared(const Path& folder);
    // The definition of that id, or an empty node.
    pugi::xml_node find(const std::string& id) const;

private:
    std::vector<std::unique_ptr<class Svg>> files;
    std::map<std::string, pugi::xml_node> definitions;
};

// One SVG file. It is refused when it is broken, has a reference that leads nowhere, or uses what the
// renderer silently draws wrong.
class Svg {
public:
    Svg(const Path& file, const Shared* shared) : Svg(file, readFile(file), shared) {}
    Svg(Path file, std::string text, const Shared* shared);

    const Path file;
    pugi::xml_node root() const { return document.document_element(); }
    double width() const { return root().attribute("width").as_double(); }
    double height() const { return root().attribute("height").as_double(); }

    int lineOf(pugi::xml_node node) const;
    [[noreturn]] void refuse(pugi::xml_node node, const std::string& why) const;
    // A number that has to be there.
    double number(pugi::xml_node node, const char* attribute) const;

    // The definition of that id, here or in the shared files.
    pugi::xml_node definition(const std::string& id) const;
    // All definitions that this piece of SVG refers to, and those that they refer to.
    std::string definitionsFor(const std::string& piece) const;

private:
    friend class Shared;
    void check(pugi::xml_node node) const;
    void checkReferences(pugi::xml_node node) const;

    std::string text;
    pugi::xml_document document;
    const Shared* shared;
    std::map<std::string, pugi::xml_node> own;
};

std::string print(pugi::xml_node node);
// The ids that an attribute or a whole piece of SVG refers to.
std::set<std::string> references(const std::string& text);
// A property as SVG inherits it: from the style, the attribute, or a parent.
std::string property(pugi::xml_node node, const std::string& name, const std::string& otherwise = "");
cairo_matrix_t transformOf(const Svg& svg, pugi::xml_node node);

} // namespace art
