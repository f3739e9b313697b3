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
  Distance MountingHeight;  // above the lower edge of the face's bounds
};

// How doors and windows follow the walls, murals and roof slopes that they are placed in.
namespace BindingHelper {

// GetBindedParentConstruction and BindAperture raise a NotImplementedError for an unsupported type of host.
Ref<Construction> GetBindedParentConstruction(const Binding& binding);
// Makes a binding that keeps the opening at its present place in `parent`. The caller adds it to the room.
Ref<Binding> BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent);

// X is how far along its host the opening lies, and Y is 0. Zero if the host has no face for the opening.
Distance2 GetRelativeDistance(const Aperture& child, const IAperturable& aperturable);

// Where the opening really is: clamped to the bounds of the host's face, or at their left or lower edge if it is larger
// than the face. Its RelativeDistance and MountingHeight say where the user put it. They don't change when the host
// shrinks, so that undo or a larger host brings the opening back.
PlaceInHost GetPlaceInHost(const ApertureBindingChild& opening, const ConstructionFace& face);
PlaceInHost GetPlaceInHost(const Aperture& aperture, const Room& room);

}  // namespace BindingHelper

}  // namespace tessor
