/*
 * Converts outlines between drawing paths, indexed points and one line of text. The kind of a
 * segment isn't stored: it follows from how far an index lies ahead of the one before it, 1 for a
 * line, 2 for a quadratic curve and 3 for a cubic one. FromShape and GetPath have to agree on
 * this, just as ToString and TryParseFromString have to agree on the order of y and x. Parsing
 * doesn't check the steps between indices, so a step that fits no segment is noticed only in
 * GetPath.
 */
#include "model/products/IndexedShape.h"

#include <cstdint>
#include <utility>

#include "math/vectors/Angle.h"
#include "math/vectors/Float2Extensions.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

using Geom2D::PathIteratorSeg;

// Works on its own copy and leaves the indices alone. Control points change in the same way as end
// points, so curves keep their kind.
template <class Change>
IndexedShape ChangePoints(IndexedShape shape, Change change) {
  for (Float2& point : shape.Coords) point = change(point);
  return shape;
}

// Formats a coordinate with at most three decimals and without trailing zeros.
std::string WriteCoordinate(float value) {
  // The fixed decimals guarantee a decimal point, at which the trimming of zeros stops: 100 is
  // written as "100.000", cut to "100." and then to "100", not to "1".
  std::string text = NumberText::Fixed(value, 3);
  text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return text == "-0" ? "0" : text;
}

// A coordinate that is no number reads as NaN, and paths leave out such points.
std::optional<Float2> ReadPoint(std::string_view y, std::string_view x) {
  // This reader never fails, so an unreadable point still takes its place in Coords and the
  // indices after it keep their meaning.
  const float none = Float2::NaN().X;
  return Float2(NumberText::ReadFloat(x).value_or(none), NumberText::ReadFloat(y).value_or(none));
}

std::optional<Float2> ReadWholePoint(std::string_view xText, std::string_view yText) {
  const std::optional<int> x = NumberText::ReadInt(xText), y = NumberText::ReadInt(yText);
  // Unlike in ReadPoint, one bad coordinate rejects the whole text. Numbers of 16 bits convert to
  // float exactly.
  if (!x || !y || !std::in_range<std::int16_t>(*x) || !std::in_range<std::int16_t>(*y)) return std::nullopt;
  return Float2(float(*x), float(*y));
}

// Removes the text up to and including the next comma from the front of `text`, and returns it without the comma.
std::string_view TakePart(std::string_view& text) {
  // If no comma is left, both limits fall back to the size: the rest is returned whole and `text`
  // becomes empty, which ends the loops in ParseShape.
  const size_t end = std::min(text.find(','), text.size());
  const std::string_view part = text.substr(0, end);
  text.remove_prefix(std::min(end + 1, text.size()));
  return part;
}

// Both text forms share this grammar. Only readPoint knows which coordinate comes first and which
// numbers are acceptable.
template <class PointReader>
std::optional<IndexedShape> ParseShape(std::string_view text, PointReader readPoint) {
  const size_t semicolon = text.find(';');
  if (semicolon == text.npos) return std::nullopt;
  std::string_view points = text.substr(0, semicolon), indices = text.substr(semicolon + 1);

  IndexedShape shape;
  while (!points.empty()) {
    const std::string_view point = Trim(TakePart(points));
    const size_t blank = point.find(' ');
    if (blank == point.npos) continue;
    const std::optional<Float2> read = readPoint(point.substr(0, blank), point.substr(blank));
    if (!read) return std::nullopt;
    shape.Coords.push_back(*read);
  }
  while (!indices.empty()) {
    const std::optional<int> index = NumberText::ReadInt(TakePart(indices));
    // The upper limit is the number of points, so the points have to be read before the indices:
    // four points allow indices up to 3.
    if (!index || *index < -2 || *index >= int(shape.Coords.size())) return std::nullopt;
    shape.CoordIndex.push_back(*index);
  }
  return shape;
}

}  // namespace

IndexedShape IndexedShape::FromShape(const Geom2D::Shape& shape) {
  IndexedShape result;
  for (const auto path = shape.GetPathIterator(nullptr); !path->IsDone(); path->Next()) {
    // Six numbers hold the three points of a cubic curve, the longest segment.
    double coords[6];
    const PathIteratorSeg kind = path->CurrentSegment(coords);
    for (int i = 0; i < PointCount(kind); i++)
      result.Coords.emplace_back(float(coords[2 * i]), float(coords[2 * i + 1]));
    // The point added last is the end of the segment. A move followed by a quadratic curve adds
    // one point and then two, which gives the indices 0 and 2.
    result.CoordIndex.push_back(kind == PathIteratorSeg::Close ? -1 : int(result.Coords.size()) - 1);
  }
  return result;
}

// The points come first, each with its y before its x: "0 0,0 1,1 1,1 0;0,1,2,3,-1" is the unit square.
std::optional<IndexedShape> IndexedShape::TryParseFromString(std::string_view text) {
  return ParseShape(text, ReadPoint);
}

std::optional<IndexedShape> IndexedShape::TryParseFromIntString(std::string_view text) {
  const std::optional<IndexedShape> shape = ParseShape(text, ReadWholePoint);
  // The test for an empty list has to come first, since back() is undefined on an empty vector.
  return shape && !shape->CoordIndex.empty() && shape->CoordIndex.back() < 0 ? shape : std::nullopt;
}

// Scales about the origin, so a shape that lies away from it also moves. Translating before or
// after scaling therefore gives different results.
IndexedShape IndexedShape::Scale(Float2 factors) const {
  return ChangePoints(*this, [&](Float2 point) { return Float2::Modulate(point, factors); });
}

IndexedShape IndexedShape::Translate(Float2 offset) const {
  return ChangePoints(*this, [&](Float2 point) { return point + offset; });
}

IndexedShape IndexedShape::Rotate(Angle angle) const {
  // The namespace is needed here: a plain Rotate would find this member function instead.
  return ChangePoints(*this, [&](Float2 point) { return tessor::Rotate(point, angle); });
}

// For example, the indices 0,2,5,-1 move to point 0, draw a quadratic curve to 2 with control
// point 1, then a cubic one to 5 with control points 3 and 4, and close the ring.
Geom2D::GeneralPath IndexedShape::GetPath() const {
  Geom2D::GeneralPath path;
  const auto point = [this](int index) { return Geom2D::Point2D(Coords[index]); };
  // A negative value means that no ring is open, so the first index, like the one after a closed
  // ring, starts a new ring whatever its step.
  int previous = -1;
  for (const int index : CoordIndex) {
    const int step = index - previous;
    // Coords and CoordIndex are public and can change after parsing, so the limit is tested again.
    // Control points need no test, as they lie between the previous index and this one.
    if (index >= int(Coords.size())) throw InvalidOperationError("invalid state");
    if (index < 0)
      path.ClosePath();
    else if (previous < 0)
      path.MoveTo(point(index));
    else if (step == 1)
      path.LineTo(point(index));
    else if (step == 2)
      path.QuadTo(point(index - 1), point(index));
    else if (step == 3)
      path.CurveTo(point(index - 2), point(index - 1), point(index));
    else
      throw InvalidOperationError("invalid state");
    previous = index;
  }
  return path;
}

std::string IndexedShape::ToString() const {
  std::string text;
  for (const Float2& point : Coords) text += WriteCoordinate(point.Y) + ' ' + WriteCoordinate(point.X) + ',';
  // The comma after the last point becomes the semicolon at which ParseShape splits the text.
  if (!text.empty()) text.back() = ';';
  for (const int index : CoordIndex) text += std::to_string(index) + ',';
  if (!text.empty()) text.pop_back();
  return text;
}

}  // namespace tessor
