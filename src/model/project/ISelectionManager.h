#pragma once
#include "model/elements/IPickableItem.h"
#include "utility/WeakEvent.h"

namespace tessor {

// Holds the one item that all views and panels show as selected. A new selection takes effect at once, but
// SelectionChanged is raised only at the end of the frame.
struct ISelectionManager {
  virtual ~ISelectionManager() = default;
  virtual Ref<IPickableItem> Selection() const = 0;  // null if nothing is selected
  virtual EventOut<>& SelectionChanged() = 0;

  // Only walls, roof slopes, murals, apertures, room objects and regions can be selected. Any other item, or null,
  // leaves the selection as it is.
  virtual void QueueForSelection(Ref<IPickableItem> item) = 0;
  virtual void QueueForDeselect() = 0;

  // The selection if it is a T, else null.
  template <class T>
  Ref<T> GetSelection() const {
    return As<T>(Selection());
  }
};

}  // namespace tessor
