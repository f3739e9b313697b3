#pragma once
#include "geometry/shapes/sweep/CurveWithEnds.h"

namespace tessor::Geom2D {

// A straight piece of an area's outline.
class Order1 : public CurveWithEnds {
 public:
  // The piece runs from its top (x0, y0) to its bottom (x1, y1).
  Order1(double x0, double y0, double x1, double y1, int direction);
  Ref<Curve> Clone() const override { return New<Order1>(*this); }

  int GetOrder() const override { return 1; }

  double XforY(double y) const override;
  double TforY(double y) const override;
  double XforT(double t) const override;
  double YforT(double t) const override;
  double DXforT(double t, int deriv) const override;
  double DYforT(double t, int deriv) const override;
  double NextVertical(double, double t1) const override { return t1; }

  void Enlarge(Rectangle2D& r) const override;
  bool AccumulateCrossings(Crossings& c) const override;
  int CompareTo(const Curve& that, YRange& range) const override;
  CurvePtr GetReversedCurve() const override;
  using Curve::GetSubCurve;
  CurvePtr GetSubCurve(double ystart, double yend, int direction) const override;
  PathIteratorSeg GetSegment(double* coords) const override;
};

}  // namespace tessor::Geom2D
