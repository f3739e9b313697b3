#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "commands/core/EditInfos.h"
#include "math/primitives/LineSegment.h"
#include "utility/Ref.h"
#include "views/constraints/BoxSpace.h"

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
                                               Distance height, Distance top, Roof roof, Distance2 pointer);
  // The segments of the plan, in mm, on which the opening may start; none if it doesn't fit. The roof slopes of a wall
  // either stop an opening or cut it.
  static std::vector<LineSegment> GetPossibleStarts(const AperturableData& place, Distance height, Roof roof);
};

// The heights at which openings are placed by default are in views/constraints/AperturePlacementHelper.h.
namespace AperturePlacementHelper {

// Places an opening in the host, with its middle at `position` on the plan. Below a roof slope a window may hang lower
// than usual. Empty if the opening doesn't fit.
std::optional<AperturePlacement> FindPlacement(const IAperturable& host, const ConstructiveAperture& data,
                                               Distance3 size, Distance2 position);
// The same in the nearest host for `hostType`. Empty, too, if there is no host.
std::optional<AperturePlacement> FindPlacement(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                               Distance2 position, OpeningType hostType);

}  // namespace AperturePlacementHelper

}  // namespace tessor
