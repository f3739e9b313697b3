#pragma once
#include "views/plan/floor/tools/BoxPlacingTool.h"

namespace tessor {

struct Image;
struct RoomObject;
struct RoomObjectData;

namespace FloorBehaviors {

// Places an object of a catalogue.
class RoomObjectCreateBehavior : public BoxPlacingTool {
 public:
  explicit RoomObjectCreateBehavior(Ref<RoomObjectData> roomObjectData);

  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;

 private:
  explicit RoomObjectCreateBehavior(const Ref<RoomObject>& preview);
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;

  const Ref<RoomObject> _preview;  // in no room
  const Ref<UiAdapterShape<Image>> _picture;
};

}  // namespace FloorBehaviors

}  // namespace tessor
