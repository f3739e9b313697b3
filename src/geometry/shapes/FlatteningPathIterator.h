#pragma once
#include <memory>
#include <vector>

#include "geometry/shapes/PathIterator.h"

namespace tessor::Geom2D {

// Turns the curves of another path into straight lines, halving each until its control points lie closer to the chord
// than the flatness, or until it has been halved `limit` times.
class FlatteningPathIterator : public PathIterator {
 public:
  FlatteningPathIterator(std::unique_ptr<PathIterator> src, double flatness, int limit = 10);

  PathIteratorWindRule GetWindingRule() const override { return _src->GetWindingRule(); }
  bool IsDone() const override { return _done; }
  void Next() override;
  PathIteratorSeg CurrentSegment(double* coords) const override;

  // Not used by the planner:
  double GetFlatness() const;
  int GetRecursionLimit() const { return _limit; }

 private:
  // A part of the curve being worked off, and how often it was halved to get it.
  struct Piece {
    double Coords[8];
    int Halvings;
  };
  void ReadSegment();
  void EmitPiece();

  std::unique_ptr<PathIterator> _src;
  double _flatnessSqr;
  int _limit;
  PathIteratorSeg _kind = PathIteratorSeg::Close;
  double _x = 0, _y = 0;            // the end of the segment emitted last
  double _startX = 0, _startY = 0;  // the start of the current subpath
  std::vector<Piece> _pending;      // a stack: the piece that comes next is the last one
  bool _done = false;
};

}  // namespace tessor::Geom2D
