#pragma once
#include <unordered_map>
#include <vector>

#include "model/derived/Surfaces.h"
#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"

namespace tessor {

// One surface in its own plane, the floor or the front of a wall, with the regions that cover it. Here tiles are laid.
// What is covered as one with that face belongs to the surface too, such as the next wall of a straight side.
class RegionView : public View2DBase, public IShownWall {
 public:
  RegionView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  // Shows another face of the floor or of a wall. With a null face only the surroundings (see `Linings`) are drawn;
  // with a null owner too, nothing.
  void SetFace(Ref<ConstructionFace> face, Ref<Construction> faceOwner);
  // The face in whose plane the view is drawn. That is the one that SetFace was given, until a region of another face
  // of the surface is selected: tools edit a region in the plane of its own face.
  Ref<ConstructionFace> Face() const { return _face; }
  // The face of the surface that holds the region; null for a region that isn't shown.
  Ref<ConstructionFace> FaceOf(const SurfaceRegion& region) const;
  // The face of the surface at this point, else Face().
  Ref<ConstructionFace> FaceAt(const Point2D& point) const;
  // The face to which a new area belongs. That is the one at its middle, so that the area keeps its distance from the
  // windows of the same wall, unless it would then lie below another area.
  Ref<ConstructionFace> FaceFor(const Area& outline, const Point2D& middle) const;
  // The region as it lies in the view. For a region of Face() that is the region itself, for others a copy.
  Ref<SurfaceRegion> AsSeen(const Ref<SurfaceRegion>& region) const;
  // The shown regions that are a T, as they lie in the view.
  template <class T>
  std::vector<Ref<T>> RegionsOfType() const {
    std::vector<Ref<T>> found;
    for (const Ref<SurfaceRegion>& region : Regions())
      if (As<T>(region)) found.push_back(As<T>(AsSeen(region)));
    return found;
  }
  // The regions that were drawn on the surface, without its background, as they lie in the view.
  std::vector<Ref<SurfaceRegion>> DrawnRegions() const;
  // Where the surface ends: at walls, slopes, openings and blocks, and behind these.
  std::vector<LineSegment> Edges() const;
  Ref<tessor::Wall> Wall() const override;
  EventOut<>& FaceChanged() { return _faceChanged; }
  EventOut<>& WallChanged() override { return FaceChanged(); }
  Range<float> ShownWidth() const override;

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

  std::vector<Ref<SurfaceRegion>> Regions() const;  // the background first
  void SetPlane(const Ref<ConstructionFace>& face);
  void MoveToPlaneOf(const Ref<ConstructionFace>& face);
  void OnWallRemoved(const Ref<tessor::Wall>& wall);
  void OnRoomInvalidated();
  void OnSelectionChanged();
  void DrawRegions();
  void DrawOutline(const Ref<SurfaceRegion>& region);
  void DrawTiling();
  void DrawEdges();
  void DrawLining();

  const Ref<SimpleDrawingLayer2D> _outlineLayer, _tilingLayer, _edgeLayer, _liningLayer;
  std::unordered_map<Ref<SurfaceRegion>, Ref<IUiAdapterShape>> _outlines;
  std::vector<Ref<SurfaceRegion>> _hiddenRegions;
  Ref<SurfaceRegion> _selectedRegion;
  Ref<ConstructionFace> _face, _ownersFace;  // in whose plane the view is drawn, and which SetFace was given
  Surfaces::Faces _surface;                  // all faces that are covered as one with _face, as of the last drawing
  Ref<Construction> _faceOwner;
  Event<> _faceChanged;
  Ref<IDimensionDrawer> _dimensionDrawer;
  // Tiling and lining are redrawn once a frame, however often they change: there can be thousands of tiles.
  bool _isTilingStale = false, _isLiningStale = false;
};

}  // namespace tessor
