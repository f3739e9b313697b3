#pragma once
#include "geometry/Point2D.h"
#include "geometry/shapes/Rectangle2D.h"
#include "math/measurements/Distance2.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float2.h"

// Conversions between the double precision of the outlines and the single precision of the vector types.
namespace tessor {

struct Matrix34;
struct Matrix43;

inline Float2 ToZelcraftPoint(const Point2D& point) { return {(float)point.X, (float)point.Y}; }
inline Float2 ToZelcraftVector(const Vector2D& vector) { return {(float)vector.X, (float)vector.Y}; }

// The 2D transform that lifts a point into space by fromPlane and then projects it by toPlane.
Geom2D::AffineTransform operator*(const Matrix34& fromPlane, const Matrix43& toPlane);

// Not used by the planner:
inline Point2D ToOrvanePoint(Distance2 point) { return {point.X.ToMM(), point.Y.ToMM()}; }

}  // namespace tessor

namespace tessor::Geom2D::Convert {

inline Float2 Cast(const Point2D& point) { return ToZelcraftPoint(point); }
inline Point2D Cast(const Float2& point) { return {point.X, point.Y}; }

BoundingBoxN<Float2> ToBoundingBox(const Rectangle2D& rectangle);

// Not used by the planner:
Rectangle2D ToRectangle(const BoundingBoxN<Float2>& box);

}  // namespace tessor::Geom2D::Convert
