#pragma once
#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"

namespace tessor {

// The elevation of one wall, seen from the room: x runs from its start knot to its end knot, y from the ceiling down.
class WallView : public View2DBase, public IShownWall {
 public:
  WallView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  void ChangeWall(Ref<Wall> newWall);  // or none
  Ref<Wall> CurrentWall() const override { return _wall; }
  EventOut<>& WallChanged() override { return _wallChanged; }
  Distance3 GetCenter() const;  // of the wall's front, in the room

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
  void KeepWallOfRoom();
  void OnSelectionChanged();
  void DrawElements();
  void ShowDimensions();
  void DrawTiling();

  const Ref<SimpleDrawingLayer2D> _elementLayer, _tilingLayer;
  Ref<Wall> _wall;
  Event<> _wallChanged;
  Ref<IDimensionDrawer> _dimensionDrawer;
  bool _isTilingShown = false;
  bool _areElementsStale = false, _isTilingStale = false;  // drawn once a frame, however much has changed
};

}  // namespace tessor
