/*
 * Destroys a texture after loosening it from the frame buffer through which OpenGL drew into it.
 * The function for that is asked of SDL at run time; with another renderer, or if it isn't found,
 * the texture is simply destroyed.
 */
#include "stage/Target.h"
#include <SDL.h>
#include <string_view>

namespace stage {

namespace {

using Attach = void (*)(unsigned, unsigned, unsigned, unsigned, int);

// Null where another library draws.
Attach attachTexture(SDL_Renderer* renderer) {
    SDL_RendererInfo info;
    if (SDL_GetRendererInfo(renderer, &info) != 0 || !std::string_view(info.name).starts_with("opengl"))
        return nullptr;
    void* found = SDL_GL_GetProcAddress("glFramebufferTexture2DEXT");
    if (!found) found = SDL_GL_GetProcAddress("glFramebufferTexture2D"); // on phones
    return reinterpret_cast<Attach>(found);
}

} // namespace

void destroyTarget(SDL_Renderer* renderer, SDL_Texture* texture) {
    if (!texture) return;
    if (Attach attach = attachTexture(renderer)) {
        constexpr unsigned frameBuffer = 0x8D40, firstColor = 0x8CE0, flat = 0x0DE1, nothing = 0;
        SDL_Texture* before = SDL_GetRenderTarget(renderer);
        // Making the texture the target binds its frame buffer, on which attach() then works.
        SDL_SetRenderTarget(renderer, texture);
        attach(frameBuffer, firstColor, flat, nothing, 0);
        // A texture about to be destroyed can't stay the target.
        SDL_SetRenderTarget(renderer, before == texture ? nullptr : before);
    }
    SDL_DestroyTexture(texture);
}

} // namespace stage
