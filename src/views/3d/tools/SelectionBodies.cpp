/*
 * Turns an element's geometry into a somewhat larger mesh, and a region's edges into strips built
 * for one camera location. Murals become upright bodies that are cut along the roof slopes, roof
 * bevels become flat prisms around their front face, and a scene object gets its grown collision
 * box. Areas are first flattened to point lists in plain millimetres, and for murals and bevels an
 * outline with fewer than three points ends in an empty mesh. Nothing is kept between calls.
 */
#include "views/3d/tools/SelectionBodies.h"

#include <functional>

#include "geometry/MeshBuilder.h"
#include "geometry/Ring.h"
#include "geometry/shapes/Polygon.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/numbers/Range.h"
#include "math/polygons/PolygonNearest.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/settings/Settings.h"
#include "views/3d/presentation/Face3dBuilder.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/constraints/LowRoof.h"

namespace tessor::SelectionBodies {
namespace {

constexpr float Margin = 50;  // mm by which a selection body is made larger than its element

// Takes the outer points of the first ring alone, so holes and further separate pieces don't
// count. An empty area gives an empty outline.
std::vector<Float2> GetOutline(const ConstructionFace& face) {
  const auto rings = Geom2D::RingTools::ShapeToRings(face.Area, Settings::DefaultAreaFlatness);
  return rings.empty() ? std::vector<Float2>() : rings.front().Points.ToZelcraftPointCollection();
}

// Moves each corner outwards along both of its edges.
std::vector<Float2> PushOut(const std::vector<Float2>& outline) {
  std::vector<Float2> pushed;
  for (size_t i = 0; i < outline.size(); ++i) {
    // Adding the size before the 1 is taken off keeps the unsigned index from wrapping: for i = 0
    // of 4 corners it gives 3.
    const Float2 previous = outline[(i + outline.size() - 1) % outline.size()];
    const Float2 next = outline[(i + 1) % outline.size()];
    // With a corner at (100, 0) between (0, 0) and (100, 100), the directions are (1, 0) and (0,
    // -1), so it moves to (150, -50). Both edges of a right angle thus shift by the full margin.
    // At other angles they shift by less.
    pushed.push_back(outline[i] + (DirectionTo(previous, outline[i]) + DirectionTo(next, outline[i])) * Margin);
  }
  return pushed;
}

// Takes a point along when the first three of `from` move to those of `to`.
Float2 Carry(Float2 point, const std::vector<Float2>& from, const std::vector<Float2>& to) {
  // Writes the point as from[0] + u * first + v * second by Cramer's rule and applies the same u
  // and v to the edges of `to`. From (0, 0), (100, 0), (100, 100) to (-50, -50), (150, -50), (150,
  // 150), the point (50, 50) has u = 0 and v = 0.5 and stays where it is. The first three points
  // must not lie on one line, or `size` is 0.
  const Float2 first = from[1] - from[0], second = from[2] - from[0], way = point - from[0];
  const float size = Float2::ScalarCross(first, second);
  return to[0] + (to[1] - to[0]) * (Float2::ScalarCross(way, second) / size) +
         (to[2] - to[0]) * (Float2::ScalarCross(first, way) / size);
}

// A body that stands on a convex outline of the floor and is cut along the roof slopes. Only then is it enlarged, by
// `margin` upwards and downwards and to the outline `enlarged`, as the slopes end at the walls.
TriangleMesh BuildBelowRoof(const std::vector<Float2>& outline, const std::vector<Float2>& enlarged,
                            Range<float> heights, float margin, const Room& room) {
  // `Carry` reads three points of each outline, so a shorter one has to stop here.
  if (outline.size() < 3) return {};
  std::vector<TriangleMesh> parts;
  const auto addPart = [&](const Area& part, const std::function<float(Float2)>& getTop) {
    // The height is read at the point before it is carried, where the slope is still defined.
    const auto atTop = [&](Float2 point) { return Float3(Carry(point, outline, enlarged), getTop(point) + margin); };
    const auto atBottom = [&](Float2 point) { return Float3(Carry(point, outline, enlarged), heights.Min - margin); };
    const TriangleMesh level = Face3dBuilder::ToMesh(part, Settings::DefaultAreaFlatness, CoordinateSpace2d::XYSpace());
    // Normals stay those of the flat mesh, also where the top follows a slope.
    const auto keep = [](const Float3& normal) { return normal; };
    parts.push_back(level.Transform([&](const Float3& point) { return atTop(point.XY()); }, keep));
    parts.push_back(level.Transform([&](const Float3& point) { return atBottom(point.XY()); }, keep).Invert());
    for (const LineSegment& side : Geom2D::AreaTools::GetStraightSides(part)) {
      // The middle decides, as the ends of a seam lie on the outline too. If a square of 1000 mm
      // is cut at x = 400, the seam's middle is 400 mm from the nearest edge, and both parts leave
      // that side open.
      const Float2 middle = side.GetSegmentCenterPoint();
      if (GetNearestPoint(outline, middle).DistanceTo(middle) > RoofHairline) continue;  // the next part goes on there
      parts.push_back(
          MeshBuilder::MakeQuadrilateral(atBottom(side.Start), atBottom(side.End), atTop(side.End), atTop(side.Start)));
    }
  };

  // `level` is what no slope has cut yet. For an element from 1000 to 2000 mm, the body ends at
  // 1500 where the roof is that high, is missing where the roof is at 800, and reaches 2000 where
  // no slope is lower.
  Area level = Geom2D::AreaTools::FromPolygonPoints(outline);
  for (const RoofSlope& slope : RoofBevelHelper::CalculateCuttedBevels(room)) {
    Area low = GetLowPart(slope.Front.Footprint, slope.Front, heights.Max);
    low.Intersect(level);
    // This must come before `low` is reduced below. Otherwise the area where the roof is under the
    // element would stay in `level` and get a body of full height. It also keeps a later slope
    // from covering the same area twice.
    level.Subtract(low);
    // Where the roof is below the element, nothing of it is left.
    low.Subtract(GetLowPart(slope.Front.Footprint, slope.Front, heights.Min));
    addPart(low, [&](Float2 point) { return slope.Front.HeightAt(point); });
  }
  addPart(level, [&](Float2) { return heights.Max; });
  return TriangleMesh::Combine(parts);
}

// A prism from the outline on the plane `front` to the same outline `depth` behind it.
TriangleMesh BuildPrism(const std::vector<Float2>& outline, const CoordinateSpace2d& front, float depth) {
  if (outline.size() < 3) return {};
  const Area area{Geom2D::Polygon(outline)};
  // The two ends are added to the extrusion as filled areas, with the rear one inverted to face
  // away from the front.
  return MeshBuilder::ExtrudePolygon(front.ToGlobalSpace(outline), -front.Normal, depth)
      .Combine(Face3dBuilder::ToMesh(area, Settings::DefaultAreaFlatness, front))
      .Combine(Face3dBuilder::ToMesh(area, Settings::DefaultAreaFlatness, front.Shift(-depth)).Invert());
}

// Calls itself for the inner rings, so that holes, and islands within them, get their lines as
// well. It ends at rings without inner ones.
void AddOutlines(const Geom2D::RingCollection& rings, const CoordinateSpace2d& plane, const Float3& cameraLocation,
                 std::vector<TriangleMesh>& strips) {
  for (const Geom2D::Ring& ring : rings) {
    const std::vector<Float2> path = ring.Points.ToZelcraftPointCollection();
    strips.push_back(MeshBuilder::BuildStrokeOnPath(cameraLocation, path, plane));
    strips.push_back(MeshBuilder::BuildBorder(plane.ToGlobalSpace(path), cameraLocation, plane.Normal));
    AddOutlines(ring.InnerRings, plane, cameraLocation, strips);
  }
}

}  // namespace

TriangleMesh AroundPickBox(const SceneObject& object) {
  const auto collision = GetComponentOfType<OrientedBoundingBoxCollisionComponent>(object);
  if (!collision) return {};
  // The box grows after it has been brought into the room, so the object's own scale doesn't
  // change the margin.
  return MeshBuilder::BuildCuboid(
      GetGlobalLocationBoundingBox(collision->OBB(), GetGlobalTransformForObject(object)).GrowBy(Margin));
}

TriangleMesh Around(const Mural& mural, const Room& room) {
  const BoxObjectPositionInfo& box = *mural.Position;
  // The location is the middle of the box and the scale its full size: 600 mm of height at 1000
  // gives 700 to 1300.
  const float middle = box.Location.Z.ToMM(), half = box.Scale.Z.ToMM() / 2;
  const Range<float> heights{middle - half, middle + half};
  if (!dynamic_cast<const CornerMural*>(&mural)) {
    BoxObjectPositionInfo grown = box;
    // Adding 50 mm to the full size moves each side by only 25, which is why half the margin is
    // passed for the heights.
    grown.Scale = box.Scale + Distance3::FromMM(Margin, Margin, Margin);
    return BuildBelowRoof(Distance2::ToMmArray(GetTopViewPolygon(box)), Distance2::ToMmArray(GetTopViewPolygon(grown)),
                          heights, Margin / 2, room);
  }
  // A corner mural takes its outline from its top face instead of its box. `PushOut` moves
  // right-angled edges by the whole margin, so the heights get the whole margin too.
  const ConstructionFace& top = *mural.TopFace;
  if (!top.CoordinateSpace) return {};
  std::vector<Float2> outline;
  for (const Float3 corner : top.CoordinateSpace->ToGlobalSpace(GetOutline(top))) outline.push_back(corner.XY());
  return BuildBelowRoof(outline, PushOut(outline), heights, Margin, room);
}

TriangleMesh Around(const RoofBevel& roofBevel) {
  const ConstructionFace& front = *roofBevel.FrontFace;
  if (!front.CoordinateSpace) return {};
  const float thickness = Settings::DefaultWallThickness.ToMM();
  // Starts 0.2 of the thickness before the front face and ends 1.2 behind it. With 100 mm that is
  // 20 before and 120 behind, so 20 mm stand out on either side of a slab this thick. The outline
  // itself isn't widened.
  return BuildPrism(GetOutline(front), front.CoordinateSpace->Shift(0.2f * thickness), 1.4f * thickness);
}

// The camera location goes into the mesh itself, so the mesh has to be built again when the camera
// moves.
TriangleMesh OutlineOf(const SurfaceRegion& region, const CoordinateSpace2d& plane, const Float3& cameraLocation) {
  std::vector<TriangleMesh> strips;
  AddOutlines(Geom2D::RingTools::ShapeToRings(region.FinalArea, Settings::DefaultAreaFlatness), plane, cameraLocation,
              strips);
  return TriangleMesh::Combine(strips);
}

}  // namespace tessor::SelectionBodies
