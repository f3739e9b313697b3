#pragma once
#include <unordered_set>
#include <vector>

#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"

namespace tessor {

class WallViewDrawingLayer;
enum class DimensioningType;
struct BoxObjectPositionInfo;
struct ConstructiveAperture;
struct DimensionParameters;
struct ModelObject;
struct TiledSurfaceRegion;

// The elevation of one wall, seen from the room: x runs from its start knot to its end knot, y from the ceiling down.
class WallView : public View2DBase, public IShownWall {
 public:
  WallView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  void ChangeWall(Ref<tessor::Wall> newWall);  // or none
  Ref<tessor::Wall> Wall() const override { return _wall; }
  EventOut<>& WallChanged() override { return _wallChanged; }

  // Openings and slopes are shown if they are bound to the wall. A mural or object is if it stands near the wall, or
  // follows an object that does, as a tap its basin.
  bool Shows(const ModelObject& element) const;
  std::vector<Ref<TiledSurfaceRegion>> GetTiledRegions() const;
  // Where the lower edge of such a door or window is as a rule, down from the top of the wall; zero without a wall.
  Distance GetUsualSill(const ConstructiveAperture& opening, Distance height) const;

  // These need a wall.
  Distance3 GetCenter() const;  // of the wall's front, in the room
  std::vector<DimensionParameters> MeasureBox(const BoxObjectPositionInfo& box, DimensioningType type) const;

  void RecreateShapes();  // at once; otherwise what has changed is drawn at the next tick
  WallViewDrawingLayer& ViewLayer() const { return *_drawingLayer; }

  CoordinateSpace2d GetCoordinateSpace() const override;
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Elevation; }
  IDimensionDrawer* GetDimensionDrawer() override { return _dimensionDrawer.get(); }
  Tools GetStaticBehaviors() override;
  void OnTick() override;
  void Deactivate() override;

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
  bool _isTilingShown = false;

  // What is drawn at the next tick, once however often it has changed. If the wall is among the elements, all are: they
  // are drawn in its plane.
  std::unordered_set<Ref<ModelObject>> _changedElements;
  bool _isLengthStale = false, _isTilingStale = false;
};

}  // namespace tessor
