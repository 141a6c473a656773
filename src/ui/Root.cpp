#include "ui/Root.h"
#include <cassert>

namespace ui {

namespace {
Root* theRoot = nullptr;
}

Root::Root() { theRoot = this; }
Root::~Root() {
    if (theRoot == this) theRoot = nullptr;
}

Root& Root::current() {
    assert(theRoot);
    return *theRoot;
}

} // namespace ui
