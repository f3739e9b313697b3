#include "commands/updates/CorrectedSide.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>

#include "math/primitives/BoundingBoxN.h"
#include "model/derived/RegionFrame.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

bool Touch(float a, float b) { return std::abs(a - b) < Tolerances::Touching; }

// Others, as that of a slope, don't tell how far anything has moved along the side.
bool IsUpright(const LineSegment& edge) { return Touch(edge.Start.X, edge.End.X); }

// The bounds of the whole side, from its first corner to the last.
BoundingBoxN<Float2> GetBounds(const SurfaceEdges& edges) {
  std::vector<Float2> corners;
  for (const LineSegment& edge : edges[AtShell]) corners.insert(corners.end(), {edge.Start, edge.End});
  return BoundingBoxN<Float2>::FromPoints(corners);
}

RegionFrame GetFrame(const FormerPlace& place) {
  const Geom2D::Rectangle2D bounds = place.Placement.OriginalArea.GetBounds();
  return RegionFrame(
      AffineTransform::CreateTransform(bounds.Width, bounds.Height, 0, {bounds.CenterX(), bounds.CenterY()}));
}

// The upright edges at which an area ends on one side. If it sticks out beyond all of them, that is the last one.
std::vector<LineSegment> FindEdgesAt(const RegionFrame& area, Float2 direction, std::vector<LineSegment> edges) {
  const auto getPart = [&](const LineSegment& edge) { return area.GetPartAt(direction, edge, -Tolerances::Touching); };
  std::erase_if(edges, [&](const LineSegment& edge) { return !IsUpright(edge) || !getPart(edge); });
  const float side = area.GetPlace(direction), opposite = Tolerances::Touching - side;
  float last = opposite;
  for (const LineSegment& edge : edges) last = std::max(last, getPart(edge)->Places.Max);
  const float seen = last > opposite ? std::min(side, last) : side;
  std::erase_if(edges, [&](const LineSegment& edge) {
    const Range<float> places = getPart(edge)->Places;
    return !Touch(places.GetNearest(seen), seen);
  });
  return edges;
}

// From where to where an upright edge reaches, above the floor and up to `ceiling`.
Range<float> GetHeights(const LineSegment& edge, const BoundingBoxN<Float2>& side, float ceiling) {
  const auto [upper, lower] = std::minmax({edge.Start.Y, edge.End.Y});  // places on a face run down
  return {side.Maximum.Y - lower, std::min(side.Maximum.Y - upper, ceiling)};
}

// Where the openings or blocks of some height begin and end along the side, one after the other. An end is empty if it
// isn't seen, as in a corner or beside a higher block.
std::vector<std::optional<float>> FindEnds(const Range<float>& heights, std::vector<LineSegment> edges,
                                           const BoundingBoxN<Float2>& side, float ceiling) {
  const auto isLast = [](const LineSegment& other) { return other.Start.Y < other.End.Y; };
  std::erase_if(edges, [&](const LineSegment& other) {
    const Range<float> others = GetHeights(other, side, ceiling);
    return !Touch(heights.Min, others.Min) || !Touch(heights.Max, others.Max) || Touch(other.Start.X, side.Minimum.X) ||
           Touch(other.Start.X, side.Maximum.X);
  });
  std::ranges::sort(edges, {}, [&](const LineSegment& other) {
    return other.Start.X + (isLast(other) ? Tolerances::Touching : 0);  // two walls in line meet there
  });
  std::vector<std::optional<float>> ends;
  const auto isLastNext = [&] { return ends.size() % 2 != 0; };
  for (const LineSegment& other : edges) {
    if (isLast(other) != isLastNext()) ends.emplace_back();
    ends.emplace_back(other.Start.X - side.Minimum.X);
  }
  if (isLastNext()) ends.emplace_back();
  return ends;
}

// What has become of an edge. It is unseen if it is there, but in a corner or beside a higher block, and lost if others
// like it have come or gone.
struct EdgeMove {
  enum class Result { Found, Unseen, Lost } Is;
  float By = 0;  // along the side, if it is found
};

// Openings and blocks that are equally high keep their order. They are compared below the lower one of both ceilings,
// so that a corrected height hides none.
EdgeMove FindMove(const LineSegment& edge, const SurfaceEdges& before, const SurfaceEdges& present, SurfaceEnd kind) {
  const BoundingBoxN<Float2> side = GetBounds(before), presentSide = GetBounds(present);
  const float ceiling = std::min(side.GetDimensions().Y, presentSide.GetDimensions().Y);
  const Range<float> heights = GetHeights(edge, side, ceiling);
  const auto former = FindEnds(heights, before[kind], side, ceiling),
             ends = FindEnds(heights, present[kind], presentSide, ceiling);
  const auto was = std::ranges::find(former, edge.Start.X - side.Minimum.X);
  if (was == former.end() || former.size() != ends.size()) return {EdgeMove::Result::Lost};
  const std::optional<float> is = ends[was - former.begin()];
  return is ? EdgeMove{EdgeMove::Result::Found, *is - **was} : EdgeMove{EdgeMove::Result::Unseen};
}

PlacesAlong FindPlaces(const std::vector<CorrectedSide::Area>& areas) {
  std::vector<PlacesAlong::Known> known, seams;
  std::vector<std::pair<SurfaceEnd, PlacesAlong::Known>> guessed;
  std::vector<PlacesAlong::Covered> covered;
  const auto add = [&](SurfaceEnd kind, const PlacesAlong::Known& place) {
    (kind == AtSeams ? seams : known).push_back(place);
  };
  for (const auto& [before, present, inRoom, moves] : areas) {
    const BoundingBoxN<Float2> was = GetBounds(before->Edges), is = GetBounds(*present);
    if (known.empty()) known = {{0, 0}, {was.GetDimensions().X, is.GetDimensions().X}};
    const RegionFrame frame = GetFrame(*before);
    const Float2 start = frame.GetPoint({-1, -1}) - was.Minimum, end = frame.GetPoint({1, 1}) - was.Minimum;
    // Places on a face run down.
    covered.push_back({{start.X, end.X}, was.GetDimensions().Y - std::max(start.Y, 0.0f)});
    for (const auto& [place, move] : {std::pair(start.X, moves[0]), {end.X, moves[1]}})
      if (move) known.push_back({place, place + *move - (is.Minimum.X - was.Minimum.X)});
    for (const SurfaceEnd kind : {AtSeams, AtOpenings, AtBlocks})
      for (const auto& [direction, place, placeInRoom] :
           {std::tuple(-Float2::UnitX(), start.X, inRoom.Min), {Float2::UnitX(), end.X, inRoom.Max}})
        for (const LineSegment& edge : FindEdgesAt(frame, direction, before->Edges[kind])) {
          const EdgeMove move = FindMove(edge, before->Edges, *present, kind);
          const float stayed = std::clamp(placeInRoom, is.Minimum.X, is.Maximum.X) - is.Minimum.X;
          if (move.Is == EdgeMove::Result::Found) add(kind, {place, place + move.By});
          if (move.Is == EdgeMove::Result::Lost) guessed.push_back({kind, {place, stayed}});
        }
  }
  // An area stays in its place in the room beside what is lost, unless a seam that was found there tells more.
  std::erase_if(guessed, [&](const auto& guess) {
    return std::ranges::any_of(seams, [&](const auto& seam) { return Touch(seam.Was, guess.second.Was); });
  });
  for (const auto& [kind, place] : guessed) add(kind, place);
  return PlacesAlong(known, seams, covered);
}

}  // namespace

CorrectedSide::CorrectedSide(const std::vector<Area>& areas) : _places(FindPlaces(areas)) {}

float CorrectedSide::GetMove(const Area& area, Float2 way) const {
  const float start = GetBounds(area.Before->Edges).Minimum.X;
  const float place = GetFrame(*area.Before).GetPoint({way.X > 0 ? 1.0f : -1.0f, 0}).X - start;
  return way.X * (_places.GetMove(place) + GetBounds(*area.Present).Minimum.X - start);
}

}  // namespace tessor
