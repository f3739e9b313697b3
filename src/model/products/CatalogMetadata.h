#pragma once
#include <string>

#include "model/text/Multilingual.h"
#include "utility/PrevievableItem.h"

namespace tessor {

// The descriptive texts that every catalogue item and every built-in element has.
struct IPreviewableMetadata : IPrevievableItem {
  MultilingualStringContainer Name;
  MultilingualStringContainer Description;
  std::string OrderNumber;
  std::string ManufacturerName;
  MultilingualStringContainer SeriesName;
};

// Walls, roof slopes and murals are built in: their manufacturer is the planner itself, and their order number is
// the id of their preview.
struct BuiltInMetadata : IPreviewableMetadata {
  BuiltInMetadata(MultilingualStringContainer name, std::string orderNumber, MultilingualStringContainer seriesName);
  PrevievableItemInfo GetInfo() const override;
};

}  // namespace tessor
