#pragma once
#include "math/curves/Bezier.h"
#include "math/numbers/AlgorithmProblemException.h"
#include "math/primitives/Ray.h"

namespace tessor {

// The error for a caller that can't make sense of where a ray crosses a curve. BezierTools::FindIntersections itself
// never raises it.
// Not used by the planner.
class FindRayBezierIntersectionException : public AlgorithmProblemException {
 public:
  Ref<const IBezier> Bezier;
  tessor::Ray<Float2> Ray;

  FindRayBezierIntersectionException(float epsilon, Ref<const IBezier> bezier, const tessor::Ray<Float2>& ray)
      : AlgorithmProblemException(epsilon), Bezier(std::move(bezier)), Ray(ray) {}

 protected:
  std::string MakeEntitiesConstructionCodeImpl() const override {
    return "var ray = new Ray<Float2>(" + Ray.Origin.ConstructionString() + ", " + Ray.Direction.ConstructionString() +
           ");\nvar bezier = " + tessor::Bezier::ToSourceConstruction(*Bezier) + ";\n";
  }
};

}  // namespace tessor
