#include "stage/Media.h"
#include "base/Library.h"

namespace stage {

Mixer::Mixer() {
    base::Library library("libSDL2_mixer-2.0.so.0");
    library.find(open, "Mix_OpenAudio");
    library.find(close, "Mix_CloseAudio");
    library.find(allocate, "Mix_AllocateChannels");
    library.find(load, "Mix_LoadWAV_RW");
    library.find(free, "Mix_FreeChunk");
    library.find(play, "Mix_PlayChannelTimed");
    library.find(halt, "Mix_HaltChannel");
    library.find(setVolume, "Mix_Volume");
}

const Mixer& Mixer::get() {
    static const Mixer functions;
    return functions;
}

PictureFiles::PictureFiles() {
    base::Library library("libSDL2_image-2.0.so.0");
    library.find(loadPng, "IMG_LoadPNG_RW");
    library.find(loadJpeg, "IMG_LoadJPG_RW");
    library.find(loadGif, "IMG_LoadGIF_RW");
    library.find(loadWebp, "IMG_LoadWEBP_RW");
    library.find(savePng, "IMG_SavePNG");
    library.find(saveJpeg, "IMG_SaveJPG_RW");
}

const PictureFiles& PictureFiles::get() {
    static const PictureFiles functions;
    return functions;
}

} // namespace stage
