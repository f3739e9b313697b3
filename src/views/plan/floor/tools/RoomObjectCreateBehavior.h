#pragma once
#include "views/plan/floor/tools/BoxPlacingTool.h"
#include "views/plan/tools/SocketPlugging.h"

namespace tessor {

struct Image;

namespace FloorBehaviors {

// Places an object of a catalogue. One with a pin can be plugged into another.
class RoomObjectCreateBehavior : public BoxPlacingTool {
 public:
  explicit RoomObjectCreateBehavior(Ref<RoomObjectData> roomObjectData);

  void OnActivate() override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  explicit RoomObjectCreateBehavior(const Ref<RoomObject>& preview);
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  std::optional<BoxObjectPositionInfo> FindPosition(Distance2 snapped, Distance2 unsnapped) const override;
  void Create() override;
  void Cancel() override;

  const Ref<RoomObject> _preview;  // not added to the room
  const Ref<UiAdapterShape<Image>> _picture;
  SocketPlugging _plugging{*this, [this] { return _preview; }};
};

}  // namespace FloorBehaviors

}  // namespace tessor
