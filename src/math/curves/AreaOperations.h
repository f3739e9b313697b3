#pragma once
#include <functional>

#include "math/curves/ShapeArea.h"
#include "math/numbers/AlgorithmProblemException.h"

// Operations on areas that Bézier curves enclose.
// Not used by the planner.
namespace tessor::Shapes2 {

// Raised when two areas can't be combined. This happens if they differ by so little that their common border, found
// within the tolerance, doesn't close to loops.
class FindAreaIntersectionException : public AlgorithmProblemException {
 public:
  Area Area1, Area2;

  FindAreaIntersectionException(float epsilon, Area area1, Area area2)
      : AlgorithmProblemException(epsilon), Area1(std::move(area1)), Area2(std::move(area2)) {}

 protected:
  std::string MakeEntitiesConstructionCodeImpl() const override;
};

// The regions common to both areas, each with one loop. Areas that only touch have none.
std::vector<Area> Intersection(const Area& thisArea, const Area& otherArea, float epsilon);
bool Contains(const Area& area, const Float2& point, float epsilon);
// The shortest push found after which the moving area overlaps the other one by no more than a few epsilon. It is zero
// if they are apart, or if their boxes overlap by no more than the root of epsilon.
Float2 CalculateIntersectionAvoidDirection(const Area& movingArea, const Area& staticArea, float epsilon);

// The loops of an area. Raises an InvalidOperationError if the last one is open.
std::vector<std::vector<Ref<const IBezier>>> Split(const Area& area, float epsilon);
// The area of all that lies outside this one: every loop runs the other way.
Area Invert(const Area& area, float epsilon);
Area Transform(const Area& area, const std::function<Float2(const Float2&)>& transform);

}  // namespace tessor::Shapes2
