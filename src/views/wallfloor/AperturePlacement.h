#pragma once
#include <optional>

#include "commands/EditInfos.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
enum class OpeningType;
struct Construction;
struct ConstructiveAperture;
struct Room;

// Where a new door or window goes.
struct AperturePlacement {
  ApertureEditInfo Info;
  Ref<Construction> Host;
  Ref<ConstructionFace> Face;
};

namespace AperturePlacementHelper {

// In the nearest host for such openings, with its middle at the position on the plan. None without walls, and where it
// doesn't fit.
std::optional<AperturePlacement> FindPlacement(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                               Distance2 position, OpeningType hostType);

}  // namespace AperturePlacementHelper

}  // namespace tessor
