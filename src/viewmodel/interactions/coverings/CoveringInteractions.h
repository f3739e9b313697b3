#pragma once
#include "utility/Ref.h"

namespace tessor {

class UiCommandContext;
struct ICatalogItem;
struct ITilingSchema;
struct TileInfo;

// Interactions for a click on a tile, grout or material in the side browser. They apply it to the selected region, and
// to the other walls that had the same covering.
namespace CoveringInteractions {

Ref<ITilingSchema> CreateSchema(const TileInfo& tileData);
void AssignTilingToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item);
void AssignGroutToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item);
void AssignTextureToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item);

}  // namespace CoveringInteractions

}  // namespace tessor
