#include "geometry/ExtrudeMaker.h"

#include "geometry/Convert.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "math/primitives/Intersect.h"

namespace tessor {

namespace {

using namespace Geom2D;

// A point of the profile with its outward normal. The outside of an area lies on the left of its outlines.
struct ProfilePoint {
  Point2D Place;
  Vector2D Normal;
};

std::vector<ProfilePoint> SamplePiece(const SegmentShape& piece) {
  constexpr double flatness = 1;
  std::vector<ProfilePoint> points;
  for (const PathSegment& step : PathSegments(piece, nullptr, flatness)) {
    const Vector2D normal = -Line2D(step.Start, step.End()).GetNormal(true);
    if (!points.empty()) points.back().Normal = normal;
    points.push_back({step.End(), normal});
  }
  // The ends take the exact normals of the line or curve `piece`, so that two pieces which join smoothly are shaded
  // without a seam. Where a control point lies on an end, that normal is zero and the chord's normal stays.
  if (!piece.GetN1().IsZero()) points.front().Normal = -piece.GetN1();
  if (!piece.GetN2().IsZero()) points.back().Normal = -piece.GetN2();
  return points;
}

class SideBuilder {
 public:
  explicit SideBuilder(const ExtrudeMaker& maker) : _maker(maker) {}

  void AddSide(const SegmentShape& piece) {
    const std::vector<ProfilePoint> profile = SamplePiece(piece);
    for (size_t i = 0; i < profile.size(); ++i) {
      const Float3 place = _maker.BasePlane.ToGlobalSpace(Convert::Cast(profile[i].Place));
      _points.push_back(Cut(place, _maker.StartCutPlane));
      _points.push_back(Cut(place, _maker.EndCutPlane));
      _normals.insert(_normals.end(), 2, _maker.BasePlane.ToGlobalSpaceNormal(ToZelcraftVector(profile[i].Normal)));
      if (i == 0 || profile[i].Place == profile[i - 1].Place) continue;
      const auto end = static_cast<int32_t>(_points.size()) - 2, start = end - 2;
      _indices.insert(_indices.end(), {start, start + 1, end, start + 1, end + 1, end});
    }
  }

  TriangleMesh BuildMesh() { return {std::move(_points), std::move(_normals), std::move(_indices)}; }

 private:
  Float3 Cut(const Float3& place, const Plane& plane) const {
    const auto crossing = Intersect::s(plane, LineN<Float3>(place, _maker.BasePlane.Normal));
    if (!crossing) throw ArgumentError("No intersection with clipping plane.");
    return *crossing;
  }

  const ExtrudeMaker& _maker;
  std::vector<Float3> _points, _normals;
  std::vector<int32_t> _indices;
};

}  // namespace

TriangleMesh ExtrudeMaker::Extrude(const Area& area) const {
  SideBuilder builder(*this);
  for (const PathSegment& piece : PathSegments(area)) {
    if (piece.Kind == PathIteratorSeg::QuadTo) {
      builder.AddSide(QuadCurve2D(piece.Start, piece.PointAt(0), piece.End()));
    } else if (piece.Kind == PathIteratorSeg::CubicTo) {
      builder.AddSide(CubicCurve2D(piece.Start, piece.PointAt(0), piece.PointAt(1), piece.End()));
    } else if (piece.IsStraight() && piece.Start != piece.End()) {
      builder.AddSide(Line2D(piece.Start, piece.End()));
    }
  }
  return builder.BuildMesh();
}

}  // namespace tessor
