#pragma once
#include <unordered_map>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// Recolours drawables temporarily; `RemoveHighlights` restores their own look.
class ShapeHighlights {
 public:
  // Sets the fill colour and, unless `hint` is None, the drawable's z-index hint.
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

  std::unordered_map<Ref<IUiAdapterShape>, Look> _looks;  // each drawable's look before it was highlighted
};

}  // namespace tessor
