#pragma once
#include "geometry/shapes/CurveWithEnds.h"

namespace tessor::Geom2D {

// A cubic piece. It remembers its last answers of TforY, so one piece must not be used from two threads at once.
class Order3 : public CurveWithEnds {
 public:
  // From the top (x0, y0), with its control point, to the bottom (x1, y1). Neither control point is kept outside the
  // heights of the ends.
  Order3(double x0, double y0, double cx0, double cy0, double cx1, double cy1, double x1, double y1, int direction);
  Ref<Curve> Clone() const override { return New<Order3>(*this); }

  // Appends a curve as one to three pieces, in the order of the path. y0 <= y1.
  static void Insert(CurveList& curves, double x0, double y0, double cx0, double cy0, double cx1, double cy1, double x1,
                     double y1, int direction);
  // The coefficients of one coordinate, up to eqn[3] t³.
  static void GetEqn(double* eqn, double c0, double cp0, double cp1, double c1);

  int GetOrder() const override { return 3; }
  // The control points in the direction of the piece.
  double GetCX0() const { return GetDirection() == Increasing ? _cx0 : _cx1; }
  double GetCY0() const { return GetDirection() == Increasing ? _cy0 : _cy1; }
  double GetCX1() const { return GetDirection() == Increasing ? _cx1 : _cx0; }
  double GetCY1() const { return GetDirection() == Increasing ? _cy1 : _cy0; }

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
  double Refine(double target, double t) const;

  double _cx0, _cy0, _cx1, _cy1;
  double _xcoeff[4], _ycoeff[4];
  struct Answer {
    double T, Y;
  };
  mutable Answer _lastAnswers[3];  // the newest first
};

}  // namespace tessor::Geom2D
