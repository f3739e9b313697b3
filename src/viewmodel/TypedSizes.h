#pragma once
#include <algorithm>
#include <memory>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

// Remembers the element whose size was typed last, with its places: the one before that, and then one for each typed
// size.
template <class Element, class Place>
class TypedSizes {
 public:
  // Begins a new typing, unless the element still is where the last one has put it. Returns the place before it began,
  // by which each size is measured: so a wrong one leaves nothing behind once the right one is typed.
  Place ContinueTyping(const Ref<Element>& element, const Place& present) {
    if (_element.lock() != element || !std::ranges::count(_places, present)) {
      _element = element;
      _places = {present};
    }
    return _places.front();
  }
  void Add(const Place& typed) { _places.push_back(typed); }

 private:
  std::weak_ptr<const Element> _element;
  std::vector<Place> _places;
};

}  // namespace tessor
