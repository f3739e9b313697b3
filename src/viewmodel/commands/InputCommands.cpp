/*
 * Carries mouse, key and distance meter input to the views, the tools or the selected element. A
 * mouse event is recorded by its place in the room, not by its pixel: SerializeData converts one
 * way, and UpdateMouseEvent converts back for the view as it stands at replay. Call the latter
 * after Init and before Run, since Init leaves the event without a target view.
 */
#include "viewmodel/commands/InputCommands.h"

#include <nlohmann/json.hpp>

#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/text/JsonValues.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/ApertureCommands.h"
#include "viewmodel/commands/BoxCommands.h"
#include "viewmodel/commands/CommandTools.h"
#include "viewmodel/commands/RoofBevelCommands.h"
#include "viewmodel/commands/WallCommands.h"
#include "views/base/Events.h"
#include "views/base/View2DBase.h"

namespace tessor {

void UMouseEventBase::Init(const Json& data) {
  _event = {};
  _event.ScrollDelta = JsonExtensions::ReadFloat(data, "scr");
  _event.Pressed = MouseButton(JsonExtensions::ReadInt(data, "pb"));
  _event.ChangedButton = MouseButton(JsonExtensions::ReadInt(data, "cb"));
  _recordedPosition = JsonExtensions::ReadLength3(data, "pos");
  _recordedTarget = JsonExtensions::ReadInt(data, "view");
}

void UMouseEventBase::SerializeData(Json& data) const {
  Distance3 position = _recordedPosition;
  int target = _recordedTarget;
  // A live event has a view, so its place is worked out from the pixel. A restored one that was
  // not aimed yet has none, and its recorded values are written back unchanged.
  if (const Ref<IView> view = _event.TargetView.lock()) {
    position = view->CalculateWorldPosition(_event.PixelSpacePosition).WorldPosition;
    target = _context && view == _context->CurrentNavigationView() ? 1 : 0;
  }
  JsonExtensions::WriteLength3(data, "pos", position);
  JsonExtensions::WriteFloat(data, "scr", _event.ScrollDelta);
  data["pb"] = int(_event.Pressed);
  data["cb"] = int(_event.ChangedButton);
  data["view"] = target;
}

Float2 UMouseEventBase::UpdateMouseEvent(UiCommandContext& context) {
  const Ref<IView> view = _recordedTarget == 0 ? context.CurrentView() : context.CurrentNavigationView();
  _event.TargetView = view;
  _event.PixelSpacePosition = view->CalculateWorldPosition(_recordedPosition).PixelPosition;
  return _event.PixelSpacePosition;
}

void InputCommands::ReleaseKey(UiCommandContext& context, const KeyboardEvent& e) {
  // Stored before the event is sent, so a listener that looks at the held modifiers finds the
  // state after the release.
  context.UiState.HeldModifiers = e.Modifier;
  Send<&IInputEventsListener::OnKeyUp>(context, e);
}

void InputCommands::ApplyDistanceMeter(UiCommandContext& context, Distance reading) {
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  const ViewType shown = context.UiState.ActiveViewType;
  if (Has(shown, ViewType::WallDrawingView)) {
    UHelper::TellTools(context, WallLengthInputChangeEvent(reading));
  } else if (const auto wall = selectionManager.GetSelection<Wall>(); wall && Has(shown, ViewType::FloorView)) {
    // One reading after the other measures the room wall by wall.
    WallCommands::SetLength(context, reading);
    // SetLength is not told which wall, so the selection moves on only afterwards. Readings of
    // 3000 and 2500 thus go to the first wall and the one after it. Without a next wall the
    // selection stays.
    if (const auto next = WallExtensions::NextWall(*wall)) selectionManager.QueueForSelection(next);
    return;
  }

  // The reading replaces one measure and the others are kept: a mural of 600, 400, 800 becomes
  // 750, 400, 800 at a reading of 750.
  if (const auto mural = selectionManager.GetSelection<Mural>())
    BoxCommands::SetScale<Mural>(context, {reading, mural->Position->Scale.Y, mural->Position->Scale.Z});
  else if (const auto aperture = selectionManager.GetSelection<Aperture>())
    ApertureCommands::SetWidthHeight(context, {reading, aperture->Scale.Z});
  else if (selectionManager.GetSelection<RoofBevel>())
    RoofBevelCommands::SetMountingHeight(context, reading);
}

void InputCommands::Exit(UiCommandContext& context) {
  AskToSave(context, [&context] { context.UiState.Events.Misc.ExitApplication.Send(); });
}

}  // namespace tessor
