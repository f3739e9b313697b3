#pragma once
#include "viewmodel/interactions/Interaction.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

namespace DimensionInteractions {

// Applies a `distance` that was typed into a dimension line of the selected element, where the line measured
// `measured`.
void Edit(UiCommandContext& context, Float2 direction, Distance measured, EditType editType, Distance& distance);

}  // namespace DimensionInteractions

// Recordings also hold the measured length as the line's text, which is rounded. Older ones hold only that.
struct UOnDimensionEditedCommand : Interaction<DimensionInteractions::Edit, "objectDirection", "objectMeasured",
                                               "objectEditType", "objectDistance"> {
  using Interaction::Interaction;
  void Init(const nlohmann::ordered_json& data) override;
  void SerializeData(nlohmann::ordered_json& data) const override;
};

}  // namespace tessor
