/*
 * Plays sounds through the mixer and keeps its own record of what sounds in which channel. play()
 * opens the device if needed, loads the sound and books its end with the event loop; end() frees
 * the slot and calls back. Once no slot is in use, `closing` counts down to close(), and open()
 * stops that countdown.
 */
#include "stage/Speaker.h"
#include "base/Log.h"
#include "base/Package.h"
#include "stage/Media.h"
#include <SDL.h>
#include <stdexcept>

namespace stage {

namespace {
constexpr int rate = 44100, bytesPerSecond = rate * 2; // one channel of 16 bits
}

bool Speaker::open() {
    closing.stop();
    if (isOpen) return true;
    try {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mixer::get().open(rate, AUDIO_S16SYS, 1, 1024) != 0)
            throw std::runtime_error(SDL_GetError());
    } catch (const std::runtime_error& error) {
        base::logOnce(std::string("no sound: ") + error.what());
        return false;
    }
    // One channel for each slot, so the mixer's channel number is also the index into `slots`.
    Mixer::get().allocate(static_cast<int>(slots.size()));
    isOpen = true;
    // A volume set while the device was closed was only stored, so it is handed over now.
    setVolume(volume_);
    return true;
}

void Speaker::close() {
    if (!isOpen) return;
    isOpen = false;
    for (auto& [name, chunk] : chunks) Mixer::get().free(chunk);
    chunks.clear();
    Mixer::get().close();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Mix_Chunk* Speaker::read(const std::string& sound) {
    auto found = chunks.find(sound);
    if (found != chunks.end()) return found->second;
    std::string path = sound.find('/') == sound.npos ? base::packaged("sounds/" + sound + ".wav") : sound;
    Mix_Chunk* chunk = Mixer::get().load(SDL_RWFromFile(path.c_str(), "rb"), 1);
    if (!chunk) base::logOnce("no sound " + path);
    // A failure is stored as null too, so the file isn't tried again until close() empties the
    // map.
    return chunks[sound] = chunk;
}

Speaker::Playing Speaker::play(const std::string& sound, base::Call<> onEnd) {
    onPlay(sound);
    if (!open()) return 0;
    Mix_Chunk* chunk = read(sound);
    int slot = chunk ? Mixer::get().play(-1, chunk, 0, -1) : -1;
    if (slot < 0) {
        // open() stopped the countdown, so without this a device opened in vain would stay open.
        // `onEnd` isn't called.
        closing.restart();
        return 0;
    }
    // The device may be done with a sound a moment before the loop's clock is.
    if (slots[slot].sound) {
        base::Loop::current().cancel(slots[slot].end);
        end(slot);
        // end() may just have started the countdown, though a new sound is playing.
        closing.stop();
    }
    // The loop's clock tells the end, not the device's: so it comes in its order, and in tests without delay.
    base::Time length(std::int64_t(chunk->alen) * 1'000'000 / bytesPerSecond);
    slots[slot] = {++last, std::move(onEnd),
                   base::Loop::current().after(length, this, [this, slot] { end(slot); })};
    return last;
}

void Speaker::end(int slot) {
    // The slot is emptied before the callback runs, so `onEnd` can start another sound, whose
    // open() then stops the countdown begun here.
    auto onEnd = std::exchange(slots[slot], {}).onEnd;
    bool quiet = std::none_of(slots.begin(), slots.end(), [](auto& each) { return each.sound; });
    if (quiet) closing.restart();
    onEnd();
}

void Speaker::stop(Playing sound) {
    // Free slots carry 0, so 0 must not be searched for.
    for (int slot = 0; sound && slot < static_cast<int>(slots.size()); ++slot) {
        if (slots[slot].sound != sound) continue;
        Mixer::get().halt(slot);
        // Otherwise the booked end would later clear a slot that may hold another sound.
        base::Loop::current().cancel(slots[slot].end);
        slots[slot].onEnd = {};
        end(slot);
    }
}

void Speaker::setVolume(float volume) {
    volume_ = std::clamp(volume, 0.0f, 1.0f);
    if (isOpen) Mixer::get().setVolume(-1, static_cast<int>(volume_ * MIX_MAX_VOLUME));
}

} // namespace stage
