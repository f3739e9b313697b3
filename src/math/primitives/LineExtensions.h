#pragma once
#include <optional>
#include <vector>

#include "math/primitives/LineN.h"
#include "math/primitives/LineSegment.h"

// Lines in the plane.
namespace tessor {

// Up is the right-hand side of the line's direction, with y up. The names fit a line that points to -x.
enum class LineSide : int32_t { Up = 0, Down = 1, OnTheLine = 2 };
LineSide GetLineSide(const LineN<Float2>& line, const Float2& point);

// The implicit form A * x + B * y = C, in which A or B is -1.
struct ABCForm {
  float A, B, C;
};
ABCForm GetABCForm(const LineN<Float2>& line);

float DistanceTo(const LineN<Float2>& line, const Float2& point);

// Where the lines cross; nullopt if they are parallel within epsilon (the sine of their angle). Lines that coincide
// give `other.Start`.
std::optional<Float2> TryGetIntersection(const LineN<Float2>& line, const LineN<Float2>& other, float epsilon);

// The part of the line within the rectangle.
std::optional<LineSegment> GetRectangleIntersection(const LineN<Float2>& line, const BoundingBoxN<Float2>& rectangle,
                                                    float epsilon);

// Not used by the planner:
// Moves the line sideways, to its Up side for positive distances.
LineN<Float2> Shift(const LineN<Float2>& line, float by);
// The angle at which the line runs.
Angle GetIntercept(const LineN<Float2>& line);
// The slope and the y intercept are infinite or NaN for a vertical line.
float GetSlope(const LineN<Float2>& line);
float GetYIntercept(const LineN<Float2>& line);
bool IsVertical(const LineN<Float2>& line, float epsilon);
bool IsHorizontal(const LineN<Float2>& line, float epsilon);
// These compare the lines' ABCForms. The coefficients grow without bound as a line nears the horizontal, so `epsilon`
// is stricter for such lines.
bool IsParallelTo2(const LineN<Float2>& line, const LineN<Float2>& other, float epsilon);
bool IsSameAs2(const LineN<Float2>& line, const LineN<Float2>& other, float epsilon);
// Raises an UnknownAlgorithmProblemException for parallel lines.
Float2 GetIntersection(const LineN<Float2>& line, const LineN<Float2>& other, float epsilon);
bool IntersectsRectangle(const LineN<Float2>& line, const BoundingBoxN<Float2>& rectangle, float epsilon);
// Sorts points by their projections on the line.
void SortAlongLine(std::vector<Float2>& points, const LineN<Float2>& line);

}  // namespace tessor
