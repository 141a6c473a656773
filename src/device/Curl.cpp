#include "device/Curl.h"
#include "base/Library.h"

namespace device {

Curl::Curl() {
    base::Library library("libcurl.so.4");
    library.find(version, "curl_version_info");
    library.find(easyInit, "curl_easy_init");
    library.find(easySet, "curl_easy_setopt");
    library.find(easyInfo, "curl_easy_getinfo");
    library.find(errorText, "curl_easy_strerror");
    library.find(easyCleanup, "curl_easy_cleanup");
    library.find(multiInit, "curl_multi_init");
    library.find(multiSet, "curl_multi_setopt");
    library.find(add, "curl_multi_add_handle");
    library.find(remove, "curl_multi_remove_handle");
    library.find(act, "curl_multi_socket_action");
    library.find(read, "curl_multi_info_read");
    library.find(multiCleanup, "curl_multi_cleanup");
    library.find(shareInit, "curl_share_init");
    library.find(shareSet, "curl_share_setopt");
    library.find(shareCleanup, "curl_share_cleanup");
    library.find(append, "curl_slist_append");
    library.find(freeList, "curl_slist_free_all");
}

const Curl& Curl::get() {
    static const Curl functions;
    return functions;
}

} // namespace device
