#pragma once
#include <unordered_map>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// Colours drawables for a while, and gives them their own look back.
class ShapeHighlights {
 public:
  // Also lifts the drawable to another place in the order of drawing, if one is given.
  void Fill(const Ref<IUiAdapterShape>& shape, Float4 color, ZIndexHint hint = ZIndexHint::None);
  void SetStrokeColor(const Ref<IUiAdapterShape>& shape, Float4 color);
  void SetPen(const Ref<IUiAdapterShape>& shape, const Pen& pen);
  void RemoveHighlights();

 private:
  struct Look {
    tessor::Brush Brush;
    tessor::Pen Pen;
    ZIndexHint Hint;
  };
  IFilledShape& ChangeFor(const Ref<IUiAdapterShape>& shape);

  std::unordered_map<Ref<IUiAdapterShape>, Look> _looks;  // before the first change
};

}  // namespace tessor
