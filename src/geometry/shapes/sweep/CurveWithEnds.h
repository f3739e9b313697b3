#pragma once
#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

// What the straight, quadratic and cubic Curves (Order1 to Order3) have in common: a top and a bottom end, and an
// extent in x.
class CurveWithEnds : public Curve {
 public:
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
  void SetStartPoint(double x, double y) override { SetEnd(GetDirection() == Increasing, x, y); }
  void SetEndPoint(double x, double y) override { SetEnd(GetDirection() != Increasing, x, y); }

 protected:
  CurveWithEnds(double x0, double y0, double x1, double y1, double xmin, double xmax, int direction)
      : Curve(direction), _x0(x0), _y0(y0), _x1(x1), _y1(y1), _xmin(xmin), _xmax(xmax) {}

  double _x0, _y0, _x1, _y1;  // the curve's top end (_x0, _y0) and bottom end (_x1, _y1)
  double _xmin, _xmax;

 private:
  void SetEnd(bool isTop, double x, double y) {
    (isTop ? _x0 : _x1) = x;
    (isTop ? _y0 : _y1) = y;
  }
};

}  // namespace tessor::Geom2D
