#pragma once
#include <memory>
#include <vector>

#include "geometry/shapes/Curve.h"

namespace tessor::Geom2D {

// What of an outline lies to the left of a rectangle, height by height: enough to tell whether the rectangle lies
// inside the outline. Made for one question.
class Crossings {
 public:
  virtual ~Crossings() = default;

  // The record of an outline, or nothing if the outline passes through the rectangle.
  static std::unique_ptr<Crossings> FindCrossings(const CurveList& curves, double xlo, double ylo, double xhi,
                                                  double yhi);
  static std::unique_ptr<Crossings> FindCrossings(PathIterator& path, double xlo, double ylo, double xhi, double yhi);

  // Nothing lies to the left.
  bool IsEmpty() const { return _ranges.empty(); }
  // Everything between the two heights is inside.
  virtual bool Covers(double ystart, double yend) const = 0;

  // A stretch of the outline to the left of the rectangle, with its direction.
  virtual void Record(double ystart, double yend, int direction) = 0;
  // Add a segment that starts at (x0, y0); true if it reaches into the rectangle. Nothing more may be added then.
  bool AccumulateLine(double x0, double y0, double x1, double y1);
  bool AccumulateQuad(double x0, double y0, const double* coords);
  bool AccumulateCubic(double x0, double y0, const double* coords);

  double GetXLo() const { return _xlo; }
  double GetYLo() const { return _ylo; }
  double GetXHi() const { return _xhi; }
  double GetYHi() const { return _yhi; }

  class EvenOdd;
  class NonZero;

 protected:
  struct Range {
    double Start, End;
    int Count;
  };
  Crossings(double xlo, double ylo, double xhi, double yhi) : _xlo(xlo), _ylo(ylo), _xhi(xhi), _yhi(yhi) {}

  std::vector<Range> _ranges;  // sorted by their start

 private:
  bool AccumulateLine(double x0, double y0, double x1, double y1, int direction);
  bool AccumulatePieces(const CurveList& pieces);

  double _xlo, _ylo, _xhi, _yhi;
};

class Crossings::EvenOdd : public Crossings {
 public:
  EvenOdd(double xlo, double ylo, double xhi, double yhi) : Crossings(xlo, ylo, xhi, yhi) {}
  void Record(double ystart, double yend, int direction) override;
  bool Covers(double ystart, double yend) const override;
};

class Crossings::NonZero : public Crossings {
 public:
  NonZero(double xlo, double ylo, double xhi, double yhi) : Crossings(xlo, ylo, xhi, yhi) {}
  void Record(double ystart, double yend, int direction) override;
  bool Covers(double ystart, double yend) const override;
};

}  // namespace tessor::Geom2D
