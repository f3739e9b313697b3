#pragma once
#include <vector>

#include "views/dimensions/DimensionParameters.h"

namespace tessor {

class DimensionDrawer;

// Whose lines a view shows if several owners have some: those of the last one here.
enum class DimensionRank {
  View,     // the view's own, which measure the selected element
  Preview,  // of an element that is being placed or drawn
  Ruler
};

// The dimension lines of one owner, which nobody else changes. They go with it.
class DimensionLines {
 public:
  DimensionLines(DimensionDrawer& drawer, DimensionRank rank) : _drawer(&drawer), _rank(rank) {}
  ~DimensionLines();
  DimensionLines(const DimensionLines&) = delete;
  DimensionLines& operator=(const DimensionLines&) = delete;

  // Replaces the lines. Those below `Settings::MinimumDimensionSize` are left out.
  void SetDrawnParameters(const std::vector<DimensionParameters>& lines);
  // Replaces the lines and angles, and also shows lines that are very short.
  void Show(std::vector<DimensionParameters> lines, std::vector<AngleDimensionParameters> angles = {});
  void ClearDimensions() { Show({}); }

 private:
  friend class DimensionDrawer;

  DimensionDrawer* _drawer;  // null once the view is gone
  const DimensionRank _rank;
  std::vector<DimensionParameters> _lines;
  std::vector<AngleDimensionParameters> _angles;
};

}  // namespace tessor
