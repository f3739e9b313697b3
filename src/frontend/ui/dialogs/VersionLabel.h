#pragma once
#include "engine/Component.h"

namespace tessor {

// On a label: the program's version. Clicks go on to that of its core, and to the format of its project files.
class VersionLabel : public engine::Component {
 public:
  void OnEnabled() override;
  void OnClick() override;

 private:
  void Show() const;
  int _displayId = 0;
};

}  // namespace tessor
