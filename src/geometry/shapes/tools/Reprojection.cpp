// Converts areas and points from the coordinates of one plane to those of another.
#include <functional>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor::Geom2D::AreaTools {

namespace {

// Moves the points of an outline one by one, by a rule that needn't be affine.
class PointwiseTransform : public AffineTransform {
 public:
  explicit PointwiseTransform(std::function<Float2(Float2)> move) : _move(std::move(move)) {}

  using AffineTransform::Transform;
  void Transform(const double* source, double* target, int points) const override {
    for (int i = 0; i < 2 * points; i += 2) {
      const Float2 moved = _move({(float)source[i], (float)source[i + 1]});
      target[i] = moved.X;
      target[i + 1] = moved.Y;
    }
  }

 private:
  std::function<Float2(Float2)> _move;
};

}  // namespace

Float2 ReprojectPointOnTarget(const Float2& point, const CoordinateSpace2d& source, const CoordinateSpace2d& target) {
  return target.Project(source.ToGlobalSpace(point));
}

Area ReprojectAreaOnTarget(const Area& area, const CoordinateSpace2d& source, const CoordinateSpace2d& target) {
  auto project = [&](Float2 p) { return ReprojectPointOnTarget(p, source, target); };
  return area.TransformSingle(PointwiseTransform(project));
}

Area ReprojectAreaFromSource(const Area& area, const CoordinateSpace2d& source, const CoordinateSpace2d& target) {
  auto project = [&](Float2 p) { return target.ReprojectPoint(p, source); };
  return area.TransformSingle(PointwiseTransform(project));
}

}  // namespace tessor::Geom2D::AreaTools
