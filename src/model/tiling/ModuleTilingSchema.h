#pragma once
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/TileModule.h"

namespace tessor {

// One tile type in the arrangement of a module. The module also settles how wide the joints are.
class ModuleTilingSchema : public BaseTilingSchema {
 public:
  ModuleTilingSchema(Ref<const TileModule> module, Ref<const Tile> tile, Distance insideDistance,
                     Distance outsideDistance)
      : BaseTilingSchema(std::move(tile), insideDistance, outsideDistance), _module(std::move(module)) {}
  // The clone shares the module, but gets a new random seed.
  Ref<ITilingSchema> Clone() const override;

  std::string SerializeSchema() const override;
  static Ref<ModuleTilingSchema> DeserializeFromJSONString(std::string_view inputData);

  // Not used by the planner:
  const Ref<const TileModule>& Module() const { return _module; }

 protected:
  TilePattern Pattern() const override;
  std::vector<LineSegment> GetJoints(const TilingPlace& place) const override;

 private:
  Ref<const TileModule> _module;
};

}  // namespace tessor
