#pragma once

namespace ui {

// The sounds of the table host.
struct SoundControler {
    static void playSoundGuiChat();  // a chat text was sent
    static void playSoundRoiPhong(); // back from a table
    static void playSoundVaoPhong(); // a table was joined
    static void playSoundThongBao(); // a notice in the table's strip
};

} // namespace ui
