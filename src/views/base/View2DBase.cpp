/*
 * Gathers the drawables of a 2D view's layers, hands out once a frame what changed among them, and
 * keeps the room in sight when the room or the window changes. `TransformShapes` sends the visible
 * shapes through the change tracker and the z-indexer and converts the results to pixels;
 * `_isMoved` makes it renew them all. An overview stored by `KeepOverview` waits for `OnTick`,
 * which compares it with a new measurement and returns to a former place, frames the room or
 * leaves the view alone. Moves clear `_framedSize` and `_former`, so code that frames the view
 * sets these two afterwards.
 */
#include "views/base/View2DBase.h"

#include <algorithm>
#include <cmath>
#include <typeindex>
#include <unordered_set>
#include <utility>

#include "commands/updates/UpdatesManager.h"
#include "model/project/Framework.h"
#include "model/settings/Settings.h"
#include "views/animations/Animator.h"
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/base/Events.h"
#include "views/base/ShapeBoundsCalculator.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/drawing/GridDrawingLayer.h"
#include "views/drawing/ViewZoomOffsetHelper.h"
#include "views/input/IUiAdapter.h"
#include "views/input/InputEvents.h"

namespace tessor {

namespace {

float AreaOf(Float2 size) { return size.X * size.Y; }

}  // namespace

View2DBase::View2DBase(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : ViewBase(framework, uiAdapter),
      _toolManager(*this),
      _layers("2D view all layers"),
      _simpleWhileAnimated(*this),
      _zoom(CoordinateSpaceConverter::GetScaleForOneCmPerPixel()),
      _gridStep(Settings::SmallGridLineStep) {}

View2DBase::~View2DBase() = default;

void View2DBase::Initialise() {
  _layers.SetChildNode(BaseLayer, MakeViewDrawingLayer());
  ViewBase::Initialise();
  _layers.SetChildNode(StaticToolsLayer, _toolManager.GetStaticToolsOverlay());
  Animator& animator = *Framework.Animator;
  // `Deactivate` disposes of both subscriptions, so animations no longer reach the view after
  // that.
  AddSubscription(SubscribeTo(*this, animator.AnimationStarted(), [this] { _simpleWhileAnimated.Set(true); }));
  AddSubscription(SubscribeTo(*this, animator.AllAnimationsEnded(), [this] { _simpleWhileAnimated.Set(false); }));
}

void View2DBase::SetPixelSize(Float2 value) {
  // Without this return an unchanged size would set `_isMoved`, which renews all shapes and makes
  // `IsClickedOn` false in the middle of a click.
  if (value == PixelSize()) return;
  ViewBase::SetPixelSize(value);
  // `NoteMove` would be wrong here: a resize has to leave `_framedSize` and `_former` alone, as
  // the next overview passes them on.
  _isMoved = true;
}

void View2DBase::SetZoom(float value) {
  _zoom = value;
  NoteMove();
  _zoomChanged.Send(value);
}

void View2DBase::SetViewOffset(Distance2 value) {
  _viewOffset = value;
  NoteMove();
}

void View2DBase::NoteMove() {
  _isMoved = true;
  _framedSize = 0;
  _former = {};
}

tessor::AnimatableScaleOffset View2DBase::AnimatableScaleOffset() const {
  return {_zoom, CoordinateSpaceConverter::WorldOffsetToPixelOffset(_viewOffset, _zoom)};
}

// The value's own zoom converts the offset, because `_zoom` still holds the old one until
// `SetZoom` runs.
void View2DBase::SetAnimatableScaleOffset(const tessor::AnimatableScaleOffset& value) {
  // The offset is set first, because the listeners of `ZoomChanged` read it.
  SetViewOffset(CoordinateSpaceConverter::PixelOffsetToWorldOffset(value.PixelOffset, value.Zoom));
  SetZoom(value.Zoom);
}

void View2DBase::SetShowGrid(bool value) {
  // A null layer empties the slot, which is what `ShowGrid` tests.
  if (value != ShowGrid()) _layers.SetChildNode(GridLayer, value ? GetGridDrawingLayer() : Ref<GridDrawingLayer>());
}

Ref<GridDrawingLayer> View2DBase::GetGridDrawingLayer() {
  return New<GridDrawingLayer>(Settings::LargeGridColor, Settings::SmallGridColor);
}

void View2DBase::SetGridStep(Distance value) {
  if (value == _gridStep) return;
  _gridStep = value;
  if (const auto grid = As<GridDrawingLayer>(_layers.GetChildNode(GridLayer))) grid->Refresh();
}

PointEventPosition View2DBase::CalculateWorldPosition(Float2 pixel) const {
  const Distance2 world = CoordinateSpaceConverter::PixelToWorld(pixel, _zoom, _viewOffset);
  return {world, GetCoordinateSpace().ToGlobalSpace(world), pixel};
}

PointEventPosition View2DBase::CalculateWorldPosition(Distance2 position) const {
  return {position, GetCoordinateSpace().ToGlobalSpace(position),
          CoordinateSpaceConverter::WorldToPixel(position, _zoom, _viewOffset)};
}

PointEventPosition View2DBase::CalculateWorldPosition(Distance3 position) const {
  const Distance2 projected = GetCoordinateSpace().Project(position);
  // The given point is passed on unprojected, so its distance from the plane is kept in the
  // result.
  return {projected, position, CoordinateSpaceConverter::WorldToPixel(projected, _zoom, _viewOffset)};
}

// A click that enters a typed length hits what was drawn there when it began, as walls may have moved since.
void View2DBase::UpdateHitTest(const PointEventPosition& snapped) {
  const Float2 before = std::exchange(_lastHitTest, snapped.PixelPosition);
  // The old results stay only while an overview waits, the press lasts and the pixel is the same;
  // a pointer that has moved is tested anew.
  if (_overviewBefore && IsClickedOn() && snapped.PixelPosition == before) return;
  const Float2 point = snapped.World2DPosition.ToMM();
  std::vector<HitTestResult2D> results;
  for (const auto& shape : VisibleShapes()) {
    for (const auto& tag : shape->Tags) {
      const HitTestableShapeTag* hitTestable = tag->HitTestable();
      if (!hitTestable) continue;
      // The tolerance is a length on the screen, so its size in the room depends on the zoom: thin
      // lines stay as easy to hit when zoomed out.
      const Distance tolerance = CoordinateSpaceConverter::ScreenToWorld(hitTestable->Tolerance, _zoom);
      if (!shape->Shape()->ContainsPoint(point, tolerance.ToMM())) continue;
      const auto pickable = As<PickableShapeTag>(tag);
      // A shape is listed once for each of its tags that is hit, and the object is null if the tag
      // isn't pickable.
      results.push_back({pickable ? pickable->DatamodelObject : Ref<IPickableItem>(), shape});
    }
  }
  SortHitTestResult(results);
  HitTestResults2D = std::move(results);
}

void View2DBase::SortHitTestResult(std::vector<HitTestResult2D>& results) const {
  // The sort is stable, so shapes that compare equal keep their order from `VisibleShapes`.
  std::ranges::stable_sort(results, HitTestResultZIndexComparer);
}

Overview View2DBase::GetOverview() const {
  // A second `KeepOverview` before the tick thus stores the first state again, and several changes
  // in one frame are judged together against the view before the first.
  return _overviewBefore ? *_overviewBefore : MeasureOverview();  // what is drawn may be out of date
}

Overview View2DBase::MeasureOverview() const {
  return MeasureOverview(ZoomOffsetHelper::GetAnimatableScaleOffset(*this));
}

Overview View2DBase::MeasureOverview(const tessor::AnimatableScaleOffset& place) const {
  ShapeBoundsCalculator bounds;
  // The bounds of an arc, through which a door swings, are those of the whole circle.
  for (const auto& shape : ViewDrawingLayer()->Items())
    if (shape->ZIndexHint() != ZIndexHint::Dimension && !As<UiAdapterShape<Pie>>(shape)) shape->Visit(bounds);
  const BoundingBoxN<Float2> room = bounds.BoundBox();
  // A size of 0 means that nothing measurable is drawn. `OnTick` then goes on waiting, unless the
  // room has no walls.
  if (!std::isfinite(room.GetMaxExtent())) return {Framework.Room().Walls.empty(), 0};

  const Distance2 corner = CoordinateSpaceConverter::PixelOffsetToWorldOffset(place.PixelOffset, place.Zoom);
  const auto isSeen = [&](const BoundingBoxN<Float2>& part) {
    const auto isPointSeen = [&](Float2 point) {
      return WorkArea().Contains(CoordinateSpaceConverter::WorldMmToPixel(point, place.Zoom, corner));
    };
    // Two opposite corners are enough: if both lie in the work area, so does the whole box between
    // them.
    return isPointSeen(part.Minimum) && isPointSeen(part.Maximum);
  };
  const auto isHiddenArrow = [&](const Ref<IUiAdapterShape>& shape) {
    return shape->Tags.FindTagOfType<SwitchingArrowTag>() && !isSeen(shape->Shape()->GetBoundingRect());
  };
  const auto hiddenArrows = std::ranges::count_if(VisibleShapes(), isHiddenArrow);
  return {isSeen(room), room.GetMaxExtent(), _framedSize, int(hiddenArrows), place, PixelSize(), _former};
}

// Once the view is moved, it waits no longer: to follow the room at the release would take that back.
bool View2DBase::IsClickedOn() const {
  const IUiAdapter* adapter = _toolManager.ToolContext().UiAdapter;
  return adapter && adapter->IsPressInView() && !_isMoved;
}

void View2DBase::StopWaiting() {
  if (!_overviewBefore) return;
  // The flag makes `IsClickedOn` false, so this tick settles the stored overview although the
  // button is still down.
  _isMoved = true;
  OnTick();
}

// The middle of the window shows the same as then, whichever panels are open now. A room that has got too large for
// that place is to be framed, but only once the window is as large as then.
void View2DBase::TryReturnTo(const Overview& former) {
  // If a window grows from 1000 to 1200 pixels in width, the shift is 100: what lay in the old
  // middle at 500 now lies in the new one at 600.
  const Float2 shift = (PixelSize() - former.PixelSize) / 2;
  const tessor::AnimatableScaleOffset place{former.Place.Zoom, former.Place.PixelOffset + shift};
  // On this return `_former` is kept, so a later and larger window can try again.
  if (AreaOf(PixelSize()) < AreaOf(former.PixelSize) && !MeasureOverview(place).IsComplete) return;
  SetAnimatableScaleOffset(place);
  // This has to follow the move, which has just reset the field through `NoteMove`.
  _framedSize = former.RoomSize;  // a room that is much smaller by now would be too small there
  OnTick();                       // redraws what keeps its size on the screen
}

void View2DBase::KeepRoomInSight(const Overview& before, Overview now) {
  constexpr float MuchSmaller = 0.75f;
  const float growth = AreaOf(PixelSize()) - AreaOf(before.PixelSize);
  // With nothing drawn both sizes are 0, and the test for a much smaller room below can't succeed.
  _framedSize = now.RoomSize > 0 ? before.FramedSize : 0;
  _former = before.Former;
  if (before.Former && before.IsComplete && growth > 0) {
    TryReturnTo(*before.Former);
    now = MeasureOverview();
  }
  // Arrows are compared by number, so one that was out of sight before doesn't cause a framing.
  const bool isPartLost = !now.IsComplete || now.HiddenArrows > before.HiddenArrows;
  // A view framed for a room of 8000 is framed again once the room is below 6000. After a move
  // `_framedSize` is 0, and only a lost part counts.
  if (!before.IsComplete || !(isPartLost || now.RoomSize < MuchSmaller * _framedSize)) return;
  // A running animation would otherwise overwrite the new place with its next step.
  ZoomOffsetHelper::StopAnimation(*this);
  FrameNow(false, ZoomOffsetHelper::FrameScale);
  // Dimension lines keep their size on the screen, and so need another place in the room, which can be out of sight.
  OnTick();
  // The place before the first shrinking is kept: going from 1200 to 1000 to 800 pixels in width
  // still leads back to the one at 1200.
  const auto former = growth < 0 && !before.Former ? New<const Overview>(before) : before.Former;
  // Set only after the tick above, so that it is left for the calling `OnTick`, which frames a
  // second time with the dimension lines redrawn.
  _framing = {false, ZoomOffsetHelper::FrameScale, former};
}

void View2DBase::OnTick() {
  ViewBase::OnTick();
  // A requested framing shows everything anyway, so there is nothing left to compare.
  if (_framing) _overviewBefore.reset();
  if (_overviewBefore && !IsClickedOn()) {
    const Overview now = MeasureOverview();
    const bool isDrawn = now.RoomSize > 0 || Framework.Room().Walls.empty();
    // The stored overview is cleared before the call, because `KeepRoomInSight` calls `OnTick`
    // again and would otherwise end up here once more.
    if (isDrawn) KeepRoomInSight(*std::exchange(_overviewBefore, std::nullopt), now);
  }
  // Taking the request out first ends the recursion: the tick at the end of this function finds
  // none.
  const auto framing = std::exchange(_framing, std::nullopt);
  if (!framing) return;
  FrameNow(framing->Animate, framing->AdditionalScale);
  _framedSize = GetOverview().RoomSize;
  _former = framing->Former;
  OnTick();  // redraws what keeps its size on the screen
}

void View2DBase::FrameNow(bool animate, float additionalScale) {
  ZoomOffsetHelper::FrameAll(*this, animate, additionalScale);
}

void View2DBase::ReplaceBehaviors(Tools tools) {
  Framework.UpdatesManager->ReplaceBehaviors([weakThis = weak_from_this(), this, tools = std::move(tools)] {
    // The replacement runs later, when the view may be gone or deactivated. The lock keeps it
    // alive during the call.
    const auto keptAlive = weakThis.lock();
    if (keptAlive && IsActive()) ChangeBehaviors(tools);
  });
}

void View2DBase::ChangeBehaviors(const Tools& tools) {
  _toolManager.ReplaceBehaviors(tools);
  _layers.SetChildNode(ToolLayer, _toolManager.GetToolOverlay());
  std::vector<std::type_index> toolTypes;
  for (const auto& tool : tools) {
    const ToolBehaviorBase& behavior = *tool;
    // Applied to a reference, `typeid` gives the tool's actual class rather than the base.
    toolTypes.emplace_back(typeid(behavior));
  }
  _toolManager.EventBus.PushEvent(ToolChangeEvent(std::move(toolTypes)));
}

void View2DBase::TransformShapes() {
  ++_renderIteration;
  Shapes shapes = VisibleShapes();
  // A move changes no shape in the room but the pixels of all, so each is touched to make the
  // tracker report it as changed.
  if (std::exchange(_isMoved, false))
    for (const auto& shape : shapes) shape->Touch();
  _changeTracker.Update(std::move(shapes), [this](const auto& changes) { HandOutChanges(changes); });
  ShapesUpdated.Send();
}

void View2DBase::HandOutChanges(const ChangeTracker<IUiAdapterShape>::UpdateInfo& changes) {
  Shapes given = changes.AddedItems;
  given.insert(given.end(), changes.ChangedItems.begin(), changes.ChangedItems.end());
  Shapes changed = changes.ChangedItems;
  // Drawables whose z-index had to shift to make room for others count as changed too.
  if (const Shapes moved = _zIndexer.Update(given, changes.RemovedItems); !moved.empty()) {
    // `insert` succeeds only for shapes not listed yet. If B was added, C changed and both B and D
    // shifted, `changed` becomes C and D, and B stays among the added only.
    std::unordered_set<Ref<IUiAdapterShape>> known(given.begin(), given.end());
    std::ranges::copy_if(moved, std::back_inserter(changed),
                         [&](const auto& shape) { return known.insert(shape).second; });
  }

  ViewZoomOffsetHelper toPixels = ToPixels();
  _newShapes = toPixels.ToPixels(changes.AddedItems);
  _changedShapes = toPixels.ToPixels(changed);
  _removedShapes = changes.RemovedItems;
}

// This bypasses the tracker, so the next `TransformShapes` still reports its changes in full.
View2DBase::Shapes View2DBase::TransformedVisibleShapes() const { return ToPixels().ToPixels(VisibleShapes()); }

ViewZoomOffsetHelper View2DBase::ToPixels() const { return {_viewOffset, PixelSize(), _zoom, _gridStep}; }

}  // namespace tessor
