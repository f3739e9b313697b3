#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "commands/core/EditInfos.h"
#include "math/primitives/LineSegment.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
enum class OpeningType;
struct AperturableData;
struct Construction;
struct ConstructiveAperture;
struct IAperturable;
struct ISnapMovementProvider;
struct Room;

// Where a new door or window goes.
struct AperturePlacement {
  ApertureEditInfo Info;
  Ref<Construction> Host;
  Ref<ConstructionFace> Face;

  // In the plan it snaps by the corners of its outline, and moves along its host only.
  std::vector<Distance2> GetOutline() const;
  std::unique_ptr<ISnapMovementProvider> GetMovementProvider() const;

  // The middle of the opening comes as near to the pointer as the host allows. None if it doesn't fit there.
  static std::optional<AperturePlacement> Find(const IAperturable& host, const AperturableData& place, Distance width,
                                               Distance height, Distance top, Distance2 pointer);
  // Where in the plan, in mm, the opening may start; none if it doesn't fit.
  static std::optional<LineSegment> GetPossibleStarts(const AperturableData& place);
};

namespace AperturePlacementHelper {

// In the nearest host for such openings, with its middle at the position on the plan. None without a host, and where it
// doesn't fit.
std::optional<AperturePlacement> FindPlacement(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                               Distance2 position, OpeningType hostType);

}  // namespace AperturePlacementHelper

}  // namespace tessor
