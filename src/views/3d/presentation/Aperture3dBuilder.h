#pragma once
#include "utility/Ref.h"

namespace tessor {

struct Aperture;
struct IGeometry;

namespace Aperture3dBuilder {

// Builds a door or window from its frames, panes, seals and handles, which fit into each other like boxes.
Ref<const IGeometry> MakeAperture(const Aperture& aperture);

}  // namespace Aperture3dBuilder
}  // namespace tessor
