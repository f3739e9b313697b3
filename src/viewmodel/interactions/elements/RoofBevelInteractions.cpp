#include "viewmodel/interactions/elements/RoofBevelInteractions.h"

#include <algorithm>

#include "commands/elements/RoofBevelCommands.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Room.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

namespace {

// Like std::clamp, but `smallest` wins if it exceeds `largest`, as happens in a very low room.
template <class T>
T Limit(T value, T smallest, T largest) {
  return std::max(std::min(value, largest), smallest);
}

// Returns the slope. A value that is only confirmed is no step of undo, but it counts as measured from now on, which
// the caller notes.
template <class Change, class T>
Ref<RoofBevel> Set(UiCommandContext& context, T value) {
  const auto slope = Selected<RoofBevel>(context, "Trying to change parameter for an unselected roof bevel");
  Commit(context, New<Change>(context.Framework.Room(), slope, value));
  return slope;
}

}  // namespace

void RoofBevelInteractions::SetAngle(UiCommandContext& context, Angle& angle) {
  angle = Limit(angle, Angle::FromDegrees(10), Angle::FromDegrees(70));
  Set<SetRoofBevelAngleCommand>(context, angle)->IsMeasuredByDepth = false;
}

void RoofBevelInteractions::SetMountingHeight(UiCommandContext& context, Distance& height) {
  constexpr Distance margin = RoofBevel::MountingMargin;
  height = Limit(height, margin, context.Framework.Room().WallHeight - margin);
  Set<SetRoofBevelMountingHeightCommand>(context, height);
}

void RoofBevelInteractions::SetDepth(UiCommandContext& context, Distance& depth) {
  depth = Limit(depth, Distance::FromCM(1), Distance::FromCM(1000));
  Set<SetRoofBevelDepthCommand>(context, depth)->IsMeasuredByDepth = true;
}

}  // namespace tessor
