#pragma once
#include "model/settings/Settings.h"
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

  // The zoom isn't animated, because all views leave out their tiles while any animation runs.
  void UpdateZoom() { FrameAll(false, Settings::NavigationViewAdditionalScale); }

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Plan; }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override;

 protected:
  void OnInitialised() override;
  void FrameNow(bool animate, float additionalScale) override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  template <class T>
  void Follow(ICollectionUpdates<T>& updates);
  void RecreateShapes();

  const Ref<FloorViewDrawingLayer> _drawingLayer;
};

}  // namespace tessor
