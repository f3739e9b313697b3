/*
 * Adapts the creation of corner and free murals to the view of one wall: corners are chosen and
 * previewed by where they appear in that view, and a drawn outline becomes a box standing at the
 * wall.
 */
#include "views/plan/wall/tools/WallMuralCreateTools.h"

#include <algorithm>
#include <cmath>

#include "model/derived/MuralHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/plan/wall/WallView.h"

namespace tessor::WallBehaviors {
namespace {

// The cast to a reference throws if the view isn't a `WallView`.
Ref<Wall> GetShownWall(View2DBase& view) { return dynamic_cast<WallView&>(view).Wall(); }

Float2 GetFoot(const WallKnot& corner, const View2DBase& view) {
  return view.GetCoordinateSpace().Project(Float3(corner.Location.ToMM(), 0));
}

}  // namespace

Ref<WallKnot2> CornerMuralCreateBehavior::ChooseCorner(std::vector<Ref<WallKnot2>> corners, Distance2 pointer) const {
  const Ref<Wall> wall = GetShownWall(View());
  // Only the ends of the shown wall remain; without a wall, none does.
  std::erase_if(corners, [&](const Ref<WallKnot>& corner) {
    return !wall || (corner != wall->StartKnot && corner != wall->EndKnot);
  });
  if (corners.empty()) return {};
  return std::ranges::min(corners, {}, [&](const Ref<WallKnot2>& corner) {
    // Heights don't count: with feet at 0 and 4000, a pointer at 1500 is 1500 and 2500 away, so
    // the first is chosen.
    return std::abs(GetFoot(*corner, View()).X - pointer.X.ToMM());
  });
}

std::vector<Float2> CornerMuralCreateBehavior::GetPreview(const WallKnot2& corner) const {
  const bool isAtStart = &corner == GetShownWall(View())->StartKnot.get();
  const Float2 legs = MuralHelper::GetCornerLegs(*InHand, corner);
  // The preview goes right by `legs.Y` from the wall's start, or left by `legs.X` from its end. Up
  // is negative in the view.
  const Float2 foot = GetFoot(corner, View()), along(isAtStart ? legs.Y : -legs.X, 0),
               up(0, -InHand->Position->Scale.Z.ToMM());
  return {foot, foot + up, foot + up + along, foot + along};
}

BoxObjectPositionInfo FreeMuralCreateBehavior::GetPosition(Float2 center, Float2 size) const {
  const float depth = Settings::DefaultFreeMuralHeight.ToMM();
  const CoordinateSpace2d front = View().GetCoordinateSpace();
  // The plane is shifted by half the depth because the location is the box's centre.
  return {Distance3::FromMM(front.Shift(depth / 2).ToGlobalSpace(center)), WallExtensions::Angle(*GetShownWall(View())),
          Distance3::FromMM(size.X, depth, size.Y)};
}

// An upright plane along the room's x axis: the outline is given unrotated, and the mural's rotation turns it to its
// wall.
CoordinateSpace2d FreeMuralCreateBehavior::GetPlaneOfOutline() const {
  return {View().GetCoordinateSpace().OriginNative, Float3::UnitX(), -Float3::UnitZ()};
}

}  // namespace tessor::WallBehaviors
