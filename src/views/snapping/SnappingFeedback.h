#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "views/drawing/Shapes.h"
#include "views/snapping/SnappingSources.h"

namespace tessor {

// Makes the targets of a snapping factory, records which of them were snapped to, and draws those.
class SnappingFeedback : public ISnappingFeedback, public std::enable_shared_from_this<SnappingFeedback> {
 public:
  // Shows snapped lines with `linePen`; without a pen no lines are shown.
  explicit SnappingFeedback(std::string layerName = {}, std::optional<Pen> linePen = {})
      : _layerName(std::move(layerName)), _linePen(linePen) {}
  // Shows snapped points as rings of this radius on the screen.
  SnappingFeedback(Pen ringPen, Distance ringRadius) : _ringPen(ringPen), _ringRadius(ringRadius) {}

  // Sets the outline of the element that the targets belong to, which is then shown with them.
  void SetBody(std::vector<Float2> outline) { _body = std::move(outline); }

  LineSnappingPrimitive MakeTarget(const LineN<Float2>& line, float weight);
  PointSnappingPrimitive MakeTarget(Float2 point, float weight);

  // Raises an InvalidOperationError while nothing has snapped.
  Ref<IDrawingLayer2D> GetFeedbackDrawingLayer(float zoom) override;

 private:
  std::string _layerName;
  std::optional<Pen> _linePen, _ringPen;
  Distance _ringRadius;
  std::vector<Float2> _body;
  std::vector<LineN<Float2>> _snappedLines;
  std::vector<Float2> _snappedPoints;
};

}  // namespace tessor
