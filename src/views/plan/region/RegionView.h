#pragma once
#include <unordered_map>
#include <vector>

#include "model/elements/ConstructionFace.h"
#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"

namespace tessor {

// One surface in its own plane, the floor or the front of a wall, with the regions that cover it. Here tiles are laid.
class RegionView : public View2DBase, public IShownWall {
 public:
  RegionView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  // Shows another face of the floor or of a wall. With a null face only the surroundings (see `Linings`) are drawn;
  // with a null owner too, nothing.
  void SetFace(Ref<ConstructionFace> face, Ref<Construction> faceOwner);
  Ref<ConstructionFace> Face() const { return _face; }
  // The regions of the shown face that are a T.
  template <class T>
  std::vector<Ref<T>> RegionsOfType() const {
    return _face ? ConstructionFaceExtensions::GetRegionsOfType<T>(*_face) : std::vector<Ref<T>>();
  }
  Ref<tessor::Wall> Wall() const override;
  EventOut<>& FaceChanged() { return _faceChanged; }
  EventOut<>& WallChanged() override { return FaceChanged(); }

  // A tool hides a region while it drags it and draws it itself. Hiding the background region, which can't be dragged,
  // raises an InvalidOperationError; so does unhiding a region that isn't hidden.
  void HideRegion(const Ref<SurfaceRegion>& region);
  void UnhideRegion(const Ref<SurfaceRegion>& region);

  // In simple drawing mode only the joints are drawn, not the tiles.
  void SetSimpleDrawingMode(bool value) override;

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  IDimensionDrawer* GetDimensionDrawer() override { return _dimensionDrawer.get(); }
  Tools GetStaticBehaviors() override;
  void OnTick() override;
  void Deactivate() override;

  // Not used by the planner:
  Ref<Construction> FaceOwner() const { return _faceOwner; }
  void UnhideAllRegions();

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<GridDrawingLayer> GetGridDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  void SortHitTestResult(std::vector<HitTestResult2D>& results) const override;

  void OnWallRemoved(const Ref<tessor::Wall>& wall);
  void OnRoomInvalidated();
  void OnSelectionChanged();
  void DrawRegions();
  void DrawOutline(const Ref<SurfaceRegion>& region);
  void DrawTiling();
  void DrawLining();

  const Ref<SimpleDrawingLayer2D> _outlineLayer, _tilingLayer, _liningLayer;
  std::unordered_map<Ref<SurfaceRegion>, Ref<IUiAdapterShape>> _outlines;
  std::vector<Ref<SurfaceRegion>> _hiddenRegions;
  Ref<SurfaceRegion> _selectedRegion;
  Ref<ConstructionFace> _face;
  Ref<Construction> _faceOwner;
  Event<> _faceChanged;
  Ref<IDimensionDrawer> _dimensionDrawer;
  // Tiling and lining are redrawn once a frame, however often they change: there can be thousands of tiles.
  bool _isTilingStale = false, _isLiningStale = false;
};

}  // namespace tessor
