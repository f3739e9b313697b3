/*
 * Compares tiles by content, with a tolerance for width and height only. Because of it, A can
 * match B and B match C while A doesn't match C, so the result can't serve as key equality in a
 * map.
 */
#include "model/products/Tile.h"

#include "model/settings/Tolerances.h"

namespace tessor {

bool SameTile(const Ref<const Tile>& a, const Ref<const Tile>& b) {
  // This also makes two null references equal.
  if (a == b) return true;
  if (!a || !b) return false;
  constexpr Distance rounding = Distance::FromMM(Tolerances::Rounding);  // project files round the sizes
  const Tile::TileMetadata &first = *a->Metadata, &second = *b->Metadata;
  return first.GetInfo() == second.GetInfo() && first.Price == second.Price && first.PriceUnit == second.PriceUnit &&
         a->Width.EpsilonEquals(b->Width, rounding) && a->Height.EpsilonEquals(b->Height, rounding);
}

}  // namespace tessor
