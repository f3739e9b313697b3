#pragma once
#include "model/UseTextsOf.h"
#include "views/base/Events.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"

namespace tessor {

// A user who draws walls. The view model listens: it hears when the drawing has ended and which lengths were refused.
struct DrawingWalls : PlanStage<WallDrawingView> {
  explicit DrawingWalls(bool snaps, Ref<tessor::Room> room = New<tessor::Room>(Distance::FromMM(2500)))
      : PlanStage(std::move(room)) {
    UseTextsOf("English");
    View->ToolManager().GlobalSnappingState = snaps;
    View->ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& e) {
      HasEnded |=
          dynamic_cast<const RoomClosedEvent*>(&e) || dynamic_cast<const WallDrawingBehaviorDeactivateEvent*>(&e);
      if (const auto* refused = dynamic_cast<const WallLengthRefusedEvent*>(&e)) Tell(refused->Item);
      if (const auto* adjusted = dynamic_cast<const WallsAdjustedEvent*>(&e))
        Adjustment = adjusted->Item.substr(0, adjusted->Item.find(" If a wall is slanted"));
      if (dynamic_cast<const WallLengthUnreadableEvent*>(&e)) Tell("unreadable");
    });
    Tool = Use(New<WallDrawingBehavior>());
  }

  // Types the length in cm, with one decimal.
  void TypeLength(float mm) {
    const int tenths = int(std::lround(mm));
    for (const char digit : std::to_string(tenths / 10)) Type({Key(int(Key::D0) + digit - '0')});
    Type({Key::OemPeriod, Key(int(Key::D0) + tenths % 10), Key::Enter});
  }

  // Types the text as on a keyboard that has a key for each character.
  void TypeText(const std::string& text) {
    TypeWithoutReturn(text);
    Type({Key::Enter});
  }
  void TypeWithoutReturn(const std::string& text) {
    for (const char character : text) View->OnKeyDown({Key::None, Modifier::None, View, std::string(1, character)});
  }
  // Moves the mouse there, where a panel begins.
  void LeaveAt(Float2 place) {
    MoveTo(place);
    View->ToolManager().OnPointerLeft();
    Frame();
  }

  Ref<WallDrawingBehavior> Tool;
  bool HasEnded = false;
  int RefusedLengths = 0;
  std::string Refusal, Adjustment;  // the last ones, without advice

 private:
  void Tell(const std::string& refusal) {
    ++RefusedLengths;
    Refusal = refusal;
  }
};

}  // namespace tessor
