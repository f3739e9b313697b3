#pragma once
#include "viewmodel/interactions/sidebrowser/SidebrowserPopulation.h"

namespace tessor {

// The tabs whose entries come from a catalogue: objects, tiles, joints and materials.
namespace CatalogueTabs {

// GetSidebrowserItemIterationData returns what clicking and dragging the tab's entries does. It and GetCatalogue raise
// a NotImplementedError for a tab without a catalogue.
CatalogServiceSidebrowserPopulationHelper::SidebrowserItemInteractionData GetSidebrowserItemIterationData(
    UiCommandContext& context, UiTab tab);
CatalogServiceSidebrowserPopulationHelper::Catalogue GetCatalogue(UiCommandContext& context, UiTab tab);
bool HasCatalogue(UiTab tab);

}  // namespace CatalogueTabs

}  // namespace tessor
