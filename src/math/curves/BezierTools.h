#pragma once
#include <functional>

#include "math/curves/Bezier.h"
#include "math/primitives/Ray.h"

// Crossings, distances and straight pieces of curves. Every tolerance must be above 0.
// Not used by the planner.
namespace tessor::BezierTools {

struct BezierIntersection {
  Ref<const IBezier> Bezier1, Bezier2;
  float T1, T2;
  // The point halfway between the points of the two curves.
  Float2 CalculatePoint() const;
  // Raises an InvalidOperationError if the points of the two curves are more than epsilon apart.
  void AssertEpsilon(float epsilon) const;
};

struct RayIntersection {
  Ref<const IBezier> Bezier;
  float T;
  Float2 CalculatePoint() const { return Bezier->CalculatePoint(T); }
};

// The crossings of two curves; none if they are the same curve. Where they run along each other, many crossings follow
// one another, or a FindBeziersIntersectionException is raised.
std::vector<BezierIntersection> FindIntersections(const Ref<const IBezier>& bezier1, const Ref<const IBezier>& bezier2,
                                                  float epsilon);
std::vector<RayIntersection> FindIntersections(const Ref<const IBezier>& bezier, const Ray<Float2>& ray, float epsilon);
Float2 FindNearestPoint(const IBezier& bezier, const Float2& point, float epsilon);
// Whether both curves run the same way from the same start, within epsilon.
bool AreSame(const IBezier& bezier1, const IBezier& bezier2, float epsilon);

// The part of a curve between two parameters, and its chord.
struct BezierLinearizedSegment {
  Ref<const IBezier> Bezier;
  float StartT, EndT;
  Float2 Start, End;
  Ref<const IBezier> CalculateBezier() const;
  // The bounds of the curved part, not only of its chord.
  BoundingBoxN<Float2> GetBounds() const { return CalculateBezier()->GetBounds(); }
  bool EpsilonEquals(const BezierLinearizedSegment& other, float tEpsilon, float pointEpsilon) const;
  std::string ToString() const;

  // Equality by EpsilonEquals, for hash containers. All segments have the same hash, since no other hash agrees with a
  // tolerance.
  struct EqualityComparer {
    float TEpsilon, PointEpsilon;
    bool operator()(const BezierLinearizedSegment& x, const BezierLinearizedSegment& y) const {
      return x.EpsilonEquals(y, TEpsilon, PointEpsilon);
    }
    size_t operator()(const BezierLinearizedSegment&) const { return 0; }
  };
  static EqualityComparer Comparer(float tEpsilon, float pointEpsilon) { return {tEpsilon, pointEpsilon}; }
};

// Halves the curve, and its halves, for as long as splitCondition holds for them.
std::vector<BezierLinearizedSegment> LinearizeGeneric(
    const Ref<const IBezier>& bezier, const std::function<bool(const BezierLinearizedSegment&)>& splitCondition);
// Halves the curve until the bounds of no part are larger than epsilon.
std::vector<BezierLinearizedSegment> LinearizeEven(const Ref<const IBezier>& bezier, float epsilon);
// Halves the curve until no part deviates from its chord by more than maxWidth.
std::vector<BezierLinearizedSegment> LinearizeMaxWidth(const Ref<const IBezier>& bezier, float maxWidth);
// Divides the curve into `points` parts of equal length in t.
std::vector<BezierLinearizedSegment> LinearizeStep(const Ref<const IBezier>& bezier, int points);

// How far the control points lie from the chord, on both sides together.
float GetWidth(const IBezier& bezier);
// The unit normal on the right-hand side, with y up.
inline Float2 CalculateNormal(const IBezier& bezier, float t) { return bezier.CalculateTangent(t).CcwOrt(); }
inline Float2 GetStartPoint(const IBezier& bezier) { return bezier.GetControlPoints().front(); }
inline Float2 GetEndPoint(const IBezier& bezier) { return bezier.GetControlPoints().back(); }
// The unit direction of the chord.
inline Float2 GetDirection(const IBezier& bezier) { return (GetEndPoint(bezier) - GetStartPoint(bezier)).Normalize(); }
// The start of each curve.
std::vector<Float2> EnumerateVertices(std::span<const Ref<const IBezier>> beziers);

// The same curve run backwards.
Ref<const IBezier> Invert(const IBezier& bezier);
Ref<const IBezier> Transform(const IBezier& bezier, const std::function<Float2(const Float2&)>& transform);
// The part between two parameters, as a curve of its own.
Ref<const IBezier> Subdivide2(const IBezier& bezier, float start, float end);

}  // namespace tessor::BezierTools
