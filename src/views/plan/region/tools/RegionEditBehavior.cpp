/*
 * Turns drags on the selected region into commands by way of an affine change, which is measured
 * from where the drag began. The base class calls `StartDrag`, then `MakeStep` for the moves, and
 * on release `MakeLastStep` and `OnDragEnded`. During a preview the region keeps its transform, so
 * each step is computed afresh from it. The preview, the snapping points and the final command
 * share `GetDelta` and therefore agree.
 */
#include "views/plan/region/tools/RegionEditBehavior.h"

#include <algorithm>
#include <cmath>

#include "commands/coverings/RegionCommands.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RegionFrame.h"
#include "model/settings/Settings.h"
#include "views/drawers/RegionDrawer.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/plan/region/tools/RegionSnapping.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

Ref<IUiAdapterShape> MakeCircle(Float2 center, float radius, Float4 fill, const Pen& pen, ZIndexHint hint) {
  return MakeDrawable(Pie(center, radius, {fill}, pen), hint);
}

}  // namespace

RegionEditBehavior::RegionEditBehavior(StartPoints startPoints) : _startPoints(startPoints) {
  const auto isReshaping = [this] { return Is(TransformState::Moving) || Is(TransformState::Sizing); };
  RegionSnapping::Register(
      *this, [this]() -> const RegionView& { return View(); }, [this] { return Region(); }, isReshaping);
  RegisterSnapping(TileKeyPointSnappingFactory([this] { return Is(TransformState::Offsetting); },
                                               [this] { return std::vector{As<TiledSurfaceRegion>(Region())}; }));
  RegisterSnapping(RotationSnappingFactory(
      [this] { return Is(TransformState::Rotating); },
      [this] { return RegionDrawer::GetUnrotatedRectangleRegionPolygon(Region()->Transform); },
      [this] { return RegionDrawer::GetCenter(Region()->Transform); }, [this] { return View().Edges(); }));
}

void RegionEditBehavior::OnActivate() {
  ItemEditTool::OnActivate();
  // Needs the view, so it can't be made in the constructor. It must exist before the first drag,
  // as `MakeStep` and `OnDragEnded` dereference it.
  _simpleWhileDragged.emplace(View());
  SubscribeTo(*this, View().FaceChanged(), [this] { Refresh(); });
}

bool RegionEditBehavior::Edits(const IPickableItem& item) const {
  // Only surface regions pass, so the cast in `Region()` gives a region whenever there is an item.
  return std::ranges::any_of(View().RegionsOfType<SurfaceRegion>(),
                             [&](const auto& region) { return region.get() == &item; });
}

bool RegionEditBehavior::IsMovable() const { return Region() != View().Face()->BackgroundRegion; }

void RegionEditBehavior::StartDrag(Distance2 pointer) {
  _startPointer = pointer;
  _growth = {};
  _startOffset = Region()->StartingPointOffset;
}

// Dragging the start point edits the region at each step. Moving, sizing and turning only show a preview;
// `MakeLastStep` applies it on release.
Ref<CommandBase> RegionEditBehavior::MakeStep(const PointerPositions& pointer) {
  const Distance2 place = pointer.World2DPosition();
  _simpleWhileDragged->Set(true);
  if (Is(TransformState::Offsetting))
    return New<SetRegionOffsetPointCommand>(View().Face(), Region(), GetStartingPointOffset(place));
  View().HideRegion(Region());
  _lastPointer = place;
  // Must come before `GetDelta`, which calls `GetGrowth` again. For a length that would get too
  // short, that falls back on `_growth` and so arrives at the same result.
  _growth = GetGrowth(place);
  _previewed = GetDelta(place);
  RedrawHandles();
  return {};
}

Ref<CommandBase> RegionEditBehavior::MakeLastStep() {
  // Dragging the start point sets no preview. Its commands have been applied step by step, so
  // nothing is left to do.
  if (!_previewed) return {};
  _growth = {};  // a side that is released below the minimum size goes back to its original length
  return New<RegionEditCommand>(View().Face(), Region(), GetDelta(_lastPointer));
}

void RegionEditBehavior::OnDragEnded() {
  // Only a preview hides the region. When the selection changes, the base takes back the drag
  // before it replaces the item, so this is still the hidden region.
  if (std::exchange(_previewed, std::nullopt)) View().UnhideRegion(Region());
  _simpleWhileDragged->Set(false);
}

Distance2 RegionEditBehavior::GetStartingPointOffset(Distance2 place) const {
  const Float2 moved = (place - _startPointer).ToMM();
  // The offset is measured from the region's centre in its own axes, so the start point goes along
  // when the region is moved or turned.
  return _startOffset + Distance2::FromMM(RegionFrame(Region()->Transform).ToOwnAxes(moved));
}

// If the drag would take the width or the height below the minimum size, that length stays as the preview shows it.
Float2 RegionEditBehavior::GetGrowth(Distance2 place) const {
  const RegionFrame frame(Region()->Transform);
  const Float2 side = DraggedSide(), moved = frame.ToOwnAxes((place - _startPointer).ToMM());
  const float smallest = Settings::MinimumRegionSize.ToMM();
  // A side of -1 turns movement to the left or up into growth, and 0 leaves that length alone.
  // Dragging the left side 40 mm to the left gives -40 * -1 = 40 mm more width.
  Float2 growth(moved.X * side.X, moved.Y * side.Y);
  // Each length is checked by itself, so a corner that is stuck in one direction still follows in
  // the other. If the minimum were 100 mm, a width of 300 mm could not grow by -250 mm and would
  // keep the last accepted growth.
  if (frame.Size.X + growth.X < smallest) growth.X = _growth.X;
  if (frame.Size.Y + growth.Y < smallest) growth.Y = _growth.Y;
  return growth;
}

AffineTransform RegionEditBehavior::GetDelta(Distance2 place) const {
  const RegionFrame frame(Region()->Transform);
  const Float2 moved = (place - _startPointer).ToMM();
  if (Is(TransformState::Moving)) return AffineTransform::CreateTransform(1, 1, 0, Geom2D::Vector2D(moved));
  if (Is(TransformState::Rotating)) {
    // The rotation handle is above the unrotated region, at negative y, so the angle is measured from there.
    const Float2 arm = place.ToMM() - frame.Center;
    // For a region turned by 30 degrees and a pointer directly to the right of the centre, this
    // gives 90 - 30 = 60 degrees, in radians.
    return AffineTransform::CreateTransform(1, 1, std::atan2(arm.X, -arm.Y) - frame.Angle, {});
  }

  const Float2 side = DraggedSide(), growth = GetGrowth(place);
  // The centre shifts by half the growth, so the opposite side stays in place. If a width of 400
  // mm grows by 100 mm at the right side, the scale is 1.25 and the shift 50 mm to the right.
  const Float2 shift = frame.FromOwnAxes({growth.X * side.X, growth.Y * side.Y}) / 2;
  return AffineTransform::CreateTransform((frame.Size.X + growth.X) / frame.Size.X,
                                          (frame.Size.Y + growth.Y) / frame.Size.Y, 0, Geom2D::Vector2D(shift));
}

void RegionEditBehavior::DrawHandles() {
  const SurfaceRegion& region = *Region();
  const auto placement = _previewed ? RegionEditCommand::GetPlacement(region.Transform, *_previewed) : region.Transform;
  if (IsMovable()) {
    const RegionFrame frame(placement);
    for (const Float2 side : SizeHandlePlaces) AddSizeHandle(side, frame.GetPoint(side));
    AddRotationHandle(frame.GetPoint({0, -1}), frame.FromOwnAxes({0, -1}), Settings::RotateGizmoPickTolerance);
  }
  const auto tiled = As<TiledSurfaceRegion>(Item());
  if (tiled && _startPoints == StartPoints::Offered) DrawStartPoints(*tiled, placement);
  // The area already includes the region's transform, which is therefore undone before the
  // previewed placement is applied.
  if (_previewed)
    AddDecoration(MakeDrawable(AreaShape(region.OriginalArea.InverseTransform(region.Transform).Transform(placement),
                                         {Settings::RegionSelectedFillColor}, {Settings::RegionHoveredStrokeColor}),
                               ZIndexHint::Gizmo, {New<RegionCreationPreviewTag>()}));
}

// Draws the handle of the point from which the tiles are laid, and the key points that are offered in its place.
void RegionEditBehavior::DrawStartPoints(const TiledSurfaceRegion& region, const AffineTransform& placement) {
  const RegionFrame frame(placement);
  const Float2 start = frame.Center + frame.FromOwnAxes(region.StartingPointOffset.ToMM());
  const float radius = CoordinateSpaceConverter::ScreenToWorld(Settings::RegionOffsetGizmoRadius, View().Zoom()).ToMM();
  const Pen pen{Settings::RegionOffsetGizmoColor, Settings::RegionOffsetPenWidth};
  AddHandle(
      {TransformState::Offsetting, {}, MakeCircle(start, radius, Colors::Empty, pen, ZIndexHint::HighlightedGizmo)},
      Settings::OffsetGizmoPickTolerance);
  // The key points belong to the region where it is laid now, so they don't fit a previewed
  // placement. The start handle above does follow it.
  if (_previewed) return;
  // The key points (the suggested start points) are rated when the tiles are laid, which isn't done during a drag. The
  // last rated ones are therefore shown until the drag ends.
  if (!Drag.Running()) _keyPoints = region.TilingSchema->GetTilingKeyPointParameters();
  for (const auto& point : _keyPoints) {
    const Float2 place = point.WorldSpaceStartingPoint.ToMM();
    AddKeyPoint(place, place, Settings::RegionPinOffsetGizmoColor);
  }
  DrawRanks();
}

// Numbers the key points; 1 wastes the fewest tiles. Where numbers would overlap at this zoom, only the better is
// shown. A number is clicked like its point, which is smaller.
void RegionEditBehavior::DrawRanks() {
  constexpr Distance RoomOfNumber = Distance::FromMM(4.5f);  // on the screen
  const auto toWorld = [&](Distance length) {
    return CoordinateSpaceConverter::ScreenToWorld(length, View().Zoom()).ToMM();
  };
  const float room = toWorld(RoomOfNumber), radius = toWorld(Settings::RegionOffsetKeyPointRadius),
              height = toWorld(Settings::ScreenPixelSize * float(Settings::TilingRegionOffsetKeyPointPriorityTextSize));
  // The places of the numbers shown so far. The first of two close points wins, so `_keyPoints`
  // must be ordered from best to worst. A skipped point takes no room: with points at 0, 3 and 5
  // and a room of 4, the second is skipped and the third is shown.
  std::vector<Float2> taken;
  for (const auto& point : _keyPoints) {
    const Float2 place = point.WorldSpaceStartingPoint.ToMM();
    if (std::ranges::any_of(taken, [&](Float2 other) { return Float2::Distance(place, other) < room; })) continue;
    taken.push_back(place);
    Text rank;
    rank.BasePoint = place + Float2(radius, radius);
    rank.Size = Settings::TilingRegionOffsetKeyPointPriorityTextSize;
    rank.Brush = {Colors::Black};
    rank.TheText = std::to_string(point.Rate);
    // The invisible dot lies on the number but carries the key point's own place, so a click on
    // the number starts the tiles at the point.
    AddKeyPoint(place, rank.BasePoint + Float2(height / 4, height / 2), Colors::Empty);  // the middle of a digit
    AddDecoration(MakeDrawable(std::move(rank), ZIndexHint::Gizmo, {New<TileKeyPointTextTag>()}));
  }
}

// Adds a dot that lets the tiles start at `place` when it is clicked.
void RegionEditBehavior::AddKeyPoint(Float2 place, Float2 dot, const Float4& color) {
  const float radius =
      CoordinateSpaceConverter::ScreenToWorld(Settings::RegionOffsetKeyPointRadius, View().Zoom()).ToMM();
  // Runs on a later click, so it captures `place` by value and looks up the region then. For an
  // unturned region centred at (1000, 500), the place (1200, 500) gives the offset (200, 0).
  const auto layFromHere = [this, place] {
    const RegionFrame frame(Region()->Transform);
    const auto offset = Distance2::FromMM(frame.ToOwnAxes(place - frame.Center));
    DoAndCommit(Context().CommandsAcceptor(), New<SetRegionOffsetPointCommand>(View().Face(), Region(), offset));
  };
  AddHandle({.Shape = MakeCircle(dot, radius, color, {color, 0}, ZIndexHint::Gizmo),
             .HoverColor = Settings::RegionPinOffsetGizmoHighlightColor,
             .Click = layFromHere},
            Settings::IsHandHeldDevice ? Settings::RegionOffsetGizmoRadius : MouseSlip());
}

std::vector<Distance2> RegionEditBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const Distance2 place = pointer.World2DPosition;
  if (Is(TransformState::Offsetting)) {
    const RegionFrame frame(Region()->Transform);
    return {Distance2::FromMM(frame.Center + frame.FromOwnAxes(GetStartingPointOffset(place).ToMM()))};
  }
  const auto placement = RegionEditCommand::GetPlacement(Region()->Transform, GetDelta(place));
  if (!Is(TransformState::Sizing))
    return Distance2::FromNativeArray(RegionDrawer::GetRectangleRegionPolygon(placement));

  const RegionFrame frame(placement);
  std::vector<Distance2> points;
  // The pointer has no influence on the other corners, so they are not offered for snapping.
  for (const Float2 corner : GetMovedCorners(DraggedSide()))
    points.push_back(Distance2::FromMM(frame.GetPoint(corner)));
  return points;
}

std::unique_ptr<ISnapMovementProvider> RegionEditBehavior::GetSnapMovementProvider(const PointEventPosition& pointer) {
  const RegionFrame frame(Region()->Transform);
  const Float2 side = DraggedSide();
  // A side handle changes one length, so only movement along that axis counts; a corner moves
  // freely. The test for sizing is needed because the side is zero in other drags and would match
  // too.
  if (Is(TransformState::Sizing) && (side.X == 0 || side.Y == 0))
    return std::make_unique<AlongLineMovementProvider>(frame.Center, frame.FromOwnAxes(side));
  if (Is(TransformState::Rotating))
    return std::make_unique<RotatingMovementProvider>(frame.Center, pointer.World2DPosition.ToMM());
  return std::make_unique<FreeMovementProvider>();
}

}  // namespace tessor
