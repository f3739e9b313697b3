#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "report/Table.h"

namespace tessor {

struct ITileCatalogService;
struct RoomObject;
struct TiledSurfaceRegion;

// Builds the tables of what has to be ordered. Settings says which columns they show.
namespace TableBuildHelper {

// One row for each tile, as SameTile tells them apart; no rows if the regions have no tiles.
Table BuildTilesTable(const Ref<ITileCatalogService>& service, const std::vector<Ref<TiledSurfaceRegion>>& regions,
                      int rowWidth);
// One row for each object, numbered as on the plans of the walls.
Table BuildRoomTable(const std::vector<Ref<RoomObject>>& objects, int rowWidth);

// The first number in a price text as catalogues print it, like "€ 1.234,50 / m²". Nullopt if there is none, or if it
// is in another currency than the report's.
std::optional<double> ReadPrice(std::string_view text);

}  // namespace TableBuildHelper

}  // namespace tessor
