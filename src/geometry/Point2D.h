#pragma once
#include <cmath>
#include <cstdint>
#include <functional>
#include <limits>
#include <string>

#include "utility/Errors.h"

// Points and vectors of the outlines: double precision, millimetres and radians, with y pointing up.
namespace tessor {

struct Float2;
enum class Directions : int32_t;

namespace Geom2D {

struct Point2D;

struct Vector2D {
  double X = 0, Y = 0;

  constexpr Vector2D() = default;
  constexpr Vector2D(double x, double y) : X(x), Y(y) {}
  explicit Vector2D(const Float2& v);
  // The vector that leads from one point to the other.
  constexpr Vector2D(const Point2D& from, const Point2D& to);

  static constexpr Vector2D OrtX() { return {1, 0}; }
  static constexpr Vector2D OrtY() { return {0, 1}; }

  double& operator[](int index);
  double operator[](int index) const;

  // Whether the vector is shorter than 0.00001 along both axes.
  bool IsZero() const { return std::abs(X) < 1e-5 && std::abs(Y) < 1e-5; }
  constexpr double LengthSqr() const { return X * X + Y * Y; }
  double Length() const { return std::sqrt(LengthSqr()); }
  constexpr Point2D GetPoint() const;

  // The vector turned clockwise by a quarter turn, with its length kept.
  constexpr Vector2D Normal() const { return {Y, -X}; }
  // Makes this a unit vector; false, and no change, when it has no length.
  bool Normalize();
  // The angle by which v must turn to reach this vector: counterclockwise positive, within (-π, π].
  double GetAngle(const Vector2D& v) const { return std::atan2(Y * v.X - X * v.Y, X * v.X + Y * v.Y); }

  constexpr bool operator==(const Vector2D&) const = default;

  // Not used by the planner:
  static constexpr Vector2D Zero() { return {0, 0}; }
  static constexpr Vector2D NaN();
  // Whether a component is NaN. Unlike in Point2D::IsNaN, infinite ones don't count.
  constexpr bool IsNaN() const { return X != X || Y != Y; }
  // The vector turned counterclockwise by alpha radians.
  Vector2D Rotate(double alpha) const;
  // The way to turn from this vector to v.
  Directions CalculateDirection(const Vector2D& v) const;
  // Whether no component differs by more than epsilon.
  bool Equals(const Vector2D& v, double epsilon) const {
    return std::abs(X - v.X) <= epsilon && std::abs(Y - v.Y) <= epsilon;
  }
  std::string ToString() const;
};

// Positive where b points to the left of a.
constexpr double Cross(const Vector2D& a, const Vector2D& b) { return a.X * b.Y - a.Y * b.X; }

constexpr Vector2D operator+(const Vector2D& a, const Vector2D& b) { return {a.X + b.X, a.Y + b.Y}; }
constexpr Vector2D operator-(const Vector2D& a, const Vector2D& b) { return {a.X - b.X, a.Y - b.Y}; }
constexpr Vector2D operator-(const Vector2D& v) { return {-v.X, -v.Y}; }
constexpr Vector2D operator*(const Vector2D& v, double d) { return {v.X * d, v.Y * d}; }
constexpr Vector2D operator*(double d, const Vector2D& v) { return v * d; }
constexpr Vector2D operator/(const Vector2D& v, double d) { return {v.X / d, v.Y / d}; }
// The dot product.
constexpr double operator*(const Vector2D& a, const Vector2D& b) { return a.X * b.X + a.Y * b.Y; }

struct Point2D {
  double X = 0, Y = 0;

  constexpr Point2D() = default;
  constexpr Point2D(double x, double y) : X(x), Y(y) {}
  explicit Point2D(const Float2& p);

  static constexpr Point2D Zero() { return {0, 0}; }
  // Stands for "no point".
  static constexpr Point2D NaN() {
    return {std::numeric_limits<double>::quiet_NaN(), std::numeric_limits<double>::quiet_NaN()};
  }

  double& operator[](int index);
  double operator[](int index) const;
  explicit constexpr operator Vector2D() const { return {X, Y}; }

  constexpr double DistanceSqr(const Point2D& p) const { return Vector2D(*this, p).LengthSqr(); }
  double Distance(const Point2D& p) const { return std::sqrt(DistanceSqr(p)); }
  static constexpr Point2D GetMiddlePoint(const Point2D& p1, const Point2D& p2) {
    return {(p1.X + p2.X) * 0.5, (p1.Y + p2.Y) * 0.5};
  }
  // Twice the signed area of the triangle: positive for a counterclockwise turn at p2.
  static constexpr double ThreePointsTurnDir(const Point2D& p1, const Point2D& p2, const Point2D& p3) {
    return Vector2D(p1, p2) * Vector2D(p2, p3).Normal();
  }
  // Twice the area of the triangle, in mm²: 0 for points on one line.
  static double PointsOnOneLineCheck(const Point2D& p1, const Point2D& p2, const Point2D& p3) {
    return std::abs(ThreePointsTurnDir(p1, p2, p3));
  }

  constexpr bool operator==(const Point2D&) const = default;

  // Not used by the planner:
  // Whether this stands for "no point": a coordinate is NaN or infinite.
  bool IsNaN() const { return !std::isfinite(X) || !std::isfinite(Y); }
  // Whether no coordinate differs by more than epsilon.
  bool Equals(const Point2D& p, double epsilon) const {
    return std::abs(X - p.X) <= epsilon && std::abs(Y - p.Y) <= epsilon;
  }
  // Rounds both coordinates to `digits` decimal places, halves to the even neighbour.
  void Round(int digits);
  std::string ToString() const;
};

constexpr Point2D operator+(const Point2D& p, const Vector2D& v) { return {p.X + v.X, p.Y + v.Y}; }
constexpr Point2D operator+(const Point2D& p1, const Point2D& p2) { return {p1.X + p2.X, p1.Y + p2.Y}; }
constexpr Point2D operator-(const Point2D& p, const Vector2D& v) { return {p.X - v.X, p.Y - v.Y}; }
constexpr Vector2D operator-(const Point2D& p1, const Point2D& p2) { return {p1.X - p2.X, p1.Y - p2.Y}; }
constexpr Vector2D operator*(const Point2D& p, double value) { return {p.X * value, p.Y * value}; }

constexpr Vector2D::Vector2D(const Point2D& from, const Point2D& to) : X(to.X - from.X), Y(to.Y - from.Y) {}
constexpr Point2D Vector2D::GetPoint() const { return {X, Y}; }

// Not used by the planner:
constexpr Vector2D Vector2D::NaN() { return Vector2D(Point2D::NaN()); }

}  // namespace Geom2D

using Geom2D::Point2D;
using Geom2D::Vector2D;

}  // namespace tessor

template <>
struct std::hash<tessor::Vector2D> {
  size_t operator()(const tessor::Vector2D& v) const {
    // 0 and -0 are equal and so need the same hash: adding 0 turns -0 into 0.
    std::hash<double> hash;
    return hash(v.X + 0.0) + 2 * hash(v.Y + 0.0);
  }
};
template <>
struct std::hash<tessor::Point2D> {
  size_t operator()(const tessor::Point2D& p) const { return std::hash<tessor::Vector2D>()(tessor::Vector2D(p)); }
};
