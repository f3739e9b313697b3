#pragma once
#include <optional>
#include <vector>

#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

// A record of the stretches of an outline that lie to the left of a rectangle, height by height. It is enough to tell
// whether the rectangle lies inside the outline. Each test of a rectangle makes its own record.
class Crossings {
 public:
  // The rule says what counts as inside.
  Crossings(PathIteratorWindRule rule, double xlo, double ylo, double xhi, double yhi)
      : _rule(rule), _xlo(xlo), _ylo(ylo), _xhi(xhi), _yhi(yhi) {}

  // Records the parts of the outline `curves` that lie left of the rectangle; nullopt if the outline passes through the
  // rectangle.
  static std::optional<Crossings> FindCrossings(const CurveList& curves, double xlo, double ylo, double xhi,
                                                double yhi);
  static std::optional<Crossings> FindCrossings(PathIterator& path, double xlo, double ylo, double xhi, double yhi);

  // Whether no part of the outline lies left of the rectangle, or the windings of all such parts cancel out.
  bool IsEmpty() const { return _changes.empty(); }
  // Whether the rectangle is inside the outline at all heights from ystart to yend; false if the two are equal.
  bool Covers(double ystart, double yend) const;

  // Notes a stretch of the outline to the left of the rectangle, with its direction.
  void Record(double ystart, double yend, int direction);
  // These add a segment that starts at (x0, y0) and return true if it reaches into the rectangle. Nothing more may be
  // added after that.
  bool AccumulateLine(double x0, double y0, double x1, double y1);
  bool AccumulateQuad(double x0, double y0, const double* coords);
  bool AccumulateCubic(double x0, double y0, const double* coords);

  double GetXLo() const { return _xlo; }
  double GetYLo() const { return _ylo; }
  double GetXHi() const { return _xhi; }
  double GetYHi() const { return _yhi; }

 private:
  // A step in the winding number of the outline's parts left of the rectangle: going to larger y, it changes by Winding
  // at Y.
  struct Change {
    double Y;
    int Winding;
  };
  void AddChange(double y, int winding);
  bool AccumulatePieces(const CurveList& pieces);

  PathIteratorWindRule _rule;
  double _xlo, _ylo, _xhi, _yhi;
  std::vector<Change> _changes;  // sorted by Y; changes by 0 are left out
};

}  // namespace tessor::Geom2D
