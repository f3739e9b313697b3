#pragma once
#include <SDL_surface.h>

#include "engine/graphics/Texture.h"
#include "utility/Owned.h"

namespace tessor::engine {

using Surface = Owned<SDL_Surface, SDL_FreeSurface>;

// Convert between textures and SDL surfaces. Both flip the rows, since an SDL surface has its top row first.
Surface ToSurface(const Texture& texture);
Ref<Texture> FromSurface(SDL_Surface& surface);

}  // namespace tessor::engine
