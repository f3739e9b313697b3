#pragma once
#include <typeinfo>
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/primitives/Distance2Rectangle.h"
#include "model/elements/Indicators.h"
#include "utility/OfType.h"

// Queries about a whole room. Those that find nothing return null or an empty list. Those that follow the joined walls,
// or look for a knot, are in model/room/WallChain.h.
namespace tessor {

struct Binding;
struct BoxObjectPositionInfo;
struct Room;
struct Wall;

namespace RoomExtensions {

// The element that the child is bound to, or null.
Ref<ModelObject> GetBoundParent(const Room& room, const ModelObject& child);

// The walls, then murals, roof slopes, each opening's FrontHalf (one side of its reveal), the floor and the ceiling.
std::vector<Ref<Construction>> GetAllConstructions(const Room& room);
std::vector<Ref<ConstructionFace>> GetAllFaces(const std::vector<Ref<Construction>>& constructions);
Ref<ConstructionFace> GetRegionOwner(const std::vector<Ref<ConstructionFace>>& faces, const SurfaceRegion& region);

// Whether roomObject is an element of the room. Faces, knots and regions don't count as elements.
bool Contains(const Room& room, const ModelObject& roomObject);
bool IsEmpty(const Room& room);   // roof slopes don't count
bool IsClosed(const Room& room);  // no wall has an open end
// Whether the walls' bodies lie around the room, as they should. The outline then runs clockwise on the screen, where y
// points down.
bool IsClockwiseWindingOrder(const Room& room);

// The room as seen from above. For a room without walls, the bounds are a square of 1 m at the origin.
std::vector<Distance2> GetTopViewWallBoundPoints(const Room& room);  // the walls' outlines one after the other
Distance2Rectangle GetTopViewWallBounds(const Room& room);
// The middle of the room, at half the wall height.
Distance3 GetTopViewRoomCenter(const Room& room);    // the centre of the walls' bounds
Distance3 GetTopViewRoomCentroid(const Room& room);  // the centre of gravity of the walls' outlines

// The wall whose inner side is nearest, the first of equally near ones; null for a room without walls.
Ref<Wall> TryGetNearestWall(const Room& room, Distance2 position);
// The wall at which a box stands: the one nearest to the middle of its back, which is its side towards negative Y. In a
// corner, that is the wall behind the box and not the one beside it. Null for a room without walls.
// This is the wall from which a box is measured. Three others answer for other purposes: GetWallAlong in
// CenterSelection.cpp for centring, GetSideBeside in MuralRoomObjectMoveResizeBehavior.cpp for turning, and FindWallOf
// for the elevation that shows the box.
Ref<Wall> GetWallBehind(const Room& room, const BoxObjectPositionInfo& box);
// The murals and objects that stand near the wall, those with their back to a block before it, and what is plugged into
// these objects, as a tap is into its basin. They come in the room's order.
std::vector<Ref<ModelObject>> GetBoxesAt(const Room& room, const Wall& wall);
bool StandsAt(const Room& room, const ModelObject& box, const Wall& wall);
// Whether the wall's elevation shows the element: an opening or slope that is bound to the wall, or a mural or object
// that stands at it.
bool IsInElevationOf(const Wall& wall, const ModelObject& element, const Room& room);
// The wall whose elevation shows the element. For a box in a corner that is the wall behind it. Null if there is none.
Ref<Wall> FindWallOf(const Ref<ModelObject>& element, const Room& room);

using Indicators = std::vector<Ref<IIndicator>>;

// The indicators that have the object at one of their two ends.
Indicators GetIndicatorsForObject(const Indicators& indicators, const ModelObject& object);

template <class T>
std::vector<Ref<T>> GetIndicatorsOfTypeForObject(const Indicators& indicators, const ModelObject& object) {
  return OfType<T>(GetIndicatorsForObject(indicators, object));
}

// Not used by the planner:
// Raises an InvalidOperationError if a binding of the room already has the same BindingChild object.
void AddBinding(Room& room, const Ref<Binding>& newBinding);

bool IsObjectInProximityWith(const Indicators& indicators, const ModelObject& object, const ModelObject& with);

// Both ends of each ProximityIndicator of `object`, as far as they are of exactly the class T. So `object` itself is in
// the result if it is a T.
template <class T>
std::vector<Ref<T>> GetProximityObjectsOfType(const Indicators& indicators, const ModelObject& object) {
  std::vector<Ref<T>> found;
  for (const Ref<ProximityIndicator>& indicator : GetIndicatorsOfTypeForObject<ProximityIndicator>(indicators, object))
    for (const Ref<ModelObject>& end : {indicator->Object1(), indicator->Object2()})
      if (const ModelObject& linked = *end; typeid(linked) == typeid(T)) found.push_back(As<T>(end));
  return found;
}

// The first object of exactly the class T that a ProximityIndicator links to `object`; null if there is none.
template <class T>
Ref<T> GetProximityObjectOfType(const Indicators& indicators, const ModelObject& object) {
  for (const Ref<ProximityIndicator>& indicator :
       GetIndicatorsOfTypeForObject<ProximityIndicator>(indicators, object)) {
    const Ref<ModelObject> other = IndicatorExtensions::GetOtherObject(*indicator, object);
    if (const ModelObject& linked = *other; typeid(linked) == typeid(T)) return As<T>(other);
  }
  return {};
}

template <class T>
std::vector<Ref<T>> GetIndicatorsOfType(const Indicators& indicators) {
  return OfType<T>(indicators);
}

}  // namespace RoomExtensions

}  // namespace tessor
