#pragma once
#include "engine/Component.h"

namespace tessor {

// Shows the program's version in a label. Clicks cycle on to the core's version and the project file format's.
class VersionLabel : public engine::Component {
 public:
  void OnEnabled() override;
  void OnClick() override;

 private:
  void Show() const;
  int _displayId = 0;
};

}  // namespace tessor
