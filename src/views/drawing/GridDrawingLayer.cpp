/*
 * Puts one grid shape, tagged GridTag, into a layer and keeps its drawable, so that Refresh can
 * later touch that same drawable to have it redrawn.
 */
#include "views/drawing/GridDrawingLayer.h"

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

GridDrawingLayer::GridDrawingLayer(Float4 largeGridColor, Float4 smallGridColor)
    : SimpleDrawingLayer2D("grid drawing layer") {
  TheGridShape grid;
  grid.BigLinePen.Color = largeGridColor;
  grid.SmallLinePen.Color = smallGridColor;
  _gridShape = MakeDrawable(grid, ZIndexHint::Grid, {New<GridTag>()});
  AddItem(_gridShape);
}

void GridDrawingLayer::Refresh() { _gridShape->Touch(); }

}  // namespace tessor
