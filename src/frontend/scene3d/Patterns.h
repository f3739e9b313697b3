#pragma once
#include <functional>

#include "engine/graphics/Texture.h"

// Repeating pictures in greys, to which a material gives its colour.
namespace tessor {

Ref<engine::Texture> PaintPattern(int side, const std::function<float(int x, int y)>& greyAt);  // from 0 to 1
Ref<engine::Texture> PaintSpeckles(float depth);  // as of plaster or grass, without a direction
Ref<engine::Texture> PaintVeneer();               // upright fibres that sway a little

}  // namespace tessor
