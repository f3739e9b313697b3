#include "model/products/Tile.h"

namespace tessor {

bool SameTile(const Ref<const Tile>& a, const Ref<const Tile>& b) {
  return a == b || (a && b && a->Metadata->ObjectID == b->Metadata->ObjectID);
}

}  // namespace tessor
