/*
 * Builds, combines, inverts and classifies transforms of the plane. Alongside the six entries runs
 * a small set of state bits, which lets CreateInverse and GetAffineTransformType take short cuts;
 * mapping a point ignores the bits and uses all the entries. Combining goes through Concatenate,
 * which looks up the bits of the product in a table or has Product recompute them. Translate,
 * Rotate and Scale put the new step on the inner side, so in a chain of calls the last one applies
 * first.
 */
#include "geometry/shapes/AffineTransform.h"

#include <cstring>
#include <numbers>

#include "geometry/GeometryErrors.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

AffineTransform::AffineTransform(double m00, double m10, double m01, double m11, double m02, double m12, int state)
    : _m00(m00), _m10(m10), _m01(m01), _m11(m11), _m02(m02), _m12(m12), _state(state) {}

AffineTransform::AffineTransform(double m00, double m10, double m01, double m11, double m02, double m12)
    : AffineTransform(m00, m10, m01, m11, m02, m12, 0) {
  // The bits come from the numbers, so entries that spell out the identity give state 0 here,
  // whereas GetTranslateInstance(0, 0) keeps its Translates bit.
  _state = StateOfEntries();
}

AffineTransform::AffineTransform(std::span<const double> flatMatrix) {
  if (flatMatrix.size() < 4) throw IndexOutOfRangeError();
  // A span of five numbers counts as four: the translation is taken only when both of its parts
  // are there.
  bool translates = flatMatrix.size() > 5;
  *this = AffineTransform(flatMatrix[0], flatMatrix[1], flatMatrix[2], flatMatrix[3], translates ? flatMatrix[4] : 0,
                          translates ? flatMatrix[5] : 0);
}

// Shears without Scales stands for a diagonal of zeros, as in a quarter turn, not for an untouched
// one. The table in Concatenate counts on this when it makes the product of two such transforms a
// pure scale.
int AffineTransform::StateOfEntries() const {
  int state = _m02 != 0 || _m12 != 0 ? Translates : 0;
  if (_m01 == 0 && _m10 == 0) return _m00 == 1 && _m11 == 1 ? state : state | Scales;
  return _m00 == 0 && _m11 == 0 ? state | Shears : state | Shears | Scales;
}

AffineTransform AffineTransform::GetTranslateInstance(double tx, double ty) { return {1, 0, 0, 1, tx, ty, Translates}; }

AffineTransform AffineTransform::GetTranslateInstance(const Vector2D& vector) {
  return GetTranslateInstance(vector.X, vector.Y);
}

AffineTransform AffineTransform::GetRotateInstance(double theta) {
  constexpr double exact = 1e-15;
  double s = std::sin(theta), c = std::cos(theta);
  // In floating point sin(π) is about 1.2e-16 rather than 0. Snapping it gives entries of exactly
  // -1 and 0, and a state without Shears.
  if (std::abs(s) < exact) return c < 0 ? AffineTransform(-1, 0, 0, -1, 0, 0, Scales) : AffineTransform();
  if (std::abs(c) < exact) {
    s = s < 0 ? -1 : 1;
    return {0, s, -s, 0, 0, 0, Shears};
  }
  return {c, s, -s, c, 0, 0, Scales | Shears};
}

AffineTransform AffineTransform::GetRotateInstance(double theta, double x, double y) {
  AffineTransform turn = GetRotateInstance(theta);
  // The translation is solved so that (x, y) stays in place. For a half turn about (3, 2), m00 is
  // -1 and m10 is 0, which gives the translation (6, 4) and takes (3, 2) to (-3 + 6, -2 + 4), the
  // same point.
  turn._m02 = x * (1 - turn._m00) + y * turn._m10;
  turn._m12 = y * (1 - turn._m00) - x * turn._m10;
  turn._state |= Translates;
  return turn;
}

AffineTransform AffineTransform::GetScaleInstance(double sx, double sy) { return {sx, 0, 0, sy, 0, 0, Scales}; }

AffineTransform AffineTransform::GetShearInstance(double shx, double shy) {
  return {1, shy, shx, 1, 0, 0, Scales | Shears};
}

AffineTransform AffineTransform::BuildUVTransform(double x0, double y0, double w, double h) {
  // Translate comes last in the chain so that it applies first: (x0, y0) has to reach the origin
  // before the sizes are divided out. Neither w nor h may be 0.
  return AffineTransform().Scale(-1 / w, -1 / h).Translate(-x0, -y0);
}

AffineTransform AffineTransform::Concatenate(const AffineTransform& cx, const AffineTransform& tx) {
  // The State bits of the product, looked up by tx._state (the row) and cx._state (the column). R means that they must
  // be recomputed from the product's matrix.
  constexpr int R = -1;
  // A bit may be set without need but must not be missing, since CreateInverse skips the shear
  // entries when Shears is absent. Translations by 5 and by -5 thus give state 1 although they
  // cancel. Two quarter turns (row 4, column 4) give 2, a diagonal matrix.
  constexpr int states[8][8] = {
      {0, 1, 2, 3, 4, 5, 6, 7}, {1, 1, 3, 3, 5, 5, 7, 7}, {2, 3, 2, 3, 4, 5, 6, 7}, {3, 3, R, R, R, R, 7, 7},
      {4, 5, 4, 5, 2, 3, 6, 7}, {5, 5, R, R, R, R, 7, 7}, {6, 7, R, R, R, R, 6, 7}, {7, 7, R, R, R, R, 7, 7},
  };
  return Product(cx, tx, states[tx._state][cx._state]);
}

AffineTransform AffineTransform::PreConcatenate(const AffineTransform& cx, const AffineTransform& tx) {
  return Concatenate(tx, cx);
}

AffineTransform AffineTransform::Product(const AffineTransform& outer, const AffineTransform& inner, int state) {
  AffineTransform product(
      outer._m00 * inner._m00 + outer._m01 * inner._m10, outer._m10 * inner._m00 + outer._m11 * inner._m10,
      outer._m00 * inner._m01 + outer._m01 * inner._m11, outer._m10 * inner._m01 + outer._m11 * inner._m11,
      outer._m00 * inner._m02 + outer._m01 * inner._m12 + outer._m02,
      outer._m10 * inner._m02 + outer._m11 * inner._m12 + outer._m12, state);
  // A negative state is the table's R, and the bits are read from the finished entries instead.
  if (state < 0) product._state = product.StateOfEntries();
  return product;
}

AffineTransform AffineTransform::Translate(double tx, double ty) const {
  return Concatenate(*this, GetTranslateInstance(tx, ty));
}

AffineTransform AffineTransform::Rotate(double theta) const {
  const AffineTransform turn = GetRotateInstance(theta);
  AffineTransform turned = Concatenate(*this, turn);
  // Of all that GetRotateInstance returns, a half turn alone has the state Scales and nothing
  // else.
  const bool isHalfTurn = turn._state == Scales;
  // A half turn that undoes an earlier one leaves the identity.
  if (isHalfTurn && turned._state == Scales && turned._m00 == 1 && turned._m11 == 1) turned._state = 0;
  return turned;
}

AffineTransform AffineTransform::Rotate(double theta, double x, double y) const {
  // Read from right to left: (x, y) moves to the origin, the turn is made there, and the point
  // moves back.
  return Translate(x, y).Rotate(theta).Translate(-x, -y);
}

AffineTransform AffineTransform::Scale(double sx, double sy) const {
  return Concatenate(*this, GetScaleInstance(sx, sy));
}

AffineTransform AffineTransform::Shear(const AffineTransform& transform, double shx, double shy) {
  return Concatenate(transform, GetShearInstance(shx, shy));
}

AffineTransform AffineTransform::CreateInverse() const {
  // Without shear each axis inverts by itself. For x going to 2x + 6 the result is 0.5x - 3.
  // Testing the two entries rather than their product also lets tiny scales such as 1e-200
  // through, whose product would underflow to 0.
  if (!(_state & Shears)) {
    if (_m00 == 0 || _m11 == 0) throw NoninvertibleTransformException("Determinant is 0");
    return {1 / _m00, 0, 0, 1 / _m11, -_m02 / _m00, -_m12 / _m11, _state};
  }
  double det = GetDeterminant();
  if (det == 0) throw NoninvertibleTransformException("Determinant is 0");
  // The inverse can keep the state: a zero diagonal stays zero, since m00 and m11 merely change
  // places and are divided by the determinant.
  return {_m11 / det,
          -_m10 / det,
          -_m01 / det,
          _m00 / det,
          (_m01 * _m12 - _m11 * _m02) / det,
          (_m10 * _m02 - _m00 * _m12) / det,
          _state};
}

AffineTransform AffineTransform::CreateTransform(double scalex, double scaley, double angle, const Vector2D& offset) {
  return Concatenate(GetScaleInstance(1 / scalex, 1 / scaley), GetRotateInstance(angle)).Translate(offset.X, offset.Y);
}

AffineTransform AffineTransform::MultiplyTransform(const AffineTransform& transform, double scalex, double scaley,
                                                   double angle, const Vector2D& offset) {
  return CreateTransform(transform.Width() * scalex, transform.Height() * scaley, transform.Angle() + angle,
                         transform.Offset() + offset);
}

AffineTransform AffineTransform::MultiplyTransform(const AffineTransform& transform0,
                                                   const AffineTransform& transform1) {
  // The placement read from transform1 applies first, then transform0. Just the size, angle and
  // offset are read, so a mirroring or skew in transform1 doesn't carry over.
  Vector2D offset = transform1.Offset();
  return transform0.Scale(1 / transform1.Width(), 1 / transform1.Height())
      .Rotate(transform1.Angle())
      .Translate(offset.X, offset.Y);
}

// Width, Height, Angle and Offset describe a region placed by this transform. The transform maps the face's plane to
// the region's own coordinates, so they are read from its inverse.
double AffineTransform::Width() const { return CreateInverse().Transform(Vector2D::OrtX()).Length(); }
double AffineTransform::Height() const { return CreateInverse().Transform(Vector2D::OrtY()).Length(); }
double AffineTransform::Angle() const { return Vector2D::OrtX().GetAngle(CreateInverse().Transform(Vector2D::OrtX())); }
// The inverse takes the region's origin to the negated offset. With offset (5, 0), no rotation and
// a width of 2, x goes to (x + 5) / 2, so 0 comes from -5 and the result is 5 again.
Vector2D AffineTransform::Offset() const { return Point2D::Zero() - CreateInverse().Transform(Point2D::Zero()); }

int AffineTransform::GetAffineTransformType() const {
  auto scaleType = [](bool isUniform) { return isUniform ? UniformScale : GeneralScale; };
  // Zero counts as positive.
  auto sameSign = [](double a, double b) { return (a >= 0) == (b >= 0); };
  const int translation = _state & Translates ? Translation : TypeIdentity;

  switch (_state & (Scales | Shears)) {
    case 0:
      return translation;
    case Scales:
      // Two negative diagonal entries amount to a half turn, which is reported as
      // QuadrantRotation. Entries of unlike sign mirror the plane and are handled below as Flip.
      if (sameSign(_m00, _m11)) return translation | (_m00 >= 0 ? 0 : QuadrantRotation) | scaleType(_m00 == _m11);
      if (_m00 != -_m11) return translation | Flip | GeneralScale;
      return translation | Flip | (std::abs(_m00) == 1 ? 0 : UniformScale);
    case Shears:
      if (sameSign(_m01, _m10)) return translation | Flip | QuadrantRotation | scaleType(_m01 == _m10);
      return translation | QuadrantRotation | scaleType(_m01 == -_m10);
  }
  // The columns are the images of the two axes. If their dot product isn't 0 they no longer meet
  // at right angles, and GeneralTransform is returned alone, without the translation bit. For a
  // plain turn the products are -c·s and s·c, which cancel.
  if (_m00 * _m01 + _m10 * _m11 != 0) return GeneralTransform;
  bool flips = !sameSign(_m00, _m11);
  int rotation = translation | GeneralRotation | (flips ? Flip : 0);
  if (flips ? _m01 != _m10 || _m00 != -_m11 : _m01 != -_m10 || _m00 != _m11) return rotation | GeneralScale;
  return rotation | (GetDeterminant() == 1 ? 0 : UniformScale);
}

std::string AffineTransform::ToString() const {
  // Rounding to 15 decimals removes noise from the text: 0.30000000000000004 is shown as 0.3.
  auto text = [](double entry) { return NumberText::Shortest(std::nearbyint(entry * 1e15) / 1e15); };
  return "AffineTransform[[" + text(_m00) + ", " + text(_m01) + ", " + text(_m02) + "], [" + text(_m10) + ", " +
         text(_m11) + ", " + text(_m12) + "]]";
}

Point2D AffineTransform::Transform(const Point2D& point) const {
  return {_m00 * point.X + _m01 * point.Y + _m02, _m10 * point.X + _m11 * point.Y + _m12};
}

Vector2D AffineTransform::Transform(const Vector2D& v) const {
  return {_m00 * v.X + _m01 * v.Y, _m10 * v.X + _m11 * v.Y};
}

Point2D AffineTransform::InverseTransform(const Point2D& point) const { return CreateInverse().Transform(point); }

namespace {

// The points are copied first, so that the arrays may overlap either way.
template <class Map>
void ForEachPoint(const double* source, double* target, int points, Map map) {
  if (source != target) std::memmove(target, source, sizeof(double) * 2 * points);
  for (double* end = target + 2 * points; target != end; target += 2) {
    // Both coordinates are read before either is written, because the new y depends on the old x.
    Point2D p = map(Point2D(target[0], target[1]));
    target[0] = p.X;
    target[1] = p.Y;
  }
}

}  // namespace

// The lambda picks the overload for a single point, which isn't virtual. A class that overrides
// this array form therefore changes how paths move, but not what the single-point calls return.
void AffineTransform::Transform(const double* source, double* target, int points) const {
  ForEachPoint(source, target, points, [this](const Point2D& p) { return Transform(p); });
}

void AffineTransform::DeltaTransform(const double* source, double* target, int points) const {
  ForEachPoint(source, target, points, [this](const Point2D& p) { return DeltaTransform(p); });
}

void AffineTransform::InverseTransform(const double* source, double* target, int points) const {
  // Inverting once before the loop also means that a transform without an inverse raises its
  // exception before the target is touched.
  AffineTransform inverse = CreateInverse();
  ForEachPoint(source, target, points, [&](const Point2D& p) { return inverse.Transform(p); });
}

}  // namespace tessor::Geom2D
