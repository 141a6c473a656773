#include "base/Library.h"
#include <dlfcn.h>
#include <stdexcept>

namespace base {

Library::Library(const char* name) : handle(dlopen(name, RTLD_NOW)) {
    if (!handle) throw std::runtime_error(dlerror());
}

void* Library::address(const char* name) const {
    void* found = dlsym(handle, name);
    if (!found) throw std::runtime_error(dlerror());
    return found;
}

} // namespace base
