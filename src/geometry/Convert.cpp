/*
 * Casts boxes between the two precisions corner by corner, and folds a lift into space and a
 * projection back to a plane into one 2D transform.
 */
#include "geometry/Convert.h"

#include "geometry/shapes/AffineTransform.h"
#include "math/vectors/Matrix4D.h"

namespace tessor::Geom2D::Convert {

BoundingBoxN<Float2> ToBoundingBox(const Rectangle2D& rectangle) {
  return {Cast(rectangle.Min()), Cast(rectangle.Max())};
}

Rectangle2D ToRectangle(const BoundingBoxN<Float2>& box) { return {Cast(box.Minimum), Cast(box.Maximum)}; }

}  // namespace tessor::Geom2D::Convert

namespace tessor {

AffineTransform operator*(const Matrix34& fromPlane, const Matrix43& toPlane) {
  auto product = [&](int r, int c) {
    // Rows 0 and 1 of fromPlane act as directions and row 2 as a point, so only row 2 takes the
    // translation in toPlane.Rows[3].
    double sum = r == 2 ? toPlane.Rows[3][c] : 0;
    for (int k = 0; k < 3; ++k) sum += fromPlane.Rows[r][k] * toPlane.Rows[k][c];
    return sum;
  };
  return {product(0, 0), product(0, 1), product(1, 0), product(1, 1), product(2, 0), product(2, 1)};
}

}  // namespace tessor
