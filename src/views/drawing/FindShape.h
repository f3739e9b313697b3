#pragma once
#include <algorithm>
#include <typeindex>
#include <vector>

#include "views/drawing/UiAdapterShape.h"

// Finds the drawables of an element by their tags.
namespace tessor::IUIAdapterShapeExtensions {

using Shapes = std::vector<Ref<IUiAdapterShape>>;

// The first drawable with a TShape whose interactive item is `element`, or null.
template <class TShape>
Ref<IUiAdapterShape> FindShape(const Shapes& shapes, const ModelObject& element) {
  for (const Ref<IUiAdapterShape>& shape : shapes)
    for (const Ref<IShapeTag>& tag : shape->Tags)
      if (tag->InteractiveItem() == &element && dynamic_cast<const TShape*>(shape->Shape())) return shape;
  return {};
}

// All drawables with a TShape and a tag of exactly the type TTag that carries `element`.
template <class TShape, class TTag>
Shapes FindShapesWithTag(const Shapes& shapes, const ModelObject& element) {
  const auto isWanted = [&](const Ref<IShapeTag>& tag) {
    const IShapeTag& found = *tag;
    return typeid(found) == typeid(TTag) && dynamic_cast<const TTag&>(found).Item() == &element;
  };
  Shapes tagged;
  for (const Ref<IUiAdapterShape>& shape : shapes)
    if (dynamic_cast<const TShape*>(shape->Shape()) && std::any_of(shape->Tags.begin(), shape->Tags.end(), isWanted))
      tagged.push_back(shape);
  return tagged;
}

// The first result of `FindShapesWithTag`, or null.
template <class TShape, class TTag>
Ref<IUiAdapterShape> FindShapeWithTag(const Shapes& shapes, const ModelObject& element) {
  const Shapes tagged = FindShapesWithTag<TShape, TTag>(shapes, element);
  return tagged.empty() ? Ref<IUiAdapterShape>() : tagged.front();
}

}  // namespace tessor::IUIAdapterShapeExtensions
