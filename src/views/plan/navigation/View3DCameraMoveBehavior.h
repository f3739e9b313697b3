#pragma once
#include "model/elements/IPickableItem.h"
#include "views/base/ToolBehavior.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

class Camera;
class NavigationView;

// Stands for the 3D camera in the hit tests of the small plan. It can't be selected.
struct PickableCameraWrapper : IPickableItem {
  bool IsSelectable() const override { return false; }
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override { return New<PickableCameraWrapper>(); }
};

// Shows where the camera of the 3D view stands and looks. Dragging the disc moves the camera at its height, dragging
// the triangle turns it to the pointer. Both only push events; the view model changes the camera.
class View3DCameraMoveBehavior : public ToolBehaviorBase2D<NavigationView> {
 public:
  View3DCameraMoveBehavior();

  void OnActivate() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent&) override { EndDrag(); }
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _drawingLayer; }

 private:
  enum class MoveMode { None, Camera, Angle };

  void HideCameraMarker();
  void UpdateCameraMarker();
  void EndDrag();

  const Ref<SimpleDrawingLayer2D> _drawingLayer;
  const Ref<UiAdapterShape<PolygonShape>> _cameraFOVMarker;
  const Ref<UiAdapterShape<Pie>> _cameraLocationMarker;
  Ref<Camera> _camera;           // null unless the 3D view is shown
  bool _isMarkerHidden = false;  // camera events are ignored until a NavigationViewShowCameraMarkerEvent
  MoveMode _mode = MoveMode::None;
  Float2 _grip;  // the offset from the pointer to the camera, while the camera's marker is dragged
};

}  // namespace tessor
