/*
 * Lets several switches act as one, and turns a snapping result into the feedback that draws it.
 * `GetFeedback` notifies the targets first and collects their feedbacks, whose layers are combined
 * when the view asks for them.
 */
#include "views/snapping/SnappingSources.h"

#include <algorithm>

#include "utility/Errors.h"
#include "views/snapping/SnappingSolver2.h"

namespace tessor {

void CompositeSnappingSwitch::Add(Ref<ISnappingSwitch> snappingSwitch) {
  if (snappingSwitch->Name() != _name) throw ArgumentError("The switch has another name.", "snappingSwitch");
  _children.push_back(std::move(snappingSwitch));
}

bool CompositeSnappingSwitch::Enabled() const {
  if (_children.empty()) throw InvalidOperationError("There is nothing to switch.");
  // Only the first child is asked, so children that were switched separately may differ from this
  // until `SetEnabled` is called.
  return _children.front()->Enabled();
}

void CompositeSnappingSwitch::SetEnabled(bool value) {
  for (const auto& child : _children) child->SetEnabled(value);
}

Ref<IDrawingLayer2D> CompositeSnappingFeedback::GetFeedbackDrawingLayer(float zoom) {
  const auto layer = New<CompositeDrawingLayer2D>("CompositeSnappingFeedback layer");
  for (const auto& child : Children) layer->AddChildNode(child->GetFeedbackDrawingLayer(zoom));
  return layer;
}

Ref<ISnappingFeedback> SnappingExtensions::GetFeedback(const std::optional<SnappingResult>& snappingResult) {
  const auto feedback = New<CompositeSnappingFeedback>();
  if (!snappingResult) return feedback;

  for (const SnappedPoint& snapped : snappingResult->SnappedPoints) {
    // `Primitive` points into the list that the solver was given, so that list must still exist
    // here.
    const SnappingPrimitiveBase& target = BaseOf(*snapped.Primitive);
    target.NotifySnapped(snapped.Point + snapped.Delta);
    // Targets can share a feedback, which would otherwise be drawn once for each of them.
    if (!std::ranges::count(feedback->Children, target.SnappingFeedback))
      feedback->Children.push_back(target.SnappingFeedback);
  }
  return feedback;
}

}  // namespace tessor
