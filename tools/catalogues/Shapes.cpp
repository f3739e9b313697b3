/*
 * Builds triangle meshes by joining outlines. MakeLoft traces one outline per ring and MakeTube
 * one per point of its rounded path. Both hand the list to Skin, which joins neighbours, caps the
 * ends and passes the loose triangles to Smooth for shared points and normals. Skin pairs points
 * by their index, so the outlines of one shape need equally many points, starting at matching
 * places.
 */
#include "Shapes.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <tuple>

#include "utility/Errors.h"

namespace tessor {
namespace {

using Outline = std::vector<Float3>;
using Triangle = std::array<Float3, 3>;

constexpr int CornerSteps = 8;     // of a bend, and of the corner of a ring
constexpr float WideRadius = 150;  // a loft with a corner this wide gets twice the CornerSteps
constexpr int TubeSides = 14;

// Gives 4 * (steps + 1) points, 36 for 8 steps, even if the radius is 0 and the points of a corner
// coincide. So a sharp ring can be joined to a round one.
Outline Trace(const Ring& ring, int steps) {
  const float radius = std::min({ring.CornerRadius, ring.Size.X / 2, ring.Size.Y / 2});
  const Float2 half = ring.Size / 2 - Float2(radius);
  Outline points;
  for (int corner = 0; corner < 4; ++corner) {
    const Float2 centre =
        ring.Centre + Float2(corner == 0 || corner == 3 ? half.X : -half.X, corner < 2 ? half.Y : -half.Y);
    for (int step = 0; step <= steps; ++step) {
      const double angle = (corner + double(step) / steps) * std::numbers::pi / 2;
      points.emplace_back(centre + Float2(float(std::cos(angle)), float(std::sin(angle))) * radius, ring.Z);
    }
  }
  return points;
}

void AddTriangle(std::vector<Triangle>& triangles, const Float3& a, const Float3& b, const Float3& c) {
  // The length is twice the area. Coinciding points give empty triangles, which have no normal for
  // Smooth to use.
  if (Float3::Cross(b - a, c - a).Length() > 1e-3f) triangles.push_back({a, b, c});
}

void AddCap(std::vector<Triangle>& triangles, const Outline& outline) {
  Float3 centre;
  for (const Float3& point : outline) centre += point / float(outline.size());
  for (size_t i = 0; i < outline.size(); ++i)
    AddTriangle(triangles, centre, outline[i], outline[(i + 1) % outline.size()]);
}

// Triangles that meet at a point share a smoothed normal there if their normals differ by less than this angle.
constexpr float SmoothCosine = 0.766f;  // of 40 degrees

TriangleMesh Smooth(const std::vector<Triangle>& triangles) {
  const auto key = [](const Float3& p) {
    return std::tuple(std::lround(p.X * 100), std::lround(p.Y * 100), std::lround(p.Z * 100));
  };
  // The normals of the triangles at each point. Their lengths weight them by area.
  std::map<std::tuple<long, long, long>, std::vector<Float3>> around;
  for (const auto& [a, b, c] : triangles)
    for (const Float3& corner : {a, b, c}) around[key(corner)].push_back(Float3::Cross(b - a, c - a));

  std::vector<Float3> points, normals;
  std::vector<int32_t> indices;
  std::map<std::tuple<long, long, long, long, long, long>, int32_t> known;
  for (const auto& [a, b, c] : triangles) {
    const Float3 own = Float3::Cross(b - a, c - a).Normalize();
    for (const Float3& corner : {a, b, c}) {
      Float3 normal;
      // The sides of a tube differ by about 26 degrees and blend; the edge of its cap, at 90
      // degrees, stays sharp. The triangle's own normal is among them, so the sum isn't zero.
      for (const Float3& other : around[key(corner)])
        if (Float3::Dot(own, other.Normalize()) > SmoothCosine) normal += other;
      normal = normal.Normalize();
      // A point is stored once per position and normal, so one on a sharp edge occurs several
      // times. The size is the index that the new point is about to get.
      const auto [entry, isNew] = known.try_emplace(std::tuple_cat(key(corner), key(normal)), int32_t(points.size()));
      if (isNew) {
        points.push_back(corner);
        normals.push_back(normal);
      }
      indices.push_back(entry->second);
    }
  }
  return TriangleMesh(std::move(points), std::move(normals), std::move(indices));
}

// Joins consecutive outlines with triangles and caps the ends. All outlines run counterclockwise, seen from the last
// one's end.
TriangleMesh Skin(const std::vector<Outline>& outlines) {
  std::vector<Triangle> triangles;
  // Reversed, so that the first cap faces away from the shape. A single outline gets just the cap
  // at the end.
  if (outlines.size() > 1) AddCap(triangles, Outline(outlines.front().rbegin(), outlines.front().rend()));
  for (size_t i = 1; i < outlines.size(); ++i) {
    const Outline &from = outlines[i - 1], &to = outlines[i];
    for (size_t j = 0; j < from.size(); ++j) {
      const size_t next = (j + 1) % from.size();
      // This order of corners turns the walls outwards where rings rise, and towards the hollow
      // where they descend inside a bowl.
      AddTriangle(triangles, from[j], from[next], to[next]);
      AddTriangle(triangles, from[j], to[next], to[j]);
    }
  }
  AddCap(triangles, outlines.back());
  return Smooth(triangles);
}

// The bend is the parabola that leaves the one segment and meets the other at equal distances from the corner.
std::vector<Float3> RoundBends(std::span<const Float3> path, float bendLength) {
  std::vector<Float3> rounded{path.front()};
  for (size_t i = 1; i + 1 < path.size(); ++i) {
    const Float3 back = path[i - 1] - path[i], ahead = path[i + 1] - path[i];
    // Half a segment at most, so that the bends at its two ends can't overlap: with 30 asked for
    // and segments of 40 and 100, it is 20.
    const float length = std::min({bendLength, back.Length() / 2, ahead.Length() / 2});
    const Float3 from = path[i] + back.Normalize() * length, to = path[i] + ahead.Normalize() * length;
    for (int step = 0; step <= CornerSteps; ++step) {
      const float t = float(step) / CornerSteps;
      rounded.push_back(Float3::Lerp(Float3::Lerp(from, path[i], t), Float3::Lerp(path[i], to, t), t));
    }
  }
  rounded.push_back(path.back());
  const auto sameAsBefore = [](const Float3& a, const Float3& b) { return (a - b).Length() < 0.01f; };
  // Two bends that each take half of a segment both put a point at its middle. One of them goes,
  // because MakeTube gets its directions from neighbouring points.
  rounded.erase(std::unique(rounded.begin(), rounded.end(), sameAsBefore), rounded.end());
  return rounded;
}

}  // namespace

TriangleMesh MakeLoft(std::span<const Ring> rings) {
  if (rings.empty()) throw ArgumentError("A loft has at least one ring.");
  // One wide corner raises the steps of all rings, since Skin needs equal counts.
  const bool isWide = std::ranges::max(rings, std::less(), &Ring::CornerRadius).CornerRadius >= WideRadius;
  std::vector<Outline> outlines;
  for (const Ring& ring : rings) outlines.push_back(Trace(ring, isWide ? 2 * CornerSteps : CornerSteps));
  return Skin(outlines);
}

TriangleMesh MakeTube(std::span<const Float3> path, float radius) {
  if (path.size() < 2) throw ArgumentError("A tube has at least two points.");
  const std::vector<Float3> line = RoundBends(path, 3 * radius);
  std::vector<Outline> outlines;
  // The start needs a direction well away from the path's: z, or x if the first segment is within
  // about 26 degrees of the vertical.
  Float3 side = std::abs((line[1] - line[0]).Normalize().Z) < 0.9f ? Float3::UnitZ() : Float3::UnitX();
  for (size_t i = 0; i < line.size(); ++i) {
    const Float3 along = (line[std::min(i + 1, line.size() - 1)] - line[i > 0 ? i - 1 : 0]).Normalize();
    side = Float3::OrthoNormalize(along, side);  // carried along the path, so that the tube doesn't twist
    // Side, other and along form a right-handed set, so the angle runs counterclockwise seen from
    // the path's end, as Skin expects.
    const Float3 other = Float3::Cross(along, side);
    Outline& outline = outlines.emplace_back();
    for (int j = 0; j < TubeSides; ++j) {
      const double angle = j * 2 * std::numbers::pi / TubeSides;
      outline.push_back(line[i] + (side * float(std::cos(angle)) + other * float(std::sin(angle))) * radius);
    }
  }
  return Skin(outlines);
}

}  // namespace tessor
