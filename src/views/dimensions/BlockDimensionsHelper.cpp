#include "views/dimensions/BlockDimensionsHelper.h"

#include <algorithm>
#include <cmath>

#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"
#include "math/primitives/Segment.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/settings/Tolerances.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {
namespace {

constexpr float DirectionEpsilon = 0.001f;

// The wall that a box is measured to, by its inner side. In a room without walls the x axis takes its place.
struct MeasuredWall {
  MeasuredWall() : Side({}, Float2::UnitX()), Line({}, Float2::UnitX()) {}
  explicit MeasuredWall(const Wall& wall)
      : Side(WallExtensions::GetInternalSegmentInNativeUnits(wall)),
        Line(WallExtensions::GetInternalLineNative(wall)) {}

  bool RunsFrom(Float2 from, Float2 to) const {
    return DirectionTo(from, to).EpsilonEquals(Line.Direction, DirectionEpsilon);
  }
  Float2 FootOf(Float2 point) const { return Line.GetNearestPoint(point); }
  // Whether the point's projection onto the wall's line lies between the wall's ends.
  bool IsBeside(Float2 point) const {
    const float along = Float2::Dot(point - Side.Start, Line.Direction);
    return along >= -Tolerances::Rounding && along <= Side.Length() + Tolerances::Rounding;
  }
  bool StartsNearer(Float2 point) const {
    const Float2 foot = FootOf(point);
    return foot.DistanceTo(Side.Start) < foot.DistanceTo(Side.End);
  }
  // The wall's start and end, shifted at right angles to the wall until they are as far from it as `point` is.
  Float2 StartLevelWith(Float2 point) const { return point + FootOf(Side.Start) - FootOf(point); }
  Float2 EndLevelWith(Float2 point) const { return point + FootOf(Side.End) - FootOf(point); }

  LineSegment Side;
  LineN<Float2> Line;
};

// Collects the dimension lines from points of a box to its nearest wall and to that wall's ends. A line is drawn to the
// right of the direction from its first point to its second (y up), so the order of the points chooses its side.
class BoxMeasure {
 public:
  BoxMeasure(const BoxObjectPositionInfo& position, const MeasuredWall& wall) : _position(position), _wall(wall) {}

  Float2 At(KeyPoint point) const {
    return BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(_position, point).ToMM();
  }

  void ToStart(Float2 point, DimensionType type = DimensionType::Default) {
    const Float2 start = _wall.StartLevelWith(point);
    Add(point, start, type, EditType::Relative, DirectionTo(point, start));
  }
  void ToEnd(Float2 point, DimensionType type = DimensionType::Default) {
    const Float2 end = _wall.EndLevelWith(point);
    Add(end, point, type, EditType::Relative, DirectionTo(point, end));
  }
  void ToNearerEnd(Float2 point) { _wall.StartsNearer(point) ? ToStart(point) : ToEnd(point); }
  void ToWall(Float2 point) {
    const Float2 foot = _wall.FootOf(point);
    Add(foot, point, DimensionType::Inline, EditType::Relative, DirectionTo(point, foot));
  }
  // From one corner of a side to the wall. If the side stands square on the wall with its other corner, that is how
  // long it is. Angles are typed to a tenth of a degree.
  void ToWallAlongSide(Float2 corner, Float2 other) {
    const Float2 foot = _wall.FootOf(corner);
    const float length = corner.DistanceTo(other), far = corner.DistanceTo(foot);
    if (other.DistanceTo(_wall.FootOf(other)) > Tolerances::Unseen || std::abs(far - length) > Tolerances::Unseen)
      return ToWall(corner);
    Add(foot, corner, DimensionType::Inline, EditType::Self, DirectionTo(corner, other));
  }
  void OwnSide(KeyPoint from, KeyPoint to) {
    Add(At(from), At(to), DimensionType::Default, EditType::Self, DirectionTo(At(from), At(to)));
  }

  std::vector<LineDimensionedShape> Lines;

 private:
  void Add(Float2 from, Float2 to, DimensionType type, EditType editType, Float2 editDirection) {
    if (from.EpsilonEquals(to, 1e-5f)) return;
    Lines.push_back({Distance2::FromMM(from), Distance2::FromMM(to), type, true, editType, editDirection});
  }

  const BoxObjectPositionInfo& _position;
  const MeasuredWall& _wall;
};

void MeasureMidpoint(BoxMeasure& box, const MeasuredWall& wall) {
  const Float2 middle = box.At(KeyPoint::Middle);
  const bool isSquare = wall.RunsFrom(box.At(KeyPoint::TopMiddle), box.At(KeyPoint::BottomMiddle)) ||
                        wall.RunsFrom(box.At(KeyPoint::MiddleLeft), box.At(KeyPoint::MiddleRight));
  if (!isSquare) {
    box.ToWall(middle);
    box.ToNearerEnd(middle);
  } else if (wall.IsBeside(middle)) {
    box.ToEnd(middle, DimensionType::Inline);
    box.ToStart(middle, DimensionType::Inline);
    box.ToWall(middle);
  }
}

void MeasureTopCenter(BoxMeasure& box, const MeasuredWall& wall) {
  const Float2 top = box.At(KeyPoint::TopMiddle), bottom = box.At(KeyPoint::BottomMiddle);
  if (!wall.RunsFrom(box.At(KeyPoint::TopLeft), box.At(KeyPoint::TopRight))) {
    box.ToWall(top);
    box.ToNearerEnd(top);
    return;
  }
  if (wall.IsBeside(box.At(KeyPoint::BottomRight))) box.ToEnd(bottom);
  if (wall.IsBeside(box.At(KeyPoint::BottomLeft))) box.ToStart(bottom);
  if (wall.IsBeside(top)) box.ToWall(top);
}

// Chooses the corner, `TopLeft` or `TopRight` in the plan, from which a box at an angle to the wall is measured: the
// one farther from the middle of the wall, unless it lies past the wall's end or touches the wall.
Float2 ChooseCorner(const BoxMeasure& box, const MeasuredWall& wall) {
  const Float2 left = box.At(KeyPoint::TopLeft), right = box.At(KeyPoint::TopRight);
  const Float2 leftFoot = wall.FootOf(left), rightFoot = wall.FootOf(right);
  const Float2 middle = wall.Side.GetSegmentCenterPoint();
  bool isLeft = leftFoot.DistanceTo(middle) >= rightFoot.DistanceTo(middle);
  if (leftFoot.EpsilonEquals(rightFoot, Tolerances::Rounding))
    isLeft = wall.Side.DistanceTo(left) < wall.Side.DistanceTo(right);
  if (!wall.IsBeside(isLeft ? left : right)) isLeft = !isLeft;
  const Float2 corner = isLeft ? left : right;
  if (corner.EpsilonEquals(wall.FootOf(corner), Tolerances::Rounding)) isLeft = !isLeft;
  return isLeft ? left : right;
}

void MeasureSides(BoxMeasure& box, const MeasuredWall& wall) {
  using enum KeyPoint;
  // Measures a box that is parallel to the wall. `first` and `last` are the corners of its side away from the wall,
  // `first` towards the wall's start; `nearSide` is the middle of the side facing the wall.
  const auto measureParallel = [&](KeyPoint first, KeyPoint last, KeyPoint nearSide) {
    if (wall.IsBeside(box.At(first))) box.ToStart(box.At(first));
    if (wall.IsBeside(box.At(last))) box.ToEnd(box.At(last));
    if (wall.IsBeside(box.At(nearSide))) box.ToWall(box.At(nearSide));
  };
  if (wall.RunsFrom(box.At(TopLeft), box.At(TopRight))) {
    measureParallel(BottomLeft, BottomRight, TopMiddle);
    box.OwnSide(BottomRight, BottomLeft);
    box.OwnSide(BottomLeft, TopLeft);
  } else if (wall.RunsFrom(box.At(TopRight), box.At(TopLeft))) {
    measureParallel(TopRight, TopLeft, BottomMiddle);
    box.OwnSide(TopLeft, TopRight);
    box.OwnSide(TopRight, BottomRight);
  } else {
    const Float2 corner = ChooseCorner(box, wall);
    box.ToNearerEnd(corner);
    const Float2 left = box.At(TopLeft), right = box.At(TopRight);
    if (wall.IsBeside(corner)) box.ToWallAlongSide(corner, corner == left ? right : left);
  }
}

// Adds a chain of dimension lines along `edge`, divided at the projections of `places`, which may lie beyond its ends.
void AddChain(const Segment& edge, std::vector<Float2> places, std::vector<LineDimensionedShape>& lines) {
  const auto line = LineN<Float2>::FromPoints(edge.Start.ToMM(), edge.End.ToMM());
  for (Float2& place : places) place = line.GetNearestPoint(place);
  places.insert(places.end(), {edge.Start.ToMM(), edge.End.ToMM()});
  std::ranges::sort(places, {}, [&](Float2 place) { return Float2::Dot(place, edge.Direction()); });
  for (size_t i = 1; i < places.size(); i++) {
    LineDimensionedShape& link = lines.emplace_back();
    link.Point1 = Distance2::FromMM(places[i - 1]);
    link.Point2 = Distance2::FromMM(places[i]);
  }
}

}  // namespace

std::vector<LineDimensionedShape> BlockDimensionsHelper::GetTopViewDimensionParameters(
    const Room& room, const BoxObjectPositionInfo& position, DimensioningType type) {
  const Ref<Wall> behind = RoomExtensions::GetWallBehind(room, position);
  const MeasuredWall wall = behind ? MeasuredWall(*behind) : MeasuredWall();
  BoxMeasure box(position, wall);
  switch (type) {
    case DimensioningType::Sides:
      MeasureSides(box, wall);
      break;
    case DimensioningType::TopCenter:
      MeasureTopCenter(box, wall);
      break;
    case DimensioningType::Midpoint:
      MeasureMidpoint(box, wall);
      break;
    default:
      throw NotImplementedError("Unknown dimensioning type Lines");
  }
  if (!behind) std::erase_if(box.Lines, [](const auto& line) { return line.EditType != EditType::Self; });
  return box.Lines;
}

std::vector<DimensionParameters> BlockDimensionsHelper::GetWallViewDimensionParameters(
    const CoordinateSpace2d& wallSpace, const Segment& topSegment, const Segment& leftSegment,
    const BoxObjectPositionInfo& position, DimensioningType type) {
  const auto frame = BoundingBoxN<Float2>::FromPoints(
      Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(position, wallSpace)));
  std::vector<Float2> places = {frame.GetCenter()};
  if (type == DimensioningType::Sides) places = {frame.Minimum, frame.Maximum};
  std::vector<LineDimensionedShape> lines;
  for (const Segment& edge : {topSegment, leftSegment}) AddChain(edge, places, lines);
  return MakeDimensionParameters(lines);
}

}  // namespace tessor
