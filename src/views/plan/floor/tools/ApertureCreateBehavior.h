#pragma once
#include <optional>

#include "views/dimensions/DimensionedShapes.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/plan/tools/PlacingTool.h"
#include "views/wallfloor/AperturePlacement.h"

namespace tessor {

namespace FloorBehaviors {

// Places a door or window in the nearest wall, block or roof slope that takes one.
class ApertureCreateBehavior : public PlacingTool {
 public:
  ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size);

  // Whether any wall of the room is at least `length` long.
  static bool HasApplicableLocationForAperture(const Room& room, Distance length);

  void OnActivate() override;
  void OnTap(const TouchEvent& e) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;

 private:
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;
  std::optional<AperturePlacement> FindPlacement(Distance2 position) const;

  const Ref<const ConstructiveAperture> _data;
  const Distance3 _size;
  std::optional<AperturePlacement> _placement;  // none until the preview has found a host
  const Ref<Aperture> _preview;                 // not added to the room
  ApertureDimensionedShape _previewDimensionedShape;
  ApertureDrawer::ApertureUIAdapterShapeContainer _previewShapes;
};

}  // namespace FloorBehaviors

}  // namespace tessor
