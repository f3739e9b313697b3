#include "views/output/WallMultiViewOutputHelper.h"
#include "model/settings/Tolerances.h"

#include <algorithm>
#include <cmath>

namespace tessor {

namespace {

// The smallest vertical gap between two objects, in mm, that has room for a dimension label.
constexpr float SmallestGap = 200;

bool IsMeasured(const std::vector<std::vector<Range<float>>>& lines, Range<float> extent) {
  const auto isSame = [&](Range<float> other) {
    return std::abs(other.Min - extent.Min) + std::abs(other.Max - extent.Max) < Tolerances::Unseen;
  };
  return std::ranges::any_of(lines, [&](const auto& line) { return std::ranges::any_of(line, isSame); });
}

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
  const auto overlaps = [&](Range<float> other) {
    return Box::Overlap(extent.Min, extent.Max, other.Min, other.Max, Tolerances::Rounding);
  };
  if (IsMeasured(lines, extent)) return;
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
  Add(SideOf(object).Objects, {object.Minimum.Y, object.Maximum.Y});
}

void WallMultiViewOutputHelper::AddOpening(const Box& opening) {
  Add(_rows, {opening.Minimum.X, opening.Maximum.X});
  const Range<float> height{opening.Minimum.Y, opening.Maximum.Y};
  if (Lines& columns = SideOf(opening).Openings; !IsMeasured(columns, height)) columns.push_back({height});
}

// The vertical dimension lines on one side of the wall. Where the gap between two objects on one of them is too small
// to label, another one is appended, which measures from the upper object's underside to the floor.
WallMultiViewOutputHelper::Lines WallMultiViewOutputHelper::GetColumns(const Side& side) const {
  Lines columns = side.Openings;
  columns.insert(columns.end(), side.Objects.begin(), side.Objects.end());
  for (const Line& column : side.Objects)
    for (std::size_t i = 1; i < column.size(); i++)
      if (column[i].Min - column[i - 1].Max < SmallestGap) columns.push_back({{column[i - 1].Max, _wall.Maximum.Y}});
  return columns;
}

void WallMultiViewOutputHelper::DrawHorizontalLines(const DrawDimension& draw) const {
  float offset = _wall.Maximum.Y;
  for (const Line& row : _rows) {
    offset += _distance;
    const auto measure = [&](float from, float to) {
      if (to - from > Tolerances::Unseen) draw({to, 0}, {from, 0}, offset);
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
    for (const Line& column : GetColumns(isLeft ? _left : _right)) {
      const auto measure = [&](float top, float bottom) {
        if (bottom - top <= Tolerances::Unseen) return;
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
