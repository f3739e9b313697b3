/*
 * Turns gestures in world millimetres into the mouse, touch and key calls of a view, for tests
 * that then read the document's room. The constructor puts a room in the document and draws it; a
 * test then typically adds walls, redraws, hands over a tool with Use and makes gestures. The held
 * mouse button is carried from call to call, so Press, MoveTo and Release together form a drag.
 */
#pragma once
#include "commands/core/CommandsManager.h"
#include "model/AddWalls.h"
#include "views/ViewStage.h"
#include "views/base/ViewManipulatorExtensions.h"

namespace tessor {

// A plan view with simulated pointer gestures. Places are in mm. Each gesture ends with a frame.
template <class TView>
struct PlanStage : StageOf<TView> {
  using StageOf<TView>::Framework;
  using StageOf<TView>::Frame;
  using StageOf<TView>::View;

  explicit PlanStage(Ref<tessor::Room> room = New<tessor::Room>(Distance::FromMM(2500))) {
    Framework.Document->Room = std::move(room);
    Redraw();
  }

  tessor::Room& Room() { return Framework.Room(); }
  CommandsManager& Commands() { return dynamic_cast<CommandsManager&>(*Framework.CommandsAcceptor); }

  // For tests that write to the model directly: it marks the whole room as changed and lets a
  // frame take that in.
  void Redraw() {
    Framework.UpdatesManager->InvalidateRoom();
    Frame();
  }

  template <class TTool>
  Ref<TTool> Use(Ref<TTool> tool) {
    View->ReplaceBehaviors({tool});
    Frame();
    return tool;
  }

  void MoveTo(Float2 place) {
    Mouse(&IView::OnMouseMove, place, _pressed);
    Frame();
  }
  // The pointer arrives before the button goes down, so a tool sees a move at this place first. No
  // frame runs until MoveTo or Release.
  void Press(Float2 place, MouseButton button = MouseButton::Left) {
    Mouse(&IView::OnMouseMove, place, _pressed);
    Mouse(&IView::OnMouseDown, place, _pressed = button);
  }
  void Release(Float2 place) {
    // The event still names the button that was held, while later moves carry none.
    Mouse(&IView::OnMouseUp, place, std::exchange(_pressed, MouseButton::None));
    Frame();
  }
  void Click(Float2 place, MouseButton button = MouseButton::Left) {
    Press(place, button);
    Release(place);
  }
  void Drag(Float2 from, Float2 to) {
    Press(from);
    for (const float part : {0.5f, 1.0f}) Mouse(&IView::OnMouseMove, Float2::Lerp(from, to, part), _pressed);
    Release(to);
  }

  void Tap(Float2 place) {
    Touch(&IView::OnTap, place, TouchPhase2::End);
    Frame();
  }
  void Finger(Float2 place, TouchPhase2 phase) {
    Touch(&IView::OnDrag, place, phase);
    Frame();
  }
  void DragFinger(Float2 from, Float2 to) {
    Touch(&IView::OnDrag, from, TouchPhase2::Start);
    for (const float part : {0.5f, 1.0f}) Touch(&IView::OnDrag, Float2::Lerp(from, to, part), TouchPhase2::Move);
    Touch(&IView::OnDrag, to, TouchPhase2::End);
    Frame();
  }

  void KeyDown(Key key) { View->OnKeyDown({key, Modifier::None, View}); }
  void KeyUp(Key key) { View->OnKeyUp({key, Modifier::None, View}); }
  void Type(const std::vector<Key>& keys) {
    for (const Key key : keys) {
      KeyDown(key);
      KeyUp(key);
      Frame();
    }
  }

 private:
  void Mouse(void (IView::*handler)(const FrontendMouseEvent&), Float2 place, MouseButton button) {
    ((*View).*handler)(this->MouseAt(ToPixel(place), button));
  }
  void Touch(void (IView::*handler)(const TouchEvent&), Float2 place, TouchPhase2 phase) {
    TouchEvent e;
    e.Phase = phase;
    e.PixelSpacePosition = ToPixel(place);
    e.TargetView = View;
    ((*View).*handler)(e);
  }
  // Converted anew for each event, so a place in mm stays right after the view has zoomed or
  // scrolled.
  Float2 ToPixel(Float2 place) const {
    return ViewManipulatorExtensions::WorldToPixel(*View, Distance2::FromMM(place));
  }

  MouseButton _pressed = MouseButton::None;
};

}  // namespace tessor
