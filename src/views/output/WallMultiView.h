#pragma once
#include "views/base/View2DBase.h"

namespace tessor {

struct DimensionParameters;
struct Wall;

// The walls of the room side by side, seen from inside, with their doors and windows and with the objects that stand
// at them, numbered as in the list. It shows as many walls as can be read on one page. The view is made for printing:
// nothing can be selected there.
class WallMultiView : public View2DBase {
 public:
  WallMultiView(tessor::Framework& framework, IUiAdapter* uiAdapter) : View2DBase(framework, uiAdapter) {}

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override { return {}; }

  // Draws the first page, for paper of the view's size.
  void Update() { DrawWalls(0); }
  // False if all walls have been shown.
  bool ShowNextPage();

  // In the plan: the length of the wall, and then how its doors and windows divide it.
  std::vector<DimensionParameters> GetDimensions(const Wall& wall) const;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override { return _drawing; }
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;

  void DrawWalls(std::size_t first);

  const Ref<SimpleDrawingLayer2D> _drawing = New<SimpleDrawingLayer2D>("Wall plans");
  std::size_t _nextWall = 0;  // the first one that found no room on the page
};

}  // namespace tessor
