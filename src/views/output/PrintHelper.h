#pragma once
#include "model/settings/Settings.h"
#include "views/dimensions/DimensionParameters.h"

namespace tessor {

class View2DBase;

// What plans on paper have in common.
namespace PrintHelper {

// What the margins leave of paper of the view's size, in mm.
Float2 GetPrintableSize(const View2DBase& view);
// As long as the result lives, texts get the size that they need on paper at the view's zoom.
[[nodiscard]] TemporaryDpi UseTextSizeOfPaper(const View2DBase& view);
// The length from start to end.
DimensionParameters MakeDimension(Distance2 start, Distance2 end, Distance offset);

}  // namespace PrintHelper

}  // namespace tessor
