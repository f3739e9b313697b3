#pragma once
#include "math/measurements/Distance2.h"
#include "math/measurements/Distance3.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
struct Aperture;
struct AperturableData;
struct ApertureBindingChild;
struct Binding;
struct Construction;
struct CoordinateSpace2d;
struct IAperturable;
struct ModelObject;
struct Room;

// Where an opening is on the face of its host, and how large it is there.
struct PlaceInHost {
  Distance Along;           // from the left edge of the face's bounds
  Distance MountingHeight;  // above the lower edge of the face's bounds
  Distance2 Size;           // the width and the height

  bool operator==(const PlaceInHost&) const = default;
};

// How doors and windows follow the walls, murals and roof slopes that they are placed in. The commands that bind other
// elements are made in commands/elements/BindingHelper.h.
namespace BindingHelper {

// GetBindedParentConstruction and BindAperture raise a NotImplementedError for an unsupported type of host.
Ref<Construction> GetBindedParentConstruction(const Binding& binding);
// Makes a binding that keeps the opening at its present place in `parent`. The caller adds it to the room.
Ref<Binding> BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent);

// The side of its host in which an opening of this frame and size lies. Whoever asks for the host of an opening asks
// here: a mural has several sides, and everybody must get the same one.
AperturableData GetSideOfHost(const IAperturable& host, const CoordinateSpace2d& frame, Distance3 size);
AperturableData GetSideOfHost(const IAperturable& host, const Aperture& aperture);
AperturableData GetSideOfHost(const Ref<ModelObject>& host, const CoordinateSpace2d& frame, Distance3 size);
AperturableData GetSideOfHost(const Ref<ModelObject>& host, const Aperture& aperture);

// Where the user put the opening's lower left corner, from the lower left corner of its host's face. RelativeDistance
// and MountingHeight hold this place; for a roof window they count from where the slope meets the start of its wall,
// since other slopes cut the face.
Distance2 GetPlaceInFace(const ApertureBindingChild& opening);
void SetPlaceInFace(ApertureBindingChild& opening, Distance2 place);
// The MountingHeight that keeps the opening at its present place in this face.
Distance GetMountingHeightFor(const Aperture& aperture, const ConstructionFace& face);

// Where the opening really is: made smaller and moved so that it stays within the bounds of the host's face. Its
// FullSize, RelativeDistance and MountingHeight say where the user put it. They don't change when the host shrinks, so
// that undo or a larger host brings the opening back.
PlaceInHost GetPlaceInHost(const ApertureBindingChild& opening, const ConstructionFace& face);
PlaceInHost GetPlaceInHost(const Aperture& aperture, const Room& room);

}  // namespace BindingHelper

}  // namespace tessor
