#pragma once
#include <cstdint>
#include <vector>

#include "math/primitives/CoordinateSpace2d.h"
#include "utility/ChangeTracker.h"
#include "utility/Listeners.h"
#include "utility/ReferencedBoolean.h"
#include "views/base/SimpleDrawingHold.h"
#include "views/base/ToolManager2D.h"
#include "views/base/ViewBase.h"
#include "views/dimensions/ShapeEditSubscriptionManager.h"
#include "views/drawing/ApertureLook.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/HitTest.h"
#include "views/drawing/IZoomChangeNotifier.h"
#include "views/drawing/ZIndexer.h"

namespace tessor {

class GridDrawingLayer;
class ViewZoomOffsetHelper;

// A view of a plane: it holds drawables in layers and says once a frame which of them are new, changed and gone.
class View2DBase : public ViewBase, public IZoomChangeNotifier, public IWeakEventHandleOwner {
 public:
  using Shapes = std::vector<Ref<IUiAdapterShape>>;

  ~View2DBase() override;
  WeakEventHandle& Handle() override { return _handle; }

  // The view's plane in the room.
  virtual CoordinateSpace2d GetCoordinateSpace() const = 0;
  virtual tessor::ApertureLook ApertureLook() const { return tessor::ApertureLook::None; }

  void SetPixelSize(Float2 value) override;
  float Zoom() const override { return _zoom; }
  void SetZoom(float value) override;
  EventOut<float>& ZoomChanged() override { return _zoomChanged; }
  // The place at the top left pixel.
  Distance2 ViewOffset() const { return _viewOffset; }
  void SetViewOffset(Distance2 value);
  // Both at once.
  tessor::AnimatableScaleOffset AnimatableScaleOffset() const;
  void SetAnimatableScaleOffset(const tessor::AnimatableScaleOffset& value);

  bool ShowGrid() const { return _layers.GetChildNode(GridLayer) != nullptr; }
  void SetShowGrid(bool value);
  Distance GridStep() const { return _gridStep; }
  void SetGridStep(Distance value);
  // Without tiles, while the view moves. It lasts until everybody who set it has taken it back.
  virtual bool SimpleDrawingMode() const { return _simpleDrawing.Value(); }
  virtual void SetSimpleDrawingMode(bool value) { _simpleDrawing.SetValue(value); }

  PointEventPosition CalculateWorldPosition(Float2 pixel) const override;
  PointEventPosition CalculateWorldPosition(Distance2 position) const override;
  PointEventPosition CalculateWorldPosition(Distance3 position) const override;

  // What lies under the pointer, the lowest first. Removed elements stay in it until the next event.
  std::vector<HitTestResult2D> HitTestResults2D;
  void UpdateHitTest(const PointEventPosition& snapped) override;
  void ClearHitTest() override { HitTestResults2D.clear(); }

  tessor::ToolManager2D& ToolManager() override { return _toolManager; }
  // At the end of the frame. Only the last tools asked for in a frame come.
  void ReplaceBehaviors(Tools tools) override;

  // All drawables, in the millimetres of the plane.
  Shapes VisibleShapes() const { return _layers.Items(); }
  // Draws the frame: afterwards the sets below hold what has changed since the last one.
  void TransformShapes();
  const Shapes& AllNewShapes() const { return _newShapes; }          // in pixels
  const Shapes& AllChangedShapes() const { return _changedShapes; }  // in pixels
  const Shapes& AllShapesRemoved() const { return _removedShapes; }
  Shapes TransformedVisibleShapes() const;  // all of them, in pixels: for whoever missed a frame
  std::int64_t RenderIteration() const { return _renderIteration; }
  Listeners<> ShapesUpdated;  // at the end of each `TransformShapes`

  tessor::ShapeEditSubscriptionManager ShapeEditSubscriptionManager;

 protected:
  View2DBase(tessor::Framework& framework, IUiAdapter* uiAdapter);
  void Initialise() override;

  // The view's own drawing of the room.
  virtual Ref<IDrawingLayer2D> MakeViewDrawingLayer() = 0;
  virtual Ref<GridDrawingLayer> GetGridDrawingLayer();
  virtual void SortHitTestResult(std::vector<HitTestResult2D>& results) const;
  Ref<IDrawingLayer2D> ViewDrawingLayer() const { return _layers.GetChildNode(BaseLayer); }
  void SetDimensionDrawingLayer(const Ref<IDrawingLayer2D>& layer) { _layers.SetChildNode(DimensionLayer, layer); }

 private:
  enum LayerSlot { GridLayer = 0, BaseLayer = 1, ToolLayer = 2, StaticToolsLayer = 3, DimensionLayer = 4 };

  friend class ToolManager2D;
  virtual Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() = 0;  // new, or none
  void ChangeBehaviors(const Tools& tools);
  void HandOutChanges(const ChangeTracker<IUiAdapterShape>::UpdateInfo& changes);
  ViewZoomOffsetHelper ToPixels() const;

  WeakEventHandle _handle;
  tessor::ToolManager2D _toolManager;
  CompositeDrawingLayer2D _layers;
  ChangeTracker<IUiAdapterShape> _changeTracker;
  ZIndexer _zIndexer;
  Shapes _newShapes, _changedShapes, _removedShapes;
  Event<float> _zoomChanged;
  ReferencedBoolean _simpleDrawing;
  SimpleDrawingHold _simpleWhileAnimated;
  float _zoom;
  Distance2 _viewOffset;
  Distance _gridStep;
  bool _isMoved = false;  // since the last frame, so that every drawable needs new pixels
  std::int64_t _renderIteration = 0;
};

}  // namespace tessor
