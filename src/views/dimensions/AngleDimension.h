#pragma once
#include <vector>

#include "views/dimensions/DimensionParameters.h"
#include "views/dimensions/ShapeEditSubscriptionManager.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

class LabelPlacer;

// The drawables of an angle: a sector, and its value beside that. Both keep their sizes on the screen at every zoom.
class AngleDimension {
 public:
  // The subscriber, if there is one, gets the action for a value that can be edited.
  AngleDimension(const AngleDimensionParameters& parameters, float zoom,
                 IAngleEditEventSubscriber* subscriber = nullptr);
  void UpdateZoom(float zoom);
  // Moves the value within its sector if another text stands in the middle.
  void PlaceLabel(LabelPlacer& labels);
  std::vector<Ref<IUiAdapterShape>> GetShapes() const { return {_anglePie, _textShape}; }

 private:
  Ref<UiAdapterShape<Pie>> _anglePie;
  Ref<UiAdapterShape<Text>> _textShape;
  Distance _baseOffsetWorld;
  Ref<IAngleEditEventSubscriber::Action> _editCallback;  // or none
};

}  // namespace tessor
