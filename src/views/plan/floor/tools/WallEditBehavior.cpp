#include "views/plan/floor/tools/WallEditBehavior.h"

#include <algorithm>

#include "commands/OrthoWallMoveHelper.h"
#include "commands/UpdatesManager.h"
#include "commands/WallCommands.h"
#include "commands/WallConstraint.h"
#include "model/Bindings.h"
#include "model/ISelectionManager.h"
#include "model/Settings.h"
#include "model/WallChain.h"
#include "model/WallExtensions.h"
#include "model/WallTools.h"
#include "views/Events.h"
#include "views/constraints/Constraint.h"
#include "views/input/InputEvents.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/plan/floor/tools/KnotMarker.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

std::vector<Ref<IShapeTag>> HandleTags(const Ref<WallKnot>& knot) {
  return {New<WallknotGizmoTag>(knot, WallTools::GetWalls(*knot)),
          New<PickableShapeTag>(knot, Settings::WallKnotPickTolerance)};
}

template <class T>
void EraseAll(std::vector<Ref<T>>& items, const std::vector<Ref<T>>& others) {
  std::erase_if(items, [&](const Ref<T>& item) { return std::ranges::count(others, item) > 0; });
}

}  // namespace

WallEditBehavior::WallEditBehavior() : _overlay(New<SimpleDrawingLayer2D>("wall edit")), _drag(*this) {
  _drag.ShowBound = [this](bool isShown) { View().ViewLayer().ShowBoundObjects(isShown); };
  _drag.Ended = [this] {
    _movingKnot = {};
    _movingWall = {};
  };
  RegisterSnappings();
}

WallEditBehavior::~WallEditBehavior() = default;

void WallEditBehavior::RegisterSnappings() {
  RegisterSnapping(WallSnappingFactory([this] {
    std::vector<Ref<Wall>> walls = Context().Room().Walls;
    EraseAll(walls, GetMovingWalls());
    return walls;
  }));
  RegisterSnapping(WallKnotSnappingFactory([this] {
    std::vector<Ref<WallKnot>> knots;
    if (_movingKnot) knots = RoomExtensions::EnumerateKnots(Context().Room());
    std::erase(knots, _movingKnot);
    return knots;
  }));
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(MuralSnappingFactory([this] {
    std::vector<Ref<Mural>> murals = Context().Room().Murals;
    EraseAll(murals, BindingExtensions::GetBoundChildren<Mural>(GetMovingWalls(), Context().Room()));
    std::erase_if(murals, [](const Ref<Mural>& mural) { return bool(As<CornerMural>(mural)); });
    return murals;
  }));
}

void WallEditBehavior::OnActivate() {
  IUpdatesManager& updates = Context().UpdatesManager();
  const auto refresh = [this](const auto&...) { RefreshHandles(); };
  SubscribeTo(*this, updates.WallKnot().Added(), refresh);
  SubscribeTo(*this, updates.WallKnot().Invalidated(), refresh);
  SubscribeTo(*this, updates.WallKnot().Removed(), refresh);
  SubscribeTo(*this, updates.Wall().Added(), refresh);
  SubscribeTo(*this, updates.Wall().Removed(), refresh);
  SubscribeTo(*this, updates.RoomInvalidated(), refresh);
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);
  SubscribeTo(*this, View().ZoomChanged(), refresh);
  RefreshHandles();
}

void WallEditBehavior::OnDeactivate() {
  _drag.End();
  ToolBehaviorBase2D::OnDeactivate();
}

void WallEditBehavior::RefreshHandles() {
  const Ref<Wall> wall = Context().SelectionManager().GetSelection<Wall>();
  if (!wall) {
    _overlay->Clear();
    _handles.clear();
    return;
  }
  const std::vector knots{wall->StartKnot, wall->EndKnot};
  for (size_t i = 0; i < knots.size(); i++) {
    if (i == _handles.size()) {
      _handles.emplace_back(KnotMarker::KnotBrush(), KnotMarker::KnotPen());
      _overlay->AddItem(_handles[i].Shape());
    }
    _handles[i].Shape()->Tags = HandleTags(knots[i]);
    _handles[i].Place(knots[i]->Location, View().Zoom());
  }
}

void WallEditBehavior::OnEvent(const IEvent& busEvent) {
  if (const auto* mode = dynamic_cast<const OrthogonalModeChangeEvent*>(&busEvent)) OrthogonalMode = mode->Item;
}

void WallEditBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Begin(e.World2DPosition(), false);
}

void WallEditBehavior::OnMouseMove(const ToolMouseEvent& e) {
  if (Has(e.Pressed, MouseButton::Left)) Move(e.World2DPosition());
}

void WallEditBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) End(e.World2DPosition());
}

void WallEditBehavior::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start)
    Begin(e.World2DPosition(), true);
  else if (e.Phase == TouchPhase2::Move)
    Move(e.World2DPosition());
  else
    End(e.World2DPosition());
}

void WallEditBehavior::Begin(Distance2 position, bool isTouch) {
  const Ref<Wall> selected = Context().SelectionManager().GetSelection<Wall>();
  const auto& results = View().HitTestResults2D;
  if (!selected || results.empty()) return;
  if (const auto handle = HitTestResultExtensions::GetSingle<WallKnot>(results))
    _movingKnot = handle->DatamodelItem;
  else if (results.back().DatamodelItem == selected)
    _movingWall = selected;
  else
    return;
  _lastPosition = position;
  _wasMoved = false;
  _drag.Begin(isTouch);
}

void WallEditBehavior::Move(Distance2 position) {
  if (!_drag.Running()) return;
  _wasMoved = true;
  if (const auto command = GetMoveCommand(position)) Context().CommandsAcceptor().Do(command);
}

void WallEditBehavior::End(Distance2 position) {
  if (!_drag.Running()) return;
  Ref<CommandBase> last;
  if (_wasMoved && !(last = TryGetJoinCommand(position))) last = GetMoveCommand(position);
  _drag.End(last);
}

// The next step starts from here only if this one can be made.
Ref<CommandBase> WallEditBehavior::GetMoveCommand(Distance2 position) {
  const Distance2 delta = position - _lastPosition;
  if (IsForbidden(delta)) return {};
  _lastPosition = position;
  return _movingWall ? GetWallMoveCommand(delta) : GetKnotMoveCommand(position, delta);
}

Ref<CommandBase> WallEditBehavior::GetWallMoveCommand(Distance2 delta) const {
  const Wall& wall = *_movingWall;
  std::optional<Distance2> start = wall.StartKnot->Location + delta, end = wall.EndKnot->Location + delta;
  if (OrthogonalMode) {
    start = WallExtensions::GetOrthogonalMove(wall, *wall.StartKnot, delta);
    end = WallExtensions::GetOrthogonalMove(wall, *wall.EndKnot, delta);
  }
  if (!start || !end) throw InvalidOperationError("This should not happen!");
  const Room& room = Context().Room();
  return New<WallMoveCommand>(_movingWall, room.Floor, room.Ceiling, *start, *end);
}

Ref<CommandBase> WallEditBehavior::GetKnotMoveCommand(Distance2 position, Distance2 delta) const {
  Room& room = Context().Room();
  if (OrthogonalMode) return OrthoWallMoveHelper::GetOrthogonalMoveCommand(room, _movingKnot, delta);
  // One wall is enough: the other one shares the knot.
  const Ref<Wall> wall = WallTools::GetWalls(*_movingKnot).front();
  const bool isStart = wall->StartKnot == _movingKnot;
  return New<WallMoveCommand>(wall, room.Floor, room.Ceiling, isStart ? position : wall->StartKnot->Location,
                              isStart ? wall->EndKnot->Location : position);
}

Ref<CommandBase> WallEditBehavior::TryGetJoinCommand(Distance2 position) const {
  Room& room = Context().Room();
  const Ref<WallKnot1> openEnd = As<WallKnot1>(_movingKnot);
  if (!openEnd || IsForbidden(position - _lastPosition)) return {};
  const auto target = As<WallKnot1>(
      RoomExtensions::GetWallKnotAtLocation(room, position, Settings::WallKnotAttachEpsilon, {_movingKnot}));
  if (!target || WallConnectionConstraint::ConstrainKnotConnection(room, openEnd, target)) return {};
  return New<JoinKnotsCommand>(room, openEnd, target, target->Location);
}

bool WallEditBehavior::IsForbidden(Distance2 delta) const {
  const Room& room = Context().Room();
  return _movingWall ? WallConstraint::IsConstrainedWall(room, *_movingWall, delta, OrthogonalMode)
                     : WallConstraint::IsConstrainedKnot(room, *_movingKnot, delta, OrthogonalMode);
}

// Those whose shape changes.
std::vector<Ref<Wall>> WallEditBehavior::GetMovingWalls() const {
  if (_movingKnot) return WallTools::GetWalls(*_movingKnot);
  if (!_movingWall) return {};
  std::vector<Ref<Wall>> walls = WallExtensions::GetNeighborWalls(*_movingWall);
  walls.push_back(_movingWall);
  return walls;
}

std::vector<Distance2> WallEditBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const Distance2 delta = pointer.World2DPosition - _lastPosition;
  if (_movingKnot) return {_movingKnot->Location + delta};
  if (!_movingWall) return {};
  std::vector<Distance2> points;
  for (const Ref<WallKnot>& knot : {_movingWall->StartKnot, _movingWall->EndKnot}) {
    const std::optional<Distance2> target =
        OrthogonalMode ? WallExtensions::GetOrthogonalMove(*_movingWall, *knot, delta) : knot->Location + delta;
    if (target) points.push_back(*target);
  }
  return points;
}

Ref<IConstraint> WallEditBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (!_drag.Running()) return EmptyConstraint::Instance();
  const auto isForbidden = [this, moved = pointer.World2DPosition - _lastPosition](Float2 delta) {
    return IsForbidden(moved + Distance2::FromMM(delta));
  };
  return New<LambdaConstraint>([](Float2) { return false; }, isForbidden);
}

}  // namespace tessor
