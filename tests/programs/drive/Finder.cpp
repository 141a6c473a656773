/*
 * Looks up nodes by a path of names and puts them into words for messages and listings. The search
 * walks the whole tree from the stage down and tests each node against the path from its last name
 * upwards. What shows is then sifted out by visibility, alpha and place, and the same test decides
 * which branches are printed.
 */
#include "Finder.h"
#include "base/Text.h"
#include <cxxabi.h>

namespace drive {

using namespace stage;

namespace {

// "row*" fits "row" as well as "row12", and "*" alone fits every name.
bool fits(const std::string& name, const std::string& wanted) {
    return wanted.ends_with("*") ? name.starts_with(wanted.substr(0, wanted.size() - 1)) : name == wanted;
}

// Whether the node bears the last name, and parents above it the others, in their order.
bool isAt(const Node* node, const std::vector<std::string>& path) {
    if (!fits(node->name, path.back())) return false;
    // Parents that don't fit are skipped, so "notify/btnAgree" also finds a button several levels
    // below "notify". The path must have at least one name.
    auto next = path.rbegin() + 1;
    for (const Node* each = node->parent(); each && next != path.rend(); each = each->parent()) {
        if (fits(each->name, *next)) ++next;
    }
    return next == path.rend();
}

void collect(Node* node, const std::vector<std::string>& path, std::vector<Node*>& found) {
    // The node is added before its children, an order that callers who take the last one found
    // rely on.
    if (isAt(node, path)) found.push_back(node);
    if (auto* sprite = dynamic_cast<Sprite*>(node)) {
        for (auto& each : sprite->children()) collect(each, path, found);
    }
}

std::string className(const Node* node) {
    int status = 0;
    char* plain = abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, &status);
    std::string name = plain ? plain : "?";
    // __cxa_demangle allocates its result with malloc and leaves it to the caller. On failure it
    // is null, which free accepts.
    std::free(plain);
    return name;
}

} // namespace

std::vector<Node*> findAll(Stage& root, const std::string& name) {
    std::vector<Node*> found;
    collect(&root, base::split(name, "/"), found);
    return found;
}

std::vector<Node*> findShown(Stage& root, const std::string& name) {
    auto found = findAll(root, name);
    std::erase_if(found, [](Node* each) { return !shows(each); });
    return found;
}

Rect onStage(const Node* node) { return node->boundsIn(&Stage::current()); }

bool shows(const Node* node) {
    for (const Node* each = node; each; each = each->parent()) {
        if (!each->visible || each->alpha <= 0) return false;
    }
    // A node without a size, or wholly outside the screen, leaves nothing over and doesn't count
    // as shown.
    return !onStage(node).within({0, 0, screenWidth, screenHeight}).isEmpty();
}

std::string textOf(const Node* node) {
    if (auto* text = dynamic_cast<const Text*>(node)) return text->text();
    std::vector<std::string> texts;
    if (auto* sprite = dynamic_cast<const Sprite*>(node)) {
        for (auto& each : sprite->children()) {
            // Only the flag of the child itself is asked here, not its alpha or place.
            std::string inside = each->visible ? textOf(each) : "";
            if (!inside.empty()) texts.push_back(inside);
        }
    }
    return base::join(texts, " ");
}

std::string describe(const Node* node) {
    Rect place = onStage(node);
    char line[200];
    std::snprintf(line, sizeof(line), "%s \"%s\" at %.0f, %.0f, %.0f x %.0f", className(node).c_str(),
                  node->name.c_str(), place.x, place.y, place.width, place.height);
    // Added outside the buffer, which cuts what goes beyond 199 characters, so a long text stays
    // whole.
    std::string text = dynamic_cast<const Text*>(node) ? ": " + textOf(node) : "";
    return line + text;
}

void printTree(const Node* node, int depth) {
    // Ends the whole branch: children of a node that doesn't show aren't printed either.
    if (!shows(node)) return;
    std::printf("%*s%s\n", depth * 2, "", describe(node).c_str());
    if (auto* sprite = dynamic_cast<const Sprite*>(node)) {
        for (auto& each : sprite->children()) printTree(each, depth + 1);
    }
}

} // namespace drive
