#pragma once
#include "views/plan/tools/PlacingTool.h"

namespace tessor {

struct RoofBevel;
struct Wall;

// Puts a roof slope above the nearest wall, if that has none yet. A click elsewhere ends the tool.
class RoofBevelCreateBehavior : public PlacingTool {
 public:
  RoofBevelCreateBehavior();

  void OnActivate() override;

 private:
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;

  const Ref<RoofBevel> _preview;  // not added to the room
  Ref<Wall> _wall;                // the wall that gets the slope; null if there is none to take it
};

}  // namespace tessor
