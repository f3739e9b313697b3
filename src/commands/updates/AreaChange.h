#pragma once
#include <array>
#include <optional>
#include <vector>

#include "model/derived/RegionFrame.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

class CorrectedSide;

// How far each side of one drawn area moves when its surface changes. DrawnAreas tells the rules, and from which of its
// former places the area starts.
namespace DrawnAreas {

constexpr float SamePlace = 0.05f;  // mm; more than rounding changes

struct EdgeChange {
  SurfaceEdges Present;
  // Those at which what is seen would end if nothing had changed. They are still there, though something may have been
  // pushed before them.
  std::vector<LineSegment> Unchanged;
  bool IsUpright;  // whether they are on a wall or a slope
  // Whether something has come or gone, or the project was just opened, so that nothing tells what an edge has become.
  bool AreRearranged;
  bool AreBlocksPushed;      // whether a block itself was moved or resized
  bool AreLengthsCorrected;  // whether walls were changed because a length or the height was typed
};

// An area before and after the change, as far as that is known.
struct MovedFrame {
  RegionFrame Was, Is;
};

// At what the sides of an area stay. If no block was pushed, they have only been found to stand elsewhere, and what
// touched one still does, whichever came first.
std::array<std::optional<SurfaceEnd>, 4> GetHolds(const FormerPlace& before, const RegionFrame& was,
                                                  const EdgeChange& edges);

// What an area is placed by.
struct AreaChange {
  const SurfaceRegion& Area;
  const FormerPlace& Before;
  const EdgeChange& Edges;
  const CorrectedSide* Side;  // on which it lies, if a length was corrected
  const MovedFrame& Own;
  const std::vector<MovedFrame>& Frames;  // of all areas on the face
  std::optional<Float2> MoveWithTiles;    // below, if the area cuts none
  const MovedFrame* Below = nullptr;      // the area that has these tiles, if it isn't the whole wall
  std::array<std::optional<SurfaceEnd>, 4> Holds = GetHolds(Before, Own.Was, Edges);
};

// Where the area goes as its sides move.
AffineTransform GetPlacement(const AreaChange& area);

// If something has come or gone, areas stay. But tiles among others that have moved would be cut, such as a decor, and
// go to the nearest joints if nothing is in the way.
AffineTransform GetPlacementAmongTiles(const AreaChange& area);

// How far the first and the last side of an area go along a wall with the tiles below, if they do.
std::array<std::optional<float>, 2> GetMovesWithTiles(const AreaChange& area);

// An area that was drawn or edited by hand. What comes to its sides later only happens to touch them, so a side that
// has stayed holds on to what it did. In a room that was just opened or rearranged, a block can have come later, too.
FormerPlace Place(const SurfaceRegion& area, const EdgeChange& change);

}  // namespace DrawnAreas

}  // namespace tessor
