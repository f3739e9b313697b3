#pragma once
#include "utility/Ref.h"

namespace tessor {

struct Aperture;
struct IGeometry;

namespace Aperture3dBuilder {

// Builds the geometry of a door or window from its nested elements: frames, panes, seals and handles.
Ref<const IGeometry> MakeAperture(const Aperture& aperture);

}  // namespace Aperture3dBuilder
}  // namespace tessor
