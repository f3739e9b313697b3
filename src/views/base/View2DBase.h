#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "math/primitives/CoordinateSpace2d.h"
#include "utility/ChangeTracker.h"
#include "utility/Listeners.h"
#include "utility/ReferencedBoolean.h"
#include "views/base/SimpleDrawingHold.h"
#include "views/base/ToolManager2D.h"
#include "views/base/ViewBase.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/dimensions/ShapeEditSubscriptionManager.h"
#include "views/drawing/ApertureLook.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/HitTest.h"
#include "views/drawing/IZoomChangeNotifier.h"
#include "views/drawing/ZIndexer.h"

namespace tessor {

class GridDrawingLayer;
class ViewZoomOffsetHelper;
struct ModelObject;

// The base of the 2D views. It holds drawables in layers, and reports once a frame which of them are new, changed and
// removed.
class View2DBase : public ViewBase, public IZoomChangeNotifier, public IWeakEventHandleOwner {
 public:
  using Shapes = std::vector<Ref<IUiAdapterShape>>;

  ~View2DBase() override;
  WeakEventHandle& Handle() override { return _handle; }

  // The view's plane in the room.
  virtual CoordinateSpace2d GetCoordinateSpace() const = 0;
  virtual tessor::ApertureLook ApertureLook() const { return tessor::ApertureLook::None; }
  virtual bool Shows(const ModelObject& /*element*/) const { return true; }  // whether the element belongs in this view

  void SetPixelSize(Float2 value) override;
  float Zoom() const override { return _zoom; }
  void SetZoom(float value) override;
  EventOut<float>& ZoomChanged() override { return _zoomChanged; }
  // The point of the view's plane that lies at the top left pixel.
  Distance2 ViewOffset() const { return _viewOffset; }
  void SetViewOffset(Distance2 value);
  // The zoom and the offset as one value, for animations.
  tessor::AnimatableScaleOffset AnimatableScaleOffset() const;
  void SetAnimatableScaleOffset(const tessor::AnimatableScaleOffset& value);
  // Zooms to fit all the view's drawables, as `ZoomOffsetHelper::FrameAll` does, but only once the next tick has
  // redrawn what is out of date.
  void FrameAll(bool animate, float additionalScale = ZoomOffsetHelper::FrameScale) {
    _framing = {animate, additionalScale};
  }
  bool IsToBeFramed() const { return _framing.has_value(); }  // whether `FrameAll` waits for the next tick
  Overview GetOverview() const;
  // Call this before the room, the window or the view changes. Whoever sees all of the room by then still sees all of
  // it after the next tick: the view is framed if a part is out of sight or an arrow to another wall has got there, or
  // if it was framed for a much larger room. Else it stays where it is, as it does for whoever has zoomed in.
  // What a smaller window has changed is taken back as soon as there is room for it, unless the view was moved since.
  // While somebody clicks on the view, it waits, or the click would hit something else. A new view waits until it has
  // drawn the room.
  void KeepOverview() { KeepOverview(GetOverview()); }
  void KeepOverview(const Overview& before) { _overviewBefore = before; }
  // Ends that wait. A drag of the view calls this before it moves anything.
  void StopWaiting();

  bool ShowGrid() const { return _layers.GetChildNode(GridLayer) != nullptr; }
  void SetShowGrid(bool value);
  Distance GridStep() const { return _gridStep; }
  // Whether tiles are left out, to draw faster while the view moves. The mode is reference-counted: it lasts until
  // every caller that set it has cleared it.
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
  // The tools are replaced at the end of the frame. Of several calls in one frame, only the last takes effect.
  void ReplaceBehaviors(Tools tools) override;
  // Overrides redraw what is out of date and then call this function.
  void OnTick() override;

  // All drawables, in the millimetres of the plane.
  Shapes VisibleShapes() const { return _layers.Items(); }
  // Ends a frame: afterwards `AllNewShapes`, `AllChangedShapes` and `AllShapesRemoved` hold the changes since the last
  // frame.
  void TransformShapes();
  const Shapes& AllNewShapes() const { return _newShapes; }          // in pixels
  const Shapes& AllChangedShapes() const { return _changedShapes; }  // in pixels
  const Shapes& AllShapesRemoved() const { return _removedShapes; }
  Shapes TransformedVisibleShapes() const;  // all drawables in pixels, for a renderer that missed a frame
  std::int64_t RenderIteration() const { return _renderIteration; }
  Listeners<> ShapesUpdated;  // at the end of each `TransformShapes`

  tessor::ShapeEditSubscriptionManager ShapeEditSubscriptionManager;

  // Not used by the planner:
  void SetGridStep(Distance value);

 protected:
  View2DBase(tessor::Framework& framework, IUiAdapter* uiAdapter);
  void Initialise() override;

  // The view's own drawing of the room.
  virtual Ref<IDrawingLayer2D> MakeViewDrawingLayer() = 0;
  virtual Ref<GridDrawingLayer> GetGridDrawingLayer();
  virtual void SortHitTestResult(std::vector<HitTestResult2D>& results) const;
  virtual void FrameNow(bool animate, float additionalScale);  // carries out FrameAll
  void SetDimensionDrawingLayer(const Ref<IDrawingLayer2D>& layer) { _layers.SetChildNode(DimensionLayer, layer); }
  Ref<IDrawingLayer2D> ViewDrawingLayer() const { return _layers.GetChildNode(BaseLayer); }

 private:
  enum LayerSlot { GridLayer = 0, BaseLayer = 1, ToolLayer = 2, StaticToolsLayer = 3, DimensionLayer = 4 };

  friend class ToolManager2D;
  // Makes a new behaviour that highlights the hovered and the selected element; null for a view without highlights.
  virtual Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() = 0;
  void ChangeBehaviors(const Tools& tools);
  Overview MeasureOverview() const;
  Overview MeasureOverview(const tessor::AnimatableScaleOffset& place) const;  // of what would be seen from there
  bool IsClickedOn() const;
  void KeepRoomInSight(const Overview& before, Overview now);
  void TryReturnTo(const Overview& former);
  void NoteMove();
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
  struct Framing {
    bool Animate;
    float AdditionalScale;
    Ref<const Overview> Former = {};  // see Overview
  };
  std::optional<Framing> _framing;          // set by `FrameAll` until the next tick
  Float2 _lastHitTest;                      // the pixel of HitTestResults2D
  std::optional<Overview> _overviewBefore;  // set by `KeepOverview` until the view has followed the room
  float _framedSize = 0;                    // see Overview
  Ref<const Overview> _former;              // see Overview
  bool _isMoved = false;  // zoom, offset or size changed since the last frame: all drawables need new pixels
  std::int64_t _renderIteration = 0;
};

}  // namespace tessor
