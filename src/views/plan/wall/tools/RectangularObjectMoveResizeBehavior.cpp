#include "views/plan/wall/tools/RectangularObjectMoveResizeBehavior.h"

#include "commands/elements/BoxCommands.h"
#include "model/elements/Mural.h"
#include "model/room/Bindings.h"
#include "views/base/Events.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/tools/StickingOut.h"
#include "views/plan/wall/BlockSideResolver.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::WallBehaviors {

void RectangularObjectMoveResizeBehavior::OnEvent(const IEvent& busEvent) {
  if (const auto* change = dynamic_cast<const FreeMovementModeChangeEvent*>(&busEvent)) _freeMovement = change->Item;
}

const BoxObjectPositionInfo& RectangularObjectMoveResizeBehavior::Box() const {
  return *As<IBoxPositionedItem>(Item())->Position;
}

std::vector<Distance2> RectangularObjectMoveResizeBehavior::GetOutline(const BoxObjectPositionInfo& box) const {
  return BoxObjectPositionedItemDrawer::GetWallViewPolygon(box, View().GetCoordinateSpace());
}

void RectangularObjectMoveResizeBehavior::DrawHandles() {
  WallItemEditTool::DrawHandles();
  AddDragOutline(GetOutline(Box()));
}

// Dragging a box that already sticks out of the room turns free movement on, so that the panel's switch shows why
// nothing holds the box. A box that is within the room may still reach past the wall's outline: in front of an inner
// corner, or under a slope that is higher there than at the wall. It may reach as far during the drag.
void RectangularObjectMoveResizeBehavior::StartDrag(Distance2 pointer) {
  WallItemEditTool::StartDrag(pointer);
  _startBox = Box();
  const std::vector<Distance2> wall = WallDrawer::GetWallViewWallPolygon(*View().Wall());
  const bool isPastWall = SticksOutNoticeably({wall, View().GetCoordinateSpace()}, _startBox);
  if (isPastWall && SticksOutOfRoom(Context().Room(), _startBox)) PushEvent(FreeMovementModeChangeEvent(true));
  if (_freeMovement)
    Limit.clear();
  else
    Limit = isPastWall ? CornersOf(Around(wall).Combine(StartFrame)) : Distance2::ToMmArray(wall);
}

BoxObjectPositionInfo RectangularObjectMoveResizeBehavior::MoveStartBoxTo(const Frame& frame) const {
  const Float2 shift = frame.GetCenter() - StartFrame.GetCenter();
  BoxObjectPositionInfo box = _startBox;
  box.Location = box.Location + Distance3::FromMM(View().GetCoordinateSpace().ToGlobalSpaceVector(shift));
  return box;
}

bool MuralMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const Mural*>(&item) && item.IsEditable() && View().Shows(item);
}

CurrentFace MuralMoveResizeBehavior::GetShownSide() const {
  return BlockSideResolver::ResolveCurrentFace(*View().Wall(), Box().Rotation);
}

bool MuralMoveResizeBehavior::CanBeSized() const { return GetShownSide() != CurrentFace::Other; }

Ref<CommandBase> MuralMoveResizeBehavior::MakeCommand(const Frame& frame) const {
  const Distance2 growth = Distance2::FromMM(frame.GetDimensions() - StartFrame.GetDimensions());
  const CurrentFace side = GetShownSide();
  BoxObjectPositionInfo box = MoveStartBoxTo(frame);
  if (side == CurrentFace::Left || side == CurrentFace::Right)
    box.Scale.Y += growth.X;
  else
    box.Scale.X += growth.X;
  box.Scale.Z += growth.Y;
  return New<MuralMoveResizeCommand>(Context().Room(), As<Mural>(Item()), box);
}

bool CornerMuralMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const CornerMural*>(&item) && View().Shows(item);
}

RoomObjectMoveResizeBehavior::RoomObjectMoveResizeBehavior() {
  for (const auto& factory :
       TileSnappingFactories([this] { return View().GetTiledRegions(); }, [this] { return LastFrame.GetCenter(); },
                             [this] { return IsLaidOutByMiddle(); }))
    RegisterSnapping(factory);
}

bool RoomObjectMoveResizeBehavior::Edits(const IPickableItem& item) const {
  return dynamic_cast<const RoomObject*>(&item) && View().Shows(item);
}

bool RoomObjectMoveResizeBehavior::MovesUpAndDown() const {
  return BindingExtensions::GetBoundChildren<SanitaryMural>(*Object(), Context().Room()).empty();
}

bool RoomObjectMoveResizeBehavior::IsLaidOutByMiddle() const {
  return Object()->Data->DimensioningType == DimensioningType::TopCenter;
}

void RoomObjectMoveResizeBehavior::DrawHandles() {
  RectangularObjectMoveResizeBehavior::DrawHandles();
  _plugging.Refresh();
  for (const auto& marker : _plugging.Markers->Items()) AddDecoration(marker);
}

Ref<CommandBase> RoomObjectMoveResizeBehavior::MakeStep(const PointerPositions& pointer) {
  const auto pluggedIn = _plugging.TryPlugIn(pointer.World2DPosition());
  if (!pluggedIn) return WallItemEditTool::MakeStep(pointer);
  LastFrame = Around(GetOutline(*pluggedIn));
  return New<RoomObjectMoveResizeCommand>(Context().Room(), Object(), *pluggedIn);
}

Ref<CommandBase> RoomObjectMoveResizeBehavior::MakeLastStep() { return _plugging.TryMakeRebindCommand(Object()); }

Ref<CommandBase> RoomObjectMoveResizeBehavior::MakeCommand(const Frame& frame) const {
  return New<RoomObjectMoveResizeCommand>(Context().Room(), Object(), MoveStartBoxTo(frame));
}

std::vector<Distance2> RoomObjectMoveResizeBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  _plugging.SetPointer(pointer.World2DPosition);
  if (_plugging.IsOverSocket()) return {pointer.World2DPosition};
  const std::vector<Distance2> corners = WallItemEditTool::GetSnappingPoints(pointer);
  return IsLaidOutByMiddle() ? GetMiddleOverTiles(corners, View().GetTiledRegions()) : corners;
}

Ref<IConstraint> RoomObjectMoveResizeBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (_plugging.IsOverSocket()) return EmptyConstraint::Instance();
  return WallItemEditTool::GetConstraint(pointer);
}

}  // namespace tessor::WallBehaviors
