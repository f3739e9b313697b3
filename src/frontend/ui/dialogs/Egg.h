#pragma once
#include <string>

#include "engine/Component.h"

namespace tessor {

// An Easter egg: activates the children of its scene object when the user types the secret word.
class Egg : public engine::Component {
 public:
  static Egg& Build(engine::SceneObject& workArea);
  void OnFrame() override;

 private:
  std::string _keys;  // the letters whose keys were released since the last check
};

}  // namespace tessor
