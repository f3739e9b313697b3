#pragma once
#include <memory>
#include <string>

#include "math/measurements/Distance3.h"
#include "utility/EnumerationExtensions.h"
#include "views/input/Keys.h"

namespace tessor {

class IView;

// How far a hand slips while it clicks, as measured on the screen. For a mouse, that is 3 pixels, and more on dense
// screens.
Distance MouseSlip();
inline constexpr Distance FingerSlip = Distance::FromMM(5);

// Whether the pointer is still where it was pressed, but for the slip of a hand. Places are in pixels.
bool IsAtPress(Float2 press, Float2 pointer, Distance slip = MouseSlip());

// One point in the three coordinate systems of a view.
struct PointEventPosition {
  Distance2 World2DPosition;  // in the view's plane
  Distance3 WorldPosition;    // in the room
  Float2 PixelPosition;       // in the view, from its top left corner
};

// A pointer position as the user gave it, and as it snapped to something. Without snapping the two are equal.
struct PointerPositions {
  PointEventPosition UnsnappedPosition, SnappedPosition;
  // Whether a mouse button was pressed and the pointer hasn't left that place. Until it does, both positions stay those
  // of the press.
  bool IsClick = false;

  Distance2 World2DPosition() const { return SnappedPosition.World2DPosition; }
  Float2 PixelPosition() const { return SnappedPosition.PixelPosition; }

  // Not used by the planner:
  Distance3 WorldPosition() const { return SnappedPosition.WorldPosition; }
};

// The mouse buttons and wheel in one event. `ChangedButton` went down or up; `Pressed` is the set of buttons held after
// that, so test it with `Has`, never with ==.
struct MouseState {
  MouseButton ChangedButton = MouseButton::None;
  MouseButton Pressed = MouseButton::None;
  float ScrollDelta = 0;
};

// A mouse event as the front end sends it. Positions are in pixels of the view.
struct FrontendMouseEvent : MouseState {
  Float2 PixelSpacePosition;
  std::weak_ptr<IView> TargetView = {};
};

// A mouse event as tools get it, with the unsnapped and the snapped position.
struct ToolMouseEvent : MouseState, PointerPositions {};

// A touch gesture. The front end sets `PixelSpacePosition`; `ToolManager` fills in the unsnapped and snapped positions.
struct TouchEvent : PointerPositions {
  // For a pinch, the change of the fingers' distance: negative as they part, except in the End phase.
  float GestureDelta = 0;
  TouchPhase2 Phase = TouchPhase2::Stationary;
  Float2 PixelSpacePosition;
  Float2 PositionDelta;  // since the last event of the gesture, in pixels
  std::weak_ptr<IView> TargetView = {};
};

struct KeyboardEvent {
  tessor::Key Key = tessor::Key::None;
  tessor::Modifier Modifier = tessor::Modifier::None;  // held when the key event happened
  std::weak_ptr<IView> TargetView = {};
  std::string Text = {};  // what the pressed key types on the user's keyboard, if anything
};

inline bool IsShift(const KeyboardEvent& e) { return e.Key == Key::LeftShift || e.Key == Key::RightShift; }

}  // namespace tessor
