/*
 * Checks the iterator that turns curves into lines by repeated halving. ListedPath feeds it a
 * handwritten list of segments, Flatten wraps that list, and the tests walk the result with
 * IsDone, CurrentSegment and Next. Flatness ends the halving where a piece is straight enough, and
 * the limit ends it otherwise.
 */
#include "geometry/GeometryErrors.h"
#include "geometry/Point2D.h"
#include "geometry/shapes/FlatteningPathIterator.h"

#include <gtest/gtest.h>

#include <vector>

namespace tessor::Geom2D {
namespace {

struct Segment {
  PathIteratorSeg Kind;
  std::vector<double> Coords;
};

// Plays back a list of segments as a path. CurrentSegment may be called only while IsDone() is
// false, and the caller's array must hold the six numbers of a cubic; Close has no coordinates and
// leaves the array as it was.
class ListedPath : public PathIterator {
 public:
  explicit ListedPath(std::vector<Segment> segments) : _segments(std::move(segments)) {}
  PathIteratorWindRule GetWindingRule() const override { return PathIteratorWindRule::EvenOdd; }
  bool IsDone() const override { return _index >= _segments.size(); }
  void Next() override { ++_index; }
  PathIteratorSeg CurrentSegment(double* coords) const override {
    std::copy(_segments[_index].Coords.begin(), _segments[_index].Coords.end(), coords);
    return _segments[_index].Kind;
  }

 private:
  std::vector<Segment> _segments;
  size_t _index = 0;
};

using enum PathIteratorSeg;

// The iterator takes ownership of the source. The limit is the depth of halving, so a curve
// becomes at most 2^limit lines.
FlatteningPathIterator Flatten(std::vector<Segment> segments, double flatness, int limit = 10) {
  return {std::make_unique<ListedPath>(std::move(segments)), flatness, limit};
}

// Takes the path by value because counting uses it up.
int CountLines(FlatteningPathIterator path) {
  int lines = 0;
  double coords[2];
  for (; !path.IsDone(); path.Next()) lines += path.CurrentSegment(coords) == LineTo;
  return lines;
}

TEST(FlatteningPathIterator, StaysWithinTheFlatnessOfACurve) {
  const double k = 552.2847498307933;  // a quarter of a circle of radius 1000
  auto path = Flatten({{MoveTo, {1000, 0}}, {CubicTo, {1000, k, k, 1000, 0, 1000}}}, 1);
  Point2D last(1000, 0);
  int lines = 0;
  // The first Next() passes the MoveTo, so that just the lines are counted.
  for (path.Next(); !path.IsDone(); path.Next(), ++lines) {
    double coords[2];
    ASSERT_EQ(path.CurrentSegment(coords), LineTo);
    Point2D p(coords[0], coords[1]);
    EXPECT_NEAR(p.Distance({0, 0}), 1000, 0.3) << "corners lie on the curve";
    EXPECT_GT(Point2D::GetMiddlePoint(last, p).Distance({0, 0}), 999);
    EXPECT_GT(p.Y, last.Y) << "and follow each other";
    last = p;
  }
  EXPECT_EQ(last, Point2D(0, 1000));
  // Halving yields powers of two. Sixteen chords would stray about 1.2 from the circle, more than
  // the flatness of 1, while 32 stray about 0.3.
  EXPECT_EQ(lines, 32);
}

TEST(FlatteningPathIterator, KeepsTheOtherSegments) {
  auto path = Flatten({{MoveTo, {1, 2}}, {LineTo, {3, 4}}, {Close, {}}, {QuadTo, {1, 2, 1, 3}}}, 1);
  double coords[2];
  EXPECT_EQ(path.GetWindingRule(), PathIteratorWindRule::EvenOdd);
  EXPECT_EQ(path.CurrentSegment(coords), MoveTo);
  EXPECT_EQ(coords[1], 2);
  path.Next();
  EXPECT_EQ(path.CurrentSegment(coords), LineTo);
  path.Next();
  EXPECT_EQ(path.CurrentSegment(coords), Close);
  path.Next();
  EXPECT_EQ(path.CurrentSegment(coords), LineTo) << "a flat curve, from where the subpath started";
  EXPECT_EQ(coords[1], 3);
  path.Next();
  EXPECT_TRUE(path.IsDone());
  EXPECT_THROW(path.CurrentSegment(coords), NoSuchElementException);
}

TEST(FlatteningPathIterator, StopsHalvingAtTheLimit) {
  std::vector<Segment> curve{{MoveTo, {0, 0}}, {QuadTo, {5, 10, 10, 0}}};
  // No piece of this curve reaches flatness 0, so the limit decides: 2^10 = 1024 lines, and 2^3 =
  // 8 below. A limit of 0 gives one line however bent the curve is.
  EXPECT_EQ(CountLines(Flatten(curve, 0)), 1024);
  EXPECT_EQ(CountLines(Flatten(curve, 0, 3)), 8);
  EXPECT_EQ(CountLines(Flatten(curve, 1, 0)), 1);
  EXPECT_THROW(Flatten(curve, -1), ArgumentError);
  EXPECT_THROW(Flatten(curve, 1, -1), ArgumentError);
}

}  // namespace
}  // namespace tessor::Geom2D
