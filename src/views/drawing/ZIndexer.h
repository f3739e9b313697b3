#pragma once
#include <cstdint>
#include <map>
#include <span>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "math/measurements/Distance.h"
#include "utility/Ref.h"
#include "views/drawing/ZIndexHint.h"

namespace tessor {

class IUiAdapterShape;

template <class T>
struct ZIndexed {
  int ZIndex;
  T Item;
};

// Gives the drawables of a view distinct z-indices, ordered by their ZIndexHint, their height and their age. It changes
// as few indices as it can, since each changed drawable is drawn anew; gaps and negative values are normal.
class ZIndexer {
 public:
  using Shapes = std::vector<Ref<IUiAdapterShape>>;

  // Takes the drawables added or changed since the last call, and the removed ones. Returns the already known drawables
  // whose index changed; a drawable may be listed twice.
  Shapes Update(const Shapes& addedShapes, const Shapes& removedShapes);
  // Raises an UnknownAlgorithmProblemException unless the indices rise in the order of drawing.
  void ValidateCollisions() const;

 private:
  struct Place {
    ZIndexHint Hint;
    Distance Height;
    std::int64_t ShapeId;
    // Sorts in the order of drawing, the bottom drawable first.
    bool operator<(const Place& other) const {
      return std::tie(other.Hint, Height, ShapeId) < std::tie(Hint, other.Height, other.ShapeId);
    }
    bool operator==(const Place&) const = default;
  };
  using Order = std::map<Place, Ref<IUiAdapterShape>>;

  static Place GetPlace(const IUiAdapterShape& shape);
  bool Remove(const IUiAdapterShape& shape);
  void InsertBelow(Order::iterator above, std::span<const Ref<IUiAdapterShape>> shapes, Shapes& moved);

  Order _order;
  std::unordered_map<std::int64_t, Order::iterator> _places;  // by the drawable's id
};

}  // namespace tessor
