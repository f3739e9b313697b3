#pragma once
#include <vector>

#include "views/base/View2DBase.h"

namespace tessor {

struct DimensionParameters;
struct Wall;

// The walls of the room side by side, seen from inside, with their doors and windows and with the objects that stand at
// them, each labelled with its number. It shows as many walls as can be read on one page, and all pages have one scale.
// The view is made for printing: nothing can be selected there.
class WallMultiView : public View2DBase {
 public:
  WallMultiView(tessor::Framework& framework, IUiAdapter* uiAdapter) : View2DBase(framework, uiAdapter) {}

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override { return {}; }

  // Draws the first page, for paper of the view's size.
  void Update();
  // Draws the next page of walls. Returns false if all walls have been shown.
  bool ShowNextPage();

  // Not used by the planner:
  // The wall's dimension lines in the plan: its length first, then the chain for its doors and windows.
  std::vector<DimensionParameters> GetDimensions(const Wall& wall) const;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override { return _drawing; }
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;

  const Ref<SimpleDrawingLayer2D> _drawing = New<SimpleDrawingLayer2D>("Wall plans");
  std::vector<std::size_t> _pageEnds;  // after a leading 0, the index behind the last wall of each page
  std::size_t _page = 0;               // how many pages have been shown
  float _scale = 0;
};

}  // namespace tessor
