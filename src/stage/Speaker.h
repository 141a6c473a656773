#pragma once
#include "base/Timer.h"
#include <array>
#include <map>
#include <string>

struct Mix_Chunk;

namespace stage {

// Plays short sounds, several at once, at one volume. The audio device is open only while something sounds. A
// missing or broken file makes no sound and is logged once. The stage has one: Stage::current().speaker.
class Speaker : public base::Tied {
public:
    using Playing = int; // tells a sound that plays from all others; 0: none

    Speaker() = default;
    ~Speaker() { close(); }

    // `sound` is one that ships with the program ("deal"), or the path of a file.
    Playing play(const std::string& sound, base::Call<> onEnd = {});
    void stop(Playing sound); // without onEnd

    // 0 to 1, for all sounds.
    void setVolume(float volume);
    float volume() const { return volume_; }

    // Hears the name of each sound that is played, also where there is no device.
    base::Call<const std::string&> onPlay;

private:
    struct Slot {
        Playing sound = 0;
        base::Call<> onEnd;
        base::Loop::Appointment end;
    };
    bool open();
    void close();
    Mix_Chunk* read(const std::string& sound);
    void end(int slot);

    std::array<Slot, 24> slots;
    std::map<std::string, Mix_Chunk*> chunks;
    float volume_ = 1;
    bool isOpen = false;
    Playing last = 0;
    base::Timer closing{base::Time(10'000'000), this, &Speaker::close, 1}; // an open device costs power
};

} // namespace stage
