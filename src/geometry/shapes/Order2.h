#pragma once
#include "geometry/shapes/CurveWithEnds.h"

namespace tessor::Geom2D {

// A quadratic piece.
class Order2 : public CurveWithEnds {
 public:
  // From the top (x0, y0) to the bottom (x1, y1). The control point is kept between their heights.
  Order2(double x0, double y0, double cx0, double cy0, double x1, double y1, int direction);
  Ref<Curve> Clone() const override { return New<Order2>(*this); }

  // Appends a curve as one or two pieces, in the order of the path. y0 <= y1.
  static void Insert(CurveList& curves, double x0, double y0, double cx0, double cy0, double x1, double y1,
                     int direction);
  // The coefficients of one coordinate: eqn[0] + eqn[1] t + eqn[2] t².
  static void GetEqn(double* eqn, double c0, double cp, double c1);

  int GetOrder() const override { return 2; }
  double GetCX0() const { return _cx0; }
  double GetCY0() const { return _cy0; }

  double XforY(double y) const override;
  double TforY(double y) const override;
  double XforT(double t) const override;
  double YforT(double t) const override;
  double DXforT(double t, int deriv) const override;
  double DYforT(double t, int deriv) const override;
  double NextVertical(double t0, double t1) const override;

  void Enlarge(Rectangle2D& r) const override;
  CurvePtr GetReversedCurve() const override;
  using Curve::GetSubCurve;
  CurvePtr GetSubCurve(double ystart, double yend, int direction) const override;
  PathIteratorSeg GetSegment(double* coords) const override;

 protected:
  std::string ControlPointString() const override;

 private:
  double _cx0, _cy0;
  double _xcoeff[3], _ycoeff[3];
};

}  // namespace tessor::Geom2D
