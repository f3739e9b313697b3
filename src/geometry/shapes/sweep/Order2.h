#pragma once
#include "geometry/shapes/sweep/PolynomialCurve.h"

namespace tessor::Geom2D {

// A quadratic piece of an area's outline.
class Order2 : public PolynomialCurve {
 public:
  // The piece runs from its top (x0, y0) to its bottom (x1, y1). The control point is clamped between their heights.
  Order2(double x0, double y0, double cx0, double cy0, double x1, double y1, int direction);
  Ref<Curve> Clone() const override { return New<Order2>(*this); }

  int GetOrder() const override { return 2; }

  double TforY(double y) const override;

  CurvePtr GetReversedCurve() const override;
  using Curve::GetSubCurve;
  CurvePtr GetSubCurve(double ystart, double yend, int direction) const override;
  PathIteratorSeg GetSegment(double* coords) const override;

  // Not used by the planner:
  double GetCX0() const { return _cx0; }
  double GetCY0() const { return _cy0; }

 protected:
  std::string ControlPointString() const override;

 private:
  double _cx0, _cy0;
};

}  // namespace tessor::Geom2D
