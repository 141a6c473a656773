#include "base/Md5.h"
#include <glib.h>

namespace base {

std::string md5(std::string_view bytes) {
    char* digits = g_compute_checksum_for_data(G_CHECKSUM_MD5, reinterpret_cast<const guchar*>(bytes.data()),
                                               bytes.size());
    std::string text = digits;
    g_free(digits);
    return text;
}

} // namespace base
