#pragma once
#include <optional>
#include <vector>

#include "geometry/shapes/Area.h"

// Cuts areas into trapezia.
// Not used by the planner.
namespace tessor::Geom2D {

namespace TrapeziumMaker {
// The area in pieces between two level sides: cut at the height of each corner, from smaller to larger y.
std::vector<Area> Split(const Area& area);
}  // namespace TrapeziumMaker

// Two level sides, each with the x of its ends.
struct Trapezium {
  double Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight;

  // The trapezium between the shape's corners at two heights; none if the shape has no corner at one of them.
  static std::optional<Trapezium> FromShape(const Shape& shape, double top, double bottom);

  Point2D TopLeftPt() const { return {TopLeft, Top}; }
  Point2D TopRightPt() const { return {TopRight, Top}; }
  Point2D BottomLeftPt() const { return {BottomLeft, Bottom}; }
  Point2D BottomRightPt() const { return {BottomRight, Bottom}; }
};

}  // namespace tessor::Geom2D
