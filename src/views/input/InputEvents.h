#pragma once
#include <memory>

#include "math/measurements/Distance3.h"
#include "utility/EnumerationExtensions.h"
#include "views/input/Keys.h"

namespace tessor {

class IView;

// One point in all the terms that a view knows.
struct PointEventPosition {
  Distance2 World2DPosition;  // in the view's plane
  Distance3 WorldPosition;    // in the room
  Float2 PixelPosition;       // in the view, from its top left corner
};

// A pointer position as the user gave it, and as it snapped to something. Without snapping the two are equal.
struct PointerPositions {
  PointEventPosition UnsnappedPosition, SnappedPosition;

  Distance2 World2DPosition() const { return SnappedPosition.World2DPosition; }
  Distance3 WorldPosition() const { return SnappedPosition.WorldPosition; }
  Float2 PixelPosition() const { return SnappedPosition.PixelPosition; }
};

// Each button is told of as it goes down or up. Pressed has all that are held after that: ask with Has, never with ==.
struct MouseState {
  MouseButton ChangedButton = MouseButton::None;
  MouseButton Pressed = MouseButton::None;
  float ScrollDelta = 0;
};

// What the front end sends. Positions are in pixels of the view.
struct FrontendMouseEvent : MouseState {
  Float2 PixelSpacePosition;
  std::weak_ptr<IView> TargetView = {};
};

// What tools get of it.
struct ToolMouseEvent : MouseState, PointerPositions {};

// The two positions are filled in before tools get what the front end sent.
struct TouchEvent : PointerPositions {
  float GestureDelta = 0;  // of a pinch
  TouchPhase2 Phase = TouchPhase2::Stationary;
  Float2 PixelSpacePosition;
  Float2 PositionDelta;  // since the last event of the gesture, in pixels
  std::weak_ptr<IView> TargetView = {};
};

struct KeyboardEvent {
  tessor::Key Key = tessor::Key::None;
  tessor::Modifier Modifier = tessor::Modifier::None;  // held when the key event happened
  std::weak_ptr<IView> TargetView = {};
};

inline bool IsShift(const KeyboardEvent& e) { return e.Key == Key::LeftShift || e.Key == Key::RightShift; }

}  // namespace tessor
