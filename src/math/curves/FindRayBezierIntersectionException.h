#pragma once
#include "math/curves/Bezier.h"
#include "math/numbers/AlgorithmProblemException.h"
#include "math/primitives/Ray.h"

namespace tessor {

// For a caller that can't make sense of where a ray crosses a curve. The search itself always has a result.
class FindRayBezierIntersectionException : public AlgorithmProblemException {
 public:
  Ref<const IBezier> Curve;
  tessor::Ray<Float2> Ray;

  FindRayBezierIntersectionException(float epsilon, Ref<const IBezier> bezier, const tessor::Ray<Float2>& ray)
      : AlgorithmProblemException(epsilon), Curve(std::move(bezier)), Ray(ray) {}

 protected:
  std::string MakeEntitiesConstructionCodeImpl() const override {
    return "var ray = new Ray<Float2>(" + Ray.Origin.ConstructionString() + ", " + Ray.Direction.ConstructionString() +
           ");\nvar bezier = " + Bezier::ToSourceConstruction(*Curve) + ";\n";
  }
};

}  // namespace tessor
