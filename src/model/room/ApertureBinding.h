#pragma once
#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
struct Aperture;
struct ApertureBindingChild;
struct Binding;
struct Construction;
struct IAperturable;
struct Room;

// Where an opening is on the face of its host.
struct PlaceInHost {
  Distance Along;           // from the left edge of the face's bounds
  Distance MountingHeight;  // above their lower edge
};

// How doors and windows follow the walls, murals and roof slopes that they are placed in.
namespace BindingHelper {

// These raise a NotImplementedError for a host that is none of the three.
Ref<Construction> GetBindedParentConstruction(const Binding& binding);
// Binds the opening where it is now. The binding isn't in a room yet.
Ref<Binding> BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent);

// How far the opening is along its host; 0 where that has no place for it.
Distance2 GetRelativeDistance(const Aperture& child, const IAperturable& aperturable);

// Where the opening really is. Its RelativeDistance and MountingHeight say where it was put, and stay as they are when
// the host gets too small for that, so that undo or a larger host brings it back. Meanwhile it is held back within the
// bounds of the host's face, or at their left or lower edge if it is larger than they are.
PlaceInHost GetPlaceInHost(const ApertureBindingChild& opening, const ConstructionFace& face);
PlaceInHost GetPlaceInHost(const Aperture& aperture, const Room& room);

}  // namespace BindingHelper

}  // namespace tessor
