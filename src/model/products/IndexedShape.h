#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"
#include "math/vectors/Float2.h"

namespace tessor {

struct Angle;

// An outline as points and the indices that string them together: an index names the end point of a segment, whose
// control points stand just before it, and -1 closes a ring. Its one-line text form is stored in project files and
// catalogues.
struct IndexedShape {
  static IndexedShape FromShape(const Geom2D::Shape& shape);
  // Returns nullopt for a malformed text.
  static std::optional<IndexedShape> TryParseFromString(std::string_view text);

  IndexedShape Scale(Float2 factors) const;
  IndexedShape Translate(Float2 offset) const;
  IndexedShape Rotate(Angle angle) const;

  // These raise an InvalidOperationError for indices that make no path.
  Geom2D::GeneralPath GetPath() const;
  Area GetArea() const { return Area(GetPath()); }
  std::string ToString() const;

  std::vector<int> CoordIndex;
  std::vector<Float2> Coords;

  // Not used by the planner:
  // Like TryParseFromString, for a text whose points are 16-bit integers, x before y, and whose last ring is closed.
  static std::optional<IndexedShape> TryParseFromIntString(std::string_view text);
  void Clear() { *this = {}; }
};

}  // namespace tessor
