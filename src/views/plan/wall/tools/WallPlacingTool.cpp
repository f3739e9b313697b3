/*
 * Places a new element at the shown wall, with a preview that follows the pointer. `StartAtWall`
 * asks `FindPlace` for a place; while `_place` is empty, there is nothing to move or create.
 * `MoveTo` moves the box in `_place`, and `Show` copies a box to `Position` and the drawn front.
 * `Place` creates the element, and on hand-held devices leaving the tool can do so too.
 */
#include "views/plan/wall/tools/WallPlacingTool.h"

#include "commands/updates/UpdatesManager.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/dimensions/DimensionParameters.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/input/InputEvents.h"
#include "views/plan/wall/WallView.h"
#include "views/snapping/ElementSnappingFactories.h"
#include "views/wallfloor/WallSwitchingBehavior.h"

namespace tessor {

WallPlacingTool::WallPlacingTool(Distance3 size, DimensioningType type, const Ref<UiAdapterShape<PolygonShape>>& front)
    : PlacingTool(true), _size(size), _type(type), _front(front) {
  Position.Scale = size;
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(WallViewWallSnappingFactory([this] {
    const auto wall = Elevation().Wall();
    return wall ? std::vector{wall} : std::vector<Ref<Wall>>();
  }));
}

WallView& WallPlacingTool::Elevation() const { return dynamic_cast<WallView&>(View()); }

std::vector<Float2> WallPlacingTool::GetFront(const BoxObjectPositionInfo& position) const {
  return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(position, View().GetCoordinateSpace()));
}

void WallPlacingTool::OnActivate() {
  PlacingTool::OnActivate();
  SubscribeTo(*this, Elevation().WallChanged(), [this] { StartAtWall(); });
  // Undo can change the room while the tool is in hand.
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), [this] {
    // Once the tool is over, a change of the room must not bring the preview back.
    if (!IsOver()) StartAtWall();
  });
  StartAtWall();
}

// On a hand-held device, leaving the tool can create the element at its preview. `Announce` isn't called then, as the
// view model would answer by replacing the tool that the user has just chosen.
void WallPlacingTool::OnDeactivate() {
  if (Settings::IsHandHeldDevice && StaysWhenLeft() && _place && !IsOver()) Create(Elevation().Wall());
  PlacingTool::OnDeactivate();
}

void WallPlacingTool::StartAtWall() {
  // All that belongs to the last wall is cleared first, so that the early returns leave neither a
  // place nor a preview.
  _place.reset();
  Preview->Clear();
  ShowDimensions(std::vector<DimensionParameters>());
  const auto wall = Elevation().Wall();
  if (!wall) return;
  Position = {Elevation().GetCenter(), WallExtensions::Angle(*wall), _size};
  _place = FindPlace(wall, Position);
  if (!_place) return;
  MoveTo(_place->Clamp(View().GetCoordinateSpace().Project(_place->Box.Location.ToMM())));
  Preview->AddItem(_front);
}

void WallPlacingTool::MoveTo(Float2 middle) {
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  BoxObjectPositionInfo& box = _place->Box;
  // The way lies in the view's plane, so the box keeps its distance from that plane.
  const Float2 way = middle - plane.Project(box.Location.ToMM());
  box.Location = box.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(way));
  // Asked for after the move, since the angle is that at the new location.
  box.Rotation = GetAngleAt(box);
  Show(box);
}

void WallPlacingTool::Show(const BoxObjectPositionInfo& box) {
  Position = box;
  _front->Change()->Path = GetFront(box);
}

void WallPlacingTool::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  if (!_place) return;
  // The free position is limited first, then the snapping shift is added: if 1000 is clamped to
  // 950 and the pointer snapped to 990, the middle comes to 940.
  MoveTo(_place->Clamp(unsnapped.ToMM()) + (snapped - unsnapped).ToMM());
  // `Show` changes `Position` but not the box in `_place`, so the next move starts from the normal
  // place again. The dimensions follow last, as they measure `Position`.
  if (const auto pluggedIn = TryPlugIn(snapped)) Show(*pluggedIn);
  ShowDimensions(Elevation().MeasureBox(Position, _type));
}

bool WallPlacingTool::Place() {
  if (!_place) {
    // The event tells of a wall without room for the element; if no wall is shown, nothing is
    // reported.
    if (Elevation().Wall()) PushEvent(NoRoomAtWallEvent());
    return false;
  }
  const Ref<IPickableItem> created = Create(Elevation().Wall());
  if (!created) return false;
  Context().SelectionManager().QueueForSelection(created);
  Announce(created);
  return true;
}

void WallPlacingTool::OnMouseUp(const ToolMouseEvent& e) {
  // Other buttons never switch the wall, and a click that does switch it must not place an element
  // as well.
  const bool isOnArrow = Has(e.ChangedButton, MouseButton::Left) && WallSwitchingBehavior::TrySwitchWall(View());
  if (!isOnArrow) PlacingTool::OnMouseUp(e);
}

void WallPlacingTool::OnTap(const TouchEvent& e) {
  if (WallSwitchingBehavior::TrySwitchWall(View())) return;
  // A tap places the element only on its preview. The unsnapped position is tested, so snapping
  // can't pull a tap into it.
  if (PolygonTools::ContainsPoint(GetFront(Position), e.UnsnappedPosition.World2DPosition.ToMM())) TryPlace();
}

std::vector<Distance2> WallPlacingTool::GetSnappingPoints(const PointEventPosition& pointer) {
  if (IsOver() || !_place) return {};
  const Float2 middle = View().GetCoordinateSpace().Project(_place->Box.Location.ToMM());
  const Float2 way = _place->Clamp(pointer.World2DPosition.ToMM()) - middle;
  // The corners are moved in a copy, which leaves the preview alone. They come from the box in
  // `_place`, as `Position` may be a plugged-in one.
  std::vector<Float2> front = GetFront(_place->Box);
  for (Float2& corner : front) corner = corner + way;
  return Distance2::FromNativeArray(front);
}

Ref<IConstraint> WallPlacingTool::GetConstraint(const PointEventPosition& pointer) {
  if (!_place) return EmptyConstraint::Instance();
  return ConstraintsExtensions::ConstrainSnapping(_place->Clamp, pointer.World2DPosition.ToMM());
}

}  // namespace tessor
