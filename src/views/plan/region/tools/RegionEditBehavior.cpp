#include "views/plan/region/tools/RegionEditBehavior.h"

#include <algorithm>
#include <cmath>

#include "commands/RegionCommands.h"
#include "commands/UpdatesManager.h"
#include "math/VectorExtensions.h"
#include "model/ISelectionManager.h"
#include "model/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/input/InputEvents.h"
#include "views/plan/region/tools/RegionFrame.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

Ref<IUiAdapterShape> MakeCircle(Float2 center, float radius, Float4 fill, const Pen& pen, ZIndexHint hint) {
  return MakeDrawable(Pie(center, radius, {fill}, pen), hint);
}

}  // namespace

RegionEditBehavior::RegionEditBehavior() : _overlay(New<SimpleDrawingLayer2D>("region edit")), _drag(*this) {
  _drag.Ended = [this] { OnDragEnded(); };
  RegisterSnappings();
}

void RegionEditBehavior::RegisterSnappings() {
  const auto isReshaping = [this] { return IsReshaping() && !Is(Manipulation::Rotating); };
  const auto isNeighbour = [this](const SurfaceRegion& region) {
    return &region != _region.get() && region.FinalArea.GetBounds().Intersects(_region->FinalArea.GetBounds());
  };
  RegisterSnapping(GridSnappingFactory([this] { return !Is(Manipulation::Offsetting); }));
  RegisterSnapping(TileKeyPointSnappingFactory([this] { return Is(Manipulation::Offsetting); },
                                               [this] { return std::vector{As<TiledSurfaceRegion>(_region)}; }));
  RegisterSnapping(
      RotationSnappingFactory([this] { return Is(Manipulation::Rotating); },
                              [this] { return RegionDrawer::GetUnrotatedRectangleRegionPolygon(_region->Transform); },
                              [this] { return RegionDrawer::GetCenter(_region->Transform); }));
  RegisterSnapping(TilingGridSnappingFactory(isReshaping, [this, isNeighbour] {
    auto regions = View().RegionsOfType<TiledSurfaceRegion>();
    std::erase_if(regions, [&](const auto& region) { return !isNeighbour(*region); });
    return regions;
  }));
  RegisterSnapping(RegionSnappingFactory(isReshaping, [this] {
    auto regions = View().RegionsOfType<SurfaceRegion>();
    std::erase(regions, _region);
    return regions;
  }));
}

void RegionEditBehavior::OnActivate() {
  _simpleWhileDragged.emplace(View());
  const auto refresh = [this](const auto&...) { _isStale = true; };
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);
  SubscribeTo(*this, Context().UpdatesManager().ConstructionFace().Invalidated(), refresh);
  SubscribeTo(*this, Context().UpdatesManager().RoomInvalidated(), refresh);
  SubscribeTo(*this, View().WallChanged(), refresh);
  SubscribeTo(*this, View().ZoomChanged(), [this](float) {
    if (_region && !_drag.Running()) DrawHandles(_region->Transform);
  });
}

void RegionEditBehavior::OnDeactivate() {
  _drag.End();
  ToolBehaviorBase2D::OnDeactivate();
}

void RegionEditBehavior::OnTick() {
  if (!std::exchange(_isStale, false)) return;
  const auto selection = Context().SelectionManager().GetSelection<SurfaceRegion>();
  const auto regions = View().RegionsOfType<SurfaceRegion>();
  const auto region = std::ranges::count(regions, selection) ? selection : Ref<SurfaceRegion>();
  if (region != _region) _drag.End();
  _region = region;
  if (!_drag.Running()) {
    const auto tiled = As<TiledSurfaceRegion>(_region);
    _keyPoints = tiled ? tiled->TilingSchema->GetTilingKeyPointParameters() : decltype(_keyPoints)();
  }
  if (!_region) {
    _handles.clear();
    _overlay->Clear();
  } else if (!IsReshaping()) {
    DrawHandles(_region->Transform);
  }
}

void RegionEditBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Begin(e, false);
}

void RegionEditBehavior::OnMouseMove(const ToolMouseEvent& e) {
  if (_drag.Running()) return Move(e);
  _highlights.Restore();
  const Handle* handle = FindHandle();
  if (handle && handle->HoverColor != Colors::Empty) _highlights.Fill(handle->Shape, handle->HoverColor);
}

void RegionEditBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) End(e);
}

void RegionEditBehavior::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start)
    Begin(e, true);
  else if (e.Phase == TouchPhase2::Move)
    Move(e);
  else if (e.Phase != TouchPhase2::Stationary)
    End(e);
}

void RegionEditBehavior::Begin(const PointerPositions& pointer, bool isTouch) {
  if (!_region || _drag.Running()) return;
  const Handle* handle = FindHandle();
  const bool isOverRegion = HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *_region);
  if (!handle && (!isOverRegion || _region == View().Face()->BackgroundRegion)) return;
  _handle = handle ? *handle : Handle{Manipulation::Moving};
  _start = pointer.SnappedPosition;
  if (_handle.Does == Manipulation::TakingKeyPoint) {
    const RegionFrame frame(_region->Transform);
    const auto offset = Distance2::FromMM(frame.ToOwnAxes(_handle.Multipliers - frame.Center));
    return DoAndCommit(Context().CommandsAcceptor(), New<SetRegionOffsetPointCommand>(View().Face(), _region, offset));
  }
  _startingPointOffset = _region->StartingPointOffset;
  _hasMoved = false;
  _drag.Begin(isTouch);
}

// A click that doesn't move the pointer changes nothing, even if there is something to snap to.
void RegionEditBehavior::Move(const PointerPositions& pointer) {
  if (!_drag.Running()) return;
  if (!_hasMoved) {
    if (pointer.UnsnappedPosition.PixelPosition == _start.PixelPosition) return;
    _hasMoved = true;
    _simpleWhileDragged->Set(true);
    if (IsReshaping()) View().HideRegion(_region);
  }
  if (IsReshaping())
    ShowPreview(pointer.World2DPosition());
  else
    Context().CommandsAcceptor().Do(MakeCommand(pointer.World2DPosition()));
}

void RegionEditBehavior::End(const PointerPositions& pointer) {
  if (!_drag.Running()) return;
  _drag.End(_hasMoved ? MakeCommand(pointer.World2DPosition()) : Ref<CommandBase>());
}

void RegionEditBehavior::OnDragEnded() {
  if (_hasMoved && _handle.Does != Manipulation::Offsetting) View().UnhideRegion(_region);
  _simpleWhileDragged->Set(false);
  _isStale = true;
}

Ref<CommandBase> RegionEditBehavior::MakeCommand(Distance2 place) const {
  if (_handle.Does == Manipulation::Offsetting)
    return New<SetRegionOffsetPointCommand>(View().Face(), _region, GetStartingPointOffset(place));
  return New<RegionEditCommand>(View().Face(), _region, GetDelta(place));
}

Distance2 RegionEditBehavior::GetStartingPointOffset(Distance2 place) const {
  const Float2 moved = (place - _start.World2DPosition).ToMM();
  return _startingPointOffset + Distance2::FromMM(RegionFrame(_region->Transform).ToOwnAxes(moved));
}

AffineTransform RegionEditBehavior::GetDelta(Distance2 place) const {
  const RegionFrame frame(_region->Transform);
  const Float2 moved = (place - _start.World2DPosition).ToMM();
  if (_handle.Does == Manipulation::Moving) return AffineTransform::CreateTransform(1, 1, 0, Geom2D::Vector2D(moved));
  if (_handle.Does == Manipulation::Rotating) {
    // The handle is above the region, with y down.
    const Float2 arm = place.ToMM() - frame.Center;
    return AffineTransform::CreateTransform(1, 1, std::atan2(arm.X, -arm.Y) - frame.Angle, {});
  }

  // A side that would get too short stays where it was.
  const float smallest = Settings::MinimumRegionSize.ToMM();
  const Float2 side = _handle.Multipliers;
  Float2 growth = frame.ToOwnAxes(moved);
  growth = {growth.X * side.X, growth.Y * side.Y};
  if (frame.Size.X + growth.X < smallest) growth.X = 0;
  if (frame.Size.Y + growth.Y < smallest) growth.Y = 0;
  const Float2 shift = frame.FromOwnAxes({growth.X * side.X, growth.Y * side.Y}) / 2;
  return AffineTransform::CreateTransform((frame.Size.X + growth.X) / frame.Size.X,
                                          (frame.Size.Y + growth.Y) / frame.Size.Y, 0, Geom2D::Vector2D(shift));
}

void RegionEditBehavior::ShowPreview(Distance2 place) {
  const auto placement = RegionEditCommand::GetPlacement(_region->Transform, GetDelta(place));
  DrawHandles(placement);
  _overlay->AddItem(
      MakeDrawable(AreaShape(_region->OriginalArea.InverseTransform(_region->Transform).Transform(placement),
                             {Settings::RegionSelectedFillColor}, {Settings::RegionHoveredStrokeColor}),
                   ZIndexHint::Gizmo, {New<RegionCreationPreviewTag>()}));
}

const RegionEditBehavior::Handle* RegionEditBehavior::FindHandle() const {
  const auto& hits = View().HitTestResults2D;
  const auto found = std::ranges::find_if(_handles, [&](const Handle& handle) {
    return std::ranges::count(hits, handle.Shape, &HitTestResult2D::Shape) > 0;
  });
  return found == _handles.end() ? nullptr : &*found;
}

void RegionEditBehavior::DrawHandles(const AffineTransform& placement) {
  _overlay->Clear();
  _handles.clear();
  const RegionFrame frame(placement);
  const auto onScreen = [&](Distance length) {
    return CoordinateSpaceConverter::ScreenToWorld(length, View().Zoom()).ToMM();
  };

  if (_region != View().Face()->BackgroundRegion) {
    const RotationHandle rotation =
        MakeRotationHandle(frame.GetPoint({0, -1}), frame.FromOwnAxes({0, -1}), View().Zoom());
    _overlay->AddItem(rotation.Line);
    for (const Float2 corner : SizeHandlePlaces)
      AddHandle({Manipulation::Sizing, corner, MakeSizeHandle(frame.GetPoint(corner), View().Zoom()),
                 Settings::HighlightGizmoColor});
    AddHandle({Manipulation::Rotating, {}, rotation.Circle, Settings::HighlightRotatorGizmoColor});
  }
  if (!As<TiledSurfaceRegion>(_region)) return;
  AddHandle(
      {Manipulation::Offsetting,
       {},
       MakeCircle(frame.Center + frame.FromOwnAxes(_region->StartingPointOffset.ToMM()),
                  onScreen(Settings::RegionOffsetGizmoRadius), Colors::Empty,
                  {Settings::RegionOffsetGizmoColor, Settings::RegionOffsetPenWidth}, ZIndexHint::HighlightedGizmo)});
  if (IsReshaping() && _hasMoved) return;
  for (const auto& point : _keyPoints) AddKeyPoint(point);
}

void RegionEditBehavior::AddHandle(Handle handle) {
  handle.Shape->Tags.Add(New<HitTestableShapeTag>(Distance::Zero, float(View().Face()->GetRegionZIndex(*_region) + 1)));
  _overlay->AddItem(handle.Shape);
  _handles.push_back(std::move(handle));
}

// With its rank: 1 wastes the fewest tiles.
void RegionEditBehavior::AddKeyPoint(const TilingRegionKeyPointParameters& point) {
  const Float2 place = point.WorldSpaceStartingPoint.ToMM();
  const float radius =
      CoordinateSpaceConverter::ScreenToWorld(Settings::RegionOffsetKeyPointRadius, View().Zoom()).ToMM();
  const Float4 color = Settings::RegionPinOffsetGizmoColor;
  AddHandle({Manipulation::TakingKeyPoint, place, MakeCircle(place, radius, color, {color, 0}, ZIndexHint::Gizmo),
             Settings::RegionPinOffsetGizmoHighlightColor});
  Text rank;
  rank.BasePoint = place + Float2(radius, radius);
  rank.Size = Settings::TilingRegionOffsetKeyPointPriorityTextSize;
  rank.Brush = {Colors::Black};
  rank.TheText = std::to_string(point.Rate);
  _overlay->AddItem(MakeDrawable(std::move(rank), ZIndexHint::Gizmo, {New<TileKeyPointTextTag>()}));
}

std::vector<Distance2> RegionEditBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const Distance2 place = pointer.World2DPosition;
  if (Is(Manipulation::Offsetting)) {
    const RegionFrame frame(_region->Transform);
    return {Distance2::FromMM(frame.Center + frame.FromOwnAxes(GetStartingPointOffset(place).ToMM()))};
  }
  const auto placement = RegionEditCommand::GetPlacement(_region->Transform, GetDelta(place));
  if (!Is(Manipulation::Sizing)) return Distance2::FromNativeArray(RegionDrawer::GetRectangleRegionPolygon(placement));

  const RegionFrame frame(placement);
  std::vector<Distance2> points;
  for (const Float2 corner : GetMovedCorners(_handle.Multipliers))
    points.push_back(Distance2::FromMM(frame.GetPoint(corner)));
  return points;
}

std::unique_ptr<ISnapMovementProvider> RegionEditBehavior::GetSnapMovementProvider(const PointEventPosition& pointer) {
  const RegionFrame frame(_region->Transform);
  const Float2 side = _handle.Multipliers;
  if (Is(Manipulation::Sizing) && (side.X == 0 || side.Y == 0))
    return std::make_unique<AlongLineMovementProvider>(frame.Center, frame.FromOwnAxes(side));
  if (Is(Manipulation::Rotating))
    return std::make_unique<RotatingMovementProvider>(frame.Center, pointer.World2DPosition.ToMM());
  return std::make_unique<FreeMovementProvider>();
}

}  // namespace tessor
