#pragma once
#include <typeindex>
#include <vector>

#include "views/drawing/UiAdapterShape.h"

// Finds the drawables of an element by their tags.
namespace tessor::IUIAdapterShapeExtensions {

using Shapes = std::vector<Ref<IUiAdapterShape>>;

// The first one of this kind that is the element's body; or none.
template <class TShape>
Ref<IUiAdapterShape> FindShape(const Shapes& shapes, const ModelObject& element) {
  for (const Ref<IUiAdapterShape>& shape : shapes)
    for (const Ref<IShapeTag>& tag : shape->Tags)
      if (tag->InteractiveItem() == &element && dynamic_cast<const TShape*>(shape->Shape())) return shape;
  return {};
}

// The first one of this kind on which the element has exactly this tag; or none.
template <class TShape, class TTag>
Ref<IUiAdapterShape> FindShapeWithTag(const Shapes& shapes, const ModelObject& element) {
  for (const Ref<IUiAdapterShape>& shape : shapes) {
    if (!dynamic_cast<const TShape*>(shape->Shape())) continue;
    for (const Ref<IShapeTag>& tag : shape->Tags) {
      const IShapeTag& found = *tag;
      if (typeid(found) == typeid(TTag) && dynamic_cast<const TTag&>(found).Item() == &element) return shape;
    }
  }
  return {};
}

}  // namespace tessor::IUIAdapterShapeExtensions
