/*
 * Searches for the two steps at which copies of a module cover the plane. SolveModule collects
 * candidate steps by fitting corners into notches, CheckVectors completes them and tests them in
 * pairs, and if none passes, SolveStripeModule looks for free room beside the single elements. The
 * steps found are returned and not stored in the module, of which only IsStripe is written.
 * TileRegionWithModule stands apart from this search: it needs Vector1 and Vector2 to be set
 * already.
 */
#include "model/tiling/TileModuleTools.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/tiling/TilePattern.h"

namespace tessor::TileModuleTools {
namespace {

using Geom2D::AreaTools::CleanShape;

Area Moved(const Area& area, Float2 step) { return area.Translate(step.X, step.Y); }

// Takes `area` by value because Intersect changes it in place. The result is in mm².
double GetOverlap(Area area, const Area& other) {
  area.Intersect(other);
  return area.CalculateArea();
}

bool IsOneRing(const Area& area) { return Area::GetRingsNumber(area) == 1; }

// The steps by which the tile may repeat: each moves a copy so that one of its outer corners fills a notch of the tile.
// Where that gives a single step, the tile and its copy are taken as one shape, whose notches give more.
std::vector<Float2> FindCandidates(const Area& outline) {
  constexpr int OuterCorner = 1, Notch = -1;
  const std::vector<Point2D> corners = GetCornerPoints(outline, OuterCorner);
  std::vector<Float2> steps;
  Area grown = outline;
  // The notches are gathered once per pass, although `grown` changes during it. An L with its
  // notch at (1, 1) and outer corners at (0, 0), (2, 0), (2, 1), (1, 2) and (0, 2) gets only the
  // step (1, 1) in the first pass, as the other corners would make the copy overlap.
  for (int pass = 0; pass < 2 && steps.size() < 2; pass++)
    for (const Point2D& notch : GetCornerPoints(grown, Notch))
      for (const Point2D& corner : corners) {
        const Float2 step = Geom2D::Convert::Cast((notch - corner).GetPoint());
        Area both = Moved(grown, step);
        if (notch == corner || std::ranges::count(steps, step) || GetOverlap(both, grown) > 0) continue;
        both.Add(outline);
        // A copy that lies apart from the tile, or encloses a gap with it, leaves more than one
        // ring.
        if (!IsOneRing(both)) continue;
        steps.push_back(step);
        grown.Add(Moved(outline, step));
        grown = CleanShape(grown);
      }
  return steps;
}

}  // namespace

std::optional<RepeatVectors> SolveModule(const Area& tileShape, TileModule& module) {
  // A shape of several separate parts is refused at once, without trying the stripe.
  if (tileShape.GetSplitCopy().size() > 1) return std::nullopt;
  const auto vectors = CheckVectors(module, FindCandidates(tileShape), tileShape);
  return vectors ? vectors : SolveStripeModule(module);
}

std::optional<RepeatVectors> CheckVectors(const TileModule& module, std::vector<Float2> steps, const Area& outline) {
  constexpr float Zero = 1e-5f;
  const Float2 right(float(outline.GetBounds().Width), 0), down(0, float(outline.GetBounds().Height));
  // A plain rectangle has no notches and so arrives without steps. One of 400 x 200 first gets
  // (400, 0) and then, since that step has no Y part, (0, 200) as its partner.
  if (steps.empty()) steps = {right};
  if (steps.size() == 1 && std::abs(steps[0].X) < Zero) steps.push_back(right);
  if (steps.size() == 1 && std::abs(steps[0].Y) < Zero) steps.push_back(down);
  // A single slanting step gets no partner, and the pairs made from the first element aren't tried
  // then either.
  if (steps.size() < 2) return std::nullopt;

  std::vector<RepeatVectors> pairs = {{steps[0], steps[1]}};
  if (!module.Elements.empty()) {
    const Float2 size = module.Elements[0].TransformedSize();
    pairs.insert(pairs.end(), {{{size.X, 0}, down}, {right, Float2(0, size.Y)}});
  }
  for (const RepeatVectors& pair : pairs)
    if (CheckVectorsAreas(outline, pair.Vector1, *pair.Vector2)) return pair;
  return std::nullopt;
}

// Whether copies of the module, repeated along the two vectors, cover the plane without overlaps or gaps. Three by
// three copies are enough to test, since the middle one is then enclosed on all sides.
bool CheckVectorsAreas(const Area& moduleArea, Float2 vector1, Float2 vector2) {
  // A NaN or infinite coordinate makes the sum non-finite, so one check covers both. A zero step
  // fails by the overlap, because the copy lies on the module itself.
  for (const Float2 step : {vector1, vector2})
    if (!std::isfinite(step.X + step.Y) || GetOverlap(Moved(moduleArea, step), moduleArea) > 0) return false;
  Area all;
  for (const float i : {0, 1, 2})
    for (const float j : {0, 1, 2}) all.Add(Moved(moduleArea, vector1 * i + vector2 * j));
  // A gap within the block would add an inner ring, and copies that don't meet would leave several
  // outer ones.
  return IsOneRing(CleanShape(all));
}

std::optional<RepeatVectors> SolveStripeModule(TileModule& module) {
  std::optional<RepeatVectors> stripe;
  // The order of the elements matters: the first with room both ways decides at once, but an
  // earlier one without room, or with another direction than those before it, ends the search.
  for (const ModuleElement& element : module.Elements) {
    const FreeSteps free = CanElementBeTiled(module, element);
    if (free.AlongX && free.AlongY) return RepeatVectors{*free.AlongX, free.AlongY};
    const Float2 direction = free.AlongX ? Float2(1, 0) : Float2(0, 1);
    if (!free || (stripe && stripe->Vector1 != direction)) return std::nullopt;
    // This is a unit direction, such as (1, 0), and not a step with the element's length, unlike
    // the pair returned above.
    stripe = {direction, std::nullopt};
  }
  module.IsStripe = true;
  return stripe;
}

FreeSteps CanElementBeTiled(const TileModule& module, const ModuleElement& element) {
  const auto stepIfFree = [&](Float2 direction, float size) {
    const bool isFree = CheckElementDirection(module, element, direction, size) &&
                        CheckElementDirection(module, element, -direction, size);
    return isFree ? std::optional(direction * size) : std::nullopt;
  };
  const Float2 size = element.TransformedSize();
  return {stepIfFree({1, 0}, size.X), stepIfFree({0, 1}, size.Y)};
}

bool CheckElementDirection(const TileModule& module, const ModuleElement& element, Float2 direction, float size) {
  // Up to this much overlap counts as touching: 0.001 mm along an edge of 600 mm is 0.6 mm² and
  // passes.
  constexpr double Touching = 1;  // mm²
  return GetOverlap(Moved(Area(element.GetShape()), direction * size), module.GetShape()) <= Touching;
}

std::vector<Point2D> GetCornerPoints(const Geom2D::Line2DCollection& lines, int relativeCCW, bool getAll) {
  std::vector<Point2D> corners;
  // The lines are taken as one closed ring, so the side before the first is the last one. Adding
  // the size before subtracting 1 keeps the unsigned index from wrapping around.
  for (size_t i = 0; i < lines.size(); i++)
    if (getAll || lines[(i + lines.size() - 1) % lines.size()].RelativeCCW(lines[i].GetP2()) == relativeCCW)
      corners.push_back(lines[i].GetP1());
  return corners;
}

std::vector<Point2D> GetCornerPoints(const Geom2D::Shape& shape, int relativeCCW, bool getAll) {
  Geom2D::Line2DCollection lines = Geom2D::ShapeTools::CreateLinesFromShape(shape, nullptr, 1);
  // A side without length has no direction to measure a turn by, so it must go before neighbours
  // are compared.
  std::erase_if(lines, [](const Geom2D::Line2D& line) { return line.LengthSqr() == 0; });
  return GetCornerPoints(lines, relativeCCW, getAll);
}

// The lengths cancel out in atan2. For a = (0, 1) and b = (1, 0) it gets 1 and 0, which gives π/2.
float GetAngle(Float2 a, Float2 b) { return std::atan2(a.Y * b.X - a.X * b.Y, Float2::Dot(a, b)); }

std::vector<SingleTile> TileRegionWithModule(const TileModule& module, const Area& regionArea) {
  constexpr float LeastAngle = 0.1f;
  const float angle = std::abs(GetAngle(module.Vector1, module.Vector2));
  // NaN needs its own check, since it fails both comparisons. The limits refuse vectors within
  // about 5.7° of parallel or opposite.
  if (std::isnan(angle) || angle < LeastAngle || angle > std::numbers::pi_v<float> - LeastAngle) return {};

  std::vector<SingleTile> tiles;
  for (const ModuleElement& element : module.Elements) {
    const Rectangle2D bounds = element.GetShape();
    // Each element is laid as a pattern of its own, with its bounds as an unturned tile, so the
    // result is grouped by element.
    const TilePattern pattern{{bounds.Width, bounds.Height},
                              Angle::Zero,
                              Vector2D(module.Vector1),
                              Vector2D(module.Vector2),
                              {{bounds.Center(), Angle::Zero}}};
    for (const TileTransfrom& place : CalculateTilesPositionList(pattern, {regionArea, {}, {}, {}})) {
      SingleTile::Cut tile;
      tile.Tile =
          Area(place.Position.X - bounds.Width / 2, place.Position.Y - bounds.Height / 2, bounds.Width, bounds.Height);
      tile.UVs = {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}};
      // The position list may hold tiles that miss the region, and these are dropped here.
      if (GetOverlap(tile.Tile, regionArea) > 0) tiles.emplace_back(std::move(tile), Angle::Zero, 0);
    }
  }
  return tiles;
}

}  // namespace tessor::TileModuleTools
