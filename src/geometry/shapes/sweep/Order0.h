/*
 * A curve shrunk to one point: both ends, the extents and every parameter lead to the same stored
 * pair. With no length and no slope, it answers the remaining queries with constants.
 */
#pragma once
#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

// The point where a ring starts.
class Order0 : public Curve {
 public:
  Order0(double x, double y) : Curve(Increasing), _x(x), _y(y) {}
  Ref<Curve> Clone() const override { return New<Order0>(*this); }
  bool operator==(const Order0& other) const;

  int GetOrder() const override { return 0; }
  double GetXTop() const override { return _x; }
  double GetYTop() const override { return _y; }
  double GetXBot() const override { return _x; }
  double GetYBot() const override { return _y; }
  double GetXMin() const override { return _x; }
  double GetXMax() const override { return _x; }
  double GetX0() const override { return _x; }
  double GetY0() const override { return _y; }
  double GetX1() const override { return _x; }
  double GetY1() const override { return _y; }
  void SetStartPoint(double x, double y) override { _x = x, _y = y; }
  // Start and end are one point, so moving either moves both.
  void SetEndPoint(double x, double y) override { SetStartPoint(x, y); }

  double XforY(double) const override { return _x; }
  double TforY(double) const override { return 0; }
  double XforT(double) const override { return _x; }
  double YforT(double) const override { return _y; }
  double DXforT(double, int) const override { return 0; }
  double DYforT(double, int) const override { return 0; }
  // x never turns back on a point, so the search runs straight to t1.
  double NextVertical(double, double t1) const override { return t1; }

  int CrossingsFor(double, double) const override { return 0; }
  bool AccumulateCrossings(Crossings& c) const override;
  void Enlarge(Rectangle2D& r) const override;
  // A point is its own reverse. The result is this same object and not a copy, so a shared pointer
  // must already own it.
  CurvePtr GetReversedCurve() const override { return shared_from_this(); }
  using Curve::GetSubCurve;
  CurvePtr GetSubCurve(double, double, int) const override { return shared_from_this(); }
  PathIteratorSeg GetSegment(double* coords) const override;

 private:
  double _x, _y;
};

}  // namespace tessor::Geom2D
