/*
 * Declares the straight kind of Curve, whose ends are stored from top to bottom whichever way the
 * outline runs. The direction kept by the base class tells which end is the start, so the Top and
 * Bot getters ignore it while the X0 to Y1 getters depend on it.
 */
#pragma once
#include "geometry/shapes/Curve.h"

namespace tessor::Geom2D {

// A straight piece.
class Order1 : public Curve {
 public:
  // From the top (x0, y0) to the bottom (x1, y1).
  Order1(double x0, double y0, double x1, double y1, int direction);
  Ref<Curve> Clone() const override { return New<Order1>(*this); }

  int GetOrder() const override { return 1; }
  double GetXTop() const override { return _x0; }
  double GetYTop() const override { return _y0; }
  double GetXBot() const override { return _x1; }
  double GetYBot() const override { return _y1; }
  double GetXMin() const override { return _xmin; }
  double GetXMax() const override { return _xmax; }
  // For a piece from (0,0) down to (4,10), an Increasing direction starts at (0,0) and any other
  // at (4,10).
  double GetX0() const override { return GetDirection() == Increasing ? _x0 : _x1; }
  double GetY0() const override { return GetDirection() == Increasing ? _y0 : _y1; }
  double GetX1() const override { return GetDirection() == Increasing ? _x1 : _x0; }
  double GetY1() const override { return GetDirection() == Increasing ? _y1 : _y0; }
  void SetStartPoint(double x, double y) override;
  void SetEndPoint(double x, double y) override;

  double XforY(double y) const override;
  double TforY(double y) const override;
  double XforT(double t) const override;
  double YforT(double t) const override;
  double DXforT(double t, int deriv) const override;
  double DYforT(double t, int deriv) const override;
  double NextVertical(double t0, double t1) const override;

  void Enlarge(Rectangle2D& r) const override;
  bool AccumulateCrossings(Crossings& c) const override;
  int CompareTo(const Curve& that, YRange& range) const override;
  CurvePtr GetReversedCurve() const override;
  using Curve::GetSubCurve;
  CurvePtr GetSubCurve(double ystart, double yend, int direction) const override;
  PathIteratorSeg GetSegment(double* coords) const override;

 private:
  double _x0, _y0, _x1, _y1;
  // The x range needs fields of its own because x may grow or shrink from top to bottom, whereas
  // _y0 and _y1 already are the y range.
  double _xmin, _xmax;
};

}  // namespace tessor::Geom2D
