#include "views/dimensions/DimensionDrawer.h"

#include <algorithm>

#include "views/dimensions/LabelPlacer.h"
#include "views/dimensions/ParameterModifiers.h"
#include "views/drawing/IZoomChangeNotifier.h"

namespace tessor {

DimensionDrawer::DimensionDrawer(IZoomChangeNotifier& view)
    : _layer(New<SimpleDrawingLayer2D>("Dimensions drawing layer")), _zoom(view.Zoom()) {
  SubscribeTo(*this, view.ZoomChanged(), [this](float zoom) {
    _zoom = zoom;
    for (Dimension2D& line : _pool) line.UpdateZoom(zoom);
    for (AngleDimension& angle : _angles) angle.UpdateZoom(zoom);
    PlaceLabels();
  });
}

Ref<DimensionedShapeBase> DimensionDrawer::GetShapeForObject(const ModelObject& element) const {
  if (const auto shape = _shapes.Find(element)) return shape;
  throw InvalidOperationError("The element has no dimensions.");
}

void DimensionDrawer::SetDrawnParameters(const std::vector<DimensionParameters>& lines) {
  _lines = LengthParameterModifier::ProcessDimensionParameters(lines);
  _angles.clear();
}

void DimensionDrawer::UpdateDimensions() {
  _layer->Clear();
  if (_isHidden) return;
  for (size_t i = 0; i < _lines.size(); i++) {
    if (i < _pool.size())
      _pool[i].UpdateDimensions(_lines[i], _zoom);
    else
      _pool.emplace_back(_lines[i], _zoom);
    _layer->AddItems(_pool[i].GetShapes());
  }
  for (const AngleDimension& angle : _angles) _layer->AddItems(angle.GetShapes());
  PlaceLabels();
}

void DimensionDrawer::PlaceLabels() {
  if (_lines.empty()) return;
  LabelPlacer labels(_zoom);
  ReservePlaces(labels);
  for (AngleDimension& angle : _angles) angle.PlaceLabel(labels);
  // `_pool` can be shorter than `_lines` between `SetDrawnParameters` and `UpdateDimensions`.
  Dimension2D::PlaceLabels(std::span(_pool).first(std::min(_lines.size(), _pool.size())), labels);
}

void DimensionDrawer::ClearDimensions() {
  _lines.clear();
  _angles.clear();
  _layer->Clear();
}

void DimensionDrawer::SetHidden(bool isHidden) {
  _isHidden = isHidden;
  UpdateDimensions();
}

void DimensionDrawer::Deactivate() {
  _handle.UnsubscribeAll();
  ClearDimensions();
  _pool.clear();
}

void DimensionDrawer::Show(std::vector<DimensionParameters> lines,
                           const std::vector<AngleDimensionParameters>& angles) {
  _lines = std::move(lines);
  _angles.clear();
  for (const AngleDimensionParameters& angle : angles) _angles.emplace_back(angle, _zoom);
  UpdateDimensions();
}

}  // namespace tessor
