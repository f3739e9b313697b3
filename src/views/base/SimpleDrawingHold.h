#pragma once

namespace tessor {

class View2DBase;

// One owner's share in a view's `SimpleDrawingMode`, which is reference-counted. `Set` ignores a repeated value, so
// that the owner is counted once at most and never releases another owner's share.
class SimpleDrawingHold {
 public:
  explicit SimpleDrawingHold(View2DBase& view) : _view(view) {}
  void Set(bool isHeld);

 private:
  View2DBase& _view;
  bool _isHeld = false;
};

}  // namespace tessor
