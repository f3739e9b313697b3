#pragma once

namespace tessor {

class View2DBase;

// One wish to see a view drawn simply. Several make no difference, and taking it back twice takes nothing from others.
class SimpleDrawingHold {
 public:
  explicit SimpleDrawingHold(View2DBase& view) : _view(view) {}
  void Set(bool isHeld);

 private:
  View2DBase& _view;
  bool _isHeld = false;
};

}  // namespace tessor
