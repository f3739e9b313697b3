#include "views/plan/floor/tools/WallDrawingBehavior.h"

#include <algorithm>
#include <cmath>

#include "commands/walls/CommandBuildHelper.h"
#include "commands/walls/EnteredSizes.h"
#include "commands/walls/MeantOutline.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineClosing.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "commands/walls/WallLength.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "model/text/Localization.h"
#include "views/base/Events.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/constraints/Constraint.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/dimensions/IDimensionDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/input/InputEvents.h"
#include "views/input/KeyboardShortcuts.h"
#include "views/plan/floor/tools/WallDrawingMarkers.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

bool IsNearerToUpright(Distance2 direction) { return direction.X.Abs() <= direction.Y.Abs(); }

}  // namespace

WallDrawingBehavior::WallDrawingBehavior()
    : _overlay(New<CompositeDrawingLayer2D>("wall drawing")), _markers(New<WallDrawingMarkers>()) {
  _overlay->AddChildNode(_markers);
  RegisterSnappings();
}

void WallDrawingBehavior::RegisterSnappings() {
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(WallKnotSnappingFactory([this] {
    auto knots = RoomExtensions::EnumerateKnots(Context().Room());
    if (_state == ToolState::Drawing)
      std::erase_if(knots, [&](const Ref<WallKnot>& knot) {
        return (_moving && knot == _moving->Knot) ||
               knot->Location.EpsilonEquals(_start, Settings::WallKnotAttachEpsilon);
      });
    return knots;
  }));
  RegisterSnapping(WallSnappingFactory([this] {
    std::vector<Ref<Wall>> walls = Context().Room().Walls;
    for (const std::optional<DrawnWall>& drawn : {_moving, _previous})
      if (drawn) std::erase(walls, drawn->Wall);
    return walls;
  }));
  RegisterSnapping(WallEndPerpendicularSnappingFactory([this] {
    auto openEnds = GetOpenEnds(Context().Room());
    if (_moving) std::erase(openEnds, _moving->Knot);
    return openEnds;
  }));
  RegisterSnapping(WallAngleSnappingFactory([this]() -> std::pair<Ref<Wall>, Ref<WallKnot>> {
    if (OrthogonalMode || !_previous) return {};
    return {_previous->Wall, _previous->Knot};
  }));
}

void WallDrawingBehavior::OnActivate() {
  Context().Lock(true);
  _wallThickness = Settings::DefaultWallThickness;
  _markers->SetZoom(View().Zoom());
  SubscribeTo(*this, View().ZoomChanged(), [this](float zoom) { _markers->SetZoom(zoom); });
  _dimensions = View().GetDimensionDrawer()->AddLines(DimensionRank::Preview);
  _overlay->AddChildNode(View().GetDimensionDrawer()->GetDrawingLayer());
  Restart();  // must come last: for a closed room it deactivates the view
}

void WallDrawingBehavior::OnDeactivate() {
  ToolBehaviorBase2D::OnDeactivate();
  Context().Lock(false);
  DropWall();
  _dimensions.reset();
}

void WallDrawingBehavior::OnPreDeactivate() {
  DropWall();
  InvertRoom();
  ReleaseShift();
}

void WallDrawingBehavior::DropWall() {
  if (!std::exchange(_moving, {})) return;
  Context().CommandsAcceptor().Discard();
  View().SetManipulatedWall({});
  ShowDimensions();
}

void WallDrawingBehavior::EndDrawing() {
  OnPreDeactivate();
  PushEvent(WallDrawingBehaviorDeactivateEvent());
}

void WallDrawingBehavior::Restart() {
  const Room& room = Context().Room();
  _moving.reset();
  _previous.reset();
  _isPreviousNew = false;
  _aim.Forget();
  _typedLength.Clear();
  View().SetManipulatedWall({});
  _markers->RemoveAll();
  ShowDimensions();
  Snap = !RoomExtensions::IsClosed(room);
  if (!Snap) {
    _state = ToolState::Locked;
    InvertRoom();
    ReleaseShift();
    PushEvent(RoomClosedEvent());
    return;
  }
  _state = room.Walls.empty() ? ToolState::Start : ToolState::Continue;
  std::vector<Distance2> starts;
  for (const Ref<WallKnot1>& openEnd : GetOpenEnds(room)) starts.push_back(openEnd->Location);
  _markers->ShowPossibleStarts(starts);
}

// Reverses an outline that was drawn counterclockwise, so that the walls' thickness lies outside the room, and commits.
// Some open outlines count as counterclockwise in both directions: `_areBodiesChecked` keeps those from being reversed
// twice.
void WallDrawingBehavior::InvertRoom() {
  Room& room = Context().Room();
  UndoStep step(Context().CommandsAcceptor());
  if (!std::exchange(_areBodiesChecked, true) && !RoomExtensions::IsClockwiseWindingOrder(room))
    step.Do(New<ReverseOutlineCommand>(room));
  step.Commit();
}

bool WallDrawingBehavior::TryStart(Distance2 position) {
  if (_state == ToolState::Continue) {
    for (const Ref<WallKnot1>& openEnd : GetOpenEnds(Context().Room())) {
      if (!WallDrawer::IsOverWallKnot(*openEnd, position, View().Zoom())) continue;
      _previous = {openEnd->Wall, openEnd};
      _isPreviousNew = false;
      position = openEnd->Location;
      break;
    }
    if (!_previous) return false;
  } else if (_state != ToolState::Start) {
    return false;
  }
  _start = position;
  _aim.Forget();
  _state = ToolState::Drawing;
  _markers->ShowPossibleStarts({});
  _markers->ShowKnot(_start);
  return true;
}

void WallDrawingBehavior::DrawTo(Distance2 position) {
  if (_state == ToolState::Start || _state == ToolState::Continue) _markers->ShowKnot(position);
  if (_state != ToolState::Drawing) return;
  _aim.Place = position;
  TryDrawWall(Constrain(position));
}

// Brings the end of the next wall there, if that is allowed. The lengths shown change only with the wall. `measure` is
// what was typed for it.
bool WallDrawingBehavior::TryDrawWall(Distance2 end, const WallMeasure* measure) {
  if (IsTooShort(_start.DistanceTo(end)) && !_moving) return false;
  if (IsForbidden(end, measure)) return false;
  _moving ? MoveWall(end) : CreateWall(end);
  if (measure) Context().CommandsAcceptor().Do(New<SetWallMeasureCommand>(_moving->Wall, *measure));
  _markers->ShowKnot(end);
  ShowDimensions();
  ShowLength(_start.DistanceTo(end));
  return true;
}

bool WallDrawingBehavior::IsForbidden(Distance2 end, const WallMeasure* measure) const {
  const Room& room = Context().Room();
  if (!_moving) return WallConstraint::IsConstrainedWallCreation(room, _start, end, measure);
  return WallConstraint::IsConstrainedKnot(room, *_moving->Knot, end - _moving->Knot->Location, false, measure);
}

void WallDrawingBehavior::CreateWall(Distance2 end) {
  const auto creation = New<CreateAttachedWallCommand>(Context().Room(), _start, end, _wallThickness, true);
  Context().CommandsAcceptor().Do(creation);
  const Ref<Wall> wall = creation->NewWall;
  const Ref<WallKnot1> openEnd = As<WallKnot1>(wall->EndKnot);
  _moving = {wall, openEnd ? openEnd : As<WallKnot1>(wall->StartKnot)};
  View().SetManipulatedWall(wall);
}

void WallDrawingBehavior::MoveWall(Distance2 end) {
  const Room& room = Context().Room();
  const auto& [wall, knot] = *_moving;
  const bool isInverse = knot == wall->StartKnot;
  Context().CommandsAcceptor().Do(
      New<WallMoveCommand>(wall, room.Floor, room.Ceiling, isInverse ? end : _start, isInverse ? _start : end));
}

// Accepts the moving wall with the end that it has, not at the pointer: a constraint may have stopped the wall earlier.
void WallDrawingBehavior::Accept() {
  _aim.Forget();
  if (!_moving) return;
  const Room& room = Context().Room();
  const Distance2 end = _moving->Knot->Location;
  if (IsTooShort(_start.DistanceTo(end))) return;
  _areBodiesChecked = false;
  if (const auto meeting = FindMeeting(room, _moving->Knot)) return Join(*meeting);

  _previous = std::exchange(_moving, {});
  _isPreviousNew = true;
  _start = end;
  _typedLength.Clear();
  View().SetManipulatedWall({});
  Context().CommandsAcceptor().Commit();
  PushEvent(WallLengthChangeKeyboardInputEvent(Distance::Zero));
}

// Draws and accepts the wall for a pointer that is let go there, as long as it was typed or up to there. On the other
// end of the outline that closes it, unless more than one wall is missing. In orthogonal mode, the wall may then end
// beside that end.
void WallDrawingBehavior::AcceptAt(Distance2 pointer) {
  if (const std::optional<Distance> length = _typedLength.Read()) {
    EnterTypedAt(pointer, *length);
    return;
  }
  if (const Ref<WallKnot1> other = FindEndUnder(pointer); other && _previous) {
    const auto seen = _moving ? std::optional(_moving->Knot->Location) : std::nullopt;
    const LastWall last = OrthogonalMode ? LastWall::DrawnSquare : LastWall::Free;
    DropWall();
    if (const auto meeting = FindLastMeeting(Context().Room(), _previous->Knot, other, last)) return Join(*meeting);
    if (seen) TryDrawWall(*seen);  // from where it may not reach the pointer
  }
  DrawTo(pointer);
  _moving ? Accept() : _aim.Forget();
}

void WallDrawingBehavior::Join(const Meeting& meeting) {
  Room& room = Context().Room();
  EnteredSizes entered;
  entered.NoteAll(room);
  Close(room, meeting, _wallThickness, Context().CommandsAcceptor());
  PushEvent(WallsAdjustedEvent(entered.DescribeChanges(OrthogonalMode)));
  InvertRoom();
  Restart();
}

// Returns false if no wall has taken the length, or if it can't be read.
bool WallDrawingBehavior::EnterTyped() {
  if (_typedLength.IsEmpty()) return true;
  const std::optional<Distance> length = _typedLength.Read();
  _typedLength.Clear();
  ShowLength(Distance::Zero);
  if (length) return EnterLength(*length);
  PushEvent(WallLengthUnreadableEvent());
  return false;
}

// Enters the typed length for a pointer that is let go there. It only shows the way, unless it closes the room.
bool WallDrawingBehavior::EnterTypedAt(Distance2 pointer, Distance length) {
  _typedLength.Clear();
  const Ref<WallKnot1> other = FindEndUnder(pointer);
  DrawTo(pointer);
  return (other && TryCloseBy(length, other)) || EnterLength(length);
}

// Closes the room by the wall that was brought to the other end, if its typed length can be meant for that.
bool WallDrawingBehavior::TryCloseBy(Distance length, const Ref<WallKnot1>& other) {
  constexpr Distance mostMisread = Distance::FromMM(500);
  if (!_moving || IsTooShort(length)) return false;
  const Distance2 seen = _moving->Knot->Location;
  const bool isThere = IsTooShort(seen.DistanceTo(other->Location));  // no wall is in the way, and none is missing
  if (!isThere || !length.EpsilonEquals(_start.DistanceTo(seen), mostMisread)) return false;

  MoveWall(MoveInDirection(_start, _start.DirectionTo(seen), length));
  Context().CommandsAcceptor().Do(New<SetWallMeasureCommand>(_moving->Wall, MakeMeasure(length)));
  if (const auto meeting = FindMeeting(Context().Room(), _moving->Knot, other)) {
    Join(*meeting);
    return true;
  }
  DropWall();
  TryDrawWall(seen);
  return false;
}

bool WallDrawingBehavior::EnterBeforeClosing() {
  if (_state != ToolState::Drawing || !_aim.Place || _typedLength.IsEmpty()) return true;
  const Ref<WallKnot1> ahead = FindEndAhead();
  const std::optional<Distance> length = _typedLength.Read();
  const bool isEntered = ahead && length ? EnterTypedAt(ahead->Location, *length) : EnterTyped();
  return isEntered && !RoomExtensions::IsClosed(Context().Room());
}

void WallDrawingBehavior::EnterFromPanel(Distance length) {
  _typedLength.Clear();
  if (EnterLength(length) && _state == ToolState::Drawing) ShowPrevious();
}

// Returns false if no wall can take the length, which the user is told.
bool WallDrawingBehavior::EnterLength(Distance length) {
  const std::string objection = TryEnterLength(length);
  if (objection.empty()) return true;
  PushEvent(WallLengthRefusedEvent(objection));
  const Ref<Wall> wall = View().ManipulatedWall();
  ShowLength(wall ? WallExtensions::Length(*wall) : Distance::Zero);
  return false;
}

// Gives an entered length to the wall that the pointer asks for or, if it hasn't moved since, to the wall accepted
// last. Returns what the user should know if no wall can take it, else an empty text.
std::string WallDrawingBehavior::TryEnterLength(Distance length) {
  if (length < Settings::MinimumWallLength) return ExplainRefusal({}, length);
  if (_state == ToolState::Drawing && _aim.Place) return TryDrawLength(length, Constrain(*_aim.Place));
  if (_state == ToolState::Drawing && _isPreviousNew) return TryCorrectPrevious(length);
  return Localization::Get("CORE_MESSAGEBOX_LENGTH_WITHOUT_DIRECTION_TEXT");
}

std::string WallDrawingBehavior::TryCorrectPrevious(Distance length) {
  const Distance2 end = _start;
  _moving = _previous;
  _start = WallTools::GetAnotherKnot(*_moving->Wall, *_moving->Knot)->Location;
  const std::string objection = TryDrawLength(length, end);
  if (objection.empty()) return {};
  _moving.reset();
  _start = end;
  return objection;
}

// Draws the wall in the direction of `aim`, as long as that, and accepts it.
std::string WallDrawingBehavior::TryDrawLength(Distance length, Distance2 aim) {
  if (aim == _start) return Localization::Get("CORE_MESSAGEBOX_LENGTH_WITHOUT_DIRECTION_TEXT");
  const Float2 direction = _start.DirectionTo(aim);
  const WallMeasure measure = MakeMeasure(length);
  if (!TryDrawWall(MoveInDirection(_start, direction, length), &measure)) return ExplainRefusal(direction, length);
  Accept();
  if (_state == ToolState::Drawing) BringIntoView(_start);
  return {};
}

// Why the next wall can't have that length.
std::string WallDrawingBehavior::ExplainRefusal(Float2 direction, Distance length) const {
  const auto isPossible = [&](Distance tried) {
    const WallMeasure measure = MakeMeasure(tried);
    return !IsForbidden(MoveInDirection(_start, direction, tried), &measure);
  };
  return CommandBuildHelper::ExplainRefusal(Settings::MinimumWallLength, length, isPossible);
}

WallMeasure WallDrawingBehavior::MakeMeasure(Distance typed) const {
  return {.Length = typed, .Present = typed, .MayTurn = !OrthogonalMode};
}

// What is being typed stays in the panel.
void WallDrawingBehavior::ShowLength(Distance length) {
  PushEvent(WallLengthChangeKeyboardInputEvent(_typedLength.Read().value_or(length)));
}

// Shows by its colour and length that a length from the panel is for the wall accepted last.
void WallDrawingBehavior::ShowPrevious() {
  View().SetManipulatedWall(_previous->Wall);
  ShowLength(WallExtensions::Length(*_previous->Wall));
}

// Zooms out if the place is hidden by a panel or outside the window, where nobody could point out the next wall.
void WallDrawingBehavior::BringIntoView(Distance2 place) {
  const auto toPlan = [&](Float2 pixel) { return View().CalculateWorldPosition(pixel).World2DPosition; };
  const BoundingBoxN<Float2> workArea = View().WorkArea();
  const Distance2Rectangle shown(toPlan(workArea.Minimum), toPlan(workArea.Maximum)), needed = shown.Combine(place);
  if (needed != shown) ZoomOffsetHelper::FrameSelection(View(), needed.Scale(ZoomOffsetHelper::FrameScale), true);
}

void WallDrawingBehavior::SetThickness(Distance thickness) {
  _wallThickness = thickness;
  if (_moving)
    Context().CommandsAcceptor().Do(
        New<SetWallParametersCommand>(_moving->Wall, _moving->Wall->EndKnot->Location, thickness, Context().Room()));
}

void WallDrawingBehavior::SetOrthogonalMode(bool isOn) {
  if (std::exchange(OrthogonalMode, isOn) != isOn && _moving && _aim.Place) DrawTo(*_aim.Place);
}

// Undoes Shift's toggle of the orthogonal mode. Also called when drawing ends with Shift held, because the tool is gone
// before the key comes up and the mode would stay toggled.
void WallDrawingBehavior::ReleaseShift() {
  if (std::exchange(_isShiftHeld, false)) PushEvent(OrthogonalModeChangeEvent(!OrthogonalMode));
}

void WallDrawingBehavior::OnEvent(const IEvent& busEvent) {
  if (const auto* mode = dynamic_cast<const OrthogonalModeChangeEvent*>(&busEvent)) SetOrthogonalMode(mode->Item);
  if (const auto* length = dynamic_cast<const WallLengthInputChangeEvent*>(&busEvent)) EnterFromPanel(length->Item);
  if (const auto* thickness = dynamic_cast<const WallThicknessInputChangeEvent*>(&busEvent))
    SetThickness(thickness->Item);
}

void WallDrawingBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) TryStart(e.World2DPosition());
}

// A trembling hand doesn't begin the next wall, so that a typed length can still be corrected.
void WallDrawingBehavior::OnMouseMove(const ToolMouseEvent& e) {
  _typedLength.Follow(e.UnsnappedPosition.PixelPosition);
  const bool isMeant = _aim.Follow(e.UnsnappedPosition.PixelPosition, Context().Framework.TimeProvider->Now());
  if (isMeant || _state != ToolState::Drawing) DrawTo(e.World2DPosition());
}

void WallDrawingBehavior::OnTick() { _aim.Look(Context().Framework.TimeProvider->Now()); }

// The way to a panel isn't meant as the direction of a wall. So the wall goes back to where the mouse last rested. If
// that was at the end of a drawn wall, a length entered now is for that one.
void WallDrawingBehavior::OnPointerLeft() {
  if (_state != ToolState::Drawing) return;
  const std::optional<Distance2> resting = _aim.FindRest();
  if (!resting && !_isPreviousNew) return;
  ReturnToStart();
  resting ? DrawTo(*resting) : ShowPrevious();
}

void WallDrawingBehavior::ReturnToStart() {
  DropWall();
  _aim.Forget();
  _markers->ShowKnot(_start);
}

// A second click on an open end draws the wall that is still missing there, even if the hand hasn't moved since.
// Elsewhere such a click enters what was typed, as Return does.
void WallDrawingBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (!Has(e.ChangedButton, MouseButton::Left)) return;
  const Distance2 position = GetClicked(e);
  if (_moving || FindEndUnder(position))
    AcceptAt(position);
  else if ((_isPreviousNew || _aim.Place) && _typedLength.Read())
    EnterTyped();
}

void WallDrawingBehavior::OnTap(const TouchEvent& e) {
  const Distance2 position = GetClicked(e);
  if (_state == ToolState::Drawing && position.EpsilonEquals(_start, Settings::WallKnotAttachEpsilon))
    return EndDrawing();
  if (!TryStart(position)) AcceptAt(position);
}

// A finger that slips while it sets the first corner draws no wall.
void WallDrawingBehavior::OnDrag(const TouchEvent& e) {
  const Float2 finger = e.UnsnappedPosition.PixelPosition;
  if (e.Phase == TouchPhase2::Start) _startPress = TryStart(e.World2DPosition()) ? std::optional(finger) : std::nullopt;
  if (e.Phase == TouchPhase2::Move) DrawTo(e.World2DPosition());
  if (e.Phase != TouchPhase2::End || !_aim.Place) return;
  if (!_startPress || !IsAtPress(*_startPress, finger, FingerSlip)) return AcceptAt(*_aim.Place);
  ReturnToStart();
  ShowLength(Distance::Zero);
}

void WallDrawingBehavior::OnKeyDown(const KeyboardEvent& e) {
  if (IsShift(e) && !std::exchange(_isShiftHeld, true)) PushEvent(OrthogonalModeChangeEvent(!OrthogonalMode));
  if (_state == ToolState::Locked) return;
  if (e.Key == Key::Enter || e.Key == Key::F15) {
    EnterTyped();
    return;
  }
  _typedLength.Type(e, Context().Framework.TimeProvider->Now());
  if (const std::optional<Distance> length = _typedLength.Read()) ShowLength(*length);
}

void WallDrawingBehavior::OnKeyUp(const KeyboardEvent& e) {
  if (IsShift(e)) ReleaseShift();
  if (KeyboardShortcuts::FrameAll.Matches(e)) OnPreDeactivate();  // the view is fitted to the room as it will be
  if (e.Key == Key::Escape) EndDrawing();
}

std::vector<Distance2> WallDrawingBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  return {Constrain(pointer.World2DPosition)};
}

std::unique_ptr<ISnapMovementProvider> WallDrawingBehavior::GetSnapMovementProvider(const PointEventPosition& pointer) {
  if (!OrthogonalMode || _state != ToolState::Drawing) return std::make_unique<FreeMovementProvider>();
  const Float2 axis = IsNearerToUpright(pointer.World2DPosition - _start) ? Float2::UnitY() : Float2::UnitX();
  return std::make_unique<AlongLineMovementProvider>(_start.ToMM(), axis);
}

Ref<IConstraint> WallDrawingBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (!_moving) return EmptyConstraint::Instance();
  const auto isForbidden = [this, pointer = pointer.World2DPosition](Float2 delta) {
    const WallKnot& knot = *_moving->Knot;
    const Distance2 end = Constrain(pointer + Distance2::FromMM(delta));
    return WallConstraint::IsConstrainedKnot(Context().Room(), knot, end - knot.Location, false);
  };
  return New<LambdaConstraint>([](Float2) { return false; }, isForbidden);
}

// The open end that the pointer means, to which the next wall can be joined. No wall fits between the two, but with
// right angles the next one may stand back a little. The shortest wall can be drawn there.
Ref<WallKnot1> WallDrawingBehavior::FindEndUnder(Distance2 pointer) const {
  const std::optional<DrawnWall>& drawn = _moving ? _moving : _previous;
  const Distance shortest = Settings::MinimumWallLength - Distance::FromMM(Tolerances::Unseen);
  const Distance reach =
      std::max(WallDrawer::GetWallKnotSideSize(View().Zoom()), OrthogonalMode ? PointerReach : shortest);
  return drawn ? FindEndNear(Context().Room(), drawn->Knot, pointer, reach) : Ref<WallKnot1>();
}

// The place that the user has clicked. With right angles, snapping leads to where the next wall can end, which may be
// away from the open end under the pointer.
Distance2 WallDrawingBehavior::GetClicked(const PointerPositions& pointer) const {
  const Distance2 unsnapped = pointer.UnsnappedPosition.World2DPosition;
  return OrthogonalMode && FindEndUnder(unsnapped) ? unsnapped : pointer.World2DPosition();
}

// The open end to which the wall runs that was pointed out, however long it is. Without right angles, few people point
// exactly there.
Ref<WallKnot1> WallDrawingBehavior::FindEndAhead() const {
  const std::optional<DrawnWall>& drawn = _moving ? _moving : _previous;
  if (!drawn) return {};
  const Distance2 aim = Constrain(*_aim.Place);
  for (const Ref<WallKnot1>& end : GetEndsToJoin(Context().Room(), drawn->Knot, aim)) {
    const Float2 toEnd = (end->Location - _start).ToMM(), way = _start.DirectionTo(aim);
    const float ahead = Float2::Dot(toEnd, way), beside = std::abs(Float2::ScalarCross(toEnd, way));
    const float reach = OrthogonalMode ? 0 : ahead * std::tan(MeantOutline::LargestMiss.ToRadians());
    if (ahead > 0 && (beside < reach || IsTooShort(Distance::FromMM(beside)))) return end;
  }
  return {};
}

// Where the wall ends for a pointer at `position`, or at the open end that it means: in orthogonal mode straight above,
// below or beside the wall's start.
Distance2 WallDrawingBehavior::Constrain(Distance2 position) const {
  if (_state != ToolState::Drawing) return position;
  const Ref<WallKnot1> end = FindEndUnder(position);
  const Distance2 place = end ? end->Location : position;
  if (!OrthogonalMode) return place;
  return IsNearerToUpright(position - _start) ? Distance2(_start.X, place.Y) : Distance2(place.X, _start.Y);
}

// Shows the lengths of the wall that follows the pointer and of the wall before it.
void WallDrawingBehavior::ShowDimensions() {
  if (!_moving) return _dimensions->ClearDimensions();
  const auto& [wall, knot] = *_moving;
  std::vector<DimensionParameters> lines;
  if (const auto joint = As<WallKnot2>(WallTools::GetAnotherKnot(*wall, *knot)))
    lines.push_back(MakeDimensionParameters(WallDimensionedShape(WallTools::GetAnotherWall(*joint, *wall))));
  lines.push_back(MakeDimensionParameters(WallDimensionedShape(wall)));
  lines.back().OnEdited = Settings::IsHandHeldDevice;
  _dimensions->SetDrawnParameters(lines);
}

}  // namespace tessor
