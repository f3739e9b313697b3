/*
 * Fixes the conventions of points, vectors, their collections and bounding boxes: signs of angles,
 * handling of ties, and results for empty or NaN input. The PackedList tests write collections to
 * a stream and read them back in the same order, since the stream holds nothing but counts and
 * values. Reading appends to what a collection already holds.
 */
#include "geometry/BoundingBox2D.h"
#include "geometry/IndexCollection.h"
#include "geometry/Point2DCollection.h"
#include "geometry/Point2DF.h"

#include <gtest/gtest.h>

#include <numbers>

#include "math/vectors/Directions.h"
#include "utility/Stream.h"

namespace tessor::Geom2D {
namespace {

TEST(Vector2D, TurnsCounterclockwise) {
  Vector2D right = Vector2D::OrtX(), up = Vector2D::OrtY();
  // The angle runs from the argument to the vector itself, so swapping the two flips the sign.
  EXPECT_DOUBLE_EQ(up.GetAngle(right), std::numbers::pi / 2);
  EXPECT_DOUBLE_EQ(right.GetAngle(up), -std::numbers::pi / 2);
  EXPECT_TRUE(right.Rotate(std::numbers::pi / 2).Equals(up, 1e-15));
  EXPECT_EQ(right.CalculateDirection(up), Directions::Counterclockwise);
  EXPECT_EQ(right.Normal(), Vector2D(0, -1)) << "the normal lies on the right";
  EXPECT_GT(Point2D::ThreePointsTurnDir({0, 0}, {1, 0}, {1, 1}), 0);
}

TEST(Vector2D, NormalizesWhateverHasALength) {
  // The square of 1e-300 underflows to 0, so a plain root of the sum of squares would take this
  // vector for zero.
  for (Vector2D v : {Vector2D(3, 4), Vector2D(1e-300, 0)}) {
    EXPECT_TRUE(v.Normalize());
    EXPECT_DOUBLE_EQ(v.Length(), 1);
  }
  Vector2D zero;
  EXPECT_FALSE(zero.Normalize());
  EXPECT_EQ(zero, Vector2D::Zero());
}

TEST(Point2D, EqualPointsHaveEqualHashes) {
  EXPECT_EQ(Point2D(0.0, -0.0), Point2D(-0.0, 0.0));
  // 0.0 and -0.0 compare equal but differ in their bits, so a hash of the raw bytes would break
  // this.
  EXPECT_EQ(std::hash<Point2D>()({0.0, -0.0}), std::hash<Point2D>()({-0.0, 0.0}));
}

TEST(Point2D, RoundsBothCoordinates) {
  Point2D p(1.25, -2.349);
  p.Round(1);
  // 1.25 is exact in binary and thus a real tie, which goes to the even digit: 1.2, not 1.3.
  EXPECT_EQ(p, Point2D(1.2, -2.3));
  EXPECT_EQ(p.ToString(), "(1.2; -2.3)");
}

TEST(Point2DCollection, LeavesOutPointsThatAreThere) {
  Point2DCollection points;
  EXPECT_TRUE(points.AddUnique({0, 0}));
  EXPECT_FALSE(points.AddUnique({3, 0})) << "eps bounds the squared distance";
  // 3.2² = 10.24 is beyond the default limit, whereas 3² = 9 is within it.
  EXPECT_TRUE(points.AddUnique({3.2, 0}));

  points = {{0, 0}, {1, 0}, {10, 0}, {0, 1}, {2, 0}};
  points.RemoveDuplicates(2);
  // (1, 0) and (0, 1) have a squared distance of 1 from the origin and go. (2, 0) has 4 and stays;
  // its neighbour (1, 0) is already gone and no longer counts.
  EXPECT_EQ(points, (Point2DCollection{{0, 0}, {10, 0}, {2, 0}}));
}

TEST(Point2DCollection, SearchesPreferTheFirstPoint) {
  Point2DCollection points{{0, 0}, {4, 0}, {4, 3}, {0, 3}};
  EXPECT_EQ(points.GetNearestPointTo({2, 0}), Point2D(0, 0));
  // Both diagonals are 5 long, and the one found first wins.
  EXPECT_EQ(points.GetMostDistantPoints(), (Point2DCollection{{0, 0}, {4, 3}}));
  EXPECT_TRUE(Point2DCollection().GetNearestPointTo({0, 0}).IsNaN());
  EXPECT_TRUE(Point2DCollection({{1, 1}}).GetMostDistantPoints().empty());
  EXPECT_THROW(points.GetNearestPointTo(Point2D::NaN()), ArgumentError);
}

TEST(Vector2DCollection, OppositeAndMirroredDirectionsAreTheSame) {
  Vector2DCollection vectors{{1, -1}};
  // (-5, -5) mirrors (1, -1) whatever its length, so nothing is added and the result is -1. A new
  // direction returns its index.
  EXPECT_EQ(vectors.AddUniqueDirection({-5, -5}), -1);
  EXPECT_EQ(vectors.AddUniqueDirection({1, 0}), 1);
  EXPECT_EQ(vectors.GetShortestVector(), Vector2D(1, 0));
}

TEST(DirectionCalculator, TellsTheWayRoundARing) {
  Point2DCollection ring{{0, 0}, {10, 0}, {10, 10}, {0, 10}};
  EXPECT_EQ(DirectionCalculator::GetRingBypassDirection(ring), Directions::Counterclockwise);
  Point2DCollection reversed(ring.rbegin(), ring.rend());
  EXPECT_EQ(DirectionCalculator::GetRingBypassDirection(reversed), Directions::Clockwise);
  EXPECT_EQ(DirectionCalculator::GetRingBypassDirection(Point2DCollection{{0, 0}, {1, 1}, {2, 2}}),
            Directions::Unknown);
}

TEST(PackedList, ReadsBackWhatWasWritten) {
  MemoryStream stream;
  Point2DCollection points{{1, 2}, {3, 4}, {0.5, 6}, {7, 8}, {9, 10}};
  points.WriteTo(stream, true);
  // The count takes 4 bytes and each point two floats of 4, although the collection holds doubles.
  EXPECT_EQ(stream.Length(), 20u) << "a count and two points";
  UInt16Collection indices;
  // Passing false swaps the last two corners, which turns the triangle over: 1, 3, 2.
  indices.AddTriangle(1, 2, 3, false);
  indices.AddTriangle(1, 2, 65535, true);
  indices.WriteTo(stream);

  stream.Seek(0);
  // The point that is already there must survive the reading.
  Point2DCollection readPoints{{0, 0}};
  readPoints.ReadFrom(stream);
  EXPECT_EQ(readPoints, (Point2DCollection{{0, 0}, {1, 2}, {3, 4}}));
  UInt16Collection readIndices;
  readIndices.ReadFrom(stream);
  EXPECT_EQ(readIndices, (UInt16Collection{1, 3, 2, 1, 2, 65535}));
}

TEST(PackedList, HoldsTheSameBytesForPointsOfEitherPrecision) {
  MemoryStream stream;
  Point2DCollection{{0.1, -2}, {3, 4}}.WriteTo(stream);
  Int32Collection indices;
  indices.AddRange(std::vector<uint32_t>{70000, 0xffffffff, 5});
  // Only the first two indices are written. Asking for 4 of 3 throws.
  indices.WriteTo(stream, 2);
  EXPECT_THROW(indices.WriteTo(stream, 4), ArgumentOutOfRangeError);

  stream.Seek(0);
  Point2DFCollection points;
  points.ReadFrom(stream);
  EXPECT_EQ(points, (Point2DFCollection{Point2DF(Point2D(0.1, -2)), {3, 4}}));
  EXPECT_EQ(points[0].ToString(), "(0.1; -2)");
  indices.ReadFrom(stream);
  // 0xffffffff comes back as -1, and the two indices read follow the three that were there.
  EXPECT_EQ(indices, (Int32Collection{70000, -1, 5, 70000, -1}));
}

TEST(BoundingBox2D, GrowsFromNothing) {
  BoundingBox2D box;
  EXPECT_TRUE(box.Center().IsNaN());
  EXPECT_EQ(box.Area(), 0);
  EXPECT_THROW(box.Enlarge(1), InvalidOperationError);
  box.Add(Point2D(-4, -2));
  // An empty box must change nothing. If it counted as a point at the origin, the box would
  // stretch to (0, 0).
  box.Add(BoundingBox2D());
  box.Add(Point2D(-6, -1));
  box.Enlarge(1);
  // Enlarging moves each side by 1, to -7 … -3 and -3 … 0, which is 4 · 3. The corner (-3, 0)
  // belongs to the box, so touching counts as intersecting.
  EXPECT_EQ(box.Area(), 12);
  EXPECT_TRUE(box.Intersects(BoundingBox2D({-3, 0})));
  EXPECT_FALSE(box.Contains(Point2D(-3, 0.1)));
}

TEST(PackedList, RejectsACountThatTheFileCannotHold) {
  // Each stream ends right after its count, so even a count of one promises more than there is.
  for (Bytes count : {Bytes{0xff, 0xff, 0xff, 0x7f}, Bytes{0xff, 0xff, 0xff, 0xff}, Bytes{1, 0, 0, 0}}) {
    // Reading moves the position, so the second collection needs a stream of its own.
    MemoryStream stream(count), again(count);
    EXPECT_THROW(Point2DCollection().ReadFrom(stream), FormatError);
    EXPECT_THROW(UInt16Collection().ReadFrom(again), FormatError);
  }
}

}  // namespace
}  // namespace tessor::Geom2D
