/*
 * Converts lines, polygons and arcs into points that can be drawn. Lines get a quad by shifting
 * both ends sideways, polygons get one quad per side with corners shared between neighbours, and
 * arcs are sampled at a fixed angular step. GetRotationStep supplies that step when the caller
 * passes NaN.
 */
#include "views/drawing/ShapeOutliner.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "math/polygons/PolygonTools.h"
#include "math/vectors/MathHelper.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr float LongestMitre = 4;  // in half widths of the stroke

}  // namespace

Quad ShapeOutliner::OutlineLine(Float2 start, Float2 end, float outlineWidth) {
  const Float2 along = end - start;
  const float length = along.Length();
  // Dividing by the length leaves a sideways vector of half the width: a line from (0, 0) to (10,
  // 0) with width 4 gets corners 2 above and 2 below. A line of no length collapses to a point
  // instead of dividing by zero.
  const Float2 side = length > 0 ? along.CcwOrt() * (outlineWidth / 2 / length) : Float2();
  return {start - side, end - side, end + side, start + side};
}

std::vector<Quad> ShapeOutliner::OutlineLines(std::span<const Float2> startsAndEnds, float outlineWidth) {
  if (startsAndEnds.size() % 2 != 0) throw ArgumentError("A line has no end.", "startsAndEnds");
  std::vector<Quad> lines;
  for (std::size_t i = 0; i < startsAndEnds.size(); i += 2)
    lines.push_back(OutlineLine(startsAndEnds[i], startsAndEnds[i + 1], outlineWidth));
  return lines;
}

// Coinciding points also give a dot product of zero, so four equal points pass as a rectangle.
bool ShapeOutliner::IsOrthogonal(Float2 a, Float2 corner, Float2 c) {
  return std::abs(Float2::Dot(corner - a, corner - c)) <= std::numeric_limits<float>::denorm_min();
}

// Three right angles suffice, as they force the fourth.
bool ShapeOutliner::IsRectangle(std::span<const Float2> points) {
  return points.size() == 4 && IsOrthogonal(points[0], points[1], points[2]) &&
         IsOrthogonal(points[1], points[2], points[3]) && IsOrthogonal(points[2], points[3], points[0]);
}

std::vector<Quad> ShapeOutliner::OutlinePolygon(std::span<const Float2> polygon, float multiplier, float outlineWidth) {
  const float reach = outlineWidth * multiplier;
  // Needs one scaled point for each corner, in the same order, because the loop subtracts the
  // corners by index to get offsets.
  std::vector<Float2> mitres = PolygonTools::ScalePolygon(polygon, reach);
  for (std::size_t i = 0; i < polygon.size(); ++i) {
    mitres[i] -= polygon[i];
    // With width 2 and multiplier 0.5, reach is 1 and the limit 4, so a mitre of length 10 is
    // scaled by 0.4.
    const float length = mitres[i].Length(), longest = LongestMitre * reach;
    if (length > longest) mitres[i] = mitres[i] * (longest / length);
  }

  std::vector<Quad> sides;
  sides.reserve(polygon.size());
  for (std::size_t i = 0; i < polygon.size(); ++i) {
    const std::size_t next = i + 1 == polygon.size() ? 0 : i + 1;
    sides.push_back(
        {polygon[i] + mitres[i], polygon[i] - mitres[i], polygon[next] - mitres[next], polygon[next] + mitres[next]});
  }
  return sides;
}

float ShapeHelper::GetRotationStep(float radius) {
  // The divisor is the arc length of one degree. Radius 100 gives about 5.7 degrees; radius 10
  // would give 57 and is clamped to 22.5.
  const float degrees = 10 / (2 * radius * MathHelper::Pi / 360);
  return MathHelper::ToRadians(std::clamp(degrees, 2.f, 22.5f));
}

std::vector<Float2> ShapeHelper::TransformArcToLineSegments(Float2 center, float startDegree, float endDegree,
                                                            Float2 radii, float step) {
  // NaN has to be replaced before the check below, which it would pass. Only the X radius sets the
  // step, even for an ellipse.
  if (std::isnan(step)) step = GetRotationStep(radii.X);
  if (step <= 0) throw ArgumentError("The step must be positive.", "step");

  const float end = MathHelper::ToRadians(endDegree - 90);
  std::vector<Float2> points;
  const auto add = [&](double angle) {
    points.push_back(center + Float2::Modulate(radii, {float(std::cos(angle)), float(std::sin(angle))}));
  };
  for (float angle = MathHelper::ToRadians(startDegree - 90); angle < end; angle += step) add(angle);
  // The loop stops short of the end, which is added exactly: 0 to 90 degrees in steps of 40 gives
  // 0, 40, 80 and 90.
  add(end);
  return points;
}

}  // namespace tessor
