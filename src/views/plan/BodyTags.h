#pragma once
#include <vector>

#include "views/drawing/ShapeTags.h"

namespace tessor {

// The tags for an element's main drawable (its body), by which highlights and hit tests find it. Of several elements of
// one kind under the pointer, the one with the greatest `pickHeight` is hit.
template <class T>
std::vector<Ref<IShapeTag>> BodyTags(const Ref<T>& item, Distance tolerance, Distance pickHeight = Distance::Zero) {
  return {New<InteractiveItemTag<T>>(item), New<PickableShapeTag>(item, tolerance, pickHeight.ToMM())};
}

}  // namespace tessor
