#pragma once
#include "views/base/View2DBase.h"

namespace tessor {

struct DimensionParameters;
struct Wall;

// The walls of the room side by side, seen from inside, with their doors and windows and with the objects that stand at
// them, each labelled with its number. It shows as many walls as can be read on one page. The view is made for
// printing: nothing can be selected there.
class WallMultiView : public View2DBase {
 public:
  WallMultiView(tessor::Framework& framework, IUiAdapter* uiAdapter) : View2DBase(framework, uiAdapter) {}

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override { return {}; }

  // Draws the first page, for paper of the view's size.
  void Update() { DrawWalls(0); }
  // Draws the next page of walls. Returns false if all walls have been shown.
  bool ShowNextPage();

  // The wall's dimension lines in the plan: its length first, then the chain for its doors and windows.
  std::vector<DimensionParameters> GetDimensions(const Wall& wall) const;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override { return _drawing; }
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;

  void DrawWalls(std::size_t first);

  const Ref<SimpleDrawingLayer2D> _drawing = New<SimpleDrawingLayer2D>("Wall plans");
  std::size_t _nextWall = 0;  // the index of the first wall that didn't fit on the page
};

}  // namespace tessor
