#pragma once
#include <string>

namespace base {

// A shared library that is loaded when it is first needed: the program starts without it, and without the
// many others that it brings along. Throws std::runtime_error where it, or a function of it, is missing.
class Library {
public:
    explicit Library(const char* name);

    template <typename Function> void find(Function& function, const char* name) const {
        function = reinterpret_cast<Function>(address(name));
    }

private:
    void* address(const char* name) const;
    void* handle;
};

} // namespace base
