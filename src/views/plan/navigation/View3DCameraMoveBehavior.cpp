/*
 * Draws the 3D camera as a triangle and a disc, and turns drags of these into events. A camera
 * change event supplies the camera that the drawing and the drags read. A press on a marker
 * chooses the mode and locks selection, moves push events according to that mode, and EndDrag()
 * resets both and frames the plan again.
 */
#include "views/plan/navigation/View3DCameraMoveBehavior.h"

#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "views/3d/Camera.h"
#include "views/base/Events.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/input/InputEvents.h"
#include "views/plan/navigation/NavigationView.h"

namespace tessor {
namespace {

// The drawn triangle and the pan pushed by a drag are both measured from this direction, so they
// agree only while they share it.
constexpr Float2 DirectionWithoutPan(0, -1);
const Brush Filling{{0, 0, 1, 0.5f}};
const Pen Outline{Colors::Blue, 1};

// The length is that of the two sides, not the distance to the far edge. With the camera at (0,
// 0), no pan, a field of view of 90° and a length of 100, the far corners lie at (-70.7, -70.7)
// and (70.7, -70.7).
std::vector<Float2> CalculateFOVShape(const Camera& camera, float length) {
  const Float2 location = camera.Location().XY();
  const Float2 ahead = Rotate(DirectionWithoutPan, camera.Pan()) * length;
  const Angle half = camera.FieldOfView() / 2;
  return {location, location + Rotate(ahead, -half), location + Rotate(ahead, half)};
}

}  // namespace

View3DCameraMoveBehavior::View3DCameraMoveBehavior()
    : _drawingLayer(New<SimpleDrawingLayer2D>("3D camera")),
      _cameraFOVMarker(
          MakeDrawable(PolygonShape({}, Filling, Outline), ZIndexHint::Gizmo,
                       {New<NavigationViewCameraFOVTag>(New<PickableCameraWrapper>(),
                                                        Settings::NavigationViewCameraMarkersPickTolerance)})),
      _cameraLocationMarker(
          MakeDrawable(Pie({}, 0, Filling, Outline), ZIndexHint::Gizmo,
                       {New<NavigationViewCameraLocationTag>(New<PickableCameraWrapper>(),
                                                             Settings::NavigationViewCameraMarkersPickTolerance)})) {}

void View3DCameraMoveBehavior::OnActivate() {
  SubscribeTo(*this, View().ZoomChanged(), [this](float) { UpdateCameraMarker(); });
}

void View3DCameraMoveBehavior::OnEvent(const IEvent& busEvent) {
  if (dynamic_cast<const NavigationViewHideCameraMarkerEvent*>(&busEvent)) return HideCameraMarker();
  // This only lifts the block. The markers come back with the next change event, which brings the
  // camera.
  if (dynamic_cast<const NavigationViewShowCameraMarkerEvent*>(&busEvent)) _isMarkerHidden = false;
  const auto* change = dynamic_cast<const NavigationViewCameraChangedEvent*>(&busEvent);
  if (!change || !change->Item || _isMarkerHidden) return;
  // The markers are added only when there was no camera before, or each change would add them
  // again. HideCameraMarker() keeps this true by dropping the camera and clearing the layer
  // together.
  if (!_camera) _drawingLayer->AddItems({_cameraFOVMarker, _cameraLocationMarker});
  _camera = change->Item;
  UpdateCameraMarker();
  View().UpdateZoom();
}

void View3DCameraMoveBehavior::HideCameraMarker() {
  // The drag has to end before the camera is dropped, because OnMouseMove() uses the camera
  // without a check while a mode is set.
  EndDrag();
  _isMarkerHidden = true;
  _camera = {};
  _drawingLayer->Clear();
  View().UpdateZoom();
}

void View3DCameraMoveBehavior::UpdateCameraMarker() {
  if (!_camera) return;
  const auto toWorld = [this](Distance length) {
    return CoordinateSpaceConverter::ScreenToWorld(length, View().Zoom()).ToMM();
  };
  _cameraFOVMarker->Change()->Path =
      CalculateFOVShape(*_camera, toWorld(Settings::NavigationViewDefaultFOVIndicatorSize));
  Pie& disc = *_cameraLocationMarker->Change();
  disc.Location = _camera->Location().XY();
  disc.RadiusX = disc.RadiusY = toWorld(Settings::NavigationViewDefaultCameraLocationMarkerRadius);
}

void View3DCameraMoveBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (!_camera) return;
  // The hits are searched from the top, so that the camera marker's disc wins over its triangle, which lies below.
  const std::vector<HitTestResult2D>& hits = View().HitTestResults2D;
  for (auto hit = hits.rbegin(); hit != hits.rend(); ++hit) {
    if (hit->Shape != _cameraLocationMarker && hit->Shape != _cameraFOVMarker) continue;
    _mode = hit->Shape == _cameraLocationMarker ? MoveMode::Camera : MoveMode::Angle;
    // Keeps the camera from jumping to the pointer. With the camera at (1000, 500) and a press at
    // (1010, 495) the grip is (-10, 5), so a pointer at (1110, 495) asks for (1100, 500).
    _grip = _camera->Location().XY() - e.World2DPosition().ToMM();
    Context().IsSelectionLocked = true;
    return;
  }
}

void View3DCameraMoveBehavior::OnMouseMove(const ToolMouseEvent& e) {
  if (_mode == MoveMode::None) return;
  const Float2 pointer = e.World2DPosition().ToMM(), toPointer = pointer - _camera->Location().XY();
  if (_mode == MoveMode::Camera)
    PushEvent(NavigationViewCameraMoveEvent(Float3(pointer + _grip, _camera->Location().Z)));
  else if (!IsZero(toPointer))
    PushEvent(NavigationViewCameraPanChangeEvent(GetAngle(toPointer, DirectionWithoutPan)));
  UpdateCameraMarker();
}

void View3DCameraMoveBehavior::EndDrag() {
  // Without a drag this returns early, so a plain mouse release or a hide event doesn't undo a
  // selection lock that was set elsewhere.
  if (std::exchange(_mode, MoveMode::None) == MoveMode::None) return;
  Context().IsSelectionLocked = false;
  View().UpdateZoom();
}

}  // namespace tessor
