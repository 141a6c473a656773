/*
 * Upper-cases UTF-8 text through GLib, whose buffer is copied and then freed.
 */
#include "menu/rewards/Capitals.h"
#include <glib.h>

namespace menu {

std::string capitals(const std::string& text) {
    char* large = g_utf8_strup(text.c_str(), -1);
    std::string result = large;
    g_free(large);
    return result;
}

} // namespace menu
