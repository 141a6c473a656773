#include "ui/SoundControler.h"
#include "stage/Stage.h"

namespace ui {

namespace {
void play(const char* sound) { stage::Stage::current().speaker.play(sound); }
} // namespace

void SoundControler::playSoundGuiChat() { play("chat"); }
void SoundControler::playSoundRoiPhong() { play("leave"); }
void SoundControler::playSoundVaoPhong() { play("enter"); }
void SoundControler::playSoundThongBao() { play("notice"); }

} // namespace ui
