/*
 * Offers the strip's and the camera's commands as free functions over a UiCommandContext and wraps
 * them in Interaction aliases, which take the function as a template argument. Functions with a
 * further parameter also pass a string such as "fov". MoveTo gets its preset at run time, so the
 * aliases for fixed viewpoints use Show, which has it built in.
 */
#pragma once
#include "viewmodel/interactions/Interaction.h"
#include "views/3d/ViewpointHelper.h"

namespace tessor {

// Interactions of the button strip below the views. None of them changes the room.
namespace BottomStripInteractions {

// Both zooms pass on the world point at the middle of the view, found at pixel (400, 300) in one
// of 800 by 600. They need a current 2D view, as does FrameAll.
void ZoomIn(UiCommandContext& context);
void ZoomOut(UiCommandContext& context);
void FrameAll(UiCommandContext& context, bool animate);
// A call while the tool's button is on returns to the open tab's editing tool.
void TogglePanTool(UiCommandContext& context);
void ToggleRulerTool(UiCommandContext& context);
void ToggleFreeMovement(UiCommandContext& context);
void ToggleNavigationView(UiCommandContext& context);
void TakeScreenshot(UiCommandContext& context);

}  // namespace BottomStripInteractions

using UZoomInCommand = Interaction<BottomStripInteractions::ZoomIn>;
using UZoomOutCommand = Interaction<BottomStripInteractions::ZoomOut>;
using UFrameAllCommand = Interaction<BottomStripInteractions::FrameAll, "animate">;
using USetPanTool = Interaction<BottomStripInteractions::TogglePanTool>;
using USetRulerTool = Interaction<BottomStripInteractions::ToggleRulerTool>;
using USetFreeMovement = Interaction<BottomStripInteractions::ToggleFreeMovement>;
using UNavigationViewButtonClick = Interaction<BottomStripInteractions::ToggleNavigationView>;
using UCreate3DViewScreenshot = Interaction<BottomStripInteractions::TakeScreenshot>;

// Interactions that move the camera of the 3D view.
namespace CameraInteractions {

void MoveTo(UiCommandContext& context, Preset preset);
template <Preset Where>
void Show(UiCommandContext& context) {
  MoveTo(context, Where);
}
// Clamps `fieldOfView` in place, so the caller can read back the angle that was applied.
void SetFieldOfView(UiCommandContext& context, Angle& fieldOfView);
// Values below the camera's lowest eye level are raised to it, so the result can differ from
// `height`.
void SetHeight(UiCommandContext& context, float height);   // mm
void ChangeHeight(UiCommandContext& context, int factor);  // by so many steps, downwards if negative

}  // namespace CameraInteractions

using USetFrontViewpoint = Interaction<CameraInteractions::Show<ViewpointHelper::GetFrontViewPoint>>;
using USetTopViewpoint = Interaction<CameraInteractions::Show<ViewpointHelper::GetTopViewpoint>>;
using USetRightViewpoint = Interaction<CameraInteractions::Show<ViewpointHelper::GetRightViewPoint>>;
using USetLeftViewpoint = Interaction<CameraInteractions::Show<ViewpointHelper::GetLeftViewPoint>>;
using USetBackViewpoint = Interaction<CameraInteractions::Show<ViewpointHelper::GetBackViewPoint>>;
using USetCenterViewpoint = Interaction<CameraInteractions::Show<ViewpointHelper::GetCenterViewPoint>>;
using USetFieldOfView = Interaction<CameraInteractions::SetFieldOfView, "fov">;
using USetCameraHight = Interaction<CameraInteractions::SetHeight, "hight">;
using UChangeCameraHight = Interaction<CameraInteractions::ChangeHeight, "factor">;

}  // namespace tessor
