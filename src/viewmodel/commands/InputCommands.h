#pragma once
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/commands/Command.h"
#include "views/base/IView.h"
#include "views/input/InputEvents.h"

namespace tessor {

// Pointer events go to the view that they were sent for. They are recorded with the place in the room that was pointed
// at, and so hit the same thing again after the view was moved.
class UMouseEventBase : public InteractionCommand {
 public:
  UMouseEventBase() = default;
  explicit UMouseEventBase(const FrontendMouseEvent& e) : _event(e) {}
  void Run(UiCommandContext& context) override { _context = &context; }
  void Init(const nlohmann::ordered_json& data) override;
  void SerializeData(nlohmann::ordered_json& data) const override;
  // Aims a recorded event at the view as it stands now, and gives the pixel.
  Float2 UpdateMouseEvent(UiCommandContext& context);

 protected:
  FrontendMouseEvent _event;

 private:
  const UiCommandContext* _context = nullptr;
  Distance3 _recordedPosition;
  int _recordedTarget = 0;  // the main view, or 1: the navigation view
};

template <void (IInputEventsListener::*Handler)(const FrontendMouseEvent&)>
class MouseCommand : public UMouseEventBase {
 public:
  using UMouseEventBase::UMouseEventBase;
  void Run(UiCommandContext& context) override {
    UMouseEventBase::Run(context);
    (context.GetInputEventsListener(_event.TargetView.lock()).*Handler)(_event);
  }
};
using UMouseDownCommand = MouseCommand<&IInputEventsListener::OnMouseDown>;
using UMouseMoveCommand = MouseCommand<&IInputEventsListener::OnMouseMove>;
using UMouseScrollCommand = MouseCommand<&IInputEventsListener::OnMouseScroll>;
using UMouseUpCommand = MouseCommand<&IInputEventsListener::OnMouseUp>;

namespace InputCommands {

template <auto Handler, class Event>
void Send(UiCommandContext& context, const Event& e) {
  (context.GetInputEventsListener(e.TargetView.lock()).*Handler)(e);
}

// The shortcuts of the planner, then those of the view.
void PressKey(UiCommandContext& context, const KeyboardEvent& e);
void ReleaseKey(UiCommandContext& context, const KeyboardEvent& e);
// A reading of the laser meter becomes the size of what is being drawn or selected.
void ApplyDistanceMeter(UiCommandContext& context, Distance reading);
// Offers to save, then ends the application.
void Exit(UiCommandContext& context);

}  // namespace InputCommands

template <auto Function>
class EventCommand : public Command<Function> {
 public:
  using Command<Function>::Command;
  void Init(const nlohmann::ordered_json& data) override { ReadEvent(data, std::get<0>(this->_values)); }
  void SerializeData(nlohmann::ordered_json& data) const override { WriteEvent(data, std::get<0>(this->_values)); }
};

using UTapCommand = EventCommand<InputCommands::Send<&IInputEventsListener::OnTap, TouchEvent>>;
using UDragCommand = EventCommand<InputCommands::Send<&IInputEventsListener::OnDrag, TouchEvent>>;
using UDrag2FingersCommand = EventCommand<InputCommands::Send<&IInputEventsListener::OnDrag2Fingers, TouchEvent>>;
using UDrag3FingersCommand = EventCommand<InputCommands::Send<&IInputEventsListener::OnDrag3Fingers, TouchEvent>>;
using UDoubleTapCommand = EventCommand<InputCommands::Send<&IInputEventsListener::OnDoubleTap, TouchEvent>>;
using UPinchCommand = EventCommand<InputCommands::Send<&IInputEventsListener::OnPinch, TouchEvent>>;

using UKeyboardKeyDownCommand = EventCommand<InputCommands::PressKey>;
using UKeyboardKeyUpCommand = EventCommand<InputCommands::ReleaseKey>;
using UDistanceMeterDistanceChangedCommand = Command<InputCommands::ApplyDistanceMeter>;
using UExitEventTriggered = Command<InputCommands::Exit>;

}  // namespace tessor
