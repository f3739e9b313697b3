#pragma once
#include <array>
#include <span>
#include <string>

#include "geometry/Point2D.h"

namespace tessor::Geom2D {

class Area;
class GeneralPath;
class Shape;

// A transform of the plane: (x, y) goes to (m00 x + m01 y + m02, m10 x + m11 y + m12). Nothing changes a transform;
// what combines or extends one returns a new one.
//
// The virtual Transform is what moves a path while it is walked. A class that overrides it turns any outline by a rule
// of its own, so pass transforms by reference. It also needs `using AffineTransform::Transform;`.
//
// A region's placement (width, height, angle and offset in the plane of its face) is kept as a transform too:
// CreateTransform makes it, and Width, Height, Angle and Offset read the four back.
class AffineTransform {
 public:
  AffineTransform() = default;
  AffineTransform(double m00, double m10, double m01, double m11, double m02, double m12);
  // Takes m00, m10, m01, m11 and, if there are six numbers, m02 and m12.
  explicit AffineTransform(std::span<const double> flatMatrix);
  virtual ~AffineTransform() = default;
  AffineTransform(const AffineTransform&) = default;
  AffineTransform& operator=(const AffineTransform&) = default;

  static AffineTransform GetTranslateInstance(double tx, double ty);
  static AffineTransform GetTranslateInstance(const Vector2D& vector);
  // Turns counterclockwise, about the origin or about (x, y). Quarter turns are exact.
  static AffineTransform GetRotateInstance(double theta);
  static AffineTransform GetScaleInstance(double sx, double sy);

  // tx is applied first, then cx.
  static AffineTransform Concatenate(const AffineTransform& cx, const AffineTransform& tx);
  // Each of these returns the transform that applies the new step first and then this transform.
  AffineTransform Translate(double tx, double ty) const;
  AffineTransform Rotate(double theta) const;
  AffineTransform Scale(double sx, double sy) const;
  // Raises NoninvertibleTransformException for a transform that has no inverse.
  AffineTransform CreateInverse() const;

  // The transform that stores a region's placement (size, angle and offset) on its face. It moves by the offset,
  // rotates, and divides by `scalex` and `scaley`, in this order.
  static AffineTransform CreateTransform(double scalex, double scaley, double angle, const Vector2D& offset);
  // Changes a transform made by CreateTransform: multiplies its Width and Height, and adds to its Angle and Offset.
  static AffineTransform MultiplyTransform(const AffineTransform& transform, double scalex, double scaley, double angle,
                                           const Vector2D& offset);
  // These read back the values given to CreateTransform. They raise NoninvertibleTransformException if there is no
  // inverse. The angle lies within (-π, π].
  double Width() const;
  double Height() const;
  double Angle() const;
  Vector2D Offset() const;
  double OffsetX() const { return Offset().X; }
  double OffsetY() const { return Offset().Y; }

  double GetTranslateX() const { return _m02; }
  double GetTranslateY() const { return _m12; }
  // The entries in the order m00, m10, m01, m11, m02, m12.
  std::array<double, 6> GetMatrix() const { return {_m00, _m10, _m01, _m11, _m02, _m12}; }
  double GetDeterminant() const { return _m00 * _m11 - _m01 * _m10; }

  // Bits that sum up what a transform does.
  enum AffineTransformType {
    TypeIdentity = 0,
    Translation = 1,
    UniformScale = 2,
    GeneralScale = 4,
    MaskScale = UniformScale | GeneralScale,
    QuadrantRotation = 8,
    GeneralRotation = 16,
    MaskRotation = QuadrantRotation | GeneralRotation,
    GeneralTransform = 32,
    Flip = 64,
  };
  // Transforms are equal if all six entries are, however they were made.
  bool operator==(const AffineTransform& other) const { return GetMatrix() == other.GetMatrix(); }

  Point2D Transform(const Point2D& point) const;
  // A vector is transformed without the translation.
  Vector2D Transform(const Vector2D& v) const;

  // Transforms `points` pairs of x and y. The two arrays may be the same one or overlap.
  virtual void Transform(const double* source, double* target, int points) const;

  // The outline moved by the virtual Transform.
  GeneralPath CreateTransformedShape(const Shape& shape) const;
  // The moved area, or an empty one if the moved outline can't be resolved into rings.
  Area CreateTransformedArea(const Area& area) const;

  // Not used by the planner:
  static AffineTransform Identity() { return {}; }
  static AffineTransform GetRotateInstance(double theta, double x, double y);
  static AffineTransform GetShearInstance(double shx, double shy);
  // The transform to texture coordinates: it maps (x0, y0) to (0, 0) and (x0 + w, y0 + h) to (-1, -1).
  static AffineTransform BuildUVTransform(double x0, double y0, double w, double h);
  static AffineTransform BuildDefaultUVTransform() { return BuildUVTransform(0, 0, 1000, 1000); }
  // cx is applied first, then tx.
  static AffineTransform PreConcatenate(const AffineTransform& cx, const AffineTransform& tx);
  AffineTransform Rotate(double theta, double x, double y) const;
  static AffineTransform Shear(const AffineTransform& transform, double shx, double shy);
  static AffineTransform MultiplyTransform(const AffineTransform& transform0, const AffineTransform& transform1);
  double GetScaleX() const { return _m00; }
  double GetScaleY() const { return _m11; }
  double GetShearX() const { return _m01; }
  double GetShearY() const { return _m10; }
  int GetAffineTransformType() const;
  // Tells how the transform was made, not what it does: it is false for a translation by 0 and the like.
  bool IsIdentity() const { return _state == 0; }
  std::string ToString() const;
  Point2D DeltaTransform(const Point2D& point) const { return Transform(Vector2D(point)).GetPoint(); }
  Point2D InverseTransform(const Point2D& point) const;
  void DeltaTransform(const double* source, double* target, int points) const;
  void InverseTransform(const double* source, double* target, int points) const;

 private:
  // Which entries may differ from the identity's: translation, diagonal, shear.
  enum State : int { Translates = 1, Scales = 2, Shears = 4 };
  AffineTransform(double m00, double m10, double m01, double m11, double m02, double m12, int state);
  int StateOfEntries() const;
  static AffineTransform Product(const AffineTransform& outer, const AffineTransform& inner, int state);

  double _m00 = 1, _m10 = 0, _m01 = 0, _m11 = 1, _m02 = 0, _m12 = 0;
  int _state = 0;
};

}  // namespace tessor::Geom2D

namespace tessor {
using Geom2D::AffineTransform;
}
