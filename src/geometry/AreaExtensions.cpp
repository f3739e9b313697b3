/*
 * Tests whether a line or a segment meets the outline of an area by flattening the outline to
 * rings of straight sides and trying one side after another. Both overloads share that loop and
 * differ only in the intersection test they hand to it.
 */
#include "geometry/AreaExtensions.h"

#include "geometry/Convert.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/primitives/LineSegment.h"

namespace tessor::Geom2D {

namespace {

template <class Meets>
bool HasSide(const Area& area, Meets meets) {
  // Chords stand in for curves here, so the answer can differ for a line that passes between a
  // curve and its chord.
  constexpr double flatness = 5;
  for (const Ring& ring : RingTools::ShapeToRings(area, flatness))
    for (size_t i = 0; i < ring.Points.size(); ++i)
      if (meets(LineSegment(Convert::Cast(ring.Points[i]), Convert::Cast(ring.Points[(i + 1) % ring.Points.size()]))))
        return true;
  return false;
}

}  // namespace

bool Intersects(const Area& area, const LineN<Float2>& line) {
  return HasSide(area, [&](const LineSegment& side) { return side.TryGetLineIntersection(line).has_value(); });
}

bool Intersects(const Area& area, const LineSegment& lineSegment) {
  return HasSide(area,
                 [&](const LineSegment& side) { return side.TryGetLineSegmentIntersection(lineSegment).has_value(); });
}

}  // namespace tessor::Geom2D
