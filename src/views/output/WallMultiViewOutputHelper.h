#pragma once
#include <functional>
#include <vector>

#include "math/BoundingBoxN.h"
#include "math/Range.h"

namespace tessor {

// Lays out the dimension lines of the objects on one wall: their widths and the gaps between them in rows below the
// wall, their heights in columns on either side of it. Objects that don't overlap share a line. Lengths are in mm, and
// y runs down from the top of the wall.
class WallMultiViewOutputHelper {
 public:
  using Box = BoundingBoxN<Float2>;
  // The line stands so far to the right of its direction, with y up.
  using DrawDimension = std::function<void(Float2 start, Float2 end, float offset)>;

  WallMultiViewOutputHelper(const Box& wall, float distanceBetweenDimensionLine)
      : _wall(wall), _distance(distanceBetweenDimensionLine) {}

  void AddNewLine(const Box& object);

  int GetVerticalLeftLinesCount() const { return int(AddHeights(_leftColumns).size()); }
  int GetVerticalLinesCount() const { return GetVerticalLeftLinesCount() + int(AddHeights(_rightColumns).size()); }
  void DrawHorizontalLines(const DrawDimension& draw) const;
  void DrawVerticalLines(const DrawDimension& draw) const;

 private:
  using Line = std::vector<Range<float>>;  // what objects cover of it, in order
  using Lines = std::vector<Line>;

  static void Add(Lines& lines, Range<float> extent);
  Lines AddHeights(Lines columns) const;

  Box _wall;
  float _distance;
  Lines _rows, _leftColumns, _rightColumns;
};

}  // namespace tessor
