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
  // If the angle is editable, its edit action is registered with `subscriber`, unless that is null.
  AngleDimension(const AngleDimensionParameters& parameters, float zoom,
                 IAngleEditEventSubscriber* subscriber = nullptr);
  void UpdateZoom(float zoom);
  // Shifts the label within its sector if another text occupies the middle.
  void PlaceLabel(LabelPlacer& labels);
  std::vector<Ref<IUiAdapterShape>> GetShapes() const { return {_anglePie, _textShape}; }

 private:
  Ref<UiAdapterShape<Pie>> _anglePie;
  Ref<UiAdapterShape<Text>> _textShape;
  Distance _baseOffsetWorld;
  Ref<IAngleEditEventSubscriber::Action> _editCallback;  // null unless the angle can be edited
};

}  // namespace tessor
