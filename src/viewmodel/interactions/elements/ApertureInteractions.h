#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

struct Aperture;

// Interactions that edit the selected door or window.
namespace ApertureInteractions {

void SetDistance(UiCommandContext& context, Distance& distance);  // along the aperture's host
void SetMountingHeight(UiCommandContext& context, Distance height);
void SetMountingDepth(UiCommandContext& context, Distance depth);
void SetWidthHeight(UiCommandContext& context, Distance2 widthHeight);
void SetOpeningDirection(UiCommandContext& context, OpeningDirections direction);
void SetHingesDirection(UiCommandContext& context, HingesDirections direction);

// These edit any door or window. What was typed is kept, and the opening goes to where there is room for it: it gets
// its distance below a roof slope by going down, and its size and mounting height by going along its host. Only a size
// for which there is no room anywhere in the host is cut. What gave way comes back once the next typed measures make
// room for it, as when a wrong one is corrected, unless the host has changed since.

void MoveTo(UiCommandContext& context, const Ref<Aperture>& aperture, Distance distance);  // from the host's left end
// Refused below a centimetre. Across, the point at the share `staying` of the opening's width stays where it is: 0 is
// the left end, and 0.5 the middle.
void Resize(UiCommandContext& context, const Ref<Aperture>& aperture, Distance2 size, float staying);
// Puts the opening into the middle of its host, or as near to it as its mounting height lets it come.
void Center(UiCommandContext& context, const Ref<Aperture>& aperture);

}  // namespace ApertureInteractions

using USetApertureDistance = Interaction<ApertureInteractions::SetDistance, "dist">;
using USetApertureMountingHeight = Interaction<ApertureInteractions::SetMountingHeight, "mH">;
using USetApertureMountingDepth = Interaction<ApertureInteractions::SetMountingDepth, "depth">;
using USetApertureWidthHeight = Interaction<ApertureInteractions::SetWidthHeight, "wh">;
using USetApertureOpeningDirection = Interaction<ApertureInteractions::SetOpeningDirection, "od">;
using USetApertureHingesDirection = Interaction<ApertureInteractions::SetHingesDirection, "od">;

}  // namespace tessor
