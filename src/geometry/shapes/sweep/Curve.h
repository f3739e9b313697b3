#pragma once
#include <memory>
#include <string>
#include <vector>

#include "geometry/shapes/PathIterator.h"
#include "utility/Ref.h"

namespace tessor::Geom2D {

class Crossings;
class Curve;
class Rectangle2D;

// Areas share their Curves, so a CurveList is replaced, never edited in place, and the Curves in it don't change.
using CurvePtr = Ref<const Curve>;
using CurveList = std::vector<CurvePtr>;

// The heights between which two pieces are compared.
struct YRange {
  double Top, Bottom;
};

// A piece of an area's outline that never turns back in y. It runs from its top, the end of smaller y, at t = 0 to its
// bottom at t = 1, whichever way the path went through it: that is its direction. An area is a list of rings, each an
// Order0, where it starts, followed by pieces of order (polynomial degree) 1 (straight), 2 (quadratic) and 3 (cubic).
class Curve : public std::enable_shared_from_this<Curve> {
 public:
  static constexpr int Increasing = 1;   // the path ran from the top to the bottom
  static constexpr int Decreasing = -1;  // the path ran from the bottom to the top

  virtual ~Curve() = default;
  virtual Ref<Curve> Clone() const = 0;

  // These cut a segment of a path into pieces and append them to `curves`. Every coordinate is rounded to single
  // precision first, and pieces that are level after that are left out. (x0, y0) is where the segment starts, `coords`
  // what a PathIterator gives for it.
  static void InsertMove(CurveList& curves, double x, double y);
  static void InsertLine(CurveList& curves, double x0, double y0, double x1, double y1);
  static void InsertQuad(CurveList& curves, double x0, double y0, const double* coords);
  static void InsertCubic(CurveList& curves, double x0, double y0, const double* coords);
  // Appends one piece without rounding it. `curve` holds its 2 to 4 points (start, control points, end), must not turn
  // back in y, and may be overwritten. `direction` is what the piece gets if these points run from its top to its
  // bottom.
  static void InsertPiece(CurveList& curves, double* curve, int points, int direction);

  // How often the ray from (x, y) towards larger x is crossed: +1 for what runs towards larger y, -1 for the rest.
  // A path's last point is joined to the start of its subpath.
  static int CrossingsForPath(PathIterator& path, double x, double y);
  static int CrossingsForLine(double x, double y, double x0, double y0, double x1, double y1);
  static int CrossingsForQuad(double x, double y, double x0, double y0, const double* coords);
  static int CrossingsForCubic(double x, double y, double x0, double y0, const double* coords);

  int GetDirection() const { return _direction; }
  virtual int GetOrder() const = 0;

  virtual double GetXTop() const = 0;
  virtual double GetYTop() const = 0;
  virtual double GetXBot() const = 0;
  virtual double GetYBot() const = 0;
  // The extent of the piece in x, its control points included.
  virtual double GetXMin() const = 0;
  virtual double GetXMax() const = 0;
  // Where the path enters the piece and where it leaves it.
  virtual double GetX0() const = 0;
  virtual double GetY0() const = 0;
  virtual double GetX1() const = 0;
  virtual double GetY1() const = 0;
  // These change the piece, so they may only be called before it is shared.
  virtual void SetStartPoint(double x, double y) = 0;
  virtual void SetEndPoint(double x, double y) = 0;

  virtual double XforY(double y) const = 0;
  virtual double TforY(double y) const = 0;
  virtual double XforT(double t) const = 0;
  virtual double YforT(double t) const = 0;
  // The derivative of order `deriv` at t; for 0 the coordinate itself.
  virtual double DXforT(double t, int deriv) const = 0;
  virtual double DYforT(double t, int deriv) const = 0;
  // The first parameter between t0 and t1 where the piece turns back in x, or t1.
  virtual double NextVertical(double t0, double t1) const = 0;

  // 1 if the ray from (x, y) towards larger x crosses the piece, else 0.
  virtual int CrossingsFor(double x, double y) const;
  // Records in `c` where this curve passes to the left of c's rectangle; true if it reaches into that rectangle.
  virtual bool AccumulateCrossings(Crossings& c) const;
  virtual void Enlarge(Rectangle2D& r) const = 0;

  // -1 if this piece lies left of the other one between the heights, 1 if right, 0 if they coincide. Moves the bottom
  // of the range up to where that stops being so.
  virtual int CompareTo(const Curve& that, YRange& range) const;

  // These give the piece in another direction, or its part between two heights. Where nothing changes they return this
  // piece itself.
  CurvePtr GetWithDirection(int direction) const {
    return direction == _direction ? CurvePtr(shared_from_this()) : GetReversedCurve();
  }
  virtual CurvePtr GetReversedCurve() const = 0;
  virtual CurvePtr GetSubCurve(double ystart, double yend, int direction) const = 0;

  // The piece as a segment of a path, in its direction.
  virtual PathIteratorSeg GetSegment(double* coords) const = 0;

  // Not used by the planner:
  CurvePtr GetSubCurve(double ystart, double yend) const { return GetSubCurve(ystart, yend, _direction); }
  std::string ToString() const;

 protected:
  explicit Curve(int direction) : _direction(direction) {}
  Curve(const Curve&) = default;
  virtual std::string ControlPointString() const { return ""; }

 private:
  int _direction;
};

}  // namespace tessor::Geom2D
