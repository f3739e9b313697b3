#pragma once
#include "views/plan/wall/tools/WallPlacingTool.h"

namespace tessor {

struct ConstructiveAperture;

namespace WallBehaviors {

// Places a door or window in the shown wall, inside its outline.
class ApertureCreateBehavior : public WallPlacingTool {
 public:
  ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size);

 private:
  std::optional<PlaceAtWall> FindPlace(const Ref<Wall>& wall, BoxObjectPositionInfo box) override;
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;

  const Ref<const ConstructiveAperture> _data;
};

}  // namespace WallBehaviors

}  // namespace tessor
