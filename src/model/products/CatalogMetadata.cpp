/*
 * Fills the metadata of built-in items from three given texts and one fixed manufacturer, so
 * within that manufacturer the order number alone tells them apart.
 */
#include "model/products/CatalogMetadata.h"

namespace tessor {

BuiltInMetadata::BuiltInMetadata(MultilingualStringContainer name, std::string orderNumber,
                                 MultilingualStringContainer seriesName) {
  Name = std::move(name);
  OrderNumber = std::move(orderNumber);
  ManufacturerName = "Orvane";
  SeriesName = std::move(seriesName);
}

PrevievableItemInfo BuiltInMetadata::GetInfo() const { return {OrderNumber, "Orvane"}; }

}  // namespace tessor
