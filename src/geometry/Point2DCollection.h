#pragma once
#include <vector>

#include "geometry/Point2D.h"

namespace tessor {
class Stream;
}

namespace tessor::Geom2D {

class Point2DCollection : public std::vector<Point2D> {
 public:
  using std::vector<Point2D>::vector;

  void Add(const Point2D& point) { push_back(point); }
  void Add(double x, double y) { emplace_back(x, y); }
  // Adds the point unless one is there whose squared distance from it is below eps; true if it was added.
  bool AddUnique(const Point2D& point, double eps = 10);
  // Of each group of points closer than that the first one stays.
  void RemoveDuplicates(double eps);

  // The first of the nearest points, or NaN when there is none.
  Point2D GetNearestPointTo(const Point2D& point) const;
  // The two points farthest apart, or nothing for fewer than two.
  Point2DCollection GetMostDistantPoints() const;

  // In single precision.
  std::vector<Float2> ToZelcraftPointCollection() const;

  // As bytes, in single precision: all points, the first half of them, or so many. ReadFrom appends to the list.
  void WriteTo(Stream& stream, bool half = false) const { WriteTo(stream, (int)size() / (half ? 2 : 1)); }
  void WriteTo(Stream& stream, int count) const;
  void ReadFrom(Stream& stream);
};

class Vector2DCollection : public std::vector<Vector2D> {
 public:
  using std::vector<Vector2D>::vector;

  // The position of the vector added, or -1 if an equal one was there.
  int AddUnique(const Vector2D& vector);
  // The same, where a vector of the same direction counts as equal.
  int AddUniqueDirection(const Vector2D& vector);

  bool Contains(double x, double y, double eps) const;
  // Directions are compared without their signs, so opposite and mirrored ones are the same.
  bool ContainsDirection(double x, double y, double eps) const;
  // The first of the shortest vectors, or NaN when there is none.
  Vector2D GetShortestVector() const;
};

}  // namespace tessor::Geom2D
