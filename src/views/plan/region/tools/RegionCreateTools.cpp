/*
 * Turns mouse and touch input into a new region, either dragged from corner to corner or given as
 * a ready outline that follows the pointer. RegionCreateBehavior reduces both kinds of input to a
 * start, updates and an end, which the derived classes answer through SetOutline and finally
 * CreateRegion. The outline is stored only in the preview drawable, so the region is made from the
 * very shape that is shown. It is kept in the plane of the view's face until CreateRegion carries
 * it to the face where it belongs.
 */
#include "views/plan/region/tools/RegionCreateTools.h"

#include <algorithm>
#include <cmath>

#include "commands/core/ElementFactories.h"
#include "commands/coverings/RegionCommands.h"
#include "geometry/shapes/Ellipse2D.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawers/RegionDrawer.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/plan/region/tools/RegionSnapping.h"

namespace tessor {
namespace {

// An end of a drag along one axis: where it snapped to, and where the pointer really was.
struct DragEnd {
  float Place, Pointed;

  float Slip() const { return std::abs(Place - Pointed); }
  void LetGo() { Place = Pointed; }
};

// The distance is absolute, so a drag may run in either direction.
bool HasRoom(float from, float to) { return std::abs(to - from) > Settings::MinimumRegionSize.ToMM(); }

// Both ends snap if that leaves room for a region. If not, only the end that is nearer to its target does, and only if
// the hand can have slipped that far.
void KeepRoom(DragEnd& from, DragEnd& to, float mostSlip) {
  // Say the minimum is 10. A start pointed at 97 and an end pointed at 120 both snap to 100, which
  // leaves no room. The end slipped by 20, the start by 3, so the end goes back to 120 and the
  // start stays at 100. If `mostSlip` were 2, the start would go back to 97 as well.
  if (HasRoom(from.Place, to.Place)) return;
  // If both slipped equally far, `to` lets go first and `from` may keep its snap.
  DragEnd &farther = from.Slip() > to.Slip() ? from : to, &nearer = &farther == &from ? to : from;
  farther.LetGo();
  if (nearer.Slip() > mostSlip || !HasRoom(from.Place, to.Place)) nearer.LetGo();
}

}  // namespace

RegionCreateBehavior::RegionCreateBehavior(Ref<RegionFactory> factory)
    : _regionFactory(std::move(factory)),
      _overlay(New<SimpleDrawingLayer2D>("region creation")),
      _crosshair(MakeDrawable(PolygonShape({}, {Settings::RegionDrawingBehaviorCrosshairBrushColor},
                                           {Settings::RegionDrawingBehaviorCrosshairColor}),
                              ZIndexHint::Gizmo, {New<RegionCreationCrosshairTag>()})),
      _preview(
          MakeDrawable(AreaShape({}, {Settings::RegionDrawingPreviewFillColor}, {Settings::RegionDrawingStrokeColor}),
                       ZIndexHint::Gizmo, {New<RegionCreationPreviewTag>()})) {
  // The view is passed as a function, so the constructor itself needn't ask for it.
  RegionSnapping::Register(
      *this, [this]() -> const RegionView& { return View(); }, [] { return Ref<SurfaceRegion>(); });
}

void RegionCreateBehavior::OnActivate() {
  // The crosshair is built in world units, so a new zoom needs a new square at the last place of
  // the pointer.
  SubscribeTo(*this, View().ZoomChanged(), [this](float) { MoveCrosshair(_pointer); });
  // Released in OnDeactivate; the two calls must stay a pair.
  Context().Lock(true);
  Snap = true;
}

void RegionCreateBehavior::OnDeactivate() {
  ToolBehaviorBase2D::OnDeactivate();
  Context().Lock(false);
}

void RegionCreateBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) InputStarted(e);
}

void RegionCreateBehavior::OnMouseMove(const ToolMouseEvent& e) {
  MoveCrosshair(e.World2DPosition());
  InputUpdate(e);
}

void RegionCreateBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) InputEnded(e);
}

void RegionCreateBehavior::OnDrag(const TouchEvent& e) {
  MoveCrosshair(e.World2DPosition());
  if (e.Phase == TouchPhase2::Start) InputStarted(e);
  if (e.Phase == TouchPhase2::Move) InputUpdate(e);
  if (e.Phase == TouchPhase2::End) InputEnded(e);
}

std::vector<Distance2> RegionCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  return {pointer.World2DPosition};
}

void RegionCreateBehavior::MoveCrosshair(Distance2 place) {
  _pointer = place;
  const float side =
      CoordinateSpaceConverter::ScreenToWorld(Settings::RegionDrawingBehaviorCrosshairSideSize, View().Zoom()).ToMM();
  const auto square = GetPolygon(BoundingBoxN<Float2>::Inflate(place.ToMM(), {side, side}));
  // An empty path means that the crosshair was never placed. The test has to come before the path
  // is set, or the crosshair would never get into the overlay.
  if (_crosshair->Shape()->Path.empty()) _overlay->AddItem(_crosshair);
  _crosshair->Change()->Path = {square.begin(), square.end()};
}

// The area is given where it lies. `placement` doesn't move it, but records its size, angle and
// middle for the factory and for FaceFor.
void RegionCreateBehavior::SetOutline(Area area, const AffineTransform& placement) {
  _placement = placement;
  _preview->Change()->Area = std::move(area);
}

// Looks into the overlay itself, so repeated calls with the same value change nothing.
void RegionCreateBehavior::ShowPreview(bool isShown) {
  const auto shapes = _overlay->Items();
  const bool wasShown = std::ranges::count(shapes, Ref<IUiAdapterShape>(_preview)) > 0;
  if (isShown && !wasShown) _overlay->AddItem(_preview);
  if (!isShown && wasShown) _overlay->RemoveItem(_preview);
}

void RegionCreateBehavior::CreateRegion() {
  const Ref<ConstructionFace> face = View().FaceFor(Outline(), _placement.Offset().GetPoint());
  // From here on the region lies in the plane of its own face, and this is the one that the
  // command, the event and the selection get.
  const auto region = Surfaces::Carry(_regionFactory->MakeRegion(Outline(), _placement), *View().Face(), *face);
  DoAndCommit(Context().CommandsAcceptor(),
              New<CreateRegionCommand>(Context().SelectionManager(), region, face, false));
  PushEvent(CrossBehaviorInteractionEvents::RegionCreateBehaviorDeactivateEvent(region));
  Context().SelectionManager().QueueForSelection(region);
}

void DrawnRegionCreateBehavior::InputUpdate(const PointerPositions& pointer) {
  if (!_start) return;
  const auto limits = GetLimits();
  const auto getEnd = [&](const PointEventPosition& end) {
    // With limits from 0 to 4000, an end at 4300 becomes 4000 and one at -50 becomes 0.
    return Float2::Maximize(limits.Minimum, Float2::Minimize(limits.Maximum, end.World2DPosition.ToMM()));
  };
  const Float2 from = getEnd(_start->SnappedPosition), to = getEnd(pointer.SnappedPosition),
               pointedFrom = getEnd(_start->UnsnappedPosition), pointedTo = getEnd(pointer.UnsnappedPosition);
  // The slip is a distance on the screen, so it covers more millimetres the further the view is
  // zoomed out.
  const float slip = CoordinateSpaceConverter::ScreenToWorld(MouseSlip(), View().Zoom()).ToMM();
  DragEnd fromX{from.X, pointedFrom.X}, toX{to.X, pointedTo.X}, fromY{from.Y, pointedFrom.Y}, toY{to.Y, pointedTo.Y};
  // Each axis is settled by itself: a drag can keep its snap in one direction and lose it in the
  // other.
  KeepRoom(fromX, toX, slip);
  KeepRoom(fromY, toY, slip);
  // Puts the corners in order: a drag from (3000, 500) to (1000, 1700) gives a minimum of (1000,
  // 500), a size of (2000, 1200) and a centre of (2000, 1100).
  const auto bounds =
      BoundingBoxN<Float2>::FromPoints(std::vector{Float2(fromX.Place, fromY.Place), Float2(toX.Place, toY.Place)});
  const Float2 size = bounds.GetDimensions(), center = bounds.GetCenter();
  // Judged by the unsnapped pixels, because snapping can pull the ends apart although the pointer
  // hardly moved.
  const bool isClick = IsAtPress(_start->UnsnappedPosition.PixelPosition, pointer.UnsnappedPosition.PixelPosition);
  const bool isLargeEnough = !isClick && HasRoom(fromX.Place, toX.Place) && HasRoom(fromY.Place, toY.Place);
  // Otherwise the outline is emptied, which is how InputEnded knows that there is nothing to
  // create.
  if (isLargeEnough)
    SetOutline(GetRegionArea({bounds.Minimum.X, bounds.Minimum.Y, size.X, size.Y}),
               AffineTransform::CreateTransform(size.X, size.Y, 0, Geom2D::Vector2D(center)));
  else
    SetOutline({}, {});
  ShowPreview(isLargeEnough);
}

void DrawnRegionCreateBehavior::InputEnded(const PointerPositions& pointer) {
  if (!_start) return;  // the button went down outside the view
  InputUpdate(pointer);
  // Reset only after the update, which does nothing without a start. Later moves are then ignored
  // until the next press.
  _start.reset();
  if (!Outline().IsEmpty()) CreateRegion();
}

BoundingBoxN<Float2> RectangularRegionCreateBehavior::GetLimits() const {
  std::vector<Float2> corners;
  // The limits are a plain box round the edges, so beside a slope a rectangle can still reach past
  // the edge itself.
  for (const LineSegment& edge : View().Edges()) corners.push_back(edge.Start);
  return BoundingBoxN<Float2>::FromPoints(corners);
}

Area RectangularRegionCreateBehavior::GetRegionArea(const Geom2D::Rectangle2D& bounds) const {
  return Area(bounds.X, bounds.Y, bounds.Width, bounds.Height);
}

Area EllipseRegionCreateBehavior::GetRegionArea(const Geom2D::Rectangle2D& bounds) const {
  return Area(Geom2D::Ellipse2D(bounds.X, bounds.Y, bounds.Width, bounds.Height));
}

PredefinedRegionCreateBehavior::PredefinedRegionCreateBehavior(Ref<RegionFactory> factory, const Area& predefinedArea,
                                                               const AffineTransform& predefinedTransform)
    : RegionCreateBehavior(std::move(factory)) {
  SetOutline(predefinedArea, predefinedTransform);
  // The outline is complete from the start, so it is shown before any input arrives.
  ShowPreview(true);
}

AffineTransform PredefinedRegionCreateBehavior::PlaceAt(Distance2 place) const {
  return AffineTransform::CreateTransform(Placement().Width(), Placement().Height(), Placement().Angle(),
                                          Geom2D::Vector2D(place.ToMM()));
}

void PredefinedRegionCreateBehavior::InputUpdate(const PointerPositions& pointer) {
  const Distance2 place = pointer.World2DPosition();
  // With the centre at (1000, 500) and the pointer at (1200, 450), the step is (200, -50). Outline
  // and placement must move together, because the next step is measured from the new placement.
  const Float2 step = place.ToMM() - RegionDrawer::GetCenter(Placement());
  SetOutline(Outline().Translate(step.X, step.Y), PlaceAt(place));
}

// Offers the corners of the placed rectangle instead of the pointer, so that the region snaps by
// its own bounds.
std::vector<Distance2> PredefinedRegionCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  return Distance2::FromNativeArray(RegionDrawer::GetRectangleRegionPolygon(PlaceAt(pointer.World2DPosition)));
}

}  // namespace tessor
