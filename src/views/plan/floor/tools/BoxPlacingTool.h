#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/BoxPlacing.h"
#include "views/constraints/BoxSpace.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/plan/tools/PlacingTool.h"

namespace tessor {

template <class TShape>
class UiAdapterShape;
struct PolygonShape;

// Places a box in the plan, at the nearest place where it fits into the room. If there is none, the user is told, and
// the box stays in hand.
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
  // Empty if the box fits nowhere.
  virtual std::optional<BoxObjectPositionInfo> FindPosition(Distance2 snapped, Distance2 unsnapped) const;

 private:
  bool Place() final;
  virtual void Create() = 0;  // puts the element where the preview is, selects it and tells the view model
  void MoveBox(Distance2 snapped, Distance2 unsnapped);
  BoxSpace GetSpace() const;

  const Ref<IBoxPositionedItem> _box;
  const BoxObjectPositionInfo _wanted;  // the size, and the height above the floor, that the box should have
  RectangularDimensionShape _dimensions;
  const Ref<UiAdapterShape<PolygonShape>> _outline;
  bool _fits = false;
};

}  // namespace tessor
