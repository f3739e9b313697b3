#pragma once
#include "model/tiling/BaseTilingSchema.h"

namespace tessor {

// One tile type in straight or staggered rows.
class SimpleTilingSchema : public BaseTilingSchema {
 public:
  SimpleTilingSchema(Ref<const Tile> tile, Distance insideDistance, Distance outsideDistance)
      : BaseTilingSchema(std::move(tile), insideDistance, outsideDistance) {}
  // The clone gets a new random seed, so its tiles may show other pictures.
  Ref<ITilingSchema> Clone() const override;

  std::string SerializeSchema() const override;
  static Ref<SimpleTilingSchema> DeserializeFromJSONString(std::string_view inputData);

 protected:
  TilePattern Pattern() const override;
  std::vector<LineSegment> GetJoints(const TilingPlace& place) const override;
};

}  // namespace tessor
