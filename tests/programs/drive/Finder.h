#pragma once
#include "stage/Stage.h"
#include "stage/Text.h"

// Finds what a person sees by its display name: "btnAgree", "notify/btnAgree" from an ancestor down, "row*"
// for any ending.
namespace drive {

std::vector<stage::Node*> findAll(stage::Stage& root, const std::string& name);
// Those of them that show.
std::vector<stage::Node*> findShown(stage::Stage& root, const std::string& name);
// With a size inside the window, and visible with all its parents.
bool shows(const stage::Node* node);
stage::Rect onStage(const stage::Node* node);
std::string textOf(const stage::Node* node);
std::string describe(const stage::Node* node);
// A line for each node that shows.
void printTree(const stage::Node* node, int depth = 0);

} // namespace drive
