#pragma once
#include <cmath>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// Describes each drawable as a text, in a multiset so that comparisons ignore the drawing order.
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

using Texts = std::vector<std::string>;

// The labels of the dimension lines.
inline Texts GetLengths(const std::vector<Ref<IUiAdapterShape>>& drawables) {
  Texts texts;
  for (const auto& shape : drawables)
    if (shape->Tags.FindTagOfType<DimensionTextTag>() || shape->Tags.FindTagOfType<EditableDimensionTextTag>())
      texts.push_back(dynamic_cast<const Text&>(*shape->Shape()).TheText);
  return texts;
}

// The bounding boxes of the drawables that have a TTag, each as "left top right bottom" in whole mm.
template <class TTag>
Texts GetBoundsOfTagged(const std::vector<Ref<IUiAdapterShape>>& drawables) {
  Texts texts;
  for (const auto& shape : drawables) {
    if (!shape->Tags.FindTagOfType<TTag>()) continue;
    const Float2 from = shape->Shape()->GetBoundingRect().Minimum, to = shape->Shape()->GetBoundingRect().Maximum;
    std::ostringstream text;
    text << std::lround(from.X) << ' ' << std::lround(from.Y) << ' ' << std::lround(to.X) << ' ' << std::lround(to.Y);
    texts.push_back(text.str());
  }
  return texts;
}

inline size_t CountJoints(const std::vector<Ref<IUiAdapterShape>>& drawables) {
  size_t count = 0;
  for (const auto& shape : drawables)
    if (const auto* batch = dynamic_cast<const BatchShape*>(shape->Shape())) count += batch->Lines.size() / 2;
  return count;
}

}  // namespace tessor
