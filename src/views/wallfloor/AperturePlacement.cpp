/*
 * Finds where an opening can stand in a host, as near as possible to the pointer. `FindPlacement`
 * chooses the host, limits the opening's height and width, and tries one mounting height after
 * another. For each, `Find` takes the nearest of the stretches that `GetPossibleStarts` returns
 * and builds the opening's frame there. Positions along the host are those of the opening's start,
 * not its middle. An empty result means that there is no place for it.
 */
#include "views/wallfloor/AperturePlacement.h"

#include <algorithm>

#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/constraints/AperturePlacementHelper.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/snapping/MovementProviders.h"
#include "views/wallfloor/SpaceBelowRoof.h"

namespace tessor {
namespace {

// The point of the host's face that lies straight above `place` on the plan.
Float3 GetPointAbove(const CoordinateSpace2d& face, Float2 place) {
  return face.ToGlobalSpace(face.ReprojectPoint(place, CoordinateSpace2d::XYSpace()));
}

}  // namespace

std::vector<Distance2> AperturePlacement::GetOutline() const {
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(Info.Size, Info.CoordinateSpace);
  return Distance2::FromNativeArray(ApertureDrawer::GetTopViewPolygon(corners));
}

std::unique_ptr<ISnapMovementProvider> AperturePlacement::GetMovementProvider() const {
  const CoordinateSpace2d& frame = Info.CoordinateSpace;
  // `Find` gives the frame the face's `DirectionX` as its second axis, so this line runs along the
  // host, the way the possible starts do.
  return std::make_unique<AlongLineMovementProvider>(frame.OriginNative.XY(), frame.DirectionY.XY());
}

std::vector<LineSegment> AperturePlacement::GetPossibleStarts(const AperturableData& place, Distance height,
                                                              Roof roof) {
  // `ConstrainedSegment` runs backwards if the opening doesn't fit.
  if (!place.ConstrainedSegment || place.ConstrainedSegment->End.X < place.ConstrainedSegment->Start.X) return {};
  const Float2 first = place.ConstrainedSegment->Start, last = place.ConstrainedSegment->End;
  // The ways are offsets from the first start and not positions on the face: starts from X = 200
  // to 1700 give 0 to 1500.
  const Range<float> whole{0, last.X - first.X};
  std::vector<Range<float>> ways{whole};
  if (roof == Roof::Stops) {
    // At the last start the opening reaches the end of the placeable segment, so the difference is
    // its width: 2600 - 1700 = 900.
    const Float2 size(place.PlaceableSegment.End.X - last.X, height.ToMM());
    ways = SpaceBelowRoof(*place.ConstructionFace).FindWays({first, first + size}, Float2::UnitX());
  }
  std::vector<LineSegment> starts;
  const auto toPlan = [&](float way) {
    return place.CoordinateSpace.ToGlobalSpace(first + Float2::UnitX() * way).XY();
  };
  // Clamping keeps the starts inside the constrained segment: with `whole` from 0 to 1500, a way
  // from -300 to 400 becomes 0 to 400.
  for (const Range<float> way : ways)
    starts.emplace_back(toPlan(whole.GetNearest(way.Min)), toPlan(whole.GetNearest(way.Max)));
  return starts;
}

std::optional<AperturePlacement> AperturePlacement::Find(const IAperturable& host, const AperturableData& place,
                                                         Distance width, Distance height, Distance top, Roof roof,
                                                         Distance2 pointer) {
  const std::vector<LineSegment> starts = GetPossibleStarts(place, height, roof);
  // `std::ranges::min` below must not be given an empty range.
  if (starts.empty()) return std::nullopt;
  const CoordinateSpace2d& face = place.CoordinateSpace;
  // The pointer marks the middle of the opening, so the wanted start lies half a width back: for a
  // width of 900, 450 mm before the pointer.
  const Float2 wanted = pointer.ToMM() - face.DirectionX.XY() * (width.ToMM() / 2);
  const Float2 start = std::ranges::min(starts, {}, [&](const LineSegment& stretch) {
                         return stretch.DistanceTo(wanted);
                       }).GetNearestPointOnLineSegment(wanted);
  const bool isSloping = bool(As<RoofBevel>(host.AperturableObject()));
  // On a roof bevel the height follows from the face at the chosen start, and `top` is not used
  // for the origin.
  const Float3 origin = isSloping ? GetPointAbove(face, start) : Float3(start, top.ToMM());
  return AperturePlacement{{{width, place.Thickness, height}, {origin, face.DirectionY, face.DirectionX}},
                           AperturableHelper::GetConstructionFromAperturable(host),
                           place.ConstructionFace};
}

std::optional<AperturePlacement> AperturePlacementHelper::FindPlacement(const Room& room,
                                                                        const ConstructiveAperture& data,
                                                                        Distance3 size, Distance2 position,
                                                                        OpeningType hostType) {
  const AperturableHelper hosts(room);
  if (hosts.IsEmpty()) return std::nullopt;
  // The result is dereferenced unchecked, which relies on the test for an empty helper above.
  return FindPlacement(*hosts.GetNearestAperturable({position, Distance::Zero}, hostType), data, size, position);
}

std::optional<AperturePlacement> AperturePlacementHelper::FindPlacement(const IAperturable& host,
                                                                        const ConstructiveAperture& data,
                                                                        Distance3 size, Distance2 position) {
  const Distance3 point(position, Distance::Zero);
  const Distance hostHeight = host.AperturableHeight();
  // A tall opening is lowered to keep the offset free below the host's top; what then falls under
  // the minimum block size is given up.
  const Distance height = std::min(data.BaseHeight(), hostHeight - Settings::DefaultApertureMountingHeightTopOffset);
  if (height < Settings::MinimumBlockSize) return std::nullopt;
  const Distance usualTop = GetApertureMountingHeightPoint(data.OpeningType, height, hostHeight);

  const auto findAt = [&](Distance top, Roof roof) {
    const auto askHost = [&](Distance width) { return host.GetAperturableData(point, width, size.Z, top - size.Z); };
    // The host is asked twice: first with the full width, to learn how much room there is, then
    // with the width cut to that room, since the possible starts depend on it. A width of 1200 on
    // a placeable length of 1000 becomes 1000.
    const Distance width = std::min(size.X, Distance::FromMM(askHost(size.X).PlaceableSegment.Length()));
    return AperturePlacement::Find(host, askHost(width), width, height, top, roof, position);
  };
  // The highest position that fits wins. With a usual top of 2100 mm and a height of 2000 mm, the
  // tops tried are 2100, 2090 and so on down to 2000; a lower one would put the bottom edge below
  // zero.
  for (Distance top = usualTop; top >= height; top -= Distance::FromCM(1))
    if (auto placement = findAt(top, Roof::Stops)) return placement;
  // This can still be empty, as `Roof::Cuts` skips only the roof test and not the one for a
  // constrained segment.
  return findAt(usualTop, Roof::Cuts);  // what fits nowhere below the roof is cut by it
}

}  // namespace tessor
