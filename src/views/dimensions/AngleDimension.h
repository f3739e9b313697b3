#pragma once
#include <vector>

#include "views/dimensions/DimensionParameters.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// The drawables of an angle: a sector, and its value beside that. Both keep their sizes on the screen at every zoom.
class AngleDimension {
 public:
  AngleDimension(const AngleDimensionParameters& parameters, float zoom);
  void UpdateZoom(float zoom);
  const Text& Label() const { return *_textShape->Shape(); }
  std::vector<Ref<IUiAdapterShape>> GetShapes() const { return {_anglePie, _textShape}; }

 private:
  Ref<UiAdapterShape<Pie>> _anglePie;
  Ref<UiAdapterShape<Text>> _textShape;
};

}  // namespace tessor
