/*
 * Moves an aperture between and along its hosts, or changes its width by a handle at either end.
 * StartDrag records the state at the beginning; each MakeStep then has FindPlacement work out a
 * placement from the pointer and wraps it in a command if it changes anything. Sizing is always
 * reckoned from the recorded start, so rounding doesn't add up from step to step. Snapping uses
 * the same FindPlacement, so it sees the placement that the step would make.
 */
#include "views/plan/floor/tools/ApertureMoveResizeBehavior.h"

#include <algorithm>
#include <cmath>

#include "commands/elements/ApertureCommands.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/settings/SizeRounding.h"
#include "model/settings/Tolerances.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/snapping/ElementSnappingFactories.h"
#include "views/wallfloor/SpaceBelowRoof.h"

namespace tessor::FloorBehaviors {
namespace {

constexpr Float2 Ends[] = {{-1, 0}, {1, 0}};  // the two ends of the opening's width

ApertureEditInfo GetInfo(const Aperture& aperture) { return {aperture.Scale, aperture.FrontHalfCoordinateSpace()}; }

// A point of the opening seen from above. `place` is in half widths and half depths from the opening's middle.
Float2 GetPoint(const ApertureEditInfo& info, Float2 place) {
  // The origin lies at one end of the width, which runs along DirectionY. With a width of 900 mm,
  // a `place.X` of -1, 0 or 1 gives 0, 450 or 900 mm from there.
  const CoordinateSpace2d& space = info.CoordinateSpace;
  const Float3 size = info.Size.ToMM();
  return (space.OriginNative + space.DirectionY * (size.X * (1 + place.X) / 2) +
          space.Normal * (size.Y * (1 + place.Y) / 2) + space.DirectionX * (size.Z / 2))
      .XY();
}

}  // namespace

ApertureMoveResizeBehavior::ApertureMoveResizeBehavior() {
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(MuralSnappingFactory([this] { return GetMuralsToSnapTo(Context().Room()); }));
  RegisterSnapping(FloorViewApertureSnappingFactory([this] {
    // The list is a copy, so the edited aperture can be taken out without touching the room. Left
    // in, it would snap to itself.
    std::vector<Ref<Aperture>> others = Context().Room().Apertures;
    std::erase(others, As<Aperture>(Item()));
    return others;
  }));
  RegisterSnapping(FloorViewAperturePlacableRegionSnappingFactory([this] { return Context().Room().Walls; }));
}

bool ApertureMoveResizeBehavior::Edits(const IPickableItem& item) const { return dynamic_cast<const Aperture*>(&item); }

// An opening without a host gets no size handles: it can only be moved to a host.
void ApertureMoveResizeBehavior::DrawHandles() {
  if (!RoomExtensions::GetBoundParent(Context().Room(), *Item())) return;
  const ApertureEditInfo info = GetInfo(*As<Aperture>(Item()));
  for (const Float2 end : Ends) AddSizeHandle(end, GetPoint(info, end));
}

void ApertureMoveResizeBehavior::StartDrag(Distance2 pointer) {
  _start = GetInfo(*As<Aperture>(Item()));
  _startPointer = pointer;
  // The signed distance along the width from the pointer to the opening's middle. If the middle is
  // at 450 mm and the pointer at 250 mm, it is 200 mm, and FindMoved keeps it so that the opening
  // doesn't jump to the pointer.
  _grip = Float2::Dot(GetPoint(_start, {}) - pointer.ToMM(), _start.CoordinateSpace.DirectionY.XY());
  const auto host = RoomExtensions::GetBoundParent(Context().Room(), *Item());
  const auto face = host ? BindingHelper::GetSideOfHost(host, *As<Aperture>(Item())).ConstructionFace : nullptr;
  // An opening that already reaches beyond the space below the roof may go on cutting it; others,
  // and those without a host, are stopped by it. This is settled once, so it can't change during a
  // drag.
  const bool isInRoof = face && !SpaceBelowRoof(*face).Contains(SpaceBelowRoof::GetFront(_start, *face));
  _roof = isInRoof ? Roof::Cuts : Roof::Stops;
}

Ref<CommandBase> ApertureMoveResizeBehavior::MakeStep(const PointerPositions& pointer) {
  const auto aperture = As<Aperture>(Item());
  const auto placement = FindPlacement(pointer.World2DPosition());
  if (!placement) return {};
  const ApertureEditInfo& info = placement->Info;
  // If size and place are unchanged, no command is made.
  if (info.Size == aperture->Scale && info.CoordinateSpace == aperture->FrontHalfCoordinateSpace()) return {};
  return New<ApertureMoveResizeCommand>(Context().Room(), aperture, placement->Host, info, placement->Face);
}

std::optional<AperturePlacement> ApertureMoveResizeBehavior::FindPlacement(Distance2 pointer) const {
  return Is(TransformState::Sizing) ? FindSized(pointer) : FindMoved(pointer);
}

// Places the opening in the host that is nearest to the pointer, which carries it by the point where it took it.
std::optional<AperturePlacement> ApertureMoveResizeBehavior::FindMoved(Distance2 pointer) const {
  const Room& room = Context().Room();
  const auto aperture = As<Aperture>(Item());
  const Distance3 point(pointer, Distance::Zero), size = aperture->Scale;
  const auto host = AperturableHelper(room).GetNearestAperturable(point, aperture->Data->OpeningType);
  // The sill height is kept during a move, so the top stays at the same height too.
  const Distance sill = BindingHelper::GetPlaceInHost(*aperture, room).MountingHeight, top = sill + size.Z;
  const bool isNewHost = host->AperturableObject() != RoomExtensions::GetBoundParent(room, *aperture);
  // A new host must be high enough for the opening at its present sill. With a sill at 900 mm and
  // a height of 1200 mm the top is at 2100 mm, so a host of 2000 mm is refused. The present host
  // isn't tested here.
  if (isNewHost && top > host->AperturableHeight()) return std::nullopt;
  const AperturableData place = host->GetAperturableData(point, size.X, size.Z, sill);
  const Distance2 middle = pointer + Distance2::FromMM(place.CoordinateSpace.DirectionX.XY() * _grip);
  return AperturePlacement::Find(*host, place, size.X, size.Z, top, _roof, middle);
}

// Moves the dragged end of the opening as far as it fits; the other end stays in place.
std::optional<AperturePlacement> ApertureMoveResizeBehavior::FindSized(Distance2 pointer) const {
  const CoordinateSpace2d& space = _start.CoordinateSpace;
  const float end = DraggedSide().X;
  // The pointer's way counts only along the width; movement across the wall has no effect.
  const float moved = Float2::Dot((pointer - _startPointer).ToMM(), space.DirectionY.XY());
  // There is a host whenever a handle is dragged, since DrawHandles gives none to an opening
  // without one.
  const auto host = RoomExtensions::GetBoundParent(Context().Room(), *Item());
  const auto pull = [&](Float2 way) -> std::optional<AperturePlacement> {
    ApertureEditInfo info = _start;
    // `end` is -1 or 1, so pulling either end outwards makes the opening wider: at the end -1, a
    // way of -100 mm adds 100 mm.
    info.Size.X = RoundSize(_start.Size.X + Distance::FromMM(way.X * end));
    // Taken from the rounded size, not from the pointer's way, so that the shift of the origin
    // below matches the real change in width.
    const float growth = (info.Size.X - _start.Size.X).ToMM();
    if (info.Size.X < Settings::MinimumBlockSize) return std::nullopt;
    // The origin is at the end -1, so it has to move when that end is dragged. If 900 mm grow to
    // 1000 mm, it goes back by 100 mm, and the other end remains at 900 mm from the old origin.
    if (end < 0) info.CoordinateSpace = space.MoveTo(space.OriginNative - space.DirectionY * growth);

    const AperturableData place = BindingHelper::GetSideOfHost(host, info.CoordinateSpace, info.Size);
    // The opening fits if its origin lies, within the tolerance, on one of the lines where an
    // opening of this size may start.
    const bool fits = std::ranges::any_of(
        AperturePlacement::GetPossibleStarts(place, info.Size.Z, _roof), [&](const LineSegment& starts) {
          return starts.ContainsPoint(info.CoordinateSpace.OriginNative.XY(), Tolerances::Touching);
        });
    return fits ? std::optional(AperturePlacement{info, As<Construction>(host), place.ConstructionFace}) : std::nullopt;
  };
  // ShortenToFit tries ways with `pull` as its test, and the way it returns is pulled once more to
  // get the placement itself. That can still be none, and then MakeStep makes no command.
  return pull(ShortenToFit({moved, 0}, false, [&](Float2 way) { return pull(way).has_value(); }));
}

std::vector<Distance2> ApertureMoveResizeBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  // `_start`, `_startPointer` and `_grip` are set when a drag starts, so no placement is sought
  // outside of one.
  const auto placement = Drag.Running() ? FindPlacement(pointer.World2DPosition) : std::nullopt;
  if (!placement) return {};
  if (Is(TransformState::Moving)) return placement->GetOutline();
  std::vector<Distance2> points;
  // While sizing, just the corners on the dragged side may snap, as the others stay where they
  // are.
  for (const Float2 corner : GetMovedCorners(DraggedSide()))
    points.push_back(Distance2::FromMM(GetPoint(placement->Info, corner)));
  return points;
}

std::unique_ptr<ISnapMovementProvider> ApertureMoveResizeBehavior::GetSnapMovementProvider(
    const PointEventPosition& pointer) {
  const auto placement = Drag.Running() ? FindPlacement(pointer.World2DPosition) : std::nullopt;
  return placement ? placement->GetMovementProvider() : ItemEditTool::GetSnapMovementProvider(pointer);
}

}  // namespace tessor::FloorBehaviors
