#pragma once
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
class UiCommandContext;
struct ICatalogItem;
struct ITilingSchema;
struct TileInfo;

// A click on a tile, a grout or a material gives it to the selected region at once, and to the other walls that looked
// the same.
namespace CoveringCommands {

// The surface whose covering the region view shows, or none.
Ref<ConstructionFace> GetShownFace(const UiCommandContext& context);

Ref<ITilingSchema> CreateSchema(const TileInfo& tileData);
void AssignTilingToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item);
void AssignGroutToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item);
void AssignTextureToSelectedRegion(UiCommandContext& context, const Ref<ICatalogItem>& item);

}  // namespace CoveringCommands

}  // namespace tessor
