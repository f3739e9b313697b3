#pragma once
#include "model/catalogue/CatalogItems.h"
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

// Interactions for the side browser's own controls: its manufacturer and series lists and its retry button.
namespace SidebrowserInteractions {

void SelectManufacturer(UiCommandContext& context, Ref<RootSidebrowserCategoryNode> manufacturer);
void SelectSeries(UiCommandContext& context, Ref<RootSidebrowserCategoryNode> manufacturer,
                  Ref<ChildSidebrowserCategoryNode> series);
void Retry(UiCommandContext& context);   // loads the open tab again after a failure
void Refill(UiCommandContext& context);  // called when the side browser is shown again

}  // namespace SidebrowserInteractions

using UManufacturersListItemClick = Interaction<SidebrowserInteractions::SelectManufacturer>;
using USeriesListItemClick = Interaction<SidebrowserInteractions::SelectSeries>;
using URetryButtonClick = Interaction<SidebrowserInteractions::Retry>;
using USidebrowserEnabled = Interaction<SidebrowserInteractions::Refill>;

}  // namespace tessor
