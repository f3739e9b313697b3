#pragma once
#include <optional>

#include "views/dimensions/DimensionedShapes.h"
#include "views/plan/tools/PlacingTool.h"
#include "views/wallfloor/RectangularObjectConstraintHelper.h"

namespace tessor {

template <class TShape>
class UiAdapterShape;
struct BoxObjectPositionInfo;
struct Image;
struct PolygonShape;
struct RoomObject;
struct RoomObjectData;

namespace FloorBehaviors {

// Places an object of a catalogue, parallel to the nearest wall.
class RoomObjectCreateBehavior : public PlacingTool {
 public:
  explicit RoomObjectCreateBehavior(Ref<RoomObjectData> roomObjectData);

  void OnActivate() override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;

  BoxObjectPositionInfo GetPositionAt(Distance2 snapped, Distance2 unsnapped) const;
  BoxObjectPositionInfo TurnToNearestWall(Distance2 pointer) const;
  bool IsCenteredOnTiles(const BoxObjectPositionInfo& position) const;

  const Ref<RoomObject> _preview;  // in no room
  RectangularDimensionShape _previewDimensionShape;
  const Ref<UiAdapterShape<Image>> _picture;
  const Ref<UiAdapterShape<PolygonShape>> _outline;
  std::optional<RectangularObjectConstraintHelper> _constraint;  // none in a room without walls
};

}  // namespace FloorBehaviors

}  // namespace tessor
