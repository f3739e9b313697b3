/*
 * Gives the buttons of the strip below the views, and those that place the 3D camera, a command
 * class each. An alias binds a free function as a template argument, so the class of a command
 * already says what it does and the registry can number it by type. The viewpoint buttons share
 * one path: Show hands its preset to MoveTo, and the presets differ just in the function that
 * works out a viewpoint from the room.
 */
#pragma once
#include "viewmodel/commands/Command.h"
#include "views/3d/ViewpointHelper.h"

namespace tessor {

// Commands of the button strip below the views. None of them changes the room.
namespace BottomStripCommands {

void ZoomIn(UiCommandContext& context);
void ZoomOut(UiCommandContext& context);
void FrameAll(UiCommandContext& context, bool animate);
void TogglePanTool(UiCommandContext& context);
void ToggleRulerTool(UiCommandContext& context);
void ToggleFreeMovement(UiCommandContext& context);
void ToggleNavigationView(UiCommandContext& context);
void TakeScreenshot(UiCommandContext& context);

}  // namespace BottomStripCommands

using UZoomInCommand = Command<BottomStripCommands::ZoomIn>;
using UZoomOutCommand = Command<BottomStripCommands::ZoomOut>;
using UFrameAllCommand = Command<BottomStripCommands::FrameAll, "animate">;
using USetPanTool = Command<BottomStripCommands::TogglePanTool>;
using USetRulerTool = Command<BottomStripCommands::ToggleRulerTool>;
using USetFreeMovement = Command<BottomStripCommands::ToggleFreeMovement>;
using UNavigationViewButtonClick = Command<BottomStripCommands::ToggleNavigationView>;
using UCreate3DViewScreenshot = Command<BottomStripCommands::TakeScreenshot>;

// Commands that move the camera of the 3D view.
namespace CameraCommands {

using Preset = Viewpoint (*)(const Room&);
// Takes the preset as a function and not as a finished viewpoint, since a viewpoint can be worked
// out only once there is a room to give it.
void MoveTo(UiCommandContext& context, Preset preset);
// The preset is a template argument, so each viewpoint yields a function and with it a command
// type of its own. With a run-time argument they would share one type, and recordings could not
// tell front (69) from top (70).
template <Preset Where>
void Show(UiCommandContext& context) {
  MoveTo(context, Where);
}
void SetFieldOfView(UiCommandContext& context, Angle& fieldOfView);
void SetHeight(UiCommandContext& context, float height);  // mm
void ChangeHeight(UiCommandContext& context, int factor);

}  // namespace CameraCommands

using USetFrontViewpoint = Command<CameraCommands::Show<ViewpointHelper::GetFrontViewPoint>>;
using USetTopViewpoint = Command<CameraCommands::Show<ViewpointHelper::GetTopViewpoint>>;
using USetRightViewpoint = Command<CameraCommands::Show<ViewpointHelper::GetRightViewPoint>>;
using USetLeftViewpoint = Command<CameraCommands::Show<ViewpointHelper::GetLeftViewPoint>>;
using USetBackViewpoint = Command<CameraCommands::Show<ViewpointHelper::GetBackViewPoint>>;
using USetCenterViewpoint = Command<CameraCommands::Show<ViewpointHelper::GetCenterViewPoint>>;
using USetFieldOfView = Command<CameraCommands::SetFieldOfView, "fov">;
using USetCameraHight = Command<CameraCommands::SetHeight, "hight">;
using UChangeCameraHight = Command<CameraCommands::ChangeHeight, "factor">;

}  // namespace tessor
