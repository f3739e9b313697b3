#pragma once
#include "geometry/shapes/Area.h"
#include "model/derived/ApertureBinding.h"
#include "viewmodel/TypedSizes.h"

namespace tessor {

// Where an opening shall be, as far as there is room. What was typed last is kept, its distance or its mounting height,
// and the other one gives way.
struct WantedPlace : PlaceInHost {
  bool KeepsDistance = false;
  bool IsDistanceTyped = false;  // and not worked out from a width that was typed later
};

// Where an opening is, and the outline of the side in which it is. Another outline ends the typing: what gave way to
// the old one stays where people have seen it since.
struct PlaceInSide : PlaceInHost {
  Ref<Construction> Host;
  Area Side;

  bool operator==(const PlaceInSide& other) const {
    return PlaceInHost::operator==(other) && Host == other.Host && Side.OptimizedEquals(other.Side);
  }
};

using TypedOpening = TypedSizes<Aperture, PlaceInSide, WantedPlace>;

}  // namespace tessor
