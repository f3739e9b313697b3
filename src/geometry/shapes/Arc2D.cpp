/*
 * Constructs arcs of ellipses from points, tangents or a centre, measures them, and walks them as
 * path segments. An arc is a frame plus a start angle and an extent in degrees. The circular
 * constructions meet in SetArcByCenter, which must run before any angle is taken from a point,
 * because AngleOf measures from the current centre. ArcPieces turns the arc into cubic curves,
 * which serve both the path iterator and the control points that GetN1 and GetN2 use.
 */
#include "geometry/shapes/Arc2D.h"

#include <algorithm>
#include <numbers>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/Dimension2D.h"
#include "geometry/shapes/IndexedPathIterator.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

namespace {

constexpr double Degree = std::numbers::pi / 180;  // in radians

// An arc as cubic curves of a quarter turn at most.
class ArcPieces {
 public:
  explicit ArcPieces(const Arc2D& arc) : _center(arc.Center()), _radii(arc.Width / 2, arc.Height / 2) {
    const double extent = std::clamp(arc.Extent, -360.0, 360.0);
    // An extent of 100 gives two pieces of 50 degrees, 270 gives three of 90, and 0 gives none.
    _count = static_cast<int>(std::ceil(std::abs(extent) / 90));
    // The angles of an Arc2D grow from the x axis towards -y. _start and _step are negated, since sine and cosine turn
    // towards +y.
    _start = -arc.Start * Degree;
    _step = _count == 0 ? 0 : -extent * Degree / _count;
    // The usual length of a cubic's handles for an arc on the unit circle, about 0.5523 for a
    // quarter turn. It takes the sign of _step, so the handles point along the path in either
    // sense.
    _control = 4.0 / 3 * std::tan(_step / 4);
  }

  int Count() const { return _count; }
  Point2D Center() const { return _center; }
  Point2D Start() const { return At(Direction(0)); }

  // Writes the two control points and the end point of the arc's cubic curve number `index` to `coords`.
  void GetPiece(int index, double* coords) const {
    const Vector2D start = Direction(index), end = Direction(index + 1);
    // The handles are laid out on the unit circle, where the normal of a radius is the tangent. At
    // then stretches them by the two radii, so one formula serves circles and ellipses.
    const Point2D points[] = {At(start - start.Normal() * _control), At(end + end.Normal() * _control), At(end)};
    for (const Point2D& p : points) {
      *coords++ = p.X;
      *coords++ = p.Y;
    }
  }

 private:
  Vector2D Direction(int index) const {
    const double angle = _start + index * _step;
    return {std::cos(angle), std::sin(angle)};
  }
  Point2D At(const Vector2D& v) const { return {_center.X + v.X * _radii.X, _center.Y + v.Y * _radii.Y}; }

  Point2D _center;
  Vector2D _radii;
  int _count;
  double _start, _step, _control;
};

// Copies what it needs from the arc when it is made, so later changes to the arc don't disturb a
// walk.
class ArcIterator : public IndexedPathIterator {
 public:
  ArcIterator(const Arc2D& arc, const AffineTransform* at)
      : IndexedPathIterator("arc iterator", CountSegments(arc), at), _pieces(arc), _type(arc.GetArcType()) {}

 private:
  static int CountSegments(const Arc2D& arc) {
    if (arc.Width < 0 || arc.Height < 0) return 0;
    // The enum's number is used as a count of closing segments: it has to be 0 for Open and 2 for
    // Pie, which has a line to the centre and then a Close. A quarter Pie has 1 + 1 + 2 = 4
    // segments.
    const int closingLines = static_cast<int>(arc.GetArcType());
    return 1 + ArcPieces(arc).Count() + closingLines;
  }

  PathIteratorSeg GetSegment(int index, double* coords) const override {
    if (index > 0 && index <= _pieces.Count()) {
      _pieces.GetPiece(index - 1, coords);
      return PathIteratorSeg::CubicTo;
    }
    const bool isRadius = _type == Arc2DType::Pie && index == _pieces.Count() + 1;
    if (index > 0 && !isRadius) return PathIteratorSeg::Close;
    const Point2D p = isRadius ? _pieces.Center() : _pieces.Start();
    coords[0] = p.X;
    coords[1] = p.Y;
    return isRadius ? PathIteratorSeg::LineTo : PathIteratorSeg::MoveTo;
  }

  ArcPieces _pieces;
  Arc2DType _type;
};

}  // namespace

std::optional<Arc2D> Arc2D::ConstructArcBy3Points(const Point2D& p1, const Point2D& p2, const Point2D& p3) {
  const Vector2D a(p1, p2), b(p1, p3);
  const double turn = Point2D::ThreePointsTurnDir(p1, p2, p3);
  // Scaling the limit by both lengths makes the test independent of the size of the figure. The
  // negated comparison also rejects coinciding points and NaN.
  if (!(std::abs(turn) > 1e-9 * a.Length() * b.Length())) return std::nullopt;
  const Vector2D toCenter = (a.LengthSqr() * b.Normal() - b.LengthSqr() * a.Normal()) / (2 * turn);
  Arc2D arc(Arc2DType::Open);
  arc.SetCircularArc(p1 + toCenter, p1, p3, turn > 0);
  return arc;
}

Arc2D Arc2D::ConstructArcBy2Points(const Point2D& p1, const Point2D& p2, const Point2D& prevPoint, bool useP2) {
  const Line2D chord(p1, p2);
  const Line2D bisector = chord.GetPerpendicularLineAtPoint(chord.GetCenterPoint());
  const Point2D& joint = useP2 ? p2 : p1;
  const Line2D radius =
      prevPoint.IsNaN() ? Line2D(p2, Vector2D::OrtX()) : Line2D(prevPoint, joint).GetPerpendicularLineAtPoint(joint);
  // The centre is equally far from p1 and p2, and lies on the perpendicular to the incoming line
  // at the joint, so the arc continues that line smoothly. Without a crossing the arc is returned
  // with no circle set.
  const Point2D center = radius.CalculateCrossPoint(bisector);
  Arc2D arc(Arc2DType::Open);
  if (!center.IsNaN()) arc.SetCircularArc(center, p1, p2, Line2D(prevPoint, p1).RelativeCCW(p2) < 0);
  return arc;
}

void Arc2D::SetArc(const Point2D& loc, const Dimension2D& size, double angSt, double angExt, Arc2DType closure) {
  *this = {loc.X, loc.Y, size.GetWidth(), size.GetHeight(), angSt, angExt, closure};
}

void Arc2D::SetArcByCenter(double x, double y, double radius, double angSt, double angExt, Arc2DType closure) {
  *this = {x - radius, y - radius, 2 * radius, 2 * radius, angSt, angExt, closure};
}

void Arc2D::SetArcByTangent(const Point2D& p1, const Point2D& p2, const Point2D& p3, double radius) {
  Vector2D side(p2, p1);
  side.Normalize();
  const double halfCorner = Vector2D(p2, p3).GetAngle(side) / 2;
  // For a right angle and radius 10, the half corner is 45 degrees: the centre lies 14.14 from p2
  // and the arc touches the sides 10 from p2, with an extent of 90.
  const Point2D center = p2 + side.Rotate(halfCorner) * (radius / std::sin(std::abs(halfCorner)));
  SetArcByCenter(center.X, center.Y, radius, 0, 0, _type);
  SetAngleStart(p2 + side * (radius / std::tan(std::abs(halfCorner))));
  // The extent is 180 degrees less the angle at p2. Its sign follows Arc2D's angles, which grow towards -y.
  Extent = std::copysign(180, halfCorner) - 2 * halfCorner / Degree;
}

// The direction of a point as seen from the centre.
double Arc2D::AngleOf(const Point2D& p) const { return std::atan2(CenterY() - p.Y, p.X - CenterX()) / Degree; }

// An angle of 90 gives the point with the smallest y. The angle is the ellipse's parameter, which
// agrees with the direction from AngleOf on a circle but not on ellipses in general.
Point2D Arc2D::PointAt(double angle) const {
  return {CenterX() + Width / 2 * std::cos(angle * Degree), CenterY() - Height / 2 * std::sin(angle * Degree)};
}

void Arc2D::SetAngleStart(const Point2D& p) { Start = AngleOf(p); }

void Arc2D::SetAngles(const Point2D& p1, const Point2D& p2) {
  Start = AngleOf(p1);
  Extent = AngleOf(p2) - Start;
  // Keeps the extent above 0 and at most 360. From 170 to -170 the difference of -340 becomes 20,
  // and equal directions give a whole circle.
  if (Extent <= 0) Extent += 360;
}

void Arc2D::SetCircularArc(const Point2D& center, const Point2D& start, const Point2D& end, bool throughFallingAngles) {
  SetArcByCenter(center.X, center.Y, center.Distance(start), 0, 0, Arc2DType::Open);
  if (throughFallingAngles) {
    // Measures the rising arc from end to start, then walks it backwards. With start at 90 and end
    // at 0 this gives 0 and 90 first, then Start 90 and Extent -90.
    SetAngles(end, start);
    Start = AngleOf(start);
    Extent = -Extent;
  } else {
    SetAngles(start, end);
  }
}

// Keeps the centre if it is equally far from both ends. Otherwise it keeps the radius, or grows it to half the chord.
void Arc2D::SetEnds(const Point2D& p1, const Point2D& p2) {
  Point2D center = Center();
  if (std::abs(center.Distance(p1) - center.Distance(p2)) >= 0.001) {
    const Line2D chord(p1, p2);
    const double half = chord.Length() / 2, radius = std::max(Radius(), half);
    // The centre changes sides of the chord when the sense is reversed, and again when the arc
    // exceeds a half circle. With half a chord of 3 and a radius of 5 it lies 4 from the chord.
    const bool isCenterOnRight = (Extent < 0) == (std::abs(Extent) > 180);
    center = chord.GetCenterPoint() +
             chord.GetNormal(true) * ((isCenterOnRight ? 1 : -1) * std::sqrt(radius * radius - half * half));
  }
  SetCircularArc(center, p1, p2, Extent < 0);
}

bool Arc2D::IsInfinite() const {
  constexpr double limit = 1e10;
  return std::abs(X) > limit || std::abs(Y) > limit || std::abs(Width) > limit || std::abs(Height) > limit;
}

bool Arc2D::ContainsAngle(double angle) const {
  if (std::abs(Extent) >= 360) return true;
  // Measured in the arc's own sense, the start counts as inside and the end doesn't. With Start
  // 350 and Extent 40, the angle 0 is 10 from the start and so inside.
  double fromStart = std::remainder(angle - Start, 360);
  if (Extent < 0) fromStart = -fromStart;
  if (fromStart < 0) fromStart += 360;
  return fromStart < std::abs(Extent);
}

Point2D Arc2D::GetStartPoint() const { return PointAt(Start); }
Point2D Arc2D::GetEndPoint() const { return PointAt(Start + Extent); }
Point2D Arc2D::GetCenterPointOnArc() const { return PointAt(Start + Extent / 2); }

namespace {

ArcPieces NonEmptyPieces(const Arc2D& arc) {
  ArcPieces pieces(arc);
  // An extent of 0 has no curve to take a control point from.
  if (pieces.Count() == 0) throw InternalError("Wrong Arc used");
  return pieces;
}

}  // namespace

Point2D Arc2D::GetFirstControlPoint() const {
  double coords[6];
  NonEmptyPieces(*this).GetPiece(0, coords);
  return {coords[0], coords[1]};
}

Point2D Arc2D::GetLastControlPoint() const {
  double coords[6];
  const ArcPieces pieces = NonEmptyPieces(*this);
  pieces.GetPiece(pieces.Count() - 1, coords);
  return {coords[2], coords[3]};
}

Vector2D Arc2D::GetN1() const { return Line2D(GetStartPoint(), GetFirstControlPoint()).GetNormal(true); }
Vector2D Arc2D::GetN2() const { return Line2D(GetEndPoint(), GetLastControlPoint()).GetNormal(true); }

void Arc2D::MoveToVector(const Vector2D& vector) {
  X += vector.X;
  Y += vector.Y;
}

void Arc2D::ApplyTransformation(const AffineTransform& transform) {
  // Mirroring reverses the sense in which the angles run, so the sign of the extent has to follow.
  const bool isMirrored = transform.GetDeterminant() < 0;
  const double extent = isMirrored ? -Extent : Extent;
  SetCircularArc(transform.Transform(Center()), transform.Transform(GetStartPoint()),
                 transform.Transform(GetEndPoint()), extent < 0);
  // The ends of a whole circle differ by rounding alone, so they can't tell its extent.
  if (std::abs(extent) >= 360) Extent = extent;
}

Rectangle2D Arc2D::GetBounds2D() const {
  if (IsEmpty()) return GetFrame();
  const Point2D start = GetStartPoint();
  Rectangle2D bounds(start.X, start.Y, 0, 0);
  bounds.Add(GetEndPoint());
  // An ellipse reaches its extremes on the axes. For Start 45 and Extent 90 just the angle 90 is
  // inside, so it sets the smallest y, and the ends set the other sides.
  for (int angle : {0, 90, 180, 270})
    if (ContainsAngle(angle)) bounds.Add(PointAt(angle));
  // The outline of a Pie passes through the centre, which may lie outside the box of the curve.
  if (_type == Arc2DType::Pie) bounds.Add(Center());
  return bounds;
}

std::unique_ptr<PathIterator> Arc2D::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<ArcIterator>(*this, at);
}

}  // namespace tessor::Geom2D
