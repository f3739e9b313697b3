/*
 * Makes line and point targets whose callbacks record what was snapped to, and turns these records
 * into a drawing layer. A target holds its feedback by shared ownership, so the object must itself
 * be owned by a shared pointer before `MakeTarget` is called. A snap has to be notified before the
 * layer is requested. The records are not cleared here, so one object gathers the snaps of all its
 * targets.
 */
#include "views/snapping/SnappingFeedback.h"

#include "model/settings/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

namespace {

template <class TShape>
Ref<IUiAdapterShape> MakeFeedbackShape(const TShape& shape, ZIndexHint hint = ZIndexHint::SnappingLine) {
  return MakeDrawable(shape, hint, {New<SnappingFeedbackTag>()});
}

}  // namespace

// The callbacks may capture `this`: a target keeps its feedback alive through its `SnappingFeedback`.
LineSnappingPrimitive SnappingFeedback::MakeTarget(const LineN<Float2>& line, float weight) {
  return {{.Weight = weight,
           .SnappingFeedback = shared_from_this(),
           .OnSnapped = [this, line](Float2) { _snappedLines.push_back(line); }},
          line};
}

PointSnappingPrimitive SnappingFeedback::MakeTarget(Float2 point, float weight) {
  return {{.Weight = weight,
           .SnappingFeedback = shared_from_this(),
           .OnSnapped = [this, point](Float2) { _snappedPoints.push_back(point); }},
          point};
}

Ref<IDrawingLayer2D> SnappingFeedback::GetFeedbackDrawingLayer(float zoom) {
  if (_snappedLines.empty() && _snappedPoints.empty())
    throw InvalidOperationError("getting feedback for unsnapped primitive.");
  const auto layer = New<SimpleDrawingLayer2D>(_layerName);
  if (!_body.empty())
    layer->AddItem(MakeFeedbackShape(
        PolygonShape(_body, {Settings::ConstructionSnappingColor}, {Settings::ConstructionStrokeColor}),
        ZIndexHint::SnappingBody));
  // Without a pen the snapped lines are left out without an error, so the layer may hold the body
  // alone or nothing.
  if (_linePen)
    for (const auto& line : _snappedLines) layer->AddItem(MakeFeedbackShape(LineShape(line, *_linePen)));
  if (_ringPen) {
    // The ring is drawn in world units, so its screen radius is converted at the current zoom; a
    // layer kept for another zoom would show rings of the wrong size.
    const float radius = CoordinateSpaceConverter::ScreenToWorld(_ringRadius, zoom).ToMM();
    for (const Float2 point : _snappedPoints)
      layer->AddItem(MakeFeedbackShape(Pie(point, radius, {Colors::Empty}, *_ringPen)));
  }
  return layer;
}

}  // namespace tessor
