#pragma once
#include "model/catalogue/CatalogItems.h"
#include "viewmodel/commands/Command.h"

namespace tessor {

// Commands for the side browser's own controls: its manufacturer and series lists and its retry button.
namespace SidebrowserCommands {

void SelectManufacturer(UiCommandContext& context, Ref<RootSidebrowserCategoryNode> manufacturer);
void SelectSeries(UiCommandContext& context, Ref<RootSidebrowserCategoryNode> manufacturer,
                  Ref<ChildSidebrowserCategoryNode> series);
void Retry(UiCommandContext& context);   // loads the open tab again after a failure
void Refill(UiCommandContext& context);  // called when the side browser is shown again

}  // namespace SidebrowserCommands

using UManufacturersListItemClick = Command<SidebrowserCommands::SelectManufacturer>;
using USeriesListItemClick = Command<SidebrowserCommands::SelectSeries>;
using URetryButtonClick = Command<SidebrowserCommands::Retry>;
using USidebrowserEnabled = Command<SidebrowserCommands::Refill>;

}  // namespace tessor
