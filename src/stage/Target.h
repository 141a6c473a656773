#pragma once

struct SDL_Renderer;
struct SDL_Texture;

namespace stage {

// Ends a texture that was drawn into, and gives its memory back. With OpenGL, SDL draws into all textures of
// one size by way of the same frame buffer, which would hold on to the last of them for good.
void destroyTarget(SDL_Renderer* renderer, SDL_Texture* texture);

} // namespace stage
