#pragma once
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// What is drawn, whatever the order in which it was drawn.
inline std::multiset<std::string> Describe(const std::vector<Ref<IUiAdapterShape>>& drawables) {
  std::multiset<std::string> shapes;
  for (const auto& shape : drawables) {
    std::ostringstream text;
    text << int(shape->ZIndexHint()) << ' ' << shape->Tags.GetDataModelObject();
    if (const auto* label = dynamic_cast<const Text*>(shape->Shape())) {
      text << ' ' << label->TheText << ' ' << label->BasePoint.ToString();
    } else {
      const auto bounds = shape->Shape()->GetBoundingRect();
      text << ' ' << bounds.Minimum.ToString() << ' ' << bounds.Maximum.ToString();
    }
    shapes.insert(text.str());
  }
  return shapes;
}

inline size_t CountJoints(const std::vector<Ref<IUiAdapterShape>>& drawables) {
  size_t count = 0;
  for (const auto& shape : drawables)
    if (const auto* batch = dynamic_cast<const BatchShape*>(shape->Shape())) count += batch->Lines.size() / 2;
  return count;
}

}  // namespace tessor
