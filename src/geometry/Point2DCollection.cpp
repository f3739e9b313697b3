/*
 * Searches and filters lists of points and vectors and moves points to and from streams. The
 * searches go through the list in order and replace a result only by a strictly better one, so the
 * earliest wins a tie. Points are kept in double precision but pass through float on their way to
 * a stream, so reading them back can give slightly different values.
 */
#include "geometry/Point2DCollection.h"

#include <algorithm>

#include "geometry/Convert.h"
#include "geometry/PackedList.h"

namespace tessor::Geom2D {

bool Point2DCollection::AddUnique(const Point2D& point, double eps) {
  // Since eps is compared with a squared distance, the default of 10 means about 3.16 mm.
  for (const Point2D& p : *this)
    if (p.DistanceSqr(point) < eps) return false;
  push_back(point);
  return true;
}

void Point2DCollection::RemoveDuplicates(double eps) {
  Point2DCollection kept;
  // Points are compared only with those already kept. With eps 10 and points at x = 0, 3 and 6,
  // the one at 3 goes, but 6 stays because it is measured from 0.
  for (const Point2D& p : *this) kept.AddUnique(p, eps);
  *this = std::move(kept);
}

Point2D Point2DCollection::GetNearestPointTo(const Point2D& point) const {
  // With a NaN coordinate no comparison below would succeed, and the result would look like that
  // of an empty list. Infinite coordinates are refused too.
  if (point.IsNaN()) throw ArgumentError("point");
  Point2D nearest = Point2D::NaN();
  double least = std::numeric_limits<double>::infinity();
  for (const Point2D& p : *this) {
    double distance = p.DistanceSqr(point);
    if (distance < least) {
      least = distance;
      nearest = p;
    }
  }
  return nearest;
}

Point2DCollection Point2DCollection::GetMostDistantPoints() const {
  Point2DCollection pair;
  // Starts below every squared distance, so that even two coinciding points make a pair.
  double greatest = -1;
  for (size_t i = 0; i < size(); ++i)
    for (size_t j = i + 1; j < size(); ++j) {
      double distance = (*this)[i].DistanceSqr((*this)[j]);
      if (distance > greatest) {
        greatest = distance;
        pair = {(*this)[i], (*this)[j]};
      }
    }
  return pair;
}

std::vector<Float2> Point2DCollection::ToZelcraftPointCollection() const {
  std::vector<Float2> points;
  points.reserve(size());
  for (const Point2D& p : *this) points.push_back(Convert::Cast(p));
  return points;
}

void Point2DCollection::WriteTo(Stream& stream, int count) const {
  // Must come before first(count), which requires a count within the list.
  if (count < 0 || count > (int)size()) throw ArgumentOutOfRangeError("count");
  std::vector<float> coordinates;
  for (const Point2D& p : std::span(*this).first(count))
    coordinates.insert(coordinates.end(), {(float)p.X, (float)p.Y});
  // The 2 makes the stored number count points, not coordinates: three points are written as 3 and
  // then six floats.
  PackedList::Write(stream, std::span<const float>(coordinates), 2);
}

void Point2DCollection::ReadFrom(Stream& stream) {
  // The whole list is read before the first point is added, so a FormatError leaves this
  // collection unchanged.
  std::vector<float> coordinates = PackedList::Read<float>(stream, 2);
  for (size_t i = 0; i < coordinates.size(); i += 2) Add(coordinates[i], coordinates[i + 1]);
}

int Vector2DCollection::AddUnique(const Vector2D& vector) {
  if (std::find(begin(), end(), vector) != end()) return -1;
  push_back(vector);
  return (int)size() - 1;
}

int Vector2DCollection::AddUniqueDirection(const Vector2D& vector) {
  // The vector is stored with its own length; only the comparison uses unit vectors.
  if (ContainsDirection(vector.X, vector.Y, 0.01)) return -1;
  push_back(vector);
  return (int)size() - 1;
}

bool Vector2DCollection::Contains(double x, double y, double eps) const {
  return std::any_of(begin(), end(),
                     [&](const Vector2D& v) { return std::abs(x - v.X) < eps && std::abs(y - v.Y) < eps; });
}

bool Vector2DCollection::ContainsDirection(double x, double y, double eps) const {
  Vector2D direction(x, y);
  direction.Normalize();
  // Takes each vector by value, so normalising it doesn't change the list. (3, 4) and (-6, 8)
  // match, as both come to 0.6 and 0.8 without signs.
  return std::any_of(begin(), end(), [&](Vector2D v) {
    v.Normalize();
    return std::abs(std::abs(v.X) - std::abs(direction.X)) < eps &&
           std::abs(std::abs(v.Y) - std::abs(direction.Y)) < eps;
  });
}

Vector2D Vector2DCollection::GetShortestVector() const {
  // Squared lengths have the same order as lengths, so no root is needed.
  auto shortest = std::min_element(begin(), end(),
                                   [](const Vector2D& a, const Vector2D& b) { return a.LengthSqr() < b.LengthSqr(); });
  return shortest == end() ? Vector2D::NaN() : *shortest;
}

}  // namespace tessor::Geom2D
