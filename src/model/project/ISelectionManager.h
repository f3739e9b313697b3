#pragma once
#include "model/elements/IPickableItem.h"
#include "utility/WeakEvent.h"

namespace tessor {

// The one thing that all views and panels show as selected. A new selection holds at once; everybody hears of it at
// the end of the frame.
struct ISelectionManager {
  virtual ~ISelectionManager() = default;
  virtual Ref<IPickableItem> Selection() const = 0;  // or none
  virtual EventOut<>& SelectionChanged() = 0;

  // Only walls, roof slopes, murals, apertures, room objects and regions can be selected: anything else changes
  // nothing, like an empty one.
  virtual void QueueForSelection(Ref<IPickableItem> item) = 0;
  virtual void QueueForDeselect() = 0;

  // The selection if it is a T, else none.
  template <class T>
  Ref<T> GetSelection() const {
    return As<T>(Selection());
  }
};

}  // namespace tessor
