#pragma once
#include "viewmodel/commands/SidebrowserPopulation.h"

namespace tessor {

// The tabs whose entries come from a catalogue: objects, tiles, joints and materials.
namespace CatalogueTabs {

// Raises a NotImplementedError for another tab.
CatalogServiceSidebrowserPopulationHelper::Catalogue GetCatalogue(UiCommandContext& context, UiTab tab);
bool HasCatalogue(UiTab tab);

}  // namespace CatalogueTabs

}  // namespace tessor
