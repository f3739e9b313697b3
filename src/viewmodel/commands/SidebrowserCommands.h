#pragma once
#include "model/catalogue/CatalogItems.h"
#include "viewmodel/commands/Command.h"

namespace tessor {

// What people do in the side browser itself.
namespace SidebrowserCommands {

void SelectManufacturer(UiCommandContext& context, Ref<RootSidebrowserCategoryNode> manufacturer);
void SelectSeries(UiCommandContext& context, Ref<RootSidebrowserCategoryNode> manufacturer,
                  Ref<ChildSidebrowserCategoryNode> series);
void Retry(UiCommandContext& context);   // after a failure
void Refill(UiCommandContext& context);  // when it is shown again

}  // namespace SidebrowserCommands

using UManufacturersListItemClick = Command<SidebrowserCommands::SelectManufacturer>;
using USeriesListItemClick = Command<SidebrowserCommands::SelectSeries>;
using URetryButtonClick = Command<SidebrowserCommands::Retry>;
using USidebrowserEnabled = Command<SidebrowserCommands::Refill>;

}  // namespace tessor
