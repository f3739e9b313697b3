/*
 * Finds out at which end each wall has grown and shifts what is counted from that end by as much,
 * so that it stays put in the room. Prepare compares the moved knots with the faces, which must
 * still be as before the drag; Exchange swaps old and new places.
 */
#include "commands/walls/KeepPlacesCommand.h"

#include <cmath>

#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// How much longer the wall has become at its start and at its end since its faces were updated.
struct GrowthAtEnds {
  float AtStart = 0, AtEnd = 0;
};

GrowthAtEnds GetGrowthAtEnds(const Wall& wall) {
  if (!wall.FrontFace->CoordinateSpace || !wall.BackFace->CoordinateSpace) return {};
  const CoordinateSpace2d& before = *wall.FrontFace->CoordinateSpace;
  // The front face counts from the wall's start and the back face from its end, so the distance
  // between their origins is the former length.
  const float length = before.Project(wall.BackFace->CoordinateSpace->OriginNative).X;
  const auto getMove = [&](const WallKnot& knot, float from) {
    return std::abs(before.Project(Float3(knot.Location.ToMM(), 0)).X - from);
  };
  const float growth = WallExtensions::Length(wall).ToMM() - length;
  if (std::abs(growth) < Tolerances::Rounding) return {};
  // All growth goes to the end that moved farther. If the start of a 3000 mm wall is pulled out by
  // 200, an opening at 500 gets 700.
  const bool isAtStart = getMove(*wall.StartKnot, 0) > getMove(*wall.EndKnot, length);
  return isAtStart ? GrowthAtEnds{growth, 0} : GrowthAtEnds{0, growth};
}

}  // namespace

void KeepPlacesCommand::Prepare() {
  for (const Ref<Wall>& wall : _room.Walls) {
    const GrowthAtEnds growth = GetGrowthAtEnds(*wall);
    if (growth.AtEnd != 0) _areas.Add(*wall->BackFace, {growth.AtEnd, 0});  // it is counted from the wall's end
    if (growth.AtStart == 0) continue;

    _areas.Add(*wall->FrontFace, {growth.AtStart, 0});
    std::vector<Ref<ModelObject>> hosts{wall};
    for (const Ref<RoofBevel>& slope : BindingExtensions::GetBoundChildren<RoofBevel>(*wall, _room)) {
      _areas.Add(*slope->FrontFace, {growth.AtStart, 0});
      hosts.push_back(slope);
    }
    for (const Ref<ModelObject>& host : hosts)
      for (const Ref<Binding>& binding : BindingExtensions::GetChildBindings(*host, _room))
        if (const auto opening = As<ApertureBindingChild>(binding->Child))
          _openings.emplace_back(opening, opening->RelativeDistance.X + Distance::FromMM(growth.AtStart));
  }
}

// Swapping is its own inverse, so a second call restores the former places.
void KeepPlacesCommand::Exchange(IUpdatesManager&) {
  _areas.Exchange();
  for (auto& [opening, place] : _openings) std::swap(opening->RelativeDistance.X, place);
}

}  // namespace tessor
