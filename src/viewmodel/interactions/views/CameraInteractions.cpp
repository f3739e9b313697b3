/*
 * Carries out the commands of the button strip and those that move the 3D camera. The strip's
 * commands act on the current 2D view, the tools or observable button states. Pan and ruler share
 * one toggle routine, whose states also decide which tool the next plan or elevation gets. Camera
 * commands go through the camera's own methods, which update its matrices and send the change
 * events.
 */
#include "viewmodel/interactions/views/CameraInteractions.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/settings/Settings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/3d/View3D.h"
#include "views/base/Events.h"
#include "views/base/View2DBase.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/input/InputEvents.h"

namespace tessor {

namespace {

PointEventPosition CenterOf(const View2DBase& view) { return view.CalculateWorldPosition(view.PixelSize() / 2); }

// Toggles the pan or the ruler tool. The two exclude each other, so holding `button` releases `other`.
void ToggleTool(UiCommandContext& context, Observable<bool>& button, Observable<bool>& other,
                void (*setTool)(UiCommandContext&)) {
  if (button()) return UHelper::SetEditModeToolForCurrentTab(context);
  // The drawing view is left before the tool is set: SetFloorPlan and SetWallView install a tool
  // for their new view, which could replace one set earlier.
  if (Has(context.UiState.ActiveViewType, ViewType::WallDrawingView))
    UHelper::SwitchFromRegionOrWallDrawingView(context);
  setTool(context);
  // SetToolOfNewView reads both states and tests pan first, so leaving the two set would turn the
  // ruler into panning at the next view change.
  button.Set(true);
  other.Set(false);
}

}  // namespace

void BottomStripInteractions::ZoomIn(UiCommandContext& context) {
  const auto view = context.CurrentView2D();
  ZoomOffsetHelper::ZoomIn(*view, CenterOf(*view));
}

void BottomStripInteractions::ZoomOut(UiCommandContext& context) {
  const auto view = context.CurrentView2D();
  ZoomOffsetHelper::ZoomOut(*view, CenterOf(*view));
}

void BottomStripInteractions::FrameAll(UiCommandContext& context, bool animate) {
  UHelper::FinishRoom(context);
  context.CurrentView2D()->FrameAll(animate);
}

void BottomStripInteractions::TogglePanTool(UiCommandContext& context) {
  BottomStripStates& strip = context.UiState.BottomStrip;
  ToggleTool(context, strip.PanButtonState, strip.RulerButtonState, UHelper::SetPanTool);
}

void BottomStripInteractions::ToggleRulerTool(UiCommandContext& context) {
  BottomStripStates& strip = context.UiState.BottomStrip;
  ToggleTool(context, strip.RulerButtonState, strip.PanButtonState, UHelper::SetRulerTool);
}

void BottomStripInteractions::ToggleFreeMovement(UiCommandContext& context) {
  auto& isEnabled = context.UiState.BottomStrip.FreePositionEnabled;
  const bool next = !isEnabled();
  // Without a 2D view only the state is stored.
  if (context.CurrentView2D()) UHelper::TellTools(context, FreeMovementModeChangeEvent(next));
  isEnabled.Set(next);
}

void BottomStripInteractions::ToggleNavigationView(UiCommandContext& context) {
  auto& isShown = context.UiState.BottomStrip.NavigationViewState;
  isShown.Set(!isShown());
}

void BottomStripInteractions::TakeScreenshot(UiCommandContext& context) {
  // The callback holds a reference to the context, so the context must live until the frame ends.
  context.Framework.SelectionManager->QueueForDeselect();
  // The event waits for the end of the frame, when the views have drawn the room without the selection.
  context.Framework.UpdatesManager->ExecuteOnceOnFrameEnd(
      [&context] { context.UiState.Events.BottomStrip.ViewReadyForScreenshotEvent.Send(); });
}

void CameraInteractions::MoveTo(UiCommandContext& context, Preset preset) {
  Camera& camera = CameraOf(context);
  // GoTo records the preset after its setters have cleared it, so FollowRoom can keep the camera
  // there when the room changes.
  camera.GoTo(preset, context.Framework.Room());
  context.UiState.ViewpointChanged();
  camera.UpdateFinished();
}

void CameraInteractions::SetFieldOfView(UiCommandContext& context, Angle& fieldOfView) {
  fieldOfView = std::clamp(fieldOfView, Settings::MinimumFieldOfView, Settings::MaximumFieldOfView);
  // Unlike a move, this keeps the camera's preset, so it goes on following the room with the new
  // angle.
  CameraOf(context).SetFieldOfView(fieldOfView);
}

void CameraInteractions::SetHeight(UiCommandContext& context, float height) {
  Camera& camera = CameraOf(context, "Slider should be hidden when 3D view is not enabled");
  camera.SetLocation({camera.Location().XY(), height});
}

void CameraInteractions::ChangeHeight(UiCommandContext& context, int factor) {
  Camera& camera = CameraOf(context);
  // A factor of -2 lowers the camera by two scroll steps; 0 leaves the height but still drops the
  // preset.
  camera.SetLocation(camera.Location() + Float3::UnitZ() * (Settings::MouseScrollNavigationSpeed3D * float(factor)));
}

}  // namespace tessor
