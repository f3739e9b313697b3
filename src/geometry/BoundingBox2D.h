#pragma once
#include <algorithm>
#include <limits>

#include "geometry/Point2D.h"
#include "utility/Errors.h"

namespace tessor::Geom2D {

// The axis-aligned box around the points added so far, which is empty at first. Its sides belong to it.
// Not used by the planner.
struct BoundingBox2D {
  double MinX = std::numeric_limits<double>::max(), MaxX = -MinX, MinY = MinX, MaxY = MaxX;

  BoundingBox2D() = default;
  explicit BoundingBox2D(const Point2D& p) : MinX(p.X), MaxX(p.X), MinY(p.Y), MaxY(p.Y) {}

  void Add(const Point2D& p) { Add(BoundingBox2D(p)); }
  void Add(const BoundingBox2D& box) {
    MinX = std::min(MinX, box.MinX);
    MaxX = std::max(MaxX, box.MaxX);
    MinY = std::min(MinY, box.MinY);
    MaxY = std::max(MaxY, box.MaxY);
  }
  // Moves every side outwards by `value`.
  void Enlarge(double value) {
    if (IsEmpty()) throw InvalidOperationError("Can't enlarge empty BoundingBox");
    MinX -= value;
    MaxX += value;
    MinY -= value;
    MaxY += value;
  }

  bool IsEmpty() const { return MinX > MaxX; }
  double Width() const { return IsEmpty() ? 0 : MaxX - MinX; }
  double Height() const { return IsEmpty() ? 0 : MaxY - MinY; }
  double Area() const { return Width() * Height(); }
  Point2D Center() const { return IsEmpty() ? Point2D::NaN() : Point2D((MinX + MaxX) / 2, (MinY + MaxY) / 2); }

  bool Contains(const Point2D& p) const { return Contains(BoundingBox2D(p)); }
  bool Contains(const BoundingBox2D& box) const {
    return box.MinX >= MinX && box.MaxX <= MaxX && box.MinY >= MinY && box.MaxY <= MaxY;
  }
  bool Intersects(const BoundingBox2D& box) const {
    return MaxX >= box.MinX && MinX <= box.MaxX && MaxY >= box.MinY && MinY <= box.MaxY;
  }
};

}  // namespace tessor::Geom2D
