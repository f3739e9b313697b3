#include "views/plan/wall/tools/WallItemEditBehavior.h"

#include <algorithm>
#include <cmath>

#include "commands/ApertureCommands.h"
#include "commands/BoxCommands.h"
#include "commands/UpdatesManager.h"
#include "math/BoundingBoxExtensions.h"
#include "math/Float2Extensions.h"
#include "math/LineN.h"
#include "model/AperturableHelper.h"
#include "model/Bindings.h"
#include "model/ConstructionFace.h"
#include "model/ISelectionManager.h"
#include "model/RoomExtensions.h"
#include "model/Settings.h"
#include "model/WallExtensions.h"
#include "views/Events.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

using Frame = BoundingBoxN<Float2>;

std::vector<Float2> CornersOf(const Frame& frame) {
  const auto corners = GetPolygon(frame);
  return {corners.begin(), corners.end()};
}

Float2 GetPoint(const Frame& frame, Float2 place) {
  const Float2 size = frame.GetDimensions();
  return frame.GetCenter() + Float2(place.X * size.X, place.Y * size.Y) / 2;
}

bool IsShift(const KeyboardEvent& e) { return e.Key == Key::LeftShift || e.Key == Key::RightShift; }

// How many quarters the box is turned against the wall; nothing between them.
std::optional<int> GetQuarterTurns(const BoxObjectPositionInfo& box, const Wall& wall) {
  const float quarters = (box.Rotation - WallExtensions::Angle(wall)).ToDegrees() / 90;
  const float nearest = std::round(quarters);
  return std::abs(quarters - nearest) < 0.001f ? std::optional(std::abs(int(nearest))) : std::nullopt;
}

AperturableData GetPlace(const Aperture& aperture, const Ref<ModelObject>& host) {
  return AperturableHelper::GetAperturable(host)->GetAperturableData(
      aperture.FrontHalfCoordinateSpace().Origin, aperture.Scale.X, aperture.Scale.Z, aperture.MountingHeight);
}

}  // namespace

WallItemEditBehavior::WallItemEditBehavior() : _overlay(New<SimpleDrawingLayer2D>("wall item edit")), _drag(*this) {
  _drag.Ended = [this] { _isStale = true; };
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(WallViewWallSnappingFactory([this] {
    const auto wall = View().CurrentWall();
    return wall ? std::vector{wall} : std::vector<Ref<Wall>>();
  }));
  const auto usesMiddles = [this] { return GetDimensioningType() == DimensioningType::TopCenter; };
  for (const auto& factory :
       TileSnappingFactories([this] { return GetTiles(); }, [this] { return _frame.GetCenter(); }, usesMiddles))
    RegisterSnapping(factory);
}

DimensioningType WallItemEditBehavior::GetDimensioningType() const {
  const auto object = As<RoomObject>(_item);
  return object ? object->Data->DimensioningType : DimensioningType::Sides;
}

// Objects alone are laid out by the tiles behind them.
std::vector<Ref<TiledSurfaceRegion>> WallItemEditBehavior::GetTiles() const {
  const auto wall = View().CurrentWall();
  if (!wall || !As<RoomObject>(_item)) return {};
  return ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*wall->FrontFace);
}

void WallItemEditBehavior::OnActivate() {
  const auto refresh = [this](const auto&...) { _isStale = true; };
  IUpdatesManager& updates = Context().UpdatesManager();
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);
  SubscribeTo(*this, View().WallChanged(), refresh);
  SubscribeTo(*this, View().ZoomChanged(), refresh);
  SubscribeTo(*this, updates.RoomInvalidated(), refresh);
  SubscribeTo(*this, updates.Aperture().Invalidated(), refresh);
  SubscribeTo(*this, updates.Mural().Invalidated(), refresh);
  SubscribeTo(*this, updates.RoomObject().Invalidated(), refresh);
}

void WallItemEditBehavior::OnDeactivate() {
  _drag.End();
  ToolBehaviorBase2D::OnDeactivate();
}

void WallItemEditBehavior::OnEvent(const IEvent& busEvent) {
  if (const auto* change = dynamic_cast<const FreeMovementModeChangeEvent*>(&busEvent)) _freeMovement = change->Item;
}

void WallItemEditBehavior::OnKeyDown(const KeyboardEvent& e) {
  if (IsShift(e)) _isAspectLocked = true;
}

void WallItemEditBehavior::OnKeyUp(const KeyboardEvent& e) {
  if (IsShift(e)) _isAspectLocked = false;
}

void WallItemEditBehavior::OnTick() {
  if (!std::exchange(_isStale, false)) return;
  // What is near the wall is only known between drags.
  const Room& room = Context().Room();
  if (!_drag.Running())
    _item = GetItem();
  else if (!RoomExtensions::Contains(room, *_item) || Context().SelectionManager().Selection() != _item)
    _drag.End();
  DrawHandles();
}

Ref<IPickableItem> WallItemEditBehavior::GetItem() const {
  const Ref<IPickableItem> item = Context().SelectionManager().Selection();
  const Ref<Wall> wall = View().CurrentWall();
  const Room& room = Context().Room();
  if (!item || !wall || !item->IsEditable() || !RoomExtensions::Contains(room, *item)) return {};
  const bool isAtWall = As<Aperture>(item) ? BindingExtensions::IsBoundTo(*item, *wall, room)
                                           : As<IBoxPositionedItem>(item) &&
                                                 RoomExtensions::IsObjectInProximityWith(room.Indicators, *item, *wall);
  return isAtWall ? item : Ref<IPickableItem>();
}

WallItemEditBehavior::Frame WallItemEditBehavior::GetFrame() const {
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const auto aperture = As<Aperture>(_item);
  return Frame::FromPoints(Distance2::ToMmArray(
      aperture ? ApertureDrawer::GetWallViewShape(*aperture, plane)
               : BoxObjectPositionedItemDrawer::GetWallViewPolygon(*As<IBoxPositionedItem>(_item)->Position, plane)));
}

bool WallItemEditBehavior::CanBeSized() const {
  if (const auto mural = As<Mural>(_item)) return GetQuarterTurns(*mural->Position, *View().CurrentWall()).has_value();
  return As<Aperture>(_item) && !BindingExtensions::GetParentOfType<RoofBevel>(*_item, Context().Room());
}

void WallItemEditBehavior::DrawHandles() {
  _overlay->Clear();
  _handles.clear();
  if (!_item || !View().CurrentWall() || !CanBeSized()) return;
  const Frame frame = GetFrame();
  for (const Float2 place : SizeHandlePlaces) {
    const auto shape = MakeSizeHandle(GetPoint(frame, place), View().Zoom());
    shape->Tags.Add(New<HitTestableShapeTag>(Settings::SizeGizmoPickTolerance));
    _overlay->AddItem(shape);
    _handles.push_back({place, shape});
  }
}

const WallItemEditBehavior::Handle* WallItemEditBehavior::FindHandle() const {
  const auto& hits = View().HitTestResults2D;
  const auto found = std::ranges::find_if(_handles, [&](const Handle& handle) {
    return std::ranges::count(hits, handle.Shape, &HitTestResult2D::Shape) > 0;
  });
  return found == _handles.end() ? nullptr : &*found;
}

void WallItemEditBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Begin(e, false);
}

void WallItemEditBehavior::OnMouseMove(const ToolMouseEvent& e) {
  if (_drag.Running()) return Move(e);
  _highlights.Restore();
  if (const Handle* handle = FindHandle()) _highlights.Fill(handle->Shape, Settings::HighlightGizmoColor);
}

void WallItemEditBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) End();
}

void WallItemEditBehavior::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start)
    Begin(e, true);
  else if (e.Phase == TouchPhase2::Move)
    Move(e);
  else if (e.Phase != TouchPhase2::Stationary)
    End();
}

void WallItemEditBehavior::Begin(const PointerPositions& pointer, bool isTouch) {
  if (!_item || _drag.Running()) return;
  const Handle* handle = FindHandle();
  if (!handle && !HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *_item)) return;
  _handle = handle ? handle->Place : Float2();
  _start = pointer.UnsnappedPosition;
  _startFrame = _frame = GetFrame();
  if (const auto aperture = As<Aperture>(_item))
    _startOpening = {aperture->Scale, aperture->FrontHalfCoordinateSpace()};
  else
    _startBox = *As<IBoxPositionedItem>(_item)->Position;

  _outline = GetHostOutline();
  // What sticks out already isn't held back.
  if (_freeMovement || PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(_startFrame), _outline))
    _outline.clear();
  _drag.Begin(isTouch);
}

std::vector<Float2> WallItemEditBehavior::GetHostOutline() const {
  if (const auto aperture = As<Aperture>(_item)) {
    const auto host = RoomExtensions::GetBoundParent(Context().Room(), *aperture);
    return Distance2::ToMmArray(
        AperturableHelper::GetAperturablePolygon(GetPlace(*aperture, host), View().GetCoordinateSpace()));
  }
  return Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*View().CurrentWall()));
}

// A click that doesn't move the pointer changes nothing, even if there is something to snap to.
void WallItemEditBehavior::Move(const PointerPositions& pointer) {
  if (!_drag.Running() || pointer.UnsnappedPosition.PixelPosition == _start.PixelPosition) return;
  const Float2 snapped = pointer.World2DPosition().ToMM();
  const Frame frame = IsZero(_handle) ? GetMovedFrame(snapped, pointer.UnsnappedPosition.World2DPosition.ToMM())
                                      : GetSizedFrame(snapped);
  if (frame == _frame) return;
  _frame = frame;
  Context().CommandsAcceptor().Do(MakeCommand(frame));
}

void WallItemEditBehavior::End() {
  if (!_drag.Running()) return;
  _drag.End(_frame == _startFrame ? Ref<CommandBase>() : MakeCommand(_frame));
}

WallItemEditBehavior::Frame WallItemEditBehavior::GetMovedFrame(Float2 snapped, Float2 unsnapped) const {
  const Float2 center = _startFrame.GetCenter();
  Float2 goal = center + unsnapped - _start.World2DPosition.ToMM();
  if (!_outline.empty())
    goal = PolygonEnclosingConstraint::ConstrainPolygon(CornersOf(_startFrame), _outline, center, goal, true)
               .ConstrainedPosition;
  return Frame::Inflate(goal + snapped - unsnapped, _startFrame.GetDimensions());
}

// The side opposite to the handle stays in place. Sizes are whole millimetres.
WallItemEditBehavior::Frame WallItemEditBehavior::GetSizedFrame(Float2 pointer) const {
  const Float2 from = GetPoint(_startFrame, _handle);
  Float2 to = from + pointer - _start.World2DPosition.ToMM();
  if (_isAspectLocked) to = LineN<Float2>(from, from - _startFrame.GetCenter()).GetNearestPoint(to);
  const Float2 moved(std::round(to.X - from.X), std::round(to.Y - from.Y));
  Frame frame = _startFrame;
  if (_handle.X < 0) frame.Minimum.X += moved.X;
  if (_handle.X > 0) frame.Maximum.X += moved.X;
  if (_handle.Y < 0) frame.Minimum.Y += moved.Y;
  if (_handle.Y > 0) frame.Maximum.Y += moved.Y;
  const Float2 size = frame.GetDimensions();
  const bool isTooSmall = std::min(size.X, size.Y) < Settings::MinimumBlockSize.ToMM();
  const bool sticksOut =
      !_outline.empty() && PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(frame), _outline);
  return isTooSmall || sticksOut ? _frame : frame;
}

Ref<CommandBase> WallItemEditBehavior::MakeCommand(const Frame& frame) const {
  Room& room = Context().Room();
  const CoordinateSpace2d plane = View().GetCoordinateSpace();
  const Float2 startSize = _startFrame.GetDimensions(), size = frame.GetDimensions();
  const Distance2 growth = Distance2::FromMM(size - startSize);

  if (const auto aperture = As<Aperture>(_item)) {
    // The opening's frame starts at one of its corners.
    const CoordinateSpace2d& space = _startOpening.CoordinateSpace;
    const Float2 corner = plane.Project(space.OriginNative), part = corner - _startFrame.Minimum;
    const Float2 moved(frame.Minimum.X + part.X / startSize.X * size.X - corner.X,
                       frame.Minimum.Y + part.Y / startSize.Y * size.Y - corner.Y);
    const Distance3 scale = _startOpening.Size + Distance3(growth.X, Distance::Zero, growth.Y);
    const ApertureEditInfo info{scale, space.MoveTo(space.OriginNative + plane.ToGlobalSpaceVector(moved))};
    const auto host = RoomExtensions::GetBoundParent(room, *aperture);
    return New<ApertureMoveResizeCommand>(room, aperture, As<Construction>(host), info,
                                          GetPlace(*aperture, host).ConstructionFace);
  }

  BoxObjectPositionInfo box = _startBox;
  const Float2 shift = frame.GetCenter() - _startFrame.GetCenter();
  box.Location = box.Location + Distance3::FromMM(plane.ToGlobalSpaceVector(shift));
  if (const auto object = As<RoomObject>(_item)) return New<RoomObjectMoveResizeCommand>(room, object, box);
  const bool isAcross = GetQuarterTurns(box, *View().CurrentWall()).value_or(0) % 2 == 1;
  (isAcross ? box.Scale.Y : box.Scale.X) += growth.X;
  box.Scale.Z += growth.Y;
  return New<MuralMoveResizeCommand>(room, As<Mural>(_item), box);
}

std::vector<Distance2> WallItemEditBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const Float2 place = pointer.World2DPosition.ToMM();
  if (!IsZero(_handle)) return {Distance2::FromMM(GetPoint(GetSizedFrame(place), _handle))};
  return GetObjectSnappingPoints(Distance2::FromNativeArray(CornersOf(GetMovedFrame(place, place))),
                                 GetDimensioningType(), GetTiles());
}

Ref<IConstraint> WallItemEditBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (_outline.empty() || !IsZero(_handle)) return EmptyConstraint::Instance();
  const Float2 place = pointer.World2DPosition.ToMM();
  return New<LambdaConstraint>([frame = GetMovedFrame(place, place), outline = _outline](Float2 delta) {
    const Frame snapped(frame.Minimum + delta, frame.Maximum + delta);
    return PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(CornersOf(snapped), outline);
  });
}

}  // namespace tessor
