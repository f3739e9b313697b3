#pragma once
#include <functional>
#include <vector>

#include "math/numbers/Range.h"
#include "math/primitives/BoundingBoxN.h"

namespace tessor {

// Lays out the dimension lines of the objects on one wall: their widths and the gaps between them on horizontal lines
// (rows) below the wall, their heights on vertical lines (columns) on either side of it. Objects that don't overlap
// share a line, but a window has a column of its own: its sill is measured from the floor, whatever stands below it.
// Lengths are in mm, and y runs down from the top of the wall.
class WallMultiViewOutputHelper {
 public:
  using Box = BoundingBoxN<Float2>;
  // Draws one dimension line, `offset` to the right of the direction from `start` to `end`, with y up.
  using DrawDimension = std::function<void(Float2 start, Float2 end, float offset)>;

  // The width of a label decides how many small objects can share a line.
  WallMultiViewOutputHelper(const Box& wall, float labelWidth) : _wall(wall), _labelWidth(labelWidth) {}

  void UpdateZoom(float distanceBetweenDimensionLine) { _distance = distanceBetweenDimensionLine; }
  void AddNewLine(const Box& object);
  void AddOpening(const Box& opening);

  int GetHorizontalLinesCount() const { return int(_rows.size()); }
  int GetVerticalLeftLinesCount() const { return int(GetColumns(_left).size()); }
  int GetVerticalLinesCount() const { return GetVerticalLeftLinesCount() + int(GetColumns(_right).size()); }
  void DrawHorizontalLines(const DrawDimension& draw) const;
  void DrawVerticalLines(const DrawDimension& draw) const;

 private:
  using Line = std::vector<Range<float>>;  // the extents of the objects on one dimension line, in order
  using Lines = std::vector<Line>;

  struct Side {
    Lines Openings;  // each line has one extent
    Lines Objects;
  };

  Side& SideOf(const Box& object) { return object.GetCenter().X < _wall.GetCenter().X ? _left : _right; }
  void Add(Lines& lines, Range<float> extent) const;
  bool HasRoomForLabels(const Line& line) const;
  Lines GetColumns(const Side& side) const;

  Box _wall;
  float _labelWidth;
  float _distance = 0;
  Lines _rows;
  Side _left, _right;
};

}  // namespace tessor
