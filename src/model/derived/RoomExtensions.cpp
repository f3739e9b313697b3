/*
 * Answers questions about a room's contents and shape by searching its lists anew on each call, so
 * nothing is cached here; only AddBinding changes the room. The outlines of the walls, joined in
 * chain order, give the room's bounds, and from these come its centre and centroid. An element is
 * matched to a wall in two ways: a positioned box through the proximity indicators and the
 * bindings that hang on them, anything else through its bindings to the wall. Answers about boxes
 * are therefore only as current as room.Indicators.
 */
#include "model/derived/RoomExtensions.h"

#include <algorithm>
#include <unordered_set>

#include "math/polygons/PolygonTools.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"

namespace tessor::RoomExtensions {
namespace {

template <class T>
bool IsOneOf(const std::vector<Ref<T>>& elements, const ModelObject& object) {
  return std::ranges::any_of(elements, [&](const Ref<T>& element) { return element.get() == &object; });
}

Distance3 AtHalfHeight(const Room& room, Distance2 location) { return {location, room.WallHeight / 2}; }

}  // namespace

// Only the children are compared, so a second binding of a child is refused even if it names
// another parent. The check comes before the list is changed, so a throw leaves the room as it
// was.
void AddBinding(Room& room, const Ref<Binding>& newBinding) {
  for (const Ref<Binding>& binding : room.Bindings)
    if (binding->Child == newBinding->Child)
      throw InvalidOperationError("Can't add multiple binding of the same object!");
  room.Bindings.push_back(newBinding);
}

Ref<ModelObject> GetBoundParent(const Room& room, const ModelObject& child) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(child, room);
  return binding ? binding->Parent->DataModelParent() : Ref<ModelObject>();
}

// Of each aperture only the FrontHalf is listed, and room.Objects are left out. The order matters
// where the faces go on to GetRegionOwner, which returns the first match.
std::vector<Ref<Construction>> GetAllConstructions(const Room& room) {
  std::vector<Ref<Construction>> all(room.Walls.begin(), room.Walls.end());
  all.insert(all.end(), room.Murals.begin(), room.Murals.end());
  all.insert(all.end(), room.RoofBevels.begin(), room.RoofBevels.end());
  for (const Ref<Aperture>& aperture : room.Apertures) all.push_back(aperture->FrontHalf);
  all.push_back(room.Floor);
  all.push_back(room.Ceiling);
  return all;
}

std::vector<Ref<ConstructionFace>> GetAllFaces(const std::vector<Ref<Construction>>& constructions) {
  std::vector<Ref<ConstructionFace>> all;
  for (const Ref<Construction>& construction : constructions)
    for (Ref<ConstructionFace>& face : construction->AllFaces()) all.push_back(std::move(face));
  return all;
}

Ref<ConstructionFace> GetRegionOwner(const std::vector<Ref<ConstructionFace>>& faces, const SurfaceRegion& region) {
  for (const Ref<ConstructionFace>& face : faces)
    if (face->ContainsRegion(region)) return face;
  return {};
}

// Compares addresses, so an equal copy isn't found. For an aperture, pass the aperture itself: its
// FrontHalf, as listed by GetAllConstructions, isn't looked up.
bool Contains(const Room& room, const ModelObject& roomObject) {
  return room.Floor.get() == &roomObject || room.Ceiling.get() == &roomObject || IsOneOf(room.Walls, roomObject) ||
         IsOneOf(room.Murals, roomObject) || IsOneOf(room.Apertures, roomObject) || IsOneOf(room.Objects, roomObject) ||
         IsOneOf(room.RoofBevels, roomObject);
}

// Roof bevels, floor and ceiling don't count, so a room that has nothing else is still empty.
bool IsEmpty(const Room& room) {
  return room.Walls.empty() && room.Murals.empty() && room.Objects.empty() && room.Apertures.empty();
}

bool IsClosed(const Room& room) {
  // Without the first test a room without walls would count as closed, because none_of is true for
  // an empty list.
  return !room.Walls.empty() && std::ranges::none_of(EnumerateKnots(room), [](const Ref<WallKnot>& knot) {
    return bool(As<WallKnot1>(knot));
  });
}

// Judges the order by which side of the walls spans more: inner sides spanning 4000 by 3000 mm
// within outer sides of 4200 by 3200 give true, and with the two swapped the result is false.
// Equal sizes and fewer than two walls give true.
bool IsClockwiseWindingOrder(const Room& room) {
  if (room.Walls.size() < 2) return true;
  std::vector<Float2> inner, outer;
  for (const Ref<Wall>& wall : room.Walls) {
    const LineSegment innerSide = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
    const LineSegment outerSide = WallExtensions::GetExternalSegmentInNativeUnits(*wall);
    inner.insert(inner.end(), {innerSide.Start, innerSide.End});
    outer.insert(outer.end(), {outerSide.Start, outerSide.End});
  }
  return BoundingBoxN<Float2>::FromPoints(inner).Size() <= BoundingBoxN<Float2>::FromPoints(outer).Size();
}

// The walls must come in chain order, since GetTopViewRoomCentroid reads the joined outlines as
// one polygon.
std::vector<Distance2> GetTopViewWallBoundPoints(const Room& room) {
  std::vector<Distance2> points;
  for (const Ref<Wall>& wall : EnumerateWallsInDirectOrder(room)) {
    const std::vector<Distance2> outline = GetTopViewWallPolygon(*wall);
    points.insert(points.end(), outline.begin(), outline.end());
  }
  return points;
}

Distance2Rectangle GetTopViewWallBounds(const Room& room) {
  const Distance2Rectangle squareMetre(Distance2::Zero, Distance2::FromMM(1000));
  return Distance2Rectangle::FromPoints(GetTopViewWallBoundPoints(room)).value_or(squareMetre);
}

Distance3 GetTopViewRoomCenter(const Room& room) { return AtHalfHeight(room, GetTopViewWallBounds(room).GetCenter()); }

// The result is checked against the bounding box only, so in an L-shaped room it may lie outside
// the walls.
Distance3 GetTopViewRoomCentroid(const Room& room) {
  const std::vector<Float2> points = Distance2::ToNativeArray(GetTopViewWallBoundPoints(room));
  constexpr size_t cornersOfOneWall = 4;
  if (points.size() <= cornersOfOneWall) return AtHalfHeight(room, Distance2::FromMM(1000));
  const Float2 centroid = PolygonTools::ComputeCentroid(points);
  // With several unconnected runs of walls, the polygon may cross itself, and its centroid can then lie anywhere.
  const bool isInRoom = !Float2::IsNaN(centroid) && GetTopViewWallBounds(room).ToNative().Contains(centroid);
  return isInRoom ? AtHalfHeight(room, Distance2::FromNativeUnits(centroid)) : GetTopViewRoomCenter(room);
}

Ref<Wall> TryGetNearestWall(const Room& room, Distance2 position) {
  const auto distanceTo = [&](const Ref<Wall>& wall) { return WallExtensions::DistanceTo(*wall, position); };
  // The minimum of an empty range is undefined, hence the test for walls. Of equally near walls
  // the first in the list is taken.
  return room.Walls.empty() ? Ref<Wall>() : std::ranges::min(room.Walls, {}, distanceTo);
}

Ref<Wall> GetWallBehind(const Room& room, const BoxObjectPositionInfo& box) {
  return TryGetNearestWall(room, BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(box, KeyPoint::TopMiddle));
}

// Starts from the objects that share a proximity indicator with the wall and follows bindings down
// from them, so a lamp bound to a cabinet at the wall is found even without an indicator of its
// own. The result lists murals first, then objects, each in the room's order.
std::vector<Ref<ModelObject>> GetBoxesAt(const Room& room, const Wall& wall) {
  std::vector<Ref<ModelObject>> near;
  for (const auto& indicator : GetIndicatorsOfTypeForObject<ProximityIndicator>(room.Indicators, wall))
    near.push_back(IndicatorExtensions::GetOtherObject(*indicator, wall));
  std::unordered_set<Ref<ModelObject>> found(near.begin(), near.end());
  while (!near.empty()) {
    const Ref<RoomObject> object = As<RoomObject>(near.back());
    near.pop_back();
    if (!object) continue;
    // A child is queued only when first found, so the search ends even if bindings form a loop.
    for (const Ref<ModelObject>& child : BindingExtensions::GetBoundChildren<ModelObject>(*object, room))
      if (found.insert(child).second) near.push_back(child);
  }
  std::vector<Ref<ModelObject>> boxes(room.Murals.begin(), room.Murals.end());
  boxes.insert(boxes.end(), room.Objects.begin(), room.Objects.end());
  std::erase_if(boxes, [&](const Ref<ModelObject>& box) { return !found.contains(box); });
  return boxes;
}

bool StandsAt(const Room& room, const ModelObject& box, const Wall& wall) {
  return std::ranges::any_of(GetBoxesAt(room, wall), [&](const Ref<ModelObject>& near) { return near.get() == &box; });
}

// For a box, a binding to the wall isn't enough: without proximity it isn't in the elevation.
bool IsInElevationOf(const Wall& wall, const ModelObject& element, const Room& room) {
  return dynamic_cast<const IBoxPositionedItem*>(&element) ? StandsAt(room, element, wall)
                                                           : BindingExtensions::IsBoundTo(element, wall, room);
}

// The element must not be null. Its own binding takes precedence over proximity.
Ref<Wall> FindWallOf(const Ref<ModelObject>& element, const Room& room) {
  if (const auto wall = As<Wall>(element)) return wall;
  if (const auto host = BindingExtensions::GetParentOfType<Wall>(*element, room)) return host;
  const auto* box = dynamic_cast<const IBoxPositionedItem*>(element.get());
  if (!box) return {};
  const auto isThere = [&](const Ref<Wall>& wall) { return StandsAt(room, *element, *wall); };
  // A box in a corner may stand at two walls. The one behind it is tried first, or the order of
  // room.Walls would decide.
  const auto behind = GetWallBehind(room, *box->Position);
  if (behind && isThere(behind)) return behind;
  const auto found = std::ranges::find_if(room.Walls, isThere);
  return found == room.Walls.end() ? Ref<Wall>() : *found;
}

Indicators GetIndicatorsForObject(const Indicators& indicators, const ModelObject& object) {
  Indicators found;
  for (const Ref<IIndicator>& indicator : indicators)
    if (indicator->Object1().get() == &object || indicator->Object2().get() == &object) found.push_back(indicator);
  return found;
}

bool IsObjectInProximityWith(const Indicators& indicators, const ModelObject& object, const ModelObject& with) {
  return std::ranges::any_of(GetIndicatorsOfTypeForObject<ProximityIndicator>(indicators, object),
                             [&](const Ref<ProximityIndicator>& indicator) {
                               // Either object may be stored first in the indicator, so both
                               // places are checked.
                               return indicator->TypedObject1.get() == &with || indicator->TypedObject2.get() == &with;
                             });
}

}  // namespace tessor::RoomExtensions
