/*
 * Finds where a box may stand in a room, between its walls, floor, ceiling and sloping roof. The
 * constructor turns the room into a polygon and a list of slopes, all in mm, and the factory
 * functions then loosen these limits by as much as the box oversteps them already, so that it can
 * stay where it is. Searches in the plan first cut away the parts where the roof is too low for
 * the box, then fit its footprint into what remains. Limits are mostly tested with a box that is a
 * skin smaller, so that mere touching doesn't count as a collision.
 */
#include "views/constraints/BoxSpace.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <limits>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/LowRoof.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor {
namespace {

using Geom2D::AreaTools::FromPolygonPoints;
using Corners = std::vector<Float2>;

constexpr float Skin = Tolerances::Unseen;
// Stands for no limit: no ceiling, no roof above the box, or no place found yet.
constexpr float Everywhere = std::numeric_limits<float>::infinity();

Corners GetFootprint(const BoxObjectPositionInfo& box) {
  return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(box));
}

// The footprints by which a place for the box is sought: its own, and if there is none nearby, that of its core, since
// rooms are not measured to the millimetre.
std::array<Corners, 2> GetFootprints(const BoxObjectPositionInfo& box) {
  return {GetFootprint(box), GetFootprint(BoxSpace::WithoutSkin(box))};
}

// Location.Z is the middle of the box, so half its height goes each way.
float GetTop(const BoxObjectPositionInfo& box) { return (box.Location.Z + box.Scale.Z / 2).ToMM(); }
float GetUnderside(const BoxObjectPositionInfo& box) { return (box.Location.Z - box.Scale.Z / 2).ToMM(); }

std::vector<Corners> GetParts(const Area& area) {
  std::vector<Corners> parts;
  for (const auto& ring : Geom2D::RingTools::ShapeToRings(area, 1))
    parts.push_back(ring.Points.ToZelcraftPointCollection());
  return parts;
}

// The height of the surface's lowest point over the polygon. It lies at a corner of what the two have in common.
float GetLowestOver(const Corners& polygon, const RoofSurface& surface, const Corners& outline) {
  // Stays infinite if the polygon and the outline have nothing in common, so such a slope doesn't
  // count in GetRoofOver.
  float lowest = Everywhere;
  const auto visit = [&](Float2 corner) { lowest = std::min(lowest, surface.HeightAt(corner)); };
  // The common area has three kinds of corners: those of the polygon inside the outline, those of
  // the outline inside the polygon, and the crossings of their sides.
  for (const Float2 corner : polygon)
    if (PolygonTools::ContainsPoint(outline, corner)) visit(corner);
  for (const Float2 corner : outline)
    if (PolygonTools::ContainsPoint(polygon, corner)) visit(corner);
  for (const LineSegment& side : PolygonTools::GetSegments(polygon, true))
    for (const LineSegment& edge : PolygonTools::GetSegments(outline, true))
      if (const auto crossing = side.TryGetLineSegmentIntersection(edge)) visit(*crossing);
  return lowest;
}

// The polygon, a little thinner across the direction.
Corners MakeThinner(Corners polygon, Float2 middle, Float2 direction) {
  const Float2 across = direction.CwOrt();
  float reach = 0;
  for (const Float2 corner : polygon) reach = std::max(reach, Float2::Dot(corner - middle, across));
  // Each corner moves towards the middle line in proportion to its distance from it. At the full
  // reach it moves by Touching, at half the reach by half of that. The reach is taken on one side
  // only, which is enough for a footprint that is symmetric about its middle.
  for (Float2& corner : polygon)
    corner = corner - across * (Float2::Dot(corner - middle, across) * Tolerances::Touching / reach);
  return polygon;
}

// The ways along the wall, relative to where the footprint is now, that keep it in front of the
// wall. Before a wall of 3000 mm, a footprint from 500 to 1100 gets -500 to 1900.
Range<float> GetRangeBefore(const Wall& wall, const Corners& footprint, BoxSpace::Change change) {
  const Float2 direction = WallTools::GetDirection(wall);
  const auto along = [&](Float2 point) { return Float2::Dot(point - wall.StartKnot->Location.ToMM(), direction); };
  const auto [first, last] = std::ranges::minmax(footprint, {}, along);
  const float low = along(first), high = along(last), length = WallExtensions::Length(wall).ToMM();
  const bool goesPast = low < -Skin || high > length + Skin || high - low > length + 2 * Skin;
  if (goesPast && change == BoxSpace::Change::Sized) return {-Everywhere, Everywhere};
  // Of a footprint that goes past the wall's end, only the middle has to stay before the wall. One
  // from 2800 to 3400 at a wall of 3000 mm gets -3100 to 0: the limits always include 0, so it may
  // stay where it is.
  const float middle = (low + high) / 2, reach = goesPast ? 0 : (high - low) / 2;
  return {std::min(0.0f, reach - middle), std::max(0.0f, length - reach - middle)};
}

}  // namespace

BoxSpace::BoxSpace(const Room& room, Roof roof) : _roof(roof), _ceiling(Everywhere) {
  if (room.Walls.empty()) return;
  _ceiling = room.WallHeight.ToMM();
  for (const Ref<WallKnot>& knot : RoomExtensions::TryEnumerateKnotsInOrder(room))
    _walls.push_back(knot->Location.ToMM());
  // Fewer than three knots enclose nothing. The empty polygon then stands for a room without an
  // outline, which also counts as not closed.
  if (_walls.size() < 3) _walls.clear();
  _isClosed = !_walls.empty() && RoomExtensions::IsClosed(room);
  for (const RoofSlope& slope : RoofBevelHelper::CalculateCuttedBevels(room))
    for (Corners& part : GetParts(slope.Front.Footprint)) _slopes.push_back({slope.Front, std::move(part)});
}

BoxSpace BoxSpace::ForMoving(const Room& room, const IBoxPositionedItem& item) {
  // A mural may reach into the roof with its upper part, anything else has to stay below it
  // entirely.
  return ForMovingFrom(room, dynamic_cast<const Mural*>(&item) ? Roof::Cuts : Roof::Stops, *item.Position);
}

BoxSpace BoxSpace::ForMovingFrom(const Room& room, Roof roof, const BoxObjectPositionInfo& box) {
  BoxSpace space(room, roof);
  space.LeaveInFloorAndCeiling(box);
  // This has to come before LeaveInWalls, which looks at the parts of the plan below the roof, and
  // these depend on the depth that is allowed here.
  space.LeaveInRoof(box);
  space.LeaveInWalls(box);
  return space;
}

BoxSpace BoxSpace::ForLifting(const Room& room, const IBoxPositionedItem& item) {
  BoxSpace space(room, Roof::Stops);
  // Here the roof stops murals, too. One that is already in the roof would have no valid height
  // that way, so it gets the rules for moving.
  if (space.IsInRoof(*item.Position)) return ForMoving(room, item);
  space.LeaveInFloorAndCeiling(*item.Position);
  if (space._isClosed) space.LeaveInWalls(*item.Position);
  return space;
}

BoxObjectPositionInfo BoxSpace::WithoutSkin(BoxObjectPositionInfo box) {
  // The middle stays, so each face moves inwards by one skin.
  box.Scale = box.Scale - Distance3::FromMM(2 * Skin, 2 * Skin, 2 * Skin);
  return box;
}

// The height of the lowest point of the roof over the box. The skin keeps a slope out of it that ends where the box
// begins.
float BoxSpace::GetRoofOver(const BoxObjectPositionInfo& box) const {
  float lowest = Everywhere;
  if (_slopes.empty()) return lowest;
  const Corners core = GetFootprint(WithoutSkin(box));
  // The core ends a skin before the box does, so the height that the slope loses over that skin is
  // taken off.
  for (const auto& [surface, outline] : _slopes)
    lowest = std::min(lowest, GetLowestOver(core, surface, outline) - Skin * surface.Rise);
  return lowest;
}

float BoxSpace::GetHeightBelowRoof(const BoxObjectPositionInfo& box) const {
  // The height that has to stay below the roof: the top of a box that the roof stops, or the
  // underside of one that it cuts. The depth by which the box was in the roof from the start is
  // forgiven.
  return (_roof == Roof::Stops ? GetTop(box) : GetUnderside(box)) - _depthInRoof;
}

bool BoxSpace::IsInRoof(const BoxObjectPositionInfo& box) const {
  return GetHeightBelowRoof(box) - Skin > GetRoofOver(box);
}

void BoxSpace::LeaveInRoof(const BoxObjectPositionInfo& box) {
  // A top at 2300 below a roof at 2250 allows a depth of 50, after which the box counts as 2250
  // high and just fits. Without a roof above it, the difference is minus infinity and nothing is
  // added.
  _depthInRoof += std::max(0.0f, GetHeightBelowRoof(box) - GetRoofOver(box));
}

// The box may sink until its top is level with the floor: one 800 high gets a limit of -800 for
// its underside. If it is deeper already, its present underside is the limit.
void BoxSpace::LetSink(const BoxObjectPositionInfo& box) { _floor = std::min(GetUnderside(box), -box.Scale.Z.ToMM()); }

void BoxSpace::LeaveInFloorAndCeiling(const BoxObjectPositionInfo& box) {
  const BoxObjectPositionInfo core = WithoutSkin(box);
  const bool isSunk = GetUnderside(core) < 0;
  const bool isTooHigh = GetTop(core) > _ceiling;
  if (isSunk) LetSink(box);
  // The core decides whether the box is too high, but the limit is the top of the whole box, so it
  // can stay exactly where it is.
  if (isTooHigh) _ceiling = GetTop(box);
  _isFreeUpOrDown = isSunk || isTooHigh;
}

void BoxSpace::LeaveInWalls(const BoxObjectPositionInfo& box) {
  BoxObjectPositionInfo core = WithoutSkin(box);
  // The roof holds a block by its underside, which WithoutSkin lifts: one that touches the roof would seem to stick
  // into it. So the underside is taken a skin lower instead.
  if (_roof == Roof::Cuts) core.Location.Z -= Distance::FromMM(2 * Skin);
  _stuckOut = SticksOut(core);
  if (!_stuckOut) return;
  const bool wasOutside = !PolygonTools::ContainsPoint(_walls, box.Location.XY().ToMM());
  // FindNearest returns the box at once when this flag is set, so the flag must still be unset
  // here for the search to mean anything. A box whose middle is outside, or for which there is no
  // place inside, is no longer held by the walls.
  _mayGoAnywhere = wasOutside || !FindNearest(box);
}

bool BoxSpace::Contains(const BoxObjectPositionInfo& box) const {
  const BoxObjectPositionInfo core = WithoutSkin(box);
  // As used here and in SticksOut, IsConstrainedObjectInsidePolygon is true if the footprint does
  // not fit inside the polygon. IsInRoof gets the whole box because it allows for the skin itself.
  return GetUnderside(core) >= _floor && GetTop(core) <= _ceiling && !IsInRoof(box) &&
         (!_isClosed || !PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(GetFootprint(core), _walls));
}

// The parts of the plan in which the box has room below the roof. The roof can leave others that are too small.
std::vector<Corners> BoxSpace::GetPartsBelowRoof(const BoxObjectPositionInfo& box) const {
  const float height = GetHeightBelowRoof(box);
  const auto isLower = [&](const Slope& slope) {
    // A slope is flat, so its lowest point is at a corner of its outline.
    return std::ranges::any_of(slope.Outline, [&](Float2 corner) { return slope.Surface.HeightAt(corner) < height; });
  };
  // Where no slope is too low, the room's own outline is the only part. It is empty for a room
  // without one.
  if (_walls.empty() || std::ranges::none_of(_slopes, isLower)) return {_walls};
  Area free = FromPolygonPoints(_walls);
  for (const Slope& slope : _slopes) {
    if (!isLower(slope)) continue;
    free.Subtract(GetLowPart(FromPolygonPoints(slope.Outline), slope.Surface, height));
  }
  // Without this, the low half of a slope can be a hole beside a sliver along its wall, and holes aren't looked at.
  std::vector<Corners> parts = GetParts(Geom2D::AreaTools::RemoveHairlines(free, RoofHairline));
  const Corners footprint = GetFootprint(WithoutSkin(box));
  // A strip 500 wide is of no use to a box that needs 600 each way. If no part is left, SticksOut
  // is true, FindNearest finds nothing unless the box may go anywhere, and GetOutline falls back
  // to the walls.
  std::erase_if(parts, [&](const Corners& part) {
    return PolygonEnclosingConstraint::CalculateFreeMovementArea(footprint, part).empty();
  });
  return parts;
}

// Of the parts in which the box has room, the nearest.
Corners BoxSpace::GetOutline(const BoxObjectPositionInfo& box) const {
  const std::vector<Corners> parts = GetPartsBelowRoof(box);
  if (parts.empty()) return _walls;
  const Float2 middle = box.Location.XY().ToMM();
  // A part that contains the middle counts as no distance away. A lone part isn't measured, as it
  // may be an empty outline.
  return std::ranges::min(parts, {}, [&](const Corners& part) {
    return parts.size() == 1 || PolygonTools::ContainsPoint(part, middle)
               ? 0
               : GetNearestPoint(part, middle).DistanceTo(middle);
  });
}

bool BoxSpace::SticksOut(const BoxObjectPositionInfo& box) const {
  return std::ranges::all_of(GetPartsBelowRoof(box), [footprint = GetFootprint(box)](const Corners& part) {
    return PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(footprint, part);
  });
}

std::optional<BoxObjectPositionInfo> BoxSpace::FindNearest(const BoxObjectPositionInfo& box) const {
  if (_mayGoAnywhere) return box;
  const Float2 wanted = box.Location.XY().ToMM();
  const std::vector<Corners> parts = GetPartsBelowRoof(box);
  std::optional<BoxObjectPositionInfo> found;
  float shortest = Everywhere;
  for (const Corners& shape : GetFootprints(box)) {
    for (const Corners& part : parts) {
      const auto place = PolygonEnclosingConstraint::FindNearestPlace(shape, part, wanted);
      if (!place || place->DistanceTo(wanted) >= shortest) continue;
      shortest = place->DistanceTo(wanted);
      // Only the place in the plan changes. The box keeps its full size even if the place was
      // found for its core, and then reaches into the wall by up to a skin.
      found = box;
      found->Location = {Distance2::FromMM(*place), box.Location.Z};
    }
    if (shortest <= LeastGain) break;
    // The core has to be nearer by more than LeastGain to win. If that were 10 and the box fitted
    // 80 away, a place for the core would have to be less than 70 away. If the box fitted nowhere,
    // the distance stays infinite and any place for the core will do.
    shortest -= LeastGain;
  }
  return found;
}

std::optional<BoxObjectPositionInfo> BoxSpace::Shorten(const BoxObjectPositionInfo& box, const Wall& wall) const {
  if (_roof == Roof::Stops) return std::nullopt;
  BoxObjectPositionInfo half = box;
  half.Scale.X = box.Scale.X / 2;
  const std::vector<Range<float>> places = FindPlacesAlong(wall, half);
  if (places.empty()) return std::nullopt;
  const auto [from, to] = GetNearest(places, 0);
  BoxObjectPositionInfo shortened = box;
  // A half box that slides from one end of its range to the other covers the whole gap. With a
  // half of 500 and ways from -100 to 150, the gap is 750 long and its middle is 25 further on.
  // This needs a box whose width runs along the wall. The tolerance keeps 749.9999 from being cut
  // to 749.
  shortened.Scale.X = Distance::FromMM(std::floor(half.Scale.X.ToMM() + to - from + Tolerances::Rounding));
  if (shortened.Scale.X >= box.Scale.X) return std::nullopt;
  shortened.Location = box.Location + Distance3::FromMM(Float3(WallTools::GetDirection(wall) * ((from + to) / 2), 0));
  return shortened;
}

Ref<IConstraint> BoxSpace::ConstrainSnapping(const BoxObjectPositionInfo& box, Distance2 pointer) const {
  const Corners outline = GetOutline(box);
  if (outline.empty()) return EmptyConstraint::Instance();
  const RectangularObjectConstraintHelper room(Distance2::FromNativeArray(outline), CoordinateSpace2d::XYSpace());
  // A box that is too long for its gap stands in the walls beside it already, and may stay there.
  const bool isSqueezed = room.IsConstrained(box, box.Location.XY(), {});
  return room.ConstrainSnapping(isSqueezed ? WithoutSkin(box) : box, pointer);
}

BoxObjectPositionInfo BoxSpace::ClampHeight(BoxObjectPositionInfo box) const {
  // Turns the roof's height into a limit for the top. For a box that the roof cuts, that is higher
  // by the height of the box: 2000 high under a roof at 1500, its top may be at 3500.
  const float top = GetTop(box), roof = GetRoofOver(box) + top - GetHeightBelowRoof(box);
  const float tooHigh = std::max(0.0f, top - std::min(_ceiling, roof));
  // The floor is applied last and so wins: a box that is higher than the room stands on the floor
  // and reaches through the ceiling.
  box.Location.Z = std::max(box.Location.Z - Distance::FromMM(tooHigh), Distance::FromMM(_floor) + box.Scale.Z / 2);
  return box;
}

Range<float> BoxSpace::GetNearest(const std::vector<Range<float>>& places, float way) {
  // Without any places the way is returned as it is, so callers move the box just as far as they
  // wanted.
  if (places.empty()) return {way, way};
  return std::ranges::min(places, {}, [&](Range<float> place) { return std::abs(place.GetNearest(way) - way); });
}

std::vector<Range<float>> BoxSpace::FindPlacesAlong(const Wall& wall, const BoxObjectPositionInfo& box,
                                                    Change change) const {
  const Float2 middle = box.Location.XY().ToMM(), direction = WallTools::GetDirection(wall);
  const Range<float> before = GetRangeBefore(wall, GetFootprint(box), change);
  // In a room that isn't closed, only the length of the wall limits the box.
  if (!_isClosed) return {before};
  const std::vector<Corners> parts = GetPartsBelowRoof(box);
  const auto findFor = [&](const Corners& shape) {
    std::vector<Range<float>> places;
    for (const Corners& part : parts)
      for (const Range<float> way : PolygonEnclosingConstraint::FindWays(shape, part, direction))
        if (way.Min <= before.Max + Skin && way.Max >= before.Min - Skin)
          places.push_back({way.GetNearest(before.Min), way.GetNearest(before.Max)});
    return places;
  };
  const auto isNear = [](Range<float> place) { return std::abs(place.GetNearest(0)) < Skin; };
  const auto [whole, core] = GetFootprints(box);
  // Without this, a box that touches the wall behind it would be held by it.
  const std::vector<Range<float>> places = findFor(MakeThinner(whole, middle, direction));
  // The whole box decides as long as it can stay within a skin of its present place. Otherwise the
  // places of its core are preferred, if it has any.
  if (std::ranges::any_of(places, isNear)) return places;
  const std::vector<Range<float>> placesOfCore = findFor(core);
  return placesOfCore.empty() ? places : placesOfCore;
}

}  // namespace tessor
