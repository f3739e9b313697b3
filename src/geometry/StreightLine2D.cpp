/*
 * Measures against a line and cuts areas along it. A cut replays the flattened path of a shape
 * through OutlineSplitter, which drops the points on one side and adds a crossing wherever the
 * outline changes sides; what it keeps becomes a new Area. Sides come from Vector but crossings
 * from P1 and P2, so a cut needs them to agree.
 */
#include "geometry/StreightLine2D.h"

#include <numbers>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/GeneralPath.h"
#include "math/vectors/Directions.h"

namespace tessor::Geom2D {

Vector2D StreightLine2D::GetNormalizedVector() const {
  Vector2D v = Vector;
  v.Normalize();
  return v;
}

Vector2D StreightLine2D::Normal() const { return GetNormalizedVector().Normal(); }

Point2D StreightLine2D::AbsoluteCross(const Point2D& p1, const Point2D& p2) const {
  const Vector2D along(P1, P2), normal = Vector2D(p1, p2).Normal();
  const double determinant = along * normal;
  if (std::abs(determinant) <= 0.001) return Point2D::NaN();
  // The sign and length of the normal cancel out. For P1 (0, 0), P2 (4, 0) and a line from (1, -1)
  // to (1, 1), the quotient is 2 / 8, a quarter of the way along, which gives (1, 0).
  return P1 + along * ((p1 - P1) * normal / determinant);
}

Point2D StreightLine2D::Project(const Point2D& p) const { return AbsoluteCross(p, p + Vector2D(P1, P2).Normal()); }

std::optional<StreightLine2D> StreightLine2D::Project(const StreightLine2D& line) const {
  const StreightLine2D projection(Project(line.P1), Project(line.P2));
  // A foot within this distance of both ends is at most 7 past either: on a segment from 0 to 10,
  // 17 passes and 18 does not.
  const double reach = SegmentLength() + 7;
  for (const Point2D& end : {projection.P1, projection.P2})
    if (end.Distance(P1) > reach || end.Distance(P2) > reach) return std::nullopt;
  return projection;
}

double StreightLine2D::DistanceSegSqr(const Point2D& p) const { return PtSegDistSq(P1.X, P1.Y, P2.X, P2.Y, p.X, p.Y); }

bool StreightLine2D::IsParallel(const StreightLine2D& line, double epsilon) const {
  const Vector2D run(P1, P2), otherRun(line.P1, line.P2);
  auto isSteep = [](const Vector2D& v) { return std::abs(v.X) < 5; };
  // Keeps an X near zero out of the division below. Epsilon plays no part for steep lines.
  if (isSteep(run) || isSteep(otherRun)) return isSteep(run) && isSteep(otherRun);

  auto slopeAngle = [](const Vector2D& v) {
    // Rounded to hundredths, so runs of 100 by 50 and 100 by 50.3 both have the slope 0.5, about
    // 26.57 degrees.
    double slope = std::nearbyint(v.Y / v.X * 100) / 100;
    return std::atan(std::abs(slope)) * 180 / std::numbers::pi;
  };
  return std::abs(slopeAngle(run) - slopeAngle(otherRun)) < epsilon;
}

double StreightLine2D::GetAngle(const StreightLine2D& line) const {
  const double angle = Vector.GetAngle(line.Vector) * 180 / std::numbers::pi;
  const double turn = angle < 0 ? angle + 360 : angle;
  return turn == 360 ? 0 : turn;  // a tiny negative angle plus 360 rounds to 360
}

Directions StreightLine2D::GetDirrection(const Point2D& p) const { return Vector.CalculateDirection(p - P1); }

namespace {

// Takes an outline of straight lines point by point, and leaves out what lies on one side of a line.
class OutlineSplitter {
 public:
  OutlineSplitter(const StreightLine2D& line, Directions sideToCut) : _line(line), _sideToCut(sideToCut) {}

  void Start(const Point2D& p) {
    _start = p;
    _lastSide = Directions::Unknown;
    LineTo(p);
  }

  void LineTo(const Point2D& p) {
    const Directions side = _line.GetDirrection(p);
    // A point on the line has the side Unknown and is kept as it is, so a crossing is needed only
    // between opposite sides. Cutting what lies below the x axis from the square (0, -1), (2, -1),
    // (2, 1), (0, 1) keeps (2, 0), (2, 1), (0, 1) and (0, 0).
    if (side != Directions::Unknown && side == DirectionCalculator::Flip(_lastSide)) {
      Point2D crossing = _line.AbsoluteCross(_last, p);
      if (!crossing.IsNaN()) Keep(crossing);
    }
    if (side != _sideToCut) Keep(p);
    _last = p;
    _lastSide = side;
  }

  void Close() {
    // Going back to the start finds the crossing on the closing edge, such as (0, 0) in that
    // square.
    LineTo(_start);
    if (!_path.IsClosed()) _path.ClosePath();
  }

  const GeneralPath& Path() const { return _path; }

 private:
  // The first point kept after a close begins a new outline, even if earlier points of that
  // outline were dropped.
  void Keep(const Point2D& p) { _path.IsClosed() ? _path.MoveTo(p) : _path.LineTo(p); }

  const StreightLine2D& _line;
  Directions _sideToCut;
  Point2D _start, _last;
  Directions _lastSide = Directions::Unknown;
  GeneralPath _path;
};

Area CutOutline(const StreightLine2D& line, const Shape& shape, Directions sideToCut) {
  OutlineSplitter cutter(line, sideToCut);
  for (auto path = shape.GetPathIterator(nullptr, 1); !path->IsDone(); path->Next()) {
    // Room for one point is enough, because the iterator flattens curves into lines.
    double coords[2] = {};
    switch (path->CurrentSegment(coords)) {
      case PathIteratorSeg::MoveTo:
        cutter.Start({coords[0], coords[1]});
        break;
      case PathIteratorSeg::Close:
        cutter.Close();
        break;
      default:
        cutter.LineTo({coords[0], coords[1]});
    }
  }
  return Area(cutter.Path());
}

}  // namespace

Area StreightLine2D::CutArea(const Area& originalArea, Directions dirrectionToCut) const {
  return CutOutline(*this, originalArea, dirrectionToCut);
}

Area StreightLine2D::CutAreaKeepSmooth(const Area& originalArea, Directions dirrectionToCut) const {
  // Only the bounding rectangle is cut, which has no curves to lose; the intersection then brings
  // in the original outline with its curves.
  Area area = CutOutline(*this, originalArea.GetBounds(), dirrectionToCut);
  area.Intersect(originalArea);
  return area;
}

}  // namespace tessor::Geom2D
