/*
 * Saves a drawable's look before its first change and writes it back later, so callers may
 * recolour the same drawable repeatedly.
 */
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

IFilledShape& ShapeHighlights::ChangeFor(const Ref<IUiAdapterShape>& shape) {
  IFilledShape& filled = dynamic_cast<IFilledShape&>(*shape->Change());
  // `try_emplace` keeps an existing entry. If a wall is filled as selected and then as hovered,
  // its own look remains saved, not the selected one.
  _looks.try_emplace(shape, Look{filled.Brush, filled.Pen, shape->ZIndexHint()});
  return filled;
}

void ShapeHighlights::Fill(const Ref<IUiAdapterShape>& shape, Float4 color, ZIndexHint hint) {
  ChangeFor(shape).Brush = {color};
  if (hint != ZIndexHint::None) shape->SetZIndexHint(hint);
}

void ShapeHighlights::SetStrokeColor(const Ref<IUiAdapterShape>& shape, Float4 color) {
  ChangeFor(shape).Pen.Color = color;
}

void ShapeHighlights::SetPen(const Ref<IUiAdapterShape>& shape, const Pen& pen) { ChangeFor(shape).Pen = pen; }

void ShapeHighlights::RemoveHighlights() {
  for (const auto& [shape, look] : _looks) {
    IFilledShape& filled = dynamic_cast<IFilledShape&>(*shape->Change());
    filled.Brush = look.Brush;
    filled.Pen = look.Pen;
    shape->SetZIndexHint(look.Hint);
  }
  _looks.clear();
}

}  // namespace tessor
