#pragma once
#include "views/base/View2DBase.h"

namespace tessor {

class FloorViewDrawingLayer;
template <class T>
struct ICollectionUpdates;

// The small plan beside the other views. It always frames the whole room, marks the wall that the main view shows, and
// shows the 3D camera.
class NavigationView : public View2DBase {
 public:
  NavigationView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  // Has the next tick zoom the view to fit all that is drawn.
  void UpdateZoom() { _isZoomStale = true; }

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Plan; }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override;
  void OnTick() override;

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  template <class T>
  void Follow(ICollectionUpdates<T>& updates);
  void RecreateShapes();

  const Ref<FloorViewDrawingLayer> _drawingLayer;
  bool _isZoomStale = false;
};

}  // namespace tessor
