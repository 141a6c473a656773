#pragma once
#include <SDL_image.h>
#include <SDL_mixer.h>

namespace stage {

// The functions of the libraries that play sounds and read pictures of all kinds, loaded with the first sound
// and the first picture from outside: the package needs none of the thirty others that come with them. Both
// throw std::runtime_error where the library is missing.
struct Mixer {
    Mixer();
    static const Mixer& get();

    decltype(&::Mix_OpenAudio) open;
    decltype(&::Mix_CloseAudio) close;
    decltype(&::Mix_AllocateChannels) allocate;
    decltype(&::Mix_LoadWAV_RW) load;
    decltype(&::Mix_FreeChunk) free;
    decltype(&::Mix_PlayChannelTimed) play;
    decltype(&::Mix_HaltChannel) halt;
    decltype(&::Mix_Volume) setVolume;
};

struct PictureFiles {
    PictureFiles();
    static const PictureFiles& get();

    decltype(&::IMG_LoadPNG_RW) loadPng, loadJpeg, loadGif, loadWebp;
    decltype(&::IMG_SavePNG) savePng;
    decltype(&::IMG_SaveJPG_RW) saveJpeg;
};

} // namespace stage
