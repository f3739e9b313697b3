#pragma once
#include <typeinfo>
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/primitives/Distance2Rectangle.h"
#include "model/elements/Indicators.h"
#include "utility/OfType.h"

// Questions about a whole room. Answers are empty where there is none.
namespace tessor {

struct Binding;
struct BoxObjectPositionInfo;
struct Room;
struct Wall;

namespace RoomExtensions {

// Raises an InvalidOperationError when a binding of the room has this very child.
void AddBinding(Room& room, const Ref<Binding>& newBinding);
// What the child is bound to.
Ref<ModelObject> GetBoundParent(const Room& room, const ModelObject& child);

// Walls, murals, roof slopes, the front halves of all openings, the floor and the ceiling.
std::vector<Ref<Construction>> GetAllConstructions(const Room& room);
std::vector<Ref<ConstructionFace>> GetAllFaces(const std::vector<Ref<Construction>>& constructions);
Ref<ConstructionFace> GetRegionOwner(const std::vector<Ref<ConstructionFace>>& faces, const SurfaceRegion& region);

// Whether it is an element of the room: a face, a knot or a region is none.
bool Contains(const Room& room, const ModelObject& roomObject);
bool IsEmpty(const Room& room);   // roof slopes don't count
bool IsClosed(const Room& room);  // no wall has an open end
// Whether the walls' bodies lie around the room, as they should. The outline then runs clockwise on the screen, where y
// points down.
bool IsClockwiseWindingOrder(const Room& room);

// The plan. A room without walls is taken for a square of 1 m at the origin.
std::vector<Distance2> GetTopViewWallBoundPoints(const Room& room);  // the walls' outlines one after the other
Distance2Rectangle GetTopViewWallBounds(const Room& room);
// At half the height.
Distance3 GetTopViewRoomCenter(const Room& room);    // of the bounds
Distance3 GetTopViewRoomCentroid(const Room& room);  // of gravity

// By the inner sides of the walls; the first of equally near ones.
Ref<Wall> TryGetNearestWall(const Room& room, Distance2 position);
Ref<Wall> TryGetNearestWall(const Room& room, const BoxObjectPositionInfo& position);

using Indicators = std::vector<Ref<IIndicator>>;

// The indicators that have the object at one of their two ends.
Indicators GetIndicatorsForObject(const Indicators& indicators, const ModelObject& object);

template <class T>
std::vector<Ref<T>> GetIndicatorsOfType(const Indicators& indicators) {
  return OfType<T>(indicators);
}

template <class T>
std::vector<Ref<T>> GetIndicatorsOfTypeForObject(const Indicators& indicators, const ModelObject& object) {
  return OfType<T>(GetIndicatorsForObject(indicators, object));
}

// The objects of exactly this class that are close to the given one, which itself is among them if it is of the class.
template <class T>
std::vector<Ref<T>> GetProximityObjectsOfType(const Indicators& indicators, const ModelObject& object) {
  std::vector<Ref<T>> found;
  for (const Ref<ProximityIndicator>& indicator : GetIndicatorsOfTypeForObject<ProximityIndicator>(indicators, object))
    for (const Ref<ModelObject>& end : {indicator->Object1(), indicator->Object2()})
      if (typeid(*end) == typeid(T)) found.push_back(As<T>(end));
  return found;
}

// The first object of exactly this class that is close to the given one.
template <class T>
Ref<T> GetProximityObjectOfType(const Indicators& indicators, const ModelObject& object) {
  for (const Ref<ProximityIndicator>& indicator :
       GetIndicatorsOfTypeForObject<ProximityIndicator>(indicators, object)) {
    const Ref<ModelObject> other = IndicatorExtensions::GetOtherObject(*indicator, object);
    if (typeid(*other) == typeid(T)) return As<T>(other);
  }
  return {};
}
bool IsObjectInProximityWith(const Indicators& indicators, const ModelObject& object, const ModelObject& with);

}  // namespace RoomExtensions

}  // namespace tessor
