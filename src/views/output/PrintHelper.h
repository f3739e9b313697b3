#pragma once
#include <vector>

#include "model/settings/Settings.h"
#include "views/dimensions/DimensionParameters.h"

namespace tessor {

class View2DBase;
struct Room;
struct Wall;

// Helpers shared by the views that are printed.
namespace PrintHelper {

// A printed text grows with its plan: each unit of its `Size` covers this many mm of the room.
constexpr float TextSizeUnit = 10;

struct Margins {
  Float2 LeftTop, RightBottom;
};
// The margins in points of the page. The borders of the settings are turned into pixels at the current screen density,
// and a pixel is printed as a point.
Margins GetPlanMargins();
// What the margins leave of paper of the view's size, in mm.
Float2 GetPrintableSize(const View2DBase& view);
// As long as the result lives, texts get the size that they need on paper at the view's zoom.
[[nodiscard]] TemporaryDpi UseTextSizeOfPaper(const View2DBase& view);
// A dimension line from `start` to `end`, labelled with its length, in the colour of printed plans.
DimensionParameters MakeDimension(Distance2 start, Distance2 end, Distance offset);
// How doors and windows divide the wall, from its start knot to its end knot; nothing for a wall without any.
std::vector<DimensionParameters> MeasureOpenings(const Wall& wall, const Room& room, Distance offset);

}  // namespace PrintHelper

}  // namespace tessor
