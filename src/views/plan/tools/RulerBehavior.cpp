/*
 * Keeps the two ends of a ruler and draws them with the length between them. `GetSnappingPoints`
 * collects the edges and lines near the pointer, which the snappings registered in the constructor
 * read. The event handlers pass positions to `Start`, `Move` and `End`; these set the ends, the
 * moving one through `_moved`, and call `Draw`, which rebuilds the whole overlay. `Start` also
 * relies on the edges that the latest `GetSnappingPoints` has left. `Draw` uses `_length`
 * unchecked, so activation must come before any input.
 */
#include "views/plan/tools/RulerBehavior.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerationExtensions.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/dimensions/IDimensionDrawer.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/input/InputEvents.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

namespace {

// Leaves out where a wall is cut at its corners, since the plan draws no line there. Square ends stay: one measures to
// the joint of two walls in line.
std::vector<LineSegment> WithoutMitres(std::vector<LineSegment> sides, const Wall& wall) {
  const Float2 along = WallTools::GetDirection(wall);
  // A side along the wall has no part across it, and a square end has no part along it, so the
  // smaller part is about zero for both. With `along` = (1, 0), an end (0, 100) gives 0 and stays,
  // while a cut (100, 100) gives 100 and goes.
  std::erase_if(sides, [&](const LineSegment& side) {
    const Float2 way = side.End - side.Start;
    return std::min(std::abs(Float2::Dot(way, along)), std::abs(Float2::ScalarCross(way, along))) > Tolerances::Unseen;
  });
  return sides;
}

// The edges of all elements of the room, and of the tiles. Those of elements count twice at their ends, as a short
// piece more. Otherwise the joints beside a corner would pull the ruler away from it.
std::vector<LineSegment> GetDrawnEdges(const View2DBase& view) {
  std::vector<LineSegment> edges;
  const auto add = [&](const std::vector<LineSegment>& sides) {
    for (const LineSegment& side : sides) {
      edges.push_back(side);
      // The extra pieces are 1 mm long and would be longer than such a side. A side from (0, 0) to
      // (100, 0) also adds (0, 0) to (1, 0) and (99, 0) to (100, 0).
      if (side.Length() < 1) continue;
      const Float2 piece = (side.End - side.Start).Normalize();
      edges.emplace_back(side.Start, side.Start + piece);
      edges.emplace_back(side.End - piece, side.End);
    }
  };
  for (const Ref<IUiAdapterShape>& drawable : view.VisibleShapes()) {
    const IShape* shape = drawable->Shape();
    // Each two successive points make one line, and an odd last point is left out: five points
    // give two lines. This comes before the test for an element, so these lines count even if the
    // shape belongs to none. They get no extra pieces.
    if (const auto* joints = dynamic_cast<const BatchShape*>(shape))
      for (std::size_t i = 0; i + 1 < joints->Lines.size(); i += 2)
        edges.emplace_back(joints->Lines[i], joints->Lines[i + 1]);
    const ModelObject* element = drawable->Tags.GetDataModelObject();
    if (!element) continue;
    if (const auto* polygon = dynamic_cast<const PolygonShape*>(shape)) {
      const std::vector<LineSegment> sides = PolygonTools::GetSegments(polygon->Path, true);
      const auto* wall = dynamic_cast<const Wall*>(element);
      add(wall ? WithoutMitres(sides, *wall) : sides);
    }
    if (const auto* area = dynamic_cast<const AreaShape*>(shape)) add(Geom2D::AreaTools::GetStraightSides(area->Area));
  }
  return edges;
}

// The lines through a place that lead straight away from the edges there.
std::vector<LineSegment> GetWaysAcross(const std::vector<LineSegment>& edges, Distance2 place) {
  constexpr float farAway = 100'000;  // mm
  std::vector<LineSegment> ways;
  for (const LineSegment& edge : edges) {
    // At a corner the edges of both sides touch the place, so there is a way across each of them.
    // A place that touches no edge has no ways.
    if (edge.DistanceTo(place.ToMM()) > Tolerances::Touching) continue;
    // The way runs in both directions, so it doesn't matter to which side `across` points. For an
    // edge along X and the place (500, 0), it goes from (500, -100000) to (500, 100000) or back,
    // which is long enough to act as an endless line.
    const Float2 across = (edge.End - edge.Start).Normalize().CwOrt() * farAway;
    ways.emplace_back(place.ToMM() - across, place.ToMM() + across);
  }
  return ways;
}

// `edges` is a copy, so filtering `_waysAcross` for one pointer position leaves the full list for
// the next.
std::vector<LineSegment> KeepNear(std::vector<LineSegment> edges, Distance2 place, Distance distance) {
  std::erase_if(edges, [&](const LineSegment& edge) { return edge.DistanceTo(place.ToMM()) > distance.ToMM(); });
  return edges;
}

}  // namespace

RulerBehavior::RulerBehavior() {
  // The grid would pull the ends along two walls by different ways, and so make the ruler longer.
  RegisterSnapping(GridSnappingFactory([this] { return _edgesAtPointer.empty(); }));
  // Both functions read the members when they are called, so `GetSnappingPoints` only has to
  // refill the lists.
  RegisterSnapping(EdgeSnappingFactory([this] { return _edgesAtPointer; }));
  RegisterSnapping(EdgeSnappingFactory([this] { return _waysAtPointer; }));
  Snap = true;
}

void RulerBehavior::OnActivate() {
  _length = View().GetDimensionDrawer()->AddLines(DimensionRank::Ruler);
  // Markers and handles keep their size on the screen, so their size in the room has to be worked
  // out again at each zoom.
  SubscribeTo(*this, View().ZoomChanged(), [this](float) { Draw(); });
  Context().IsSelectionLocked = true;
}

void RulerBehavior::OnDeactivate() {
  ToolBehaviorBase2D::OnDeactivate();
  Context().Lock(false);
  _length.reset();
}

void RulerBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Start(e.World2DPosition());
}

void RulerBehavior::OnMouseMove(const ToolMouseEvent& e) {
  // This must be set before `Move`, whose `Draw` puts the square for the next start there.
  _pointer = e.World2DPosition();
  Move(e.World2DPosition());
}

void RulerBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) End();
}

void RulerBehavior::OnTap(const TouchEvent& e) {
  // The first tap sets both ends and leaves `_moved` at `_end`; the second one finds `_moved` set,
  // puts the end there and finishes. A drag instead of the second tap goes on with the same ruler.
  if (!_moved) return Start(e.World2DPosition());
  *_moved = e.World2DPosition();
  End();
}

void RulerBehavior::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start) {
    Context().IsOneFingerOffsetLocked = true;
    // The handle is looked for at the finger's own position, since snapping could move the
    // position off the handle.
    if (!TryTakeHandle(e.UnsnappedPosition.World2DPosition)) Start(e.World2DPosition());
    // This holds for a new ruler too: `Start` puts both ends at the touched place, and from the
    // next movement on the end keeps the handle's offset from the finger.
    _isHeldByHandle = Settings::IsHandHeldDevice;
  } else if (e.Phase == TouchPhase2::Move) {
    Move(e.World2DPosition());
  } else if (e.Phase == TouchPhase2::End || e.Phase == TouchPhase2::Canceled) {
    // A cancelled drag is treated like a finished one, so the ruler stays as last drawn if it is
    // long enough.
    End();
    Context().IsOneFingerOffsetLocked = false;
  }
}

std::vector<Distance2> RulerBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  constexpr Distance reach = Distance::FromMM(2);  // on the screen
  // With the handle held, the point to snap is the ruler's end, not the finger. `Move` subtracts
  // the same offset from the snapped position, so the end lands exactly on the edge.
  const Distance2 measured = _isHeldByHandle ? pointer.World2DPosition - ToHandle() : pointer.World2DPosition;
  const Distance distance = CoordinateSpaceConverter::ScreenToWorld(reach, View().Zoom());
  _edgesAtPointer = KeepNear(GetDrawnEdges(View()), measured, distance);
  // The ways count only while `_end` moves, so those of the previous ruler can't attract the start
  // of a new one. They reach twice as far as edges: if 1 mm on the screen is 50 mm in the room,
  // edges attract within 100 mm and ways within 200 mm.
  _waysAtPointer = _moved == &_end ? KeepNear(_waysAcross, measured, 2 * distance) : std::vector<LineSegment>();
  return {measured};
}

void RulerBehavior::Start(Distance2 position) {
  // If an end of the ruler already follows the pointer (`_moved`), an earlier tap has set `_start`, which must stay.
  if (!_moved) {
    _start = position;
    _waysAcross = GetWaysAcross(_edgesAtPointer, position);
  }
  _end = position;
  _moved = &_end;
  _isShown = true;
  Draw();
}

void RulerBehavior::Move(Distance2 position) {
  // If no end is being moved, only the redrawing remains, which lets the square follow the mouse.
  if (_moved) *_moved = _isHeldByHandle ? position - ToHandle() : position;
  Draw();
}

void RulerBehavior::End() {
  _moved = nullptr;
  _isHeldByHandle = false;
  // A click without a drag leaves both ends in one place, at distance 0, and so removes the ruler.
  // The 2 mm are measured in the room, not on the screen. `_isShown` is kept in the condition so
  // that `End` alone can't bring back a hidden ruler.
  _isShown = _isShown && _start.DistanceTo(_end) >= Distance::FromMM(2);
  Draw();
}

bool RulerBehavior::TryTakeHandle(Distance2 finger) {
  // While an end already follows the pointer, as after a first tap, the drag belongs to that
  // measurement and takes no handle.
  if (!_isShown || _moved || !Settings::IsHandHeldDevice) return false;
  const Distance size = CoordinateSpaceConverter::ScreenToWorld(Settings::RulerMarkerSideLength, View().Zoom());
  // If the handles of both ends overlap, the one of `_start` wins.
  for (Distance2* end : {&_start, &_end})
    if (finger.EpsilonEquals(*end + ToHandle(), size / 2)) {
      _moved = end;
      // An end pulled by its handle later on snaps to edges alone, not to lines from the place
      // where the ruler was begun.
      _waysAcross.clear();
      return true;
    }
  return false;
}

Distance2 RulerBehavior::ToHandle() const {
  return {Distance::Zero, CoordinateSpaceConverter::ScreenToWorld(Settings::RulerConnectionPathLength, View().Zoom())};
}

void RulerBehavior::Draw() {
  _overlay->Clear();
  if (_isShown) {
    DrawEnd(_start);
    DrawEnd(_end);
  }
  if (_pointer && !_moved) DrawSquare(*_pointer);
  // Two equal ends have no direction for a dimension line, so the old length is removed instead.
  if (!_isShown || _start == _end) return _length->ClearDimensions();
  const PointMeasurablePrimitive measure{.Point1 = _start, .Point2 = _end, .Type = DimensionType::Inline};
  _length->Show({measure.GetDimensionParameters()});
}

void RulerBehavior::DrawEnd(Distance2 end) {
  const Pen pen{Settings::RulerMarkerPenColor, 1};
  const auto add = [this](auto shape) {
    _overlay->AddItem(MakeDrawable(std::move(shape), ZIndexHint::HighlightedGizmo, {New<RulerMarkerTag>()}));
  };
  const float radius = CoordinateSpaceConverter::ScreenToWorld(Settings::RulerMarkerRadius, View().Zoom()).ToMM();
  add(Pie(end.ToMM(), radius, {Settings::RulerMarkerBrushColor}, pen));
  // Handles are drawn under the same condition under which `TryTakeHandle` accepts them.
  if (!Settings::IsHandHeldDevice) return;
  const Distance2 handle = end + ToHandle();
  add(Path({end.ToMM(), handle.ToMM()}, pen));
  DrawSquare(handle);
}

void RulerBehavior::DrawSquare(Distance2 center) {
  // `TryTakeHandle` uses the same side length, so the touchable area fits the drawn square.
  const float side = CoordinateSpaceConverter::ScreenToWorld(Settings::RulerMarkerSideLength, View().Zoom()).ToMM();
  const Float2 middle = center.ToMM(), half(side / 2);
  const auto corners = GetPolygon(BoundingBoxN<Float2>(middle - half, middle + half));
  _overlay->AddItem(MakeDrawable(PolygonShape({corners.begin(), corners.end()}, {Settings::RulerMarkerBrushColor},
                                              {Settings::RulerMarkerPenColor, 1}),
                                 ZIndexHint::HighlightedGizmo, {New<RulerMarkerTag>()}));
}

}  // namespace tessor
