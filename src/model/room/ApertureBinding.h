#pragma once
#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

struct Aperture;
struct Binding;
struct Construction;
struct IAperturable;

// How doors and windows follow the walls, murals and roof slopes that they are placed in.
namespace BindingHelper {

// These raise a NotImplementedError for a host that is none of the three.
Ref<Construction> GetBindedParentConstruction(const Binding& binding);
// Binds the opening where it is now. The binding isn't in a room yet.
Ref<Binding> BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent);

// How far the opening is along its host; 0 where that has no place for it.
Distance2 GetRelativeDistance(const Aperture& child, const IAperturable& aperturable);

}  // namespace BindingHelper

}  // namespace tessor
