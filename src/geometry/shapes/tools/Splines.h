#pragma once
#include "utility/Ref.h"

namespace tessor::Geom2D {

class CubicCurve2D;
class Line2D;
class QuadCurve2D;
class Shape;

// Segments as polynomials. CalculateIntegral is the integral of y dx along one; over a closed outline the sum is the
// area it encloses, negative when it runs counterclockwise. GetOutline is the segment moved sideways, to the right of
// its direction for a positive offset: a single curve, or a path of them where one would differ in its integral by more
// than diffPass (mm²) and percentagePass.
// Not used by the planner.
namespace LineSpline {
double CalculateIntegral(const Line2D& line);
Line2D GetOutline(const Line2D& line, double offset);
}  // namespace LineSpline

namespace QuadSpline {
double CalculateIntegral(const QuadCurve2D& curve);
Ref<Shape> GetOutline(const QuadCurve2D& curve, double offset, double percentagePass = 1, double diffPass = 0);
}  // namespace QuadSpline

namespace CubicSpline {
double CalculateIntegral(const CubicCurve2D& curve);
Ref<Shape> GetOutline(const CubicCurve2D& curve, double offset, double percentagePass = 1, double diffPass = 0);
}  // namespace CubicSpline

}  // namespace tessor::Geom2D
