/*
 * Shows one owner's lines at a time. A change of an owner's lines leads to Redraw, which picks the
 * owner, fills the layer and has PlaceLabels sort out overlaps. A zoom change only updates the
 * drawables in place and places the labels again. Owner and drawer hold plain pointers to each
 * other, and whichever is destroyed first removes the other's.
 */
#include "views/dimensions/DimensionDrawer.h"

#include <algorithm>

#include "views/dimensions/LabelPlacer.h"
#include "views/dimensions/ParameterModifiers.h"
#include "views/drawing/IZoomChangeNotifier.h"

namespace tessor {

DimensionLines::~DimensionLines() {
  if (!_drawer) return;
  // Has to come before Redraw, which would otherwise still consider the lines of the object that
  // is being destroyed.
  std::erase(_drawer->_owned, this);
  _drawer->Redraw();
}

void DimensionLines::SetDrawnParameters(const std::vector<DimensionParameters>& lines) {
  Show(LengthParameterModifier::ProcessDimensionParameters(lines));
}

void DimensionLines::Show(std::vector<DimensionParameters> lines, std::vector<AngleDimensionParameters> angles) {
  if (lines.empty() && _lines.empty()) return;
  _lines = std::move(lines);
  _angles = std::move(angles);
  if (_drawer) _drawer->Redraw();
}

DimensionDrawer::DimensionDrawer(IZoomChangeNotifier& view)
    : _layer(New<SimpleDrawingLayer2D>("Dimensions drawing layer")), _zoom(view.Zoom()) {
  SubscribeTo(*this, view.ZoomChanged(), [this](float zoom) {
    _zoom = zoom;
    for (Dimension2D& line : _pool) line.UpdateZoom(zoom);
    for (AngleDimension& angle : _angles) angle.UpdateZoom(zoom);
    PlaceLabels();
  });
}

DimensionDrawer::~DimensionDrawer() {
  for (DimensionLines* lines : _owned) lines->_drawer = nullptr;
}

Ref<DimensionedShapeBase> DimensionDrawer::GetShapeForObject(const ModelObject& element) const {
  if (const auto shape = _shapes.Find(element)) return shape;
  throw InvalidOperationError("The element has no dimensions.");
}

std::unique_ptr<DimensionLines> DimensionDrawer::AddLines(DimensionRank rank) {
  auto lines = std::make_unique<DimensionLines>(*this, rank);
  _owned.push_back(lines.get());
  return lines;
}

void DimensionDrawer::Redraw() {
  _layer->Clear();
  _angles.clear();
  _shownLines = 0;
  const DimensionLines* shown = nullptr;
  // Owners without lines don't hide those of lower rank. Of equal ranks the owner added last wins,
  // because of the `>=`.
  for (const DimensionLines* lines : _owned)
    if (!lines->_lines.empty() && (!shown || lines->_rank >= shown->_rank)) shown = lines;
  if (!shown) return;

  for (const DimensionParameters& line : shown->_lines) {
    if (_shownLines < _pool.size())
      _pool[_shownLines].UpdateDimensions(line, _zoom);
    else
      _pool.emplace_back(line, _zoom);
    _layer->AddItems(_pool[_shownLines++].GetShapes());
  }
  for (const AngleDimensionParameters& angle : shown->_angles)
    _layer->AddItems(_angles.emplace_back(angle, _zoom).GetShapes());
  PlaceLabels();
}

// The order sets the precedence: reserved places first, then the angles' labels, and last the
// lines' labels, which have to make way for both.
void DimensionDrawer::PlaceLabels() {
  if (_shownLines == 0) return;
  LabelPlacer labels(_zoom);
  ReservePlaces(labels);
  for (AngleDimension& angle : _angles) angle.PlaceLabel(labels);
  Dimension2D::PlaceLabels(std::span(_pool).first(_shownLines), labels);
}

void DimensionDrawer::Deactivate() {
  _handle.UnsubscribeAll();
  // The lists are emptied directly, as ClearDimensions would redraw for each owner. The pool may
  // go only after Redraw has set `_shownLines` to 0.
  for (DimensionLines* lines : _owned) lines->_lines.clear();
  Redraw();
  _pool.clear();
}

}  // namespace tessor
