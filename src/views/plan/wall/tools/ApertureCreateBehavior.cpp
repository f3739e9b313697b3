/*
 * Fits a new opening into the shown wall and creates it through an undoable command. FindPlace
 * cuts the requested box down to what the wall can take and returns it with a clamp, which maps a
 * wished middle of the front to one inside the wall's outline. Create checks the resulting
 * Position against that outline once more, derives the opening's frame from it and commits the
 * command. Announce passes the created opening on in an event.
 */
#include "views/plan/wall/tools/ApertureCreateBehavior.h"

#include <algorithm>

#include "commands/elements/ApertureCommands.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "views/base/Events.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/wall/WallView.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::WallBehaviors {

using namespace CrossBehaviorInteractionEvents;

ApertureCreateBehavior::ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size)
    : WallPlacingTool(
          size, DimensioningType::Sides,
          MakeDrawable(PolygonShape({}, {Settings::ApertureBodyFillColor}, {Settings::ApertureBodyStrokeColor}),
                       ZIndexHint::ApertureHighlight, {New<ApertureCreationPreviewTag>()})),
      _data(std::move(data)) {
  // The sill height is worked out on each call, from the height that Position has at that moment,
  // because the box may have been made lower since construction.
  RegisterSnapping(
      MountingHeightSnappingFactory([this] { return Elevation().GetUsualSill(*_data, Position.Scale.Z); }));
}

// The opening is made smaller if the wall is too short or too low for it. A door stands on the floor, wherever the
// pointer is.
std::optional<WallPlacingTool::PlaceAtWall> ApertureCreateBehavior::FindPlace(const Ref<Wall>& wall,
                                                                              BoxObjectPositionInfo box) {
  const Distance wallHeight = AperturableHelper::GetAperturable(wall)->AperturableHeight();
  // The depth given with the box is dropped for the wall's thickness. In a wall 3000 long, a width
  // of 3500 becomes 3000.
  box.Scale = {std::min(box.Scale.X, WallExtensions::Length(*wall)), wall->Thickness,
               std::min(box.Scale.Z, wallHeight - Settings::DefaultApertureMountingHeightTopOffset)};
  // In a low wall, taking off the top offset can leave next to nothing or even a negative height.
  // No place is returned then.
  if (box.Scale.Z < Settings::MinimumBlockSize) return {};
  const bool isDoor = _data->OpeningType == OpeningType::Door;
  // Location is the centre of the box, so a door 2000 high gets a Z of 1000 and its lower edge is
  // at 0.
  if (isDoor) box.Location.Z = box.Scale.Z / 2;
  const Float3 inwards = View().GetCoordinateSpace().Normal;
  box.Location = box.Location + Distance3::FromMM(inwards * (box.Scale.Y.ToMM() / 2));
  // The clamp outlives this call, so it holds the front and the outline by value.
  const auto clamp = [isDoor, front = GetFront(box),
                      outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall))](Float2 middle) {
    const Float2 start = BoundingBoxN<Float2>::FromPoints(front).GetCenter();
    if (isDoor) middle.Y = start.Y;
    // Where no place inside the outline is found, the middle goes back to where the box started.
    return PolygonEnclosingConstraint::FindNearestPlace(front, outline, middle).value_or(start);
  };
  return PlaceAtWall{box, clamp};
}

Ref<IPickableItem> ApertureCreateBehavior::Create(const Ref<Wall>& wall) {
  const auto outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall));
  const auto bounds = BoundingBoxN<Float2>::FromPoints(GetFront(Position));
  // The clamp can fall back to a start that doesn't fit, so the corners are tested again here. If
  // one lies outside by more than the tolerance, null is returned and the room stays unchanged.
  if (!std::ranges::all_of(GetFront(Position), [&](Float2 corner) {
        return PolygonTools::ContainsPoint(outline, corner, Tolerances::Unseen);
      }))
    return {};

  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  // The view's Y runs downwards, so the minimum is the upper corner. The axes are passed in
  // swapped order because an opening's own first axis points down, which GetStepInPlane in
  // ApertureMoveResizeBehavior.cpp relies on too.
  const CoordinateSpace2d frame(plane.ToGlobalSpace(bounds.Minimum), plane.DirectionY, plane.DirectionX);
  const auto creation =
      New<CreateApertureCommand>(Context().Room(), Position.Scale, _data, frame, wall, *wall->FrontFace);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  return creation->NewAperture;
}

void ApertureCreateBehavior::Announce(const Ref<IPickableItem>& created) {
  PushEvent(AperturePlacedBehaviorDeactivateEvent(As<Aperture>(created)));
}

}  // namespace tessor::WallBehaviors
