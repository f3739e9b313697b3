#pragma once
#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

// Says which places belong to the result of a sweep over a left and a right area. NonZeroWinding and EvenOddWinding
// resolve the raw pieces of one path, given as the left operand with an empty right one.
enum class AreaOp {
  Add,        // what lies in either area
  Subtract,   // what lies in the left area but not in the right one
  Intersect,  // what lies in both areas
  ExclusiveOr,
  NonZeroWinding,
  EvenOddWinding,
};

// The closed rings of the result. No two of them cross; an outline runs down its left side and up its right one (down
// is towards larger y), a hole the other way. Whole pieces are shared with the operands. Any inconsistency raises an
// error.
CurveList Sweep(AreaOp op, const CurveList& left, const CurveList& right);

// As Sweep, but returns `left` unchanged where Sweep gives up with a PruneEdgesCyclingException.
CurveList Calculate(AreaOp op, const CurveList& left, const CurveList& right);

}  // namespace tessor::Geom2D
