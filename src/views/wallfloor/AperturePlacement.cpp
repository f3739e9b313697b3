#include "views/wallfloor/AperturePlacement.h"

#include <algorithm>

#include "model/AperturableHelper.h"
#include "model/RoofBevel.h"
#include "model/Room.h"
#include "model/Settings.h"
#include "views/wallfloor/AperturePlacementHelper.h"

namespace tessor::AperturePlacementHelper {
namespace {

// Runs backwards where the opening doesn't fit.
bool HasRoom(const AperturableData& host) {
  return host.ConstrainedSegment && host.ConstrainedSegment->End.X >= host.ConstrainedSegment->Start.X;
}

// The point of the host's face straight above the place.
Float3 GetPointAbove(const CoordinateSpace2d& face, Float2 place) {
  return face.ToGlobalSpace(face.ReprojectPoint(place, CoordinateSpace2d::XYSpace()));
}

}  // namespace

std::optional<AperturePlacement> FindPlacement(const Room& room, const ConstructiveAperture& data, Distance3 size,
                                               Distance2 position, OpeningType hostType) {
  if (room.Walls.empty()) return std::nullopt;
  const Distance3 point(position, Distance::Zero);
  const Ref<IAperturable> host = AperturableHelper(room).GetNearestAperturable(point, hostType);
  const Distance hostHeight = host->AperturableHeight();
  const Distance height = std::min(data.BaseHeight(), hostHeight - Settings::DefaultApertureMountingHeightTopOffset);
  if (height <= Distance::Zero) return std::nullopt;
  const Distance top = GetApertureMountingHeightPoint(data.OpeningType, height, hostHeight);

  Distance width = size.X;
  const auto askHost = [&] { return host->GetAperturableData(point, width, size.Z, top - size.Z); };
  AperturableData place = askHost();
  if (const Distance widest = Distance::FromMM(place.PlaceableSegment.Length()); widest < width) {
    width = widest;
    place = askHost();
  }
  if (!HasRoom(place)) return std::nullopt;

  const CoordinateSpace2d& face = place.CoordinateSpace;
  const LineSegment allowed(face.ToGlobalSpace(place.ConstrainedSegment->Start).XY(),
                            face.ToGlobalSpace(place.ConstrainedSegment->End).XY());
  const Float2 start =
      allowed.GetNearestPointOnLineSegment(position.ToMM() - face.DirectionX.XY() * (width.ToMM() / 2));
  const bool isSloping = bool(As<RoofBevel>(host->AperturableObject()));
  const Float3 origin = isSloping ? GetPointAbove(face, start) : Float3(start, top.ToMM());
  return AperturePlacement{{{width, place.Thickness, height}, {origin, face.DirectionY, face.DirectionX}},
                           AperturableHelper::GetConstructionFromAperturable(*host),
                           place.ConstructionFace};
}

}  // namespace tessor::AperturePlacementHelper
