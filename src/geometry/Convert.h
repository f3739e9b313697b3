#pragma once
#include "geometry/Point2D.h"
#include "geometry/shapes/Rectangle2D.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float2.h"

namespace tessor {
struct Matrix34;
struct Matrix43;
}  // namespace tessor

// Between the outlines' double precision and the single precision of the vector types.
namespace tessor::Geom2D::Convert {

inline Float2 Cast(const Point2D& point) { return {(float)point.X, (float)point.Y}; }
inline Point2D Cast(const Float2& point) { return {point.X, point.Y}; }
inline Float2 Cast(const Vector2D& vector) { return {(float)vector.X, (float)vector.Y}; }

BoundingBoxN<Float2> ToBoundingBox(const Rectangle2D& rectangle);
Rectangle2D ToRectangle(const BoundingBoxN<Float2>& box);

// From the first plane to the second one, straight onto that.
AffineTransform ToAffineTransform(const Matrix34& fromPlane, const Matrix43& toPlane);

}  // namespace tessor::Geom2D::Convert
