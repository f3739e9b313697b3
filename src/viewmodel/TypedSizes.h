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
  // The place before the typing began, by which each size is measured. So a wrong size leaves nothing behind once the
  // right one is typed.
  Place GetFirst(const Ref<Element>& element, const Place& present) {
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
