#pragma once
#include <functional>

#include "engine/graphics/Texture.h"

// Procedural, repeating greyscale textures, which a material tints with its colour.
namespace tessor {

Ref<engine::Texture> PaintPattern(int side, const std::function<float(int x, int y)>& greyAt);  // greys are from 0 to 1
Ref<engine::Texture> PaintSpeckles(float depth);  // random noise, as for plaster or grass
Ref<engine::Texture> PaintVeneer();               // wood grain: upright, slightly wavy fibres

}  // namespace tessor
