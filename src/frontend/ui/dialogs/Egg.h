#pragma once
#include <string>

#include "engine/Component.h"

namespace tessor {

// Shows what lies below its object to those who type the right word.
class Egg : public engine::Component {
 public:
  static Egg& Build(engine::SceneObject& workArea);
  void OnFrame() override;

 private:
  std::string _keys;  // released since the last check
};

}  // namespace tessor
