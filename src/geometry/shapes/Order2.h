#pragma once
#include "geometry/shapes/Curve.h"

namespace tessor::Geom2D {

// A quadratic piece.
class Order2 : public Curve {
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
  double GetXTop() const override { return _x0; }
  double GetYTop() const override { return _y0; }
  double GetXBot() const override { return _x1; }
  double GetYBot() const override { return _y1; }
  double GetXMin() const override { return _xmin; }
  double GetXMax() const override { return _xmax; }
  double GetX0() const override { return GetDirection() == Increasing ? _x0 : _x1; }
  double GetY0() const override { return GetDirection() == Increasing ? _y0 : _y1; }
  double GetX1() const override { return GetDirection() == Increasing ? _x1 : _x0; }
  double GetY1() const override { return GetDirection() == Increasing ? _y1 : _y0; }
  void SetStartPoint(double x, double y) override;
  void SetEndPoint(double x, double y) override;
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
  double _x0, _y0, _cx0, _cy0, _x1, _y1;
  double _xmin, _xmax;
  double _xcoeff[3], _ycoeff[3];
};

}  // namespace tessor::Geom2D
