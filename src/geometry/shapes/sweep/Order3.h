#pragma once
#include "geometry/shapes/sweep/PolynomialCurve.h"

namespace tessor::Geom2D {

// A cubic piece of an area's outline. It caches the last results of TforY, so one Order3 must not be used from two
// threads at once.
class Order3 : public PolynomialCurve {
 public:
  // The piece runs from its top (x0, y0) to its bottom (x1, y1). The first control point is clamped so that it doesn't
  // lie above the top, the second so that it doesn't lie below the bottom.
  Order3(double x0, double y0, double cx0, double cy0, double cx1, double cy1, double x1, double y1, int direction);
  Ref<Curve> Clone() const override { return New<Order3>(*this); }

  int GetOrder() const override { return 3; }
  // The control points, in the order in which the outline runs through this curve.
  double GetCX0() const { return GetDirection() == Increasing ? _cx0 : _cx1; }
  double GetCY0() const { return GetDirection() == Increasing ? _cy0 : _cy1; }
  double GetCX1() const { return GetDirection() == Increasing ? _cx1 : _cx0; }
  double GetCY1() const { return GetDirection() == Increasing ? _cy1 : _cy0; }

  double TforY(double y) const override;

  CurvePtr GetReversedCurve() const override;
  using Curve::GetSubCurve;
  CurvePtr GetSubCurve(double ystart, double yend, int direction) const override;
  PathIteratorSeg GetSegment(double* coords) const override;

 protected:
  std::string ControlPointString() const override;

 private:
  double SolveCubicForY(double y) const;
  double Refine(double target, double t) const;
  double Bisect(double target) const;

  double _cx0, _cy0, _cx1, _cy1;
  struct Answer {
    double T, Y;
  };
  mutable Answer _lastAnswers[3];  // the cache of TforY's results, the newest first
};

}  // namespace tessor::Geom2D
