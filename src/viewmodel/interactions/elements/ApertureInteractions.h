#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

struct Aperture;
struct Binding;
struct CoordinateSpace2d;

// Interactions that edit the selected door or window.
namespace ApertureInteractions {

void SetDistance(UiCommandContext& context, Distance& distance);  // along the aperture's host
void SetMountingHeight(UiCommandContext& context, Distance height);
void SetMountingDepth(UiCommandContext& context, Distance depth);
void SetWidthHeight(UiCommandContext& context, Distance2 widthHeight);
void SetOpeningDirection(UiCommandContext& context, OpeningDirections direction);
void SetHingesDirection(UiCommandContext& context, HingesDirections direction);

// The length along which an aperture can be moved on its host. Negative if the aperture doesn't fit.
Distance GetPlaceableLength(const Binding& binding);
// The distance nearest to the wanted one at which the roof doesn't hold the aperture.
Distance GetDistanceBelowRoof(const Binding& binding, Distance wanted);

// How large an opening can be made: as wide as its host, and from its sill up to the host's upper edge or the roof. One
// that a roof slope passes through may stay as high as it is.
Distance2 GetLargestSize(const UiCommandContext& context, const Aperture& aperture);

// Gives an opening a typed size. It grows upwards from its sill. Across, the point at the share `staying` of its width
// stays where it was before the typing began, as far as there is room: 0 is the left end, and 0.5 the middle.
void Resize(UiCommandContext& context, const Ref<Aperture>& aperture, Distance2 size, float staying);

// Gives an opening a new place in its host and a new size, which is refused below a centimetre. Where a roof slope is
// in its way, the opening goes along the wall to the nearest place below it. In a block, which has several sides, the
// place tells which side the opening is in.
void MoveOpening(UiCommandContext& context, const Ref<Aperture>& aperture, const CoordinateSpace2d& newSpace,
                 Distance3 newScale);

}  // namespace ApertureInteractions

using USetApertureDistance = Interaction<ApertureInteractions::SetDistance, "dist">;
using USetApertureMountingHeight = Interaction<ApertureInteractions::SetMountingHeight, "mH">;
using USetApertureMountingDepth = Interaction<ApertureInteractions::SetMountingDepth, "depth">;
using USetApertureWidthHeight = Interaction<ApertureInteractions::SetWidthHeight, "wh">;
using USetApertureOpeningDirection = Interaction<ApertureInteractions::SetOpeningDirection, "od">;
using USetApertureHingesDirection = Interaction<ApertureInteractions::SetHingesDirection, "od">;

}  // namespace tessor
