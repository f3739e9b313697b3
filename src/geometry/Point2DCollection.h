#pragma once
#include <vector>

#include "geometry/Point2D.h"

namespace tessor {
class Stream;
}

namespace tessor::Geom2D {

// A list of points, such as the corners of a ring.
class Point2DCollection : public std::vector<Point2D> {
 public:
  using std::vector<Point2D>::vector;

  // The points rounded to single precision.
  std::vector<Float2> ToZelcraftPointCollection() const;

  // Not used by the planner:
  void Add(const Point2D& point) { push_back(point); }
  void Add(double x, double y) { emplace_back(x, y); }
  // Adds the point unless one is there whose squared distance from it is below eps; true if it was added.
  bool AddUnique(const Point2D& point, double eps = 10);
  // Removes each point whose squared distance from an earlier one that stays is below eps.
  void RemoveDuplicates(double eps);
  // The first of the nearest points, or NaN when there is none.
  Point2D GetNearestPointTo(const Point2D& point) const;
  // The two points farthest apart, or nothing for fewer than two.
  Point2DCollection GetMostDistantPoints() const;
  // WriteTo writes all points, the first half of them, or the first `count`, in single precision. ReadFrom appends to
  // the list.
  void WriteTo(Stream& stream, bool half = false) const { WriteTo(stream, (int)size() / (half ? 2 : 1)); }
  void WriteTo(Stream& stream, int count) const;
  void ReadFrom(Stream& stream);
};

// Not used by the planner:
// A list of vectors that can be kept free of repeated vectors or directions.
class Vector2DCollection : public std::vector<Vector2D> {
 public:
  using std::vector<Vector2D>::vector;

  // Appends the vector and returns its position, or -1 if an equal one is there already.
  int AddUnique(const Vector2D& vector);
  // As AddUnique, but a vector of the same direction counts as equal.
  int AddUniqueDirection(const Vector2D& vector);

  bool Contains(double x, double y, double eps) const;
  // Directions are compared without their signs, so opposite and mirrored ones are the same.
  bool ContainsDirection(double x, double y, double eps) const;
  // The first of the shortest vectors, or NaN when there is none.
  Vector2D GetShortestVector() const;
};

}  // namespace tessor::Geom2D
