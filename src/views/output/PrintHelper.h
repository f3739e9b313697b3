#pragma once
#include "model/Settings.h"
#include "views/dimensions/DimensionParameters.h"

namespace tessor {

class View2DBase;

// What plans on paper have in common.
namespace PrintHelper {

// Fits all that a view shows into its paper. As long as the result lives, texts get the size that they need there.
[[nodiscard]] TemporaryDpi FitToPaper(View2DBase& view);
// The length from start to end.
DimensionParameters MakeDimension(Distance2 start, Distance2 end, Distance offset);

}  // namespace PrintHelper

}  // namespace tessor
