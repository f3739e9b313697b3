#pragma once
#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

// Remembers the sizes that were typed for one element, the last that got any. A new size changes what is wanted of the
// element, and not what came of the sizes before: so a wrong one leaves nothing behind once the right one is typed.
template <class Element, class Place, class Wanted = Place>
class TypedSizes {
 public:
  // What is wanted of the element so far. That is `start` if something else than a typed size has put it where it is.
  Wanted ContinueTyping(const Ref<Element>& element, const Place& present, const Wanted& start) {
    const auto last = std::ranges::find(_typed.rbegin(), _typed.rend(), present, &Typed::first);
    if (_element.lock() == element && last != _typed.rend()) return last->second;
    _element = element;
    _typed = {{present, start}};
    return start;
  }
  // Call after each typed size, with the place to which it has brought the element.
  void Add(const Place& place, const Wanted& wanted) { _typed.emplace_back(place, wanted); }

  // These are for elements of which nothing is wanted but the place that they had before the first typed size.
  Place ContinueTyping(const Ref<Element>& element, const Place& present) {
    return ContinueTyping(element, present, present);
  }
  void Add(const Place& place) { Add(place, _typed.front().second); }

 private:
  using Typed = std::pair<Place, Wanted>;
  std::weak_ptr<const Element> _element;
  std::vector<Typed> _typed;
};

}  // namespace tessor
