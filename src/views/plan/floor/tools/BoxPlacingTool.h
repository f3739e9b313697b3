#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/BoxSpace.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/plan/tools/PlacingTool.h"

namespace tessor {

template <class TShape>
class UiAdapterShape;
class RectangularObjectConstraintHelper;
struct PolygonShape;

// Places a box in the plan, parallel to the nearest wall. The walls hold it inside the room.
class BoxPlacingTool : public PlacingTool {
 public:
  void OnActivate() override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 protected:
  // `box` is a preview that isn't in the room. Its size and its height above the floor must be set already.
  BoxPlacingTool(const Ref<IBoxPositionedItem>& box, const RectangularDimensionShape& dimensions,
                 const Ref<UiAdapterShape<PolygonShape>>& outline);

  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  const BoxObjectPositionInfo& Position() const { return *_box->Position; }
  virtual BoxObjectPositionInfo GetPositionAt(Distance2 snapped, Distance2 unsnapped) const;

 private:
  // Keeps the turned box inside the room around `place`; empty if nothing holds it.
  std::optional<RectangularObjectConstraintHelper> GetWalls(Distance2 place, Angle rotation) const;

  const Ref<IBoxPositionedItem> _box;
  const Distance _height;  // of the box's middle above the floor, where nothing holds the box lower
  RectangularDimensionShape _dimensions;
  const Ref<UiAdapterShape<PolygonShape>> _outline;
  std::optional<BoxSpace> _space;
};

}  // namespace tessor
