#pragma once
#include "math/curves/Bezier.h"
#include "math/numbers/AlgorithmProblemException.h"

namespace tessor {

// Two curves run so close together that their crossings can't be told apart.
// Not used by the planner.
class FindBeziersIntersectionException : public AlgorithmProblemException {
 public:
  Ref<const IBezier> Bezier1, Bezier2;

  FindBeziersIntersectionException(float epsilon, Ref<const IBezier> bezier1, Ref<const IBezier> bezier2)
      : AlgorithmProblemException(epsilon), Bezier1(std::move(bezier1)), Bezier2(std::move(bezier2)) {}

 protected:
  std::string MakeEntitiesConstructionCodeImpl() const override {
    return "var bezier1 = " + Bezier::ToSourceConstruction(*Bezier1) +
           "; var bezier2 = " + Bezier::ToSourceConstruction(*Bezier2) + ";";
  }
};

}  // namespace tessor
