/*
 * Finds the wall, mural or roof slope that is to take an opening. The constructor wraps the
 * suitable elements of a room once, so a helper does not see elements added to the room
 * afterwards. GetNearestAperturable then narrows that list to the hosts that accept the opening
 * type and compares their distances in plan. The static functions work without a room: they wrap a
 * single element, lead back to its construction, or handle the planes and outlines of openings.
 */
#include "model/derived/AperturableHelper.h"

#include <algorithm>
#include <limits>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/polygons/DistanceTools.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/Distance2Rectangle.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

// The box follows the axes of the target space and is taken after the projection, so it can be
// larger than the area. A square with sides of 1 that is turned by 45 degrees gets a box with
// sides of about 1.41.
Distance2Rectangle GetBoundsIn(const CoordinateSpace2d& targetSpace, const Area& area, const CoordinateSpace2d& space) {
  const Geom2D::Rectangle2D bounds = Geom2D::AreaTools::ReprojectAreaOnTarget(area, space, targetSpace).GetBounds();
  return {Distance2::FromNativeUnits(float(bounds.MinX()), float(bounds.MinY())),
          Distance2::FromNativeUnits(float(bounds.MaxX()), float(bounds.MaxY()))};
}

// Measured in the top view, so the height of the mural plays no part. A point inside the outline
// counts as distance zero, not as its distance to the nearest side.
Distance DistanceToMural(const Mural& mural, Distance2 point) {
  const std::vector<Distance2> outline = GetTopViewPolygon(*mural.Position);
  if (PolygonTools::ContainsPoint(outline, point)) return Distance::Zero;
  return DistanceTools::GetNearestPoint(outline, point).DistanceTo(point);
}

// Zero for a point below the roof slope and infinite elsewhere, so that a slope is only picked from below.
Distance DistanceToRoofBevel(const RoofBevel& roofBevel, Distance2 point) {
  const ConstructionFace& face = *roofBevel.FrontFace;
  // The first two tests must come first: the coordinate space is only dereferenced when there is
  // one, and an empty area has no useful bounds. The point is tested against the bounding box in
  // plan, not against the exact outline of the slope.
  const bool isBelow = face.CoordinateSpace && !face.Area.IsEmpty() &&
                       GetBoundsIn(CoordinateSpace2d::XYSpace(), face.Area, *face.CoordinateSpace)
                           .ToNative()
                           .Contains(point.ToNativeUnits());
  // Infinity loses to the finite distance of a wall or mural.
  return isBelow ? Distance::Zero : Distance::FromMM(std::numeric_limits<float>::infinity());
}

// The host must be a wall, a mural or a roof slope. The last cast is not checked, so a new kind of
// host needs its own branch before it.
Distance DistanceToAperturable(const IAperturable& aperturable, Distance2 point) {
  const Ref<ModelObject> host = aperturable.AperturableObject();
  if (const Ref<Wall> wall = As<Wall>(host)) return WallExtensions::DistanceFromMidLineTo(*wall, point);
  if (const Ref<Mural> mural = As<Mural>(host)) return DistanceToMural(*mural, point);
  return DistanceToRoofBevel(*As<RoofBevel>(host), point);
}

}  // namespace

AperturableHelper::AperturableHelper(const Room& room) {
  for (const Ref<Wall>& wall : room.Walls) _aperturables.push_back(New<WallAperturable>(wall));
  // Corner murals and free murals are not offered as hosts. GetAperturable does not apply this
  // filter and wraps them when asked to.
  for (const Ref<Mural>& mural : room.Murals)
    if (!As<CornerMural>(mural) && !As<FreeMural>(mural)) _aperturables.push_back(New<MuralAperturable>(mural));
  for (const Ref<RoofBevel>& roofBevel : room.RoofBevels) _aperturables.push_back(New<RoofBevelAperturable>(roofBevel));
}

Ref<IAperturable> AperturableHelper::GetNearestAperturable(Distance3 point, OpeningType openingType) const {
  if (_aperturables.empty()) throw IndexOutOfRangeError("There are no aperturables available in the room");
  // Works on a copy, because the filter erases entries and the full list is needed again for the
  // next opening type.
  std::vector<Ref<IAperturable>> fitting = _aperturables;
  std::erase_if(fitting, [&](const Ref<IAperturable>& aperturable) {
    return !std::ranges::count(aperturable->AcceptedOpeningTypes(), openingType);
  });
  // Only X and Y of the point count, so its height does not influence the choice.
  return Min2(fitting,
              [&](const Ref<IAperturable>& aperturable) { return DistanceToAperturable(*aperturable, point.XY()); });
}

// Null is refused in the same way as an unsupported type, with an InvalidOperationError.
Ref<IAperturable> AperturableHelper::GetAperturable(const Ref<ModelObject>& model) {
  if (const Ref<Wall> wall = As<Wall>(model)) return New<WallAperturable>(wall);
  if (const Ref<Mural> mural = As<Mural>(model)) return New<MuralAperturable>(mural);
  if (const Ref<RoofBevel> roofBevel = As<RoofBevel>(model)) return New<RoofBevelAperturable>(roofBevel);
  throw InvalidOperationError("Aperturable datamodel is not implemented");
}

// Gives null if the host is not a Construction.
Ref<Construction> AperturableHelper::GetConstructionFromAperturable(const IAperturable& aperturable) {
  return As<Construction>(aperturable.AperturableObject());
}

// Returns the corners of the bounding box and not the outline itself: an L-shaped face gives its
// full enclosing rectangle.
std::vector<Distance2> AperturableHelper::GetAperturablePolygon(const AperturableData& data,
                                                                const CoordinateSpace2d& targetSpace) {
  const auto corners = GetBoundsIn(targetSpace, data.ConstructionFace->Area, data.CoordinateSpace).GetPolygon();
  return {corners.begin(), corners.end()};
}

// Both faces are set together, so that the back plane keeps its distance of mountingDepth from the
// front one. Setting only one of them would change the depth of the opening.
void AperturableHelper::UpdateHalfApertureCoordinateSpaces(HalfAperture& half, const CoordinateSpace2d& space,
                                                           Distance mountingDepth) {
  half.FrontFace->CoordinateSpace = space;
  half.BackFace->CoordinateSpace = space.Shift(mountingDepth);
}

}  // namespace tessor
