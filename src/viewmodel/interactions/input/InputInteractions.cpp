/*
 * Records and replays mouse events, and hands key releases, laser meter readings and the wish to
 * exit to the parts that deal with them. In a live session `Run` stores the target view and room
 * position, which `SerializeData` then writes. In a replay `Init` reads them and
 * `UpdateMouseEvent` must turn them back into a view and a pixel before the event is sent. A meter
 * reading goes to the drawing tool or to the selected element, through the same functions that
 * serve typed values.
 */
#include "viewmodel/interactions/input/InputInteractions.h"

#include <nlohmann/json.hpp>

#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/elements/ApertureInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "viewmodel/interactions/elements/RoofBevelInteractions.h"
#include "viewmodel/interactions/elements/WallInteractions.h"
#include "views/base/Events.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

// Whether a reading is within the range that the length fields accept. A meter that is set to millimetres sends values
// a thousand times too large.
bool CouldBeTyped(Distance reading) {
  return reading >= Settings::MinimumDimensionSize && reading <= Settings::DistanceMaximumValue;
}

// Sets the wall's length and selects the next wall, so that successive readings measure the room wall by wall. A wall
// that can't take the length stays selected, or every later reading would land on the wrong wall.
void MeasureWall(UiCommandContext& context, const Wall& wall, Distance reading) {
  // `SetLength` returns no result, so success is read from the wall itself. For a reading of 3000
  // mm, a wall of 3000.3 mm has taken it, while one of 3001 mm has not.
  constexpr Distance rounding = Distance::FromMM(0.5f);
  WallInteractions::SetLength(context, reading);
  if (!WallExtensions::Length(wall).EpsilonEquals(reading, rounding)) return;
  // There may be no next wall, as at the end of an open outline; the measured one then stays
  // selected.
  if (const auto next = WallExtensions::NextWall(wall)) context.Framework.SelectionManager->QueueForSelection(next);
}

}  // namespace

// The target and room position are stored now: by the time SerializeData runs, the view may have moved or been
// replaced.
void UMouseEventBase::Run(UiCommandContext& context) {
  const Ref<IView> view = _event.TargetView.lock();
  // Stays so if the view is gone or is neither of the two below, and `SerializeData` then throws.
  _recordedTarget = ViewTarget::Unsupported;
  if (!view) return;
  if (view == context.CurrentView()) _recordedTarget = ViewTarget::Main;
  if (view == context.CurrentNavigationView()) _recordedTarget = ViewTarget::Navigation;
  _recordedPosition = view->CalculateWorldPosition(_event.PixelSpacePosition).WorldPosition;
}

// Leaves the target view and the pixel empty, since only `UpdateMouseEvent` can work them out from
// the views of the replay.
void UMouseEventBase::Init(const Json& data) {
  _event = {};
  _event.ScrollDelta = JsonExtensions::ReadFloat(data, "scr");
  _event.Pressed = MouseButton(JsonExtensions::ReadInt(data, "pb"));
  _event.ChangedButton = MouseButton(JsonExtensions::ReadInt(data, "cb"));
  _recordedPosition = JsonExtensions::ReadLength3(data, "pos");
  _recordedTarget = ViewTarget(JsonExtensions::ReadInt(data, "view"));
}

void UMouseEventBase::SerializeData(Json& data) const {
  // Checked before anything is written, so an event without a usable target leaves no partial
  // record.
  CheckTarget();
  JsonExtensions::WriteLength3(data, "pos", _recordedPosition);
  JsonExtensions::WriteFloat(data, "scr", _event.ScrollDelta);
  data["pb"] = int(_event.Pressed);
  data["cb"] = int(_event.ChangedButton);
  data["view"] = int(_recordedTarget);
}

void UMouseEventBase::CheckTarget() const {
  // Also catches a number from a recording that matches no target, such as 5.
  if (_recordedTarget != ViewTarget::Main && _recordedTarget != ViewTarget::Navigation)
    throw InvalidOperationError("This view is not supported!");
}

Float2 UMouseEventBase::UpdateMouseEvent(UiCommandContext& context) {
  // Must come first, as the choice below takes everything but `Main` for the navigation view.
  CheckTarget();
  const Ref<IView> view = _recordedTarget == ViewTarget::Main ? context.CurrentView() : context.CurrentNavigationView();
  _event.TargetView = view;
  // The reverse of what `Run` stored: the same room position gives another pixel after a pan or
  // zoom.
  _event.PixelSpacePosition = view->CalculateWorldPosition(_recordedPosition).PixelPosition;
  return _event.PixelSpacePosition;
}

void InputInteractions::ReleaseKey(UiCommandContext& context, const KeyboardEvent& e) {
  // Set before the view hears of the key, so that its handler already finds the modifiers that
  // remain held.
  context.UiState.HeldModifiers = e.Modifier;
  Send<&IInputEventsListener::OnKeyUp>(context, e);
}

void InputInteractions::ApplyDistanceMeter(UiCommandContext& context, Distance reading) {
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  const ViewType shown = context.UiState.ActiveViewType;
  const bool isDrawing = Has(shown, ViewType::WallDrawingView);
  // A wall takes readings only in the floor plan and outside drawing; the other elements take them
  // in any view.
  const auto wall = !isDrawing && Has(shown, ViewType::FloorView) ? selectionManager.GetSelection<Wall>() : nullptr;
  const auto mural = selectionManager.GetSelection<Mural>();
  const auto aperture = selectionManager.GetSelection<Aperture>();
  const auto slope = selectionManager.GetSelection<RoofBevel>();
  // Precedes the range check, so a reading that nothing would use raises no message.
  if (!isDrawing && !wall && !mural && !aperture && !slope) return;
  if (!CouldBeTyped(reading)) return RefuseLength(context);

  if (isDrawing) UHelper::TellTools(context, WallLengthInputChangeEvent(reading));
  if (wall) MeasureWall(context, *wall, reading);
  // The reading replaces the width alone; the other two sizes are passed on as they are.
  if (mural) BoxInteractions::SetScale<Mural>(context, {reading, mural->Position->Scale.Y, mural->Position->Scale.Z});
  if (aperture) ApertureInteractions::SetWidthHeight(context, {reading, aperture->Scale.Z});
  // The mounting height is clamped in place, which changes only this function's own copy of the
  // reading.
  if (slope) RoofBevelInteractions::SetMountingHeight(context, reading);
}

void InputInteractions::Exit(UiCommandContext& context) {
  // Handed to `AskToSave` instead of being sent here, so that the question about saving comes
  // before the end.
  const auto exit = [&context] { context.UiState.Events.Misc.ExitApplication.Send(); };
  AskToSave(context, exit, Replaced::Nothing);
}

}  // namespace tessor
