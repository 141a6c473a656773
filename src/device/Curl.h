#pragma once
#define CURL_DISABLE_TYPECHECK
#include <curl/curl.h>

namespace device {

// The functions of libcurl. That brings some thirty other libraries along, so it is loaded with the first
// request: who plays without a network starts faster and needs less memory. Throws std::runtime_error where
// it is missing.
struct Curl {
    Curl();
    static const Curl& get();

    decltype(&::curl_version_info) version;
    decltype(&::curl_easy_init) easyInit;
    decltype(&::curl_easy_setopt) easySet;
    decltype(&::curl_easy_getinfo) easyInfo;
    decltype(&::curl_easy_strerror) errorText;
    decltype(&::curl_easy_cleanup) easyCleanup;
    decltype(&::curl_multi_init) multiInit;
    decltype(&::curl_multi_setopt) multiSet;
    decltype(&::curl_multi_add_handle) add;
    decltype(&::curl_multi_remove_handle) remove;
    decltype(&::curl_multi_socket_action) act;
    decltype(&::curl_multi_info_read) read;
    decltype(&::curl_multi_cleanup) multiCleanup;
    decltype(&::curl_share_init) shareInit;
    decltype(&::curl_share_setopt) shareSet;
    decltype(&::curl_share_cleanup) shareCleanup;
    decltype(&::curl_slist_append) append;
    decltype(&::curl_slist_free_all) freeList;
};

} // namespace device
