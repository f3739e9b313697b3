#pragma once
#include <utility>

#include "views/constraints/BoxSpace.h"
#include "views/plan/tools/SocketPlugging.h"
#include "views/plan/wall/tools/WallPlacingTool.h"

namespace tessor {

struct MuralFactory;

namespace WallBehaviors {

// Places a box that touches the wall and stays in the room. A block that is too long for the wall is shortened; what
// still doesn't fit is turned, so that its side is at this wall and its back at the next.
class BoxAtWallPlacingTool : public WallPlacingTool {
 protected:
  template <class... Args>
  explicit BoxAtWallPlacingTool(Roof roof, Args&&... args)
      : WallPlacingTool(std::forward<Args>(args)...), _roof(roof) {}

 private:
  std::optional<PlaceAtWall> FindPlace(const Ref<Wall>& wall, BoxObjectPositionInfo inMiddle) override;
  Angle GetAngleAt(const BoxObjectPositionInfo& position) const override;
  BoxObjectPositionInfo TouchWall(BoxObjectPositionInfo box) const;
  std::optional<BoxObjectPositionInfo> Turn(BoxObjectPositionInfo box, const Wall& wall) const;
  ConstraintsExtensions::ClampPlace ClampAt(const Wall& wall, const BoxObjectPositionInfo& start) const;

  const Roof _roof;
  bool _isTurned = false;
};

class BlockCreateBehavior : public BoxAtWallPlacingTool {
 public:
  explicit BlockCreateBehavior(Ref<const MuralFactory> factory);

 private:
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;

  const Ref<const MuralFactory> _factory;
};

class RoomObjectCreateBehavior : public BoxAtWallPlacingTool {
 public:
  explicit RoomObjectCreateBehavior(Ref<RoomObjectData> data);
  void OnActivate() override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 pointer) const override;
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;
  bool StaysWhenLeft() const override { return false; }

  const Ref<RoomObjectData> _data;
  const Ref<RoomObject> _inHand = New<RoomObject>(_data);  // the object being placed; not added to the room
  SocketPlugging _plugging{*this, [this] { return _inHand; }};
};

}  // namespace WallBehaviors

}  // namespace tessor
