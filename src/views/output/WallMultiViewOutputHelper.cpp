#include "views/output/WallMultiViewOutputHelper.h"

#include <algorithm>
#include <cmath>

namespace tessor {

namespace {

constexpr float Touching = 0.001f;
constexpr float SmallestLength = 1;
// The smallest vertical gap between two objects, in mm, that has room for a dimension label.
constexpr float SmallestGap = 200;

}  // namespace

// Whether the labels of the line's objects and gaps fit. Two neighbouring labels can stand on opposite sides of the
// line, so each only has to be a label's width away from the next but one.
bool WallMultiViewOutputHelper::HasRoomForLabels(const Line& line) const {
  std::vector<float> middles;
  for (std::size_t i = 0; i < line.size(); i++) {
    if (i > 0) middles.push_back((line[i - 1].Max + line[i].Min) / 2);
    middles.push_back((line[i].Min + line[i].Max) / 2);
  }
  for (std::size_t i = 2; i < middles.size(); i++)
    if (middles[i] - middles[i - 2] < _labelWidth) return false;
  return true;
}

// Adds an object's horizontal or vertical extent to the first dimension line where it overlaps nothing and leaves room
// for the labels, or else to a new line. An extent that some line already measures isn't added again.
void WallMultiViewOutputHelper::Add(Lines& lines, Range<float> extent) const {
  const auto isSame = [&](Range<float> other) {
    return std::abs(other.Min - extent.Min) + std::abs(other.Max - extent.Max) < SmallestLength;
  };
  const auto overlaps = [&](Range<float> other) {
    return Box::Overlap(extent.Min, extent.Max, other.Min, other.Max, Touching);
  };
  if (std::ranges::any_of(lines, [&](const Line& line) { return std::ranges::any_of(line, isSame); })) return;
  for (Line& line : lines) {
    if (std::ranges::any_of(line, overlaps)) continue;
    const auto added = line.insert(std::ranges::upper_bound(line, extent.Min, {}, &Range<float>::Min), extent);
    if (HasRoomForLabels(line)) return;
    line.erase(added);
  }
  lines.push_back({extent});
}

void WallMultiViewOutputHelper::AddNewLine(const Box& object) {
  Add(_rows, {object.Minimum.X, object.Maximum.X});
  const bool isLeft = object.GetCenter().X < _wall.GetCenter().X;
  Add(isLeft ? _leftColumns : _rightColumns, {object.Minimum.Y, object.Maximum.Y});
}

// Each of `columns` is a vertical dimension line beside the wall. Where the gap between two objects on one of them is
// too small to label, another vertical line is appended, which measures from the upper object's underside to the floor.
WallMultiViewOutputHelper::Lines WallMultiViewOutputHelper::AddHeights(Lines columns) const {
  Lines heights;
  for (const Line& column : columns)
    for (std::size_t i = 1; i < column.size(); i++)
      if (column[i].Min - column[i - 1].Max < SmallestGap) heights.push_back({{column[i - 1].Max, _wall.Maximum.Y}});
  columns.insert(columns.end(), heights.begin(), heights.end());
  return columns;
}

void WallMultiViewOutputHelper::DrawHorizontalLines(const DrawDimension& draw) const {
  float offset = _wall.Maximum.Y;
  for (const Line& row : _rows) {
    offset += _distance;
    const auto measure = [&](float from, float to) {
      if (to - from > SmallestLength) draw({to, 0}, {from, 0}, offset);
    };
    float end = _wall.Minimum.X;
    for (const Range<float>& object : row) {
      measure(end, object.Min);
      measure(object.Min, object.Max);
      end = object.Max;
    }
  }
}

void WallMultiViewOutputHelper::DrawVerticalLines(const DrawDimension& draw) const {
  for (const bool isLeft : {true, false}) {
    float offset = 0;
    for (const Line& column : AddHeights(isLeft ? _leftColumns : _rightColumns)) {
      const auto measure = [&](float top, float bottom) {
        if (bottom - top <= SmallestLength) return;
        if (isLeft)
          draw({_wall.Minimum.X, bottom}, {_wall.Minimum.X, top}, offset);
        else
          draw({_wall.Maximum.X, top}, {_wall.Maximum.X, bottom}, offset);
      };
      for (std::size_t i = 0; i < column.size(); i++) {
        measure(column[i].Min, column[i].Max);
        if (i > 0 && column[i].Min - column[i - 1].Max >= SmallestGap) measure(column[i - 1].Max, column[i].Min);
      }
      measure(column.back().Max, _wall.Maximum.Y);
      offset += _distance;
    }
  }
}

}  // namespace tessor
