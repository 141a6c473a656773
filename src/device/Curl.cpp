#include "device/Curl.h"
#include <dlfcn.h>
#include <stdexcept>

namespace device {

Curl::Curl() {
    void* library = dlopen("libcurl.so.4", RTLD_NOW);
    auto find = [&](auto& function, const char* name) {
        void* found = library ? dlsym(library, name) : nullptr;
        if (!found) throw std::runtime_error(std::string("libcurl: ") + dlerror());
        function = reinterpret_cast<std::remove_reference_t<decltype(function)>>(found);
    };
    find(easyInit, "curl_easy_init");
    find(easySet, "curl_easy_setopt");
    find(easyInfo, "curl_easy_getinfo");
    find(errorText, "curl_easy_strerror");
    find(easyCleanup, "curl_easy_cleanup");
    find(multiInit, "curl_multi_init");
    find(multiSet, "curl_multi_setopt");
    find(add, "curl_multi_add_handle");
    find(remove, "curl_multi_remove_handle");
    find(act, "curl_multi_socket_action");
    find(read, "curl_multi_info_read");
    find(multiCleanup, "curl_multi_cleanup");
    find(append, "curl_slist_append");
    find(freeList, "curl_slist_free_all");
}

const Curl& Curl::get() {
    static const Curl functions;
    return functions;
}

} // namespace device
