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

  // For snapping in the plan: the opening snaps by the corners of its outline, and moves only along its host.
  std::vector<Distance2> GetOutline() const;
  std::unique_ptr<ISnapMovementProvider> GetMovementProvider() const;

  // Places the opening with its middle as near to `pointer` as the host allows. Empty if it doesn't fit the host.
  static std::optional<AperturePlacement> Find(const IAperturable& host, const AperturableData& place, Distance width,
                                               Distance height, Distance top, Distance2 pointer);
  // The segment of the plan, in mm, on which the opening may start; empty if it doesn't fit.
  static std::optional<LineSegment> GetPossibleStarts(const AperturableData& place);
};

// The heights at which openings are placed by default are in views/constraints/AperturePlacementHelper.h.
namespace AperturePlacementHelper {

// Places an opening in the nearest host for `hostType`, with its middle at `position` on the plan. Empty if there is no
// host or the opening doesn't fit.
std::optional<AperturePlacement> FindPlacement(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                               Distance2 position, OpeningType hostType);

}  // namespace AperturePlacementHelper

}  // namespace tessor
