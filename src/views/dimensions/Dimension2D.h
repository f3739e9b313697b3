#pragma once
#include <span>
#include <vector>

#include "views/dimensions/DimensionParameters.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

class LabelPlacer;

// The drawables of one dimension line. Arrows, gaps and text keep their sizes on the screen at every zoom. Updates edit
// the drawables in place.
class Dimension2D {
 public:
  Dimension2D(DimensionParameters parameters, float zoom);
  void UpdateDimensions(DimensionParameters parameters, float zoom);
  void UpdateZoom(float zoom);
  // The drawables that the line's `DimensionType` uses: not every type has arrows and extension lines.
  std::vector<Ref<IUiAdapterShape>> GetShapes() const;

  // Shifts labels that would overlap each other or a text already in `labels`. A line's next update undoes the shift.
  static void PlaceLabels(std::span<Dimension2D> lines, LabelPlacer& labels);

 private:
  float Length() const { return _parameters.Point1.DistanceTo(_parameters.Point2).ToMM(); }
  void PlaceLabel(LabelPlacer& labels);
  void UpdateShapes();

  DimensionParameters _parameters;
  float _zoom;
  Ref<UiAdapterShape<Path>> _leftHandle, _rightHandle, _sizingLine;
  Ref<UiAdapterShape<PolygonShape>> _leftArrow, _rightArrow;
  Ref<UiAdapterShape<Text>> _textShape;
};

}  // namespace tessor
