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
  return std::make_unique<AlongLineMovementProvider>(frame.OriginNative.XY(), frame.DirectionY.XY());
}

std::optional<LineSegment> AperturePlacement::GetPossibleStarts(const AperturableData& place) {
  // `ConstrainedSegment` runs backwards if the opening doesn't fit.
  if (!place.ConstrainedSegment || place.ConstrainedSegment->End.X < place.ConstrainedSegment->Start.X)
    return std::nullopt;
  const CoordinateSpace2d& face = place.CoordinateSpace;
  return LineSegment(face.ToGlobalSpace(place.ConstrainedSegment->Start).XY(),
                     face.ToGlobalSpace(place.ConstrainedSegment->End).XY());
}

std::optional<AperturePlacement> AperturePlacement::Find(const IAperturable& host, const AperturableData& place,
                                                         Distance width, Distance height, Distance top,
                                                         Distance2 pointer) {
  const auto starts = GetPossibleStarts(place);
  if (!starts) return std::nullopt;
  const CoordinateSpace2d& face = place.CoordinateSpace;
  const Float2 start = starts->GetNearestPointOnLineSegment(pointer.ToMM() - face.DirectionX.XY() * (width.ToMM() / 2));
  const bool isSloping = bool(As<RoofBevel>(host.AperturableObject()));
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
  const Distance3 point(position, Distance::Zero);
  const Ref<IAperturable> host = hosts.GetNearestAperturable(point, hostType);
  const Distance hostHeight = host->AperturableHeight();
  const Distance height = std::min(data.BaseHeight(), hostHeight - Settings::DefaultApertureMountingHeightTopOffset);
  if (height < Settings::MinimumBlockSize) return std::nullopt;
  const Distance top = GetApertureMountingHeightPoint(data.OpeningType, height, hostHeight);

  Distance width = size.X;
  const auto askHost = [&] { return host->GetAperturableData(point, width, size.Z, top - size.Z); };
  AperturableData place = askHost();
  if (const Distance widest = Distance::FromMM(place.PlaceableSegment.Length()); widest < width) {
    width = widest;
    place = askHost();
  }
  return AperturePlacement::Find(*host, place, width, height, top, position);
}

}  // namespace tessor
