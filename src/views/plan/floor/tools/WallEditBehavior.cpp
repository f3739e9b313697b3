#include "views/plan/floor/tools/WallEditBehavior.h"

#include <algorithm>
#include <utility>

#include "commands/updates/UpdatesManager.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "commands/walls/OutlineClosing.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/constraints/Constraint.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/floor/tools/KnotMarker.h"
#include "views/snapping/ElementSnappingFactories.h"
#include "views/wallfloor/PointedItem.h"

namespace tessor {
namespace {

// The values of `DraggedSide` that stand for the handles at the wall's start knot and at its end knot.
constexpr Float2 AtStart(-1, 0), AtEnd(1, 0);

}  // namespace

WallEditBehavior::WallEditBehavior() {
  Drag.ShowBound = [this](bool isShown) { isShown ? View().ShowBoundedObjects() : View().HideBoundedObjects(); };
  RegisterSnappings();
}

void WallEditBehavior::RegisterSnappings() {
  RegisterSnapping(WallSnappingFactory([this] {
    std::vector<Ref<Wall>> walls = Context().Room().Walls;
    for (const Ref<Wall>& moving : GetMovingWalls()) std::erase(walls, moving);
    return walls;
  }));
  RegisterSnapping(WallKnotSnappingFactory([this] {
    std::vector<Ref<WallKnot>> knots;
    if (MovingKnot()) knots = RoomExtensions::EnumerateKnots(Context().Room());
    std::erase(knots, MovingKnot());
    return knots;
  }));
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(MuralSnappingFactory([this] {
    const std::vector<Ref<Wall>> walls = GetMovingWalls();
    return GetMuralsToSnapTo(Context().Room(), {walls.begin(), walls.end()});
  }));
}

void WallEditBehavior::OnActivate() {
  ItemEditTool::OnActivate();
  IUpdatesManager& updates = Context().UpdatesManager();
  const auto refresh = [this](const auto&) { Refresh(); };
  SubscribeToChanges(*this, updates.WallKnot(), refresh);
  for (auto* event : {&updates.Wall().Added(), &updates.Wall().Removed()}) SubscribeTo(*this, *event, refresh);
}

void WallEditBehavior::OnEvent(const IEvent& busEvent) {
  if (const auto* mode = dynamic_cast<const OrthogonalModeChangeEvent*>(&busEvent)) OrthogonalMode = mode->Item;
}

bool WallEditBehavior::Edits(const IPickableItem& item) const { return dynamic_cast<const Wall*>(&item); }

// A press on a door or window is meant for that opening, so it doesn't start a drag of the wall around it.
bool WallEditBehavior::IsOverMovableItem() const { return FindPointedItem(View().HitTestResults2D) == Item(); }

void WallEditBehavior::DrawHandles() {
  const Ref<Wall> wall = As<Wall>(Item());
  for (const auto& [side, knot] : {std::pair(AtStart, wall->StartKnot), std::pair(AtEnd, wall->EndKnot)}) {
    KnotMarker marker(KnotMarker::KnotBrush(), KnotMarker::KnotPen());
    marker.Place(knot->Location, View().Zoom());
    marker.Shape()->Tags.Add(New<WallknotGizmoTag>(knot, WallTools::GetWalls(*knot)));
    marker.Shape()->Tags.Add(New<PickableShapeTag>(knot, Settings::WallKnotPickTolerance));
    AddHandle({TransformState::Sizing, side, marker.Shape()}, {});
  }
}

Ref<WallKnot> WallEditBehavior::MovingKnot() const {
  if (!Is(TransformState::Sizing)) return {};
  const Ref<Wall> wall = As<Wall>(Item());
  return DraggedSide() == AtStart ? wall->StartKnot : wall->EndKnot;
}

std::vector<Ref<Wall>> WallEditBehavior::GetMovingWalls() const {
  const std::optional<KnotMove> move = GetKnotMove({});
  std::vector<Ref<Wall>> walls = !move            ? std::vector{As<Wall>(Item())}
                                 : OrthogonalMode ? OrthoWallMoveHelper::GetMovedWalls(move->Knot)
                                                  : WallTools::GetWalls(*move->Knot);
  if (MovingKnot()) return walls;
  for (const Ref<Wall>& wall : std::vector(walls))
    for (const Ref<Wall>& neighbor : WallExtensions::GetNeighborWalls(*wall))
      if (!std::ranges::count(walls, neighbor)) walls.push_back(neighbor);
  return walls;
}

// What a step moves by a knot: the dragged one, or, with right angles, the joint of walls in line. These are one side
// of the room, which goes straight across. Empty for a wall that moves by itself.
std::optional<WallEditBehavior::KnotMove> WallEditBehavior::GetKnotMove(Distance2 delta) const {
  if (const Ref<WallKnot> knot = MovingKnot()) return KnotMove{knot, delta};
  const Wall& wall = *As<Wall>(Item());
  const Ref<WallKnot> joint = OrthogonalMode ? OrthoWallMoveHelper::FindJointInLine(wall) : nullptr;
  if (!joint) return std::nullopt;
  return KnotMove{joint, *OrthoWallMoveHelper::GetTarget(wall, *joint, delta) - joint->Location};
}

// `_lastPosition` advances only if the step is allowed, so that a blocked wall catches up with the pointer later.
Ref<CommandBase> WallEditBehavior::MakeStep(const PointerPositions& pointer) {
  const Distance2 delta = GetDelta(pointer.World2DPosition());
  if (delta == Distance2::Zero || IsForbidden(delta)) return {};
  _lastPosition = _lastPosition + delta;
  if (const auto move = GetKnotMove(delta)) return MakeKnotMove(move->Knot, move->Delta);
  const std::vector<Distance2> ends = GetMovedKnots(delta);
  return MakeWallMove(ends.at(0), ends.at(1));
}

Ref<CommandBase> WallEditBehavior::MakeKnotMove(const Ref<WallKnot>& knot, Distance2 delta) const {
  if (OrthogonalMode) return OrthoWallMoveHelper::GetOrthogonalMoveCommand(Context().Room(), knot, delta);
  // Moving the selected wall is enough: its neighbour shares the knot.
  const Ref<Wall> wall = As<Wall>(Item());
  const auto getTarget = [&](const Ref<WallKnot>& end) { return end == knot ? end->Location + delta : end->Location; };
  return MakeWallMove(getTarget(wall->StartKnot), getTarget(wall->EndKnot));
}

Ref<CommandBase> WallEditBehavior::MakeWallMove(Distance2 start, Distance2 end) const {
  return New<MoveWallsCommand>(Context().Room(), WallPlaces{{As<Wall>(Item()), start, end}}, MovedBy::Hand);
}

Ref<CommandBase> WallEditBehavior::MakeLastStep() {
  Room& room = Context().Room();
  const Ref<WallKnot1> target = FindKnotToJoin(Distance2::Zero);
  const auto meeting = target ? FindMeeting(room, As<WallKnot1>(MovingKnot()), target) : std::nullopt;
  if (!meeting) return {};
  _enteredSizes.NoteAll(room);
  return MakeJoiningCommand(room, *meeting);
}

void WallEditBehavior::OnDragEnded() {
  PushEvent(WallsAdjustedEvent(std::exchange(_enteredSizes, {}).DescribeChanges(OrthogonalMode)));
}

// The move since the last step: the pointer's own, or the jump onto a nearby open end that the dragged end can join.
Distance2 WallEditBehavior::GetDelta(Distance2 pointer) const {
  const Distance2 delta = pointer - _lastPosition;
  const Ref<WallKnot1> target = FindKnotToJoin(delta);
  return target ? target->Location - MovingKnot()->Location : delta;
}

Ref<WallKnot1> WallEditBehavior::FindKnotToJoin(Distance2 delta) const {
  const Ref<WallKnot1> end = As<WallKnot1>(MovingKnot());
  const Distance reach = WallDrawer::GetWallKnotSideSize(View().Zoom());
  const Ref<WallKnot1> target =
      end ? FindEndNear(Context().Room(), end, end->Location + delta, std::max(reach, PointerReach)) : Ref<WallKnot1>();
  if (!target || WallConstraint::IsConstrainedKnot(Context().Room(), *end, target->Location - end->Location, false))
    return {};
  return target;
}

bool WallEditBehavior::IsForbidden(Distance2 delta) const {
  const Room& room = Context().Room();
  const std::optional<KnotMove> move = GetKnotMove(delta);
  return move ? WallConstraint::IsConstrainedKnot(room, *move->Knot, move->Delta, OrthogonalMode)
              : WallConstraint::IsConstrainedWall(room, *As<Wall>(Item()), delta, OrthogonalMode);
}

// The new location of the dragged knot, or of both knots of the dragged wall. Empty if, in orthogonal mode, the wall
// can't move without turning a wall.
std::vector<Distance2> WallEditBehavior::GetMovedKnots(Distance2 delta) const {
  if (const Ref<WallKnot> knot = MovingKnot()) return {knot->Location + delta};
  const Wall& wall = *As<Wall>(Item());
  if (!OrthogonalMode) return {wall.StartKnot->Location + delta, wall.EndKnot->Location + delta};
  const auto start = OrthoWallMoveHelper::GetTarget(wall, *wall.StartKnot, delta);
  const auto end = OrthoWallMoveHelper::GetTarget(wall, *wall.EndKnot, delta);
  return start && end ? std::vector{*start, *end} : std::vector<Distance2>();
}

std::vector<Distance2> WallEditBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  return GetMovedKnots(GetDelta(pointer.World2DPosition));
}

// In orthogonal mode a whole wall moves only at right angles to itself.
std::unique_ptr<ISnapMovementProvider> WallEditBehavior::GetSnapMovementProvider(const PointEventPosition&) {
  if (!OrthogonalMode || MovingKnot()) return std::make_unique<FreeMovementProvider>();
  return std::make_unique<AlongLineMovementProvider>(Float2(), WallTools::GetDirection(*As<Wall>(Item())).CwOrt());
}

Ref<IConstraint> WallEditBehavior::GetConstraint(const PointEventPosition& pointer) {
  const auto isForbidden = [this, pointer = pointer.World2DPosition](Float2 delta) {
    return IsForbidden(GetDelta(pointer + Distance2::FromMM(delta)));
  };
  return New<LambdaConstraint>([](Float2) { return false; }, isForbidden);
}

}  // namespace tessor
