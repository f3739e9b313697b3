/*
 * Turns mouse, touch and keyboard input into movements of the view's camera. Apart from
 * `Approach`, the handlers change its position through `MoveTo`, which applies the limits that
 * `FollowRoom` renews at each room change. Drags tell the camera when a movement starts and ends,
 * while held keys are polled in `OnTick`. `OnActivate` has to run before the first key press or
 * tick, as it creates the timer that both use.
 */
#include "views/3d/tools/CameraMoveBehavior.h"

#include "commands/updates/UpdatesManager.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/Distance2Rectangle.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Framework.h"
#include "model/settings/Settings.h"
#include "views/3d/View3D.h"
#include "views/input/InputEvents.h"
#include "views/input/KeyboardShortcuts.h"

namespace tessor {
namespace {

// Reduces a scroll or pinch to its direction, so each event moves the camera by a fixed step
// however large its delta is.
int Sign(float value) { return value > 0 ? 1 : value < 0 ? -1 : 0; }

}  // namespace

void CameraMoveBehavior::OnActivate() {
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), [this] { FollowRoom(); });
  // The subscription reports only later changes, so the present room is read here once.
  FollowRoom();
  _time.emplace(*Context().Framework.TimeProvider);
}

void CameraMoveBehavior::FollowRoom() {
  const Room& room = Context().Room();
  const Distance2Rectangle bounds = RoomExtensions::GetTopViewWallBounds(room);
  _floorContour = FloorExtensions::GetInnerFloorPolygon(room);
  // Without a floor polygon, the rectangle around the walls stands in for it, so `IsOverFloor`
  // still has an area to test.
  if (_floorContour.empty()) _floorContour = Distance2::ToNativeArray(bounds.GetPolygon());
  // The sphere's radius is twice the largest extent of the walls: 5000 mm gives 10000 mm around
  // the room's centre.
  _limits = {RoomCenter(), 2 * bounds.GetMaxExtent().ToMM()};
  View().Camera->FollowRoom(room);
}

Float3 CameraMoveBehavior::RoomCenter() const { return RoomExtensions::GetTopViewRoomCenter(Context().Room()).ToMM(); }

// Ignores the height, which `OnDrag` compares with the walls itself.
bool CameraMoveBehavior::IsOverFloor(const Float3& location) const {
  return PolygonTools::ContainsPoint(_floorContour, location.XY());
}

void CameraMoveBehavior::MoveTo(const Float3& location) {
  View().Camera->SetLocation(ConstrainPointOnSphere(_limits, location));
}

// Only the tilt is limited; the camera can pan all the way round.
void CameraMoveBehavior::LookAround(Float2 degrees) {
  Camera& camera = *View().Camera;
  camera.SetPan(camera.Pan() + Angle::FromDegrees(degrees.X));
  camera.SetTilt(LimitTilt(camera.Tilt() + Angle::FromDegrees(degrees.Y)));
}

// Orbits the camera around `_orbitTarget`; 180 pixels turn it by one field of view.
void CameraMoveBehavior::Orbit(Float2 pixels) {
  Camera& camera = *View().Camera;
  // With a field of view of 60 degrees, 90 pixels give 90 / 180 * 60 = 30 degrees.
  const Float2 turn = pixels / 180 * camera.FieldOfView().ToRadians();
  camera.RotateAroundPointSagittal(_orbitTarget, -turn.Y);
  camera.RotateAroundPointHorizontal(_orbitTarget, turn.X);
  // The rotations set the position without regard to the limits, so the result is passed through
  // them afterwards.
  MoveTo(camera.Location());
}

// Moves the camera by `step` towards `_moveDestination`, unless that would take it past the destination.
void CameraMoveBehavior::Approach(float step) {
  Camera& camera = *View().Camera;
  const Float3 location = camera.Location(), direction = DirectionTo(location, _moveDestination);
  const Float3 next = location + direction * step;
  // Compares the directions to the destination before and after the step. From 100 mm away, a step
  // of 30 leaves both the same and the product at 1, so it is taken. A step of 150 would end
  // behind the destination with a product of -1, so it is dropped. A negative step leads away and
  // passes.
  if (Dot(direction, DirectionTo(next, _moveDestination)) >= 0.1f) camera.SetLocation(next);
}

void CameraMoveBehavior::OnMouseDown(const ToolMouseEvent& e) {
  _isDown = true;
  _previousPosition = e.PixelPosition();
  if (Has(e.Pressed, MouseButton::Right)) {
    const auto& hits = View().HitTestResults3D;
    // The target is chosen once, when the button goes down, so the orbit keeps its centre while
    // other objects pass under the pointer. If nothing was hit, the camera orbits the room's
    // centre.
    _orbitTarget = hits.empty() ? RoomCenter() : hits.front().IntersectionPoint;
    if (Has(e.Pressed, MouseButton::Left)) _moveDestination = _orbitTarget;
  }
  View().Camera->UpdateStarted();
}

void CameraMoveBehavior::OnMouseMove(const ToolMouseEvent& e) {
  const bool isLeft = Has(e.Pressed, MouseButton::Left), isRight = Has(e.Pressed, MouseButton::Right);
  const bool isForTool = isLeft || !isRight;  // a tool leaves the right button to the camera
  if (Context().IsOneFingerOffsetLocked && isForTool) return;
  // The position is stored even if the event is then ignored, so that the next delta doesn't
  // include this movement.
  const Float2 delta = e.PixelPosition() - std::exchange(_previousPosition, e.PixelPosition());
  if (!_isDown || e.IsClick) return;

  // With both buttons, vertical movement approaches or leaves the destination and horizontal
  // movement orbits it.
  if (isLeft && isRight) {
    Approach(-delta.Y * Settings::MouseOrbitNavigationSpeed3D * 50);
    Orbit({delta.X * Settings::MouseOrbitNavigationSpeed3D, 0});
  } else if (isLeft || DistanceTo(View().Camera->Location(), _orbitTarget) < Settings::MinimumOrbitDistance) {
    // The right button also gets here when the camera is nearer to the orbit target than the
    // minimum distance.
    LookAround(delta * Settings::MouseNavigationSpeed3D);
  } else if (isRight) {
    Orbit(delta * Settings::MouseOrbitNavigationSpeed3D);
  }
}

void CameraMoveBehavior::OnMouseScroll(const ToolMouseEvent& e) {
  const Float3 location = View().Camera->Location();
  const bool isTowardsTarget = _isDown && Has(e.Pressed, MouseButton::Right);
  // Scrolling raises or lowers the camera, unless the right button is held: then it moves along
  // the line to the orbit target.
  const Float3 direction = isTowardsTarget ? DirectionTo(location, _orbitTarget) : Float3::UnitZ();
  MoveTo(location + direction * (Settings::MouseScrollNavigationSpeed3D * Sign(e.ScrollDelta)));
  // With no button down, no release will follow to end the movement, so it is ended here.
  if (!_isDown) View().Camera->UpdateFinished();
}

void CameraMoveBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (e.Pressed != MouseButton::None && e.Pressed != e.ChangedButton) return;  // another button is still held
  _isDown = _isOrbiting = false;
  View().Camera->UpdateFinished();
}

// Restarts the frame timer: the last frame may be long ago, and that time must not count as time the key was held.
void CameraMoveBehavior::OnKeyDown(const KeyboardEvent&) { _time->NextDelta(); }

// `OnTick` moves the camera without announcing it, so the end is reported when a key is released.
void CameraMoveBehavior::OnKeyUp(const KeyboardEvent&) { View().Camera->UpdateFinished(); }

void CameraMoveBehavior::AnnounceMove(TouchPhase2 phase) {
  if (phase == TouchPhase2::Start) View().Camera->UpdateStarted();
  if (phase == TouchPhase2::End) View().Camera->UpdateFinished();
}

// One finger looks around if the camera is in the room, and orbits the room if the camera is outside or above it.
void CameraMoveBehavior::OnDrag(const TouchEvent& e) {
  if (Context().IsOneFingerOffsetLocked) return;
  if (e.Phase == TouchPhase2::Start) {
    const Float3& location = View().Camera->Location();
    // Decided once per drag, so a camera that crosses a wall on the way doesn't switch between
    // orbiting and looking around.
    _isOrbiting = !IsOverFloor(location) || location.Z > Context().Room().WallHeight.ToMM();
    if (_isOrbiting) _orbitTarget = RoomCenter();
  } else if (e.Phase == TouchPhase2::Move) {
    if (_isOrbiting) {
      Orbit(e.PositionDelta * Settings::MouseOrbitNavigationSpeed3D);
    } else {
      LookAround(e.PositionDelta * Settings::MouseNavigationSpeed3D);
    }
  } else if (e.Phase == TouchPhase2::End) {
    _isOrbiting = false;
  }
  AnnounceMove(e.Phase);
}

// Two fingers slide the camera horizontally, at its present height.
void CameraMoveBehavior::OnDrag2Fingers(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Move) {
    const Camera& camera = *View().Camera;
    // The up vector is added so that there is still a direction ahead when the camera looks straight down.
    const Float2 ahead = (ForwardDirection(camera) + UpDirection(camera)).XY().Normalize();
    // Both directions are level and of length 1, so the speed doesn't depend on the camera's tilt.
    const Float2 way = ahead.CcwOrt() * e.PositionDelta.X + ahead * e.PositionDelta.Y;
    MoveTo(camera.Location() + Float3(way * Settings::Drag2FingersNavigationSpeed3D, 0));
  }
  AnnounceMove(e.Phase);
}

void CameraMoveBehavior::OnDrag3Fingers(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Move) {
    // Both components count, so (3, 4) moves by 7 times the speed and (5, -5) not at all.
    const float up = (e.PositionDelta.X + e.PositionDelta.Y) * Settings::Drag3FingersNavigationSpeed3D;
    MoveTo(View().Camera->Location() + Float3(0, 0, up));
  }
  AnnounceMove(e.Phase);
}

void CameraMoveBehavior::OnPinch(const TouchEvent& e) {
  Camera& camera = *View().Camera;
  if (e.Phase == TouchPhase2::Move) {
    // The start is announced with the first movement of the pinch, and only once, as the flag
    // stays set until the pinch ends.
    if (!std::exchange(_isPinching, true)) camera.UpdateStarted();
    MoveTo(camera.Location() - ForwardDirection(camera) * (Settings::PinchNavigationSpeed3D * Sign(e.GestureDelta)));
  } else if (e.Phase == TouchPhase2::End) {
    _isPinching = false;
    camera.UpdateFinished();
  }
}

void CameraMoveBehavior::OnTick() {
  // The timer is read on every tick, even with no key held, so that a step covers just the time
  // since the last tick.
  const float seconds = float(_time->NextDelta().count());
  const IUiAdapter* keyboard = Context().UiAdapter;
  if (!keyboard) return;
  // 1 if only `there` is held, -1 if only `back` is, else 0.
  const auto held = [&](const Shortcut& there, const Shortcut& back) {
    return float(there.IsPressed(*keyboard) - back.IsPressed(*keyboard));
  };
  using namespace KeyboardShortcuts;
  Camera& camera = *View().Camera;
  const Float3 left = Float3::Cross(ForwardDirection(camera), UpDirection(camera));
  // Walking uses the level direction, so looking up or down doesn't change the height. Opposite
  // keys cancel each other out, and `Forward` together with `UpArrow` counts twice.
  const Float3 way = LevelForward(camera) * (held(Forward, Backward) + held(UpArrow, DownArrow)) +
                     Float3::UnitZ() * held(FlyUp, FlyDown) + left * held(StrafeLeft, StrafeRight);
  const float turn = held(RightArrow, LeftArrow);
  if (turn != 0) camera.SetPan(camera.Pan() + Settings::KeyboardRotationUnitsPerSecond * (turn * seconds));
  // The step grows with the time passed, which makes the speed independent of the frame rate: at
  // 2000 mm per second, 0.02 seconds give 40 mm. Without a held key, the camera isn't touched.
  if (way != Float3()) MoveTo(camera.Location() + way * (Settings::KeyboardSpeedUnitsPerSecond.ToMM() * seconds));
}

}  // namespace tessor
