#pragma once
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/interactions/Interaction.h"
#include "views/base/IView.h"
#include "views/input/InputEvents.h"

namespace tessor {

// Base of the mouse interactions, which pass an event to its target view. A recording stores the room position under
// the pointer, so that a replay hits the same element even after the view was panned or zoomed.
class UMouseEventBase : public InteractionCommand {
 public:
  UMouseEventBase() = default;
  explicit UMouseEventBase(const FrontendMouseEvent& e) : _event(e), _recordedTarget(ViewTarget::Unsupported) {}

  void Run(UiCommandContext& context) override;  // stores the target view and room position for the recording
  void Init(const nlohmann::ordered_json& data) override;
  void SerializeData(nlohmann::ordered_json& data) const override;

  // Not used by the planner:
  static FrontendMouseEvent PrepareForExecution(const FrontendMouseEvent& e) { return e; }
  // For a replay: projects the recorded room position into the current view, updates the event and returns the pixel.
  Float2 UpdateMouseEvent(UiCommandContext& context);

 protected:
  FrontendMouseEvent _event;

 private:
  enum class ViewTarget { Unsupported = -1, Main = 0, Navigation = 1 };
  void CheckTarget() const;

  Distance3 _recordedPosition;
  ViewTarget _recordedTarget = ViewTarget::Main;
};

template <void (IInputEventsListener::*Handler)(const FrontendMouseEvent&)>
class MouseInteraction : public UMouseEventBase {
 public:
  using UMouseEventBase::UMouseEventBase;
  void Run(UiCommandContext& context) override {
    UMouseEventBase::Run(context);
    (context.GetInputEventsListener(_event.TargetView.lock()).*Handler)(_event);
  }
};
using UMouseDownCommand = MouseInteraction<&IInputEventsListener::OnMouseDown>;
using UMouseMoveCommand = MouseInteraction<&IInputEventsListener::OnMouseMove>;
using UMouseScrollCommand = MouseInteraction<&IInputEventsListener::OnMouseScroll>;
using UMouseUpCommand = MouseInteraction<&IInputEventsListener::OnMouseUp>;

namespace UndoRedoHelper {
// Undoes or redoes a step if the key is the shortcut for that, unless a tool is creating something.
void ProcessUndoRedoKeyboardEvent(UiCommandContext& context, const KeyboardEvent& e);
}  // namespace UndoRedoHelper

namespace InputInteractions {

template <auto Handler, class Event>
void Send(UiCommandContext& context, const Event& e) {
  (context.GetInputEventsListener(e.TargetView.lock()).*Handler)(e);
}

// Handles the planner's own shortcuts (undo, copy, delete and so on) and passes the key on to the view.
void PressKey(UiCommandContext& context, const KeyboardEvent& e);
void ReleaseKey(UiCommandContext& context, const KeyboardEvent& e);
// Uses a reading of the laser meter as the size of the element that is being drawn or is selected.
void ApplyDistanceMeter(UiCommandContext& context, Distance reading);
// Offers to save, then ends the application.
void Exit(UiCommandContext& context);

}  // namespace InputInteractions

template <auto Function>
class KeyInteraction : public Interaction<Function> {
 public:
  using Interaction<Function>::Interaction;
  void Init(const nlohmann::ordered_json& data) override {
    std::get<0>(this->_values) = KeyboardEventSerializer::DeserializeKeyboardEvent(data);
  }
  void SerializeData(nlohmann::ordered_json& data) const override {
    KeyboardEventSerializer::SerializeKeyboardEvent(data, std::get<0>(this->_values));
  }
};

template <auto Function>
class TouchInteraction : public Interaction<Function> {
 public:
  using Interaction<Function>::Interaction;
  void Init(const nlohmann::ordered_json& data) override { ReadEvent(data, std::get<0>(this->_values)); }
  void SerializeData(nlohmann::ordered_json& data) const override { WriteEvent(data, std::get<0>(this->_values)); }
};

using UTapCommand = TouchInteraction<InputInteractions::Send<&IInputEventsListener::OnTap, TouchEvent>>;
using UDragCommand = TouchInteraction<InputInteractions::Send<&IInputEventsListener::OnDrag, TouchEvent>>;
using UDrag2FingersCommand =
    TouchInteraction<InputInteractions::Send<&IInputEventsListener::OnDrag2Fingers, TouchEvent>>;
using UDrag3FingersCommand =
    TouchInteraction<InputInteractions::Send<&IInputEventsListener::OnDrag3Fingers, TouchEvent>>;
using UDoubleTapCommand = TouchInteraction<InputInteractions::Send<&IInputEventsListener::OnDoubleTap, TouchEvent>>;
using UPinchCommand = TouchInteraction<InputInteractions::Send<&IInputEventsListener::OnPinch, TouchEvent>>;

using UKeyboardKeyDownCommand = KeyInteraction<InputInteractions::PressKey>;
using UKeyboardKeyUpCommand = KeyInteraction<InputInteractions::ReleaseKey>;
using UDistanceMeterDistanceChangedCommand = Interaction<InputInteractions::ApplyDistanceMeter>;
using UExitEventTriggered = Interaction<InputInteractions::Exit>;

}  // namespace tessor
