#pragma once
#include <vector>

#include "engine/ui/Label.h"
#include "frontend/ui/SlidingCard.h"

namespace tessor {

// Tells those who look for a fault what the planner runs on.
class DebugWindow : public SlidingCard {
 public:
  void AddContent(engine::SceneObject& card);
  void OnEnabled() override;

 private:
  std::vector<engine::Alive<engine::Label>> _values;
};

}  // namespace tessor
