#pragma once
#include "geometry/Point2D.h"
#include "utility/Ref.h"

namespace tessor::Geom2D {

class CubicCurve2D;
class Line2D;
class QuadCurve2D;
class Shape;

// Segments as polynomials of t, which runs from 0 at the start to 1 at the end. GetPoint is the point at t, and
// GetDerivative the change of the point for a change of t. CalculateIntegral is the integral of y dx along one; over a
// closed outline the sum is the area it encloses, negative when it runs counterclockwise. GetOutline is the segment
// moved sideways, to the right of its direction for a positive offset: a single curve, or a path of them where one
// would differ in its integral by more than diffPass (mm²) and percentagePass.
// Not used by the planner.
namespace LineSpline {
// Not used by the planner:
Point2D GetPoint(const Line2D& line, double t);
Vector2D GetDerivative(const Line2D& line, double t);
double CalculateIntegral(const Line2D& line);
Line2D GetOutline(const Line2D& line, double offset);

}  // namespace LineSpline

namespace QuadSpline {
// Not used by the planner:
Point2D GetPoint(const QuadCurve2D& curve, double t);
Vector2D GetDerivative(const QuadCurve2D& curve, double t);
double CalculateIntegral(const QuadCurve2D& curve);
Ref<Shape> GetOutline(const QuadCurve2D& curve, double offset, double percentagePass = 1, double diffPass = 0);

}  // namespace QuadSpline

namespace CubicSpline {
// Not used by the planner:
Point2D GetPoint(const CubicCurve2D& curve, double t);
Vector2D GetDerivative(const CubicCurve2D& curve, double t);
double CalculateIntegral(const CubicCurve2D& curve);
Ref<Shape> GetOutline(const CubicCurve2D& curve, double offset, double percentagePass = 1, double diffPass = 0);

}  // namespace CubicSpline

}  // namespace tessor::Geom2D
