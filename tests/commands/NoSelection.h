/*
 * Stands in for a selection manager where nothing is ever selected: requests are ignored, and the
 * event is there but not raised here.
 */
#pragma once
#include "model/project/ISelectionManager.h"

namespace tessor {

struct NoSelection : ISelectionManager {
  Ref<IPickableItem> Selection() const override { return {}; }
  EventOut<>& SelectionChanged() override { return _changed; }
  void QueueForSelection(Ref<IPickableItem>) override {}
  void QueueForDeselect() override {}
  Event<> _changed;
};

}  // namespace tessor
