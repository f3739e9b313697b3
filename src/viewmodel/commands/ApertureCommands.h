#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

struct Aperture;
struct Binding;
struct CoordinateSpace2d;

// Commands that edit the selected door or window.
namespace ApertureCommands {

void SetDistance(UiCommandContext& context, Distance& distance);  // along the aperture's host
void SetMountingHeight(UiCommandContext& context, Distance height);
void SetMountingDepth(UiCommandContext& context, Distance depth);
void SetWidthHeight(UiCommandContext& context, Distance2 widthHeight);
void SetOpeningDirection(UiCommandContext& context, OpeningDirections direction);
void SetHingesDirection(UiCommandContext& context, HingesDirections direction);

// The length along which an aperture can be moved on its host. Negative if the aperture doesn't fit.
Distance GetPlaceableLength(const Binding& binding);

// Moves and resizes an opening on the face that lies behind its new centre.
void MoveOpening(UiCommandContext& context, const Ref<Aperture>& aperture, const CoordinateSpace2d& newSpace,
                 Distance3 newScale);

}  // namespace ApertureCommands

using USetApertureDistance = Command<ApertureCommands::SetDistance, "dist">;
using USetApertureMountingHeight = Command<ApertureCommands::SetMountingHeight, "mH">;
using USetApertureMountingDepth = Command<ApertureCommands::SetMountingDepth, "depth">;
using USetApertureWidthHeight = Command<ApertureCommands::SetWidthHeight, "wh">;
using USetApertureOpeningDirection = Command<ApertureCommands::SetOpeningDirection, "od">;
using USetApertureHingesDirection = Command<ApertureCommands::SetHingesDirection, "od">;

}  // namespace tessor
