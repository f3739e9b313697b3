#pragma once
#include "viewmodel/commands/SidebrowserPopulation.h"

namespace tessor {

// The tabs whose entries come from a catalogue: objects, tiles, joints and materials.
namespace CatalogueTabs {

// Both raise a NotImplementedError for another tab. The first gives what a click on an entry and a drag of it do.
CatalogServiceSidebrowserPopulationHelper::SidebrowserItemInteractionData GetSidebrowserItemIterationData(
    UiCommandContext& context, UiTab tab);
CatalogServiceSidebrowserPopulationHelper::Catalogue GetCatalogue(UiCommandContext& context, UiTab tab);
bool HasCatalogue(UiTab tab);

}  // namespace CatalogueTabs

}  // namespace tessor
