#pragma once
#include <vector>

#include "model/elements/ModelObject.h"
#include "utility/Guid.h"

namespace tessor {

// Something that can be selected in a view.
struct IPickableItem : virtual ModelObject {
  virtual bool IsSelectable() const = 0;
  virtual bool IsEditable() const = 0;
  virtual Ref<IPickableItem> Clone() const = 0;
};

// A deep copy that keeps its type.
template <class T>
Ref<T> CloneOf(const T& item) {
  return As<T>(item.Clone());
}

// The project attachments (photos, comments) tied to an item, by their ids.
struct IAttachmentHolder {
  virtual ~IAttachmentHolder() = default;
  std::vector<Guid> Attachments;
};

}  // namespace tessor
