#pragma once
#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

// Remembers the element whose size was typed last: where it was before that and after each typed size, and what was
// wanted of it there.
template <class Element, class Place, class Wanted = Place>
class TypedSizes {
 public:
  // What is wanted of the element, by which the next size is measured: so a wrong one leaves nothing behind once the
  // right one is typed. Begins a new typing, with `start`, unless the element still is where the last one has put it.
  Wanted ContinueTyping(const Ref<Element>& element, const Place& present, const Wanted& start) {
    const auto last = std::ranges::find(_typed.rbegin(), _typed.rend(), present, &Typed::first);
    if (_element.lock() == element && last != _typed.rend()) return last->second;
    _element = element;
    _typed = {{present, start}};
    return start;
  }
  void Add(const Place& place, const Wanted& wanted) { _typed.emplace_back(place, wanted); }

  // For elements that need no more than the place before the typing began.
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
