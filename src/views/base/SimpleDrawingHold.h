#pragma once

namespace tessor {

class View2DBase;

// Switches a view's `SimpleDrawingMode` on and off for one owner. The mode is reference-counted, so `Set` ignores a
// repeated value: the owner is counted once at most, and never takes back another owner's count.
class SimpleDrawingHold {
 public:
  explicit SimpleDrawingHold(View2DBase& view) : _view(view) {}
  void Set(bool isHeld);

 private:
  View2DBase& _view;
  bool _isHeld = false;
};

}  // namespace tessor
