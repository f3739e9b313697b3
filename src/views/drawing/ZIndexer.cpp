/*
 * Keeps drawables sorted by place in `_order` and gives them `ZIndex` values that rise along it.
 * `_places` leads from an id to the entry in `_order`, so the two must change together. `Update`
 * takes out the removed and the displaced drawables first, then sorts the new ones and inserts
 * them in runs through `InsertBelow`.
 */
#include "views/drawing/ZIndexer.h"

#include <algorithm>

#include "math/numbers/AlgorithmProblemException.h"
#include "model/services/OrvLogger.h"
#include "utility/Errors.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

ZIndexer::Shapes ZIndexer::Update(const Shapes& addedShapes, const Shapes& removedShapes) {
  // Checked before anything changes, so the exception leaves the order as it was.
  for (const auto& shape : addedShapes)
    if (shape->ZIndexHint() == ZIndexHint::None)
      throw InvalidOperationError("shapes without z-index hint not allowed.");

  for (const auto& shape : removedShapes)
    if (!Remove(*shape)) OrvLogger::Error("Removed shape was never added! ZIndexer.Update() method!");

  Shapes moved, inserted;
  for (const auto& shape : addedShapes) {
    const auto known = _places.find(shape->Id());
    // A drawable that changed in other ways than its place keeps its index.
    if (known != _places.end() && known->second->first == GetPlace(*shape)) continue;
    if (Remove(*shape)) moved.push_back(shape);
    inserted.push_back(shape);
  }
  std::sort(inserted.begin(), inserted.end(), [](const auto& a, const auto& b) { return GetPlace(*a) < GetPlace(*b); });

  // New drawables that fall between the same two neighbours are inserted as one run, so that those above shift once.
  for (auto first = inserted.begin(); first != inserted.end();) {
    const auto above = _order.lower_bound(GetPlace(**first));
    // A run ends at the first drawable that lies above `above`; at the top of the order it takes
    // all that are left.
    const auto last = std::find_if(first, inserted.end(), [&](const auto& shape) {
      return above != _order.end() && above->first < GetPlace(*shape);
    });
    InsertBelow(above, {first, last}, moved);
    first = last;
  }
  if (!inserted.empty()) ValidateCollisions();
  return moved;
}

void ZIndexer::ValidateCollisions() const {
  const auto collide = [](const auto& lower, const auto& upper) {
    return lower.second->ZIndex >= upper.second->ZIndex;
  };
  if (std::adjacent_find(_order.begin(), _order.end(), collide) != _order.end())
    throw UnknownAlgorithmProblemException();
}

ZIndexer::Place ZIndexer::GetPlace(const IUiAdapterShape& shape) {
  return {shape.ZIndexHint(), shape.Height(), shape.Id()};
}

bool ZIndexer::Remove(const IUiAdapterShape& shape) {
  const auto known = _places.find(shape.Id());
  if (known == _places.end()) return false;
  // Erases by iterator, since the key was made from the hint and height of that time, which may
  // have changed since.
  _order.erase(known->second);
  _places.erase(known);
  return true;
}

void ZIndexer::InsertBelow(Order::iterator above, std::span<const Ref<IUiAdapterShape>> shapes, Shapes& moved) {
  const int count = static_cast<int>(shapes.size());
  int zIndex = 0;
  if (above != _order.begin()) {
    zIndex = std::prev(above)->second->ZIndex + 1;
  } else if (above != _order.end()) {
    // At the bottom, indices grow downwards and nothing shifts: two drawables below index 0 get -2
    // and -1.
    zIndex = above->second->ZIndex - count;
  }

  // How far the drawables above must rise. For three drawables between indices 4 and 6, `zIndex`
  // is 5 and 5 + 3 - 6 = 2 are missing: 6 becomes 8, and the new ones get 5, 6 and 7.
  const int missing = above == _order.end() ? 0 : zIndex + count - above->second->ZIndex;
  if (missing > 0) {
    for (auto higher = above; higher != _order.end(); ++higher) {
      higher->second->ZIndex += missing;
      moved.push_back(higher->second);
    }
  }

  for (const auto& shape : shapes) {
    shape->ZIndex = zIndex++;
    _places[shape->Id()] = _order.emplace_hint(above, GetPlace(*shape), shape);
  }
}

}  // namespace tessor
