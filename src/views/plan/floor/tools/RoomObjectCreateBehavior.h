#pragma once
#include "views/plan/floor/tools/BoxPlacingTool.h"

namespace tessor {

class SocketDrawingHelper;
struct Image;
struct RoomObject;
struct RoomObjectData;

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
  BoxObjectPositionInfo GetPositionAt(Distance2 snapped, Distance2 unsnapped) const override;
  bool Place() override;
  void Cancel() override;
  SocketDrawingHelper Sockets() const;
  void DrawSockets();

  const Ref<RoomObject> _preview;  // in no room
  const Ref<UiAdapterShape<Image>> _picture;
  const Ref<SimpleDrawingLayer2D> _socketMarkers = New<SimpleDrawingLayer2D>("SocketsDrawingLayer");
  bool _isOverSocket = false;  // the pointer, when it snapped last
};

}  // namespace FloorBehaviors

}  // namespace tessor
