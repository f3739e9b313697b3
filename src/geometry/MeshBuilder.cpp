/*
 * Builds triangle meshes for boxes, bars, arrows, bent bands and spheres. Boxes put a fixed index
 * list over eight corners, while most other shapes string rectangular cross-sections together in a
 * BarBuilder, fed in order from one end to the other. Sweep supplies the sections of the bent
 * shapes. Pyramids, arrows and bands are cached by their arguments, so a repeated call finds its
 * mesh ready.
 */
#include "geometry/MeshBuilder.h"

#include <unordered_map>

#include "math/primitives/OrientedBoundingBox.h"
#include "math/vectors/Float3Extensions.h"

namespace tessor::MeshBuilder {

namespace {

TriangleMesh BuildBox(std::span<const Float3, 8> vertices) {
  return {std::vector(vertices.begin(), vertices.end()), GetDefaultCubeIndices()};
}

// Builds a bar by joining rectangular cross-sections, one after another. A face closes the bar at the first of them.
class BarBuilder {
 public:
  // Corners come in the same order each time, so corner i of a section joins corner i of the one
  // before. The second section has first = 4 and last = 0, and its wall i = 3 wraps round to the
  // triangles 3, 7, 4 and 3, 4, 0.
  void AddSection(const Float3& center, const Float3& halfSide, const Float3& halfUp) {
    const int32_t first = Count();
    for (const Float3& corner : {-halfSide - halfUp, halfUp - halfSide, halfSide + halfUp, halfSide - halfUp})
      _points.push_back(center + corner);
    if (first == 0) AddTriangles({0, 1, 2, 0, 2, 3});
    for (int32_t i = 0; first > 0 && i < 4; ++i) {
      const int32_t next = (i + 1) % 4, last = first - 4;
      AddTriangles({last + i, first + i, first + next, last + i, first + next, last + next});
    }
  }

  // Nothing may be added after the tip, because AddSection and AddEnd take the last four points
  // for a section.
  void AddTip(const Float3& tip) {
    const int32_t top = Count(), last = top - 4;
    _points.push_back(tip);
    for (int32_t i = 0; i < 4; ++i) AddTriangles({last + i, top, last + (i + 1) % 4});
  }

  // Winds the opposite way to the first face, since the two ends look in opposite directions.
  void AddEnd() {
    const int32_t last = Count() - 4;
    AddTriangles({last, last + 2, last + 1, last, last + 3, last + 2});
  }

  TriangleMesh BuildMesh() { return {std::move(_points), std::move(_indices)}; }

 private:
  int32_t Count() const { return static_cast<int32_t>(_points.size()); }
  void AddTriangles(std::initializer_list<int32_t> indices) {
    _indices.insert(_indices.end(), indices.begin(), indices.end());
  }

  std::vector<Float3> _points;
  std::vector<int32_t> _indices;
};

using Measures = std::vector<Float3>;

struct MeasuresHash {
  size_t operator()(const Measures& measures) const {
    size_t hash = 0;
    for (const Float3& v : measures) hash = hash * 31 + v.GetHashCode();
    return hash;
  }
};
using MeshCache = std::unordered_map<Measures, TriangleMesh, MeasuresHash>;

// The key must hold every argument that shapes the mesh, as a hit returns the stored mesh without
// calling `build`. It doesn't name the shape, so each kind of shape needs its own cache.
template <class Build>
TriangleMesh FindOrBuild(MeshCache& cache, const Measures& measures, Build build) {
  const auto found = cache.find(measures);
  return found != cache.end() ? found->second : cache.emplace(measures, build()).first->second;
}

// The course of a bar that is bent around Axis. Its rectangular cross-sections, each of Size, lie Step apart on the
// circle through StartPoint.
struct Sweep {
  Float3 Axis, StartPoint;
  Angle Start, Step;
  Float2 Size;

  // Section 0 lies one step after Start, so the whole band is turned one step further than its angles say.
  Float3 CenterAt(int section) const { return RotateAround(StartPoint, Axis, Start + Step * float(section + 1)); }
  void AddSections(BarBuilder& band, int partsCount) const {
    // n parts need n + 1 sections. With Start 0°, Step 30° and three parts they lie at 30°, 60°,
    // 90° and 120°.
    for (int i = 0; i <= partsCount; ++i) {
      const Float3 center = CenterAt(i);
      // The way inwards is taken from the centre towards the origin, so the circle has to lie
      // around the origin. Size.X is the thickness in that direction and Size.Y the one along
      // Axis, provided that Axis has unit length.
      band.AddSection(center, -center.Normalize() * (Size.X / 2), Axis * (Size.Y / 2));
    }
  }
};

// Callers run this first, because they go on to divide by the count.
void CheckCount(const char* name, int count) {
  if (count < 1) throw ArgumentOutOfRangeError(name, "There must be at least one.");
}

}  // namespace

// Expects corners 0 to 3 round the minZ face and 4 to 7 opposite them in the same order. Each face
// gets two triangles, counterclockwise from outside in right-handed axes.
std::vector<int32_t> GetDefaultCubeIndices() {
  return {0, 2, 1, 0, 3, 2, 4, 3, 0, 4, 7, 3, 4, 1, 5, 4, 0, 1, 3, 6, 2, 3, 7, 6, 1, 6, 5, 1, 2, 6, 7, 5, 6, 7, 4, 5};
}

TriangleMesh BuildCuboid(float minX, float minY, float minZ, float maxX, float maxY, float maxZ) {
  const Float3 vertices[] = {{minX, minY, minZ}, {maxX, minY, minZ}, {maxX, maxY, minZ}, {minX, maxY, minZ},
                             {minX, minY, maxZ}, {maxX, minY, maxZ}, {maxX, maxY, maxZ}, {minX, maxY, maxZ}};
  return BuildBox(vertices);
}

TriangleMesh BuildCuboid(float x, float y, float z) { return BuildCuboid(-x / 2, -y / 2, -z / 2, x / 2, y / 2, z / 2); }

TriangleMesh BuildCuboid(const OrientedBoundingBox& box) { return BuildBox(box.GetVertices()); }

// size.X goes with `direction`, size.Y with `right` and size.Z with `up`. The vectors aren't
// normalized, so their lengths scale the box.
TriangleMesh BuildCube(const Float3& start, const Float3& direction, const Float3& right, const Float3& up,
                       const Float3& size) {
  const Float3 halfRight = right * (size.Y / 2), halfUp = up * (size.Z / 2);
  BarBuilder cube;
  cube.AddSection(start, halfRight, halfUp);
  cube.AddSection(start + direction * size.X, halfRight, halfUp);
  cube.AddEnd();
  return cube.BuildMesh();
}

// Unlike in BuildCube, size.Z is the length along `direction`, and `up` comes before `right`.
TriangleMesh BuildPyramide(const Float3& start, const Float3& direction, const Float3& up, const Float3& right,
                           const Float3& size) {
  static MeshCache cache;
  return FindOrBuild(cache, {start, direction, up, right, size}, [&] {
    BarBuilder pyramid;
    pyramid.AddSection(start, right * (size.X / 2), up * (size.Y / 2));
    pyramid.AddTip(start + direction * size.Z);
    return pyramid.BuildMesh();
  });
}

TriangleMesh BuildArrowMesh(const Float3& start, const Float3& vector, const Float3& right, const Float3& up,
                            const Float3& size, const Float3& headSize) {
  static MeshCache cache;
  return FindOrBuild(cache, {start, vector, right, up, size, headSize}, [&] {
    // `vector` gives only the direction; the lengths come from size.Z and headSize.Z. With 10 and
    // 4 the tip lies 14 from `start`.
    const Float3 along = vector.Normalize(), side = right.Normalize() / 2, top = up.Normalize() / 2;
    const Float3 neck = start + along * size.Z;
    BarBuilder arrow;
    arrow.AddSection(start, side * size.X, top * size.Y);
    arrow.AddSection(neck, side * size.X, top * size.Y);
    // A second section at the same place makes the step from shaft to head.
    arrow.AddSection(neck, side * headSize.X, top * headSize.Y);
    arrow.AddTip(neck + along * headSize.Z);
    return arrow.BuildMesh();
  });
}

TriangleMesh BuildSectorArrow(const Angle& startAngle, const Angle& angle, const Float3& direction, const Float3& size,
                              int partsCount) {
  CheckCount("partsCount", partsCount);
  static MeshCache cache;
  const Float3 turn(startAngle.ToDegrees(), angle.ToDegrees(), float(partsCount));
  return FindOrBuild(cache, {turn, direction, size}, [&] {
    const Float3 up = Float3::UnitZ();
    // The band is a third as thick as the head: a size of (6, 6, 9) gives a band of 2 by 2 and a
    // head of 6 by 6, 9 long.
    const Sweep sweep{up, direction, startAngle, angle / float(partsCount), size.XY() / 3};
    BarBuilder band;
    sweep.AddSections(band, partsCount);
    const Float3 end = sweep.CenterAt(partsCount);
    const Float3 forward = Float3::Cross(up, end).Normalize(), inwards = -end.Normalize();
    // The band gets no end face of its own, since the base of the pyramid covers it.
    return band.BuildMesh().Combine(BuildPyramide(end, forward, up, inwards, size));
  });
}

// `radiusXY` is the size of the cross-section; the radius of the bend comes from
// `angleStartPoint`.
TriangleMesh BuildCircleSector(const Angle& startAngle, const Angle& endAngle, const Float3& axis,
                               const Float3& angleStartPoint, const Float2& radiusXY, int partsCount) {
  CheckCount("partsCount", partsCount);
  static MeshCache cache;
  const Float3 turn(startAngle.ToDegrees(), endAngle.ToDegrees(), float(partsCount));
  return FindOrBuild(cache, {turn, axis, angleStartPoint, Float3(radiusXY, 0)}, [&] {
    BarBuilder band;
    Sweep{axis, angleStartPoint, startAngle, (endAngle - startAngle) / float(partsCount), radiusXY}.AddSections(
        band, partsCount);
    band.AddEnd();
    return band.BuildMesh();
  });
}

TriangleMesh BuildSphere(float radius, const Float3& upVector, int verticalSegments, int horizontalSegments) {
  CheckCount("verticalSegments", verticalSegments);
  CheckCount("horizontalSegments", horizontalSegments);
  const int columns = verticalSegments, rings = horizontalSegments;
  std::vector<Float3> points{upVector * radius}, normals;
  std::vector<Float2> textureCoordinates{{0, 0}};
  for (int ring = 1; ring <= rings; ++ring) {
    const float part = float(ring) / float(rings + 1), fromTop = part * MathF::PI;
    // The last point of a ring is its first again, at the other edge of the texture.
    for (int column = 0; column <= columns; ++column) {
      // The remainder gives the last column exactly the angle 0, so its point coincides with the
      // first and leaves no gap.
      const float around = float(column % columns) / float(columns) * 2 * MathF::PI;
      const Float3 direction(std::sin(fromTop) * std::cos(around), std::cos(fromTop),
                             std::sin(fromTop) * std::sin(around));
      points.push_back(direction * radius);
      textureCoordinates.emplace_back(float(column) / float(columns), 1 - part);
    }
  }
  points.push_back(-upVector * radius);
  textureCoordinates.emplace_back(0.0f, 0.0f);
  for (const Float3& point : points) normals.push_back(point.Normalize());

  std::vector<int32_t> indices;
  // Point 0 is the top, each ring takes columns + 1 points and the bottom comes last. Four columns
  // and two rings make 1 + 2 * 5 + 1 = 12 points, so `bottom` is 11.
  const int32_t bottom = int32_t(points.size()) - 1, ringSize = columns + 1;
  for (int32_t i = 0; i < columns; ++i) indices.insert(indices.end(), {i + 2, i + 1, 0});
  for (int ring = 0; ring < rings - 1; ++ring)
    for (int32_t i = 0; i < columns; ++i) {
      const int32_t a = ring * ringSize + i + 1, b = a + ringSize;
      indices.insert(indices.end(), {a, a + 1, b + 1, a, b + 1, b});
    }
  // Counts back from the bottom into the last ring: with `bottom` 11 and four columns, the
  // triangles run from 11, 9, 10 to 11, 6, 7.
  for (int32_t i = 0; i < columns; ++i) indices.insert(indices.end(), {bottom, bottom - 2 - i, bottom - 1 - i});
  return {std::move(points), std::move(normals), std::move(textureCoordinates), std::move(indices)};
}

}  // namespace tessor::MeshBuilder
