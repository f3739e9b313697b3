#pragma once
#include <unordered_set>
#include <vector>

#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"
#include "views/dimensions/DimensionLines.h"

namespace tessor {

class WallViewDrawingLayer;
enum class DimensioningType;
struct BoxObjectPositionInfo;
struct ConstructiveAperture;
struct ModelObject;
struct TiledSurfaceRegion;

// The elevation of one wall, seen from the room: x runs from its start knot to its end knot, y from the ceiling down.
class WallView : public View2DBase, public IShownWall {
 public:
  WallView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  void ChangeWall(Ref<tessor::Wall> newWall);  // null shows no wall
  Ref<tessor::Wall> Wall() const override { return _wall; }
  EventOut<>& WallChanged() override { return _wallChanged; }

  // Whether the elevation draws `element`. An opening or slope must be bound to the wall. A mural or object must stand
  // at it.
  bool Shows(const ModelObject& element) const override;
  std::vector<Ref<TiledSurfaceRegion>> GetTiledRegions() const;
  // The default position of the lower edge of such a door or window, measured down from the top of the wall; zero
  // without a wall.
  Distance GetUsualSill(const ConstructiveAperture& opening, Distance height) const;

  // `GetCenter` and `MeasureBox` may only be called while a wall is shown.
  Distance3 GetCenter() const;  // of the wall's front, in the room
  std::vector<DimensionParameters> MeasureBox(const BoxObjectPositionInfo& box, DimensioningType type) const;

  CoordinateSpace2d GetCoordinateSpace() const override;
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Elevation; }
  IDimensionDrawer* GetDimensionDrawer() override { return _dimensionDrawer.get(); }
  Tools GetStaticBehaviors() override;
  void OnTick() override;
  void Deactivate() override;

  // Not used by the planner:
  WallViewDrawingLayer& ViewLayer() const { return *_drawingLayer; }

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  void FollowRoom();
  void KeepWallOfRoom();
  void OnSelectionChanged();
  void RefreshShapes();
  std::vector<DimensionParameters> Measure(const Ref<ModelObject>& element) const;

  const Ref<WallViewDrawingLayer> _drawingLayer;
  Ref<tessor::Wall> _wall;
  Event<> _wallChanged;
  Ref<IDimensionDrawer> _dimensionDrawer;
  std::unique_ptr<DimensionLines> _dimensionsOfSelection;
  bool _isTilingShown = false;

  // The elements to redraw at the next tick. If the wall is among them, all elements are redrawn, as they are drawn in
  // its plane.
  std::unordered_set<Ref<ModelObject>> _changedElements;
  bool _isLengthStale = false, _isTilingStale = false;
};

}  // namespace tessor
