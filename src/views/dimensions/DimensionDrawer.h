#pragma once
#include "utility/WeakEvent.h"
#include "views/dimensions/AngleDimension.h"
#include "views/dimensions/Dimension2D.h"
#include "views/dimensions/DimensionLines.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/dimensions/IDimensionDrawer.h"

namespace tessor {

struct IZoomChangeNotifier;

// Draws the dimension lines of the owner who has some and the highest rank.
class DimensionDrawer : public IDimensionDrawer, public IWeakEventHandleOwner {
 public:
  explicit DimensionDrawer(IZoomChangeNotifier& view);
  ~DimensionDrawer() override;

  DimensionRegistry& GetAllShapes() override { return _shapes; }
  Ref<DimensionedShapeBase> GetShapeForObject(const ModelObject& element) const override;
  std::unique_ptr<DimensionLines> AddLines(DimensionRank rank) override;
  Ref<IDrawingLayer2D> GetDrawingLayer() override { return _layer; }
  void Deactivate() override;
  WeakEventHandle& Handle() override { return _handle; }

 protected:
  // An override reserves the places of other things in the view that labels must not cover.
  virtual void ReservePlaces(LabelPlacer&) const {}

 private:
  friend class DimensionLines;
  void Redraw();
  void PlaceLabels();

  DimensionRegistry _shapes;
  std::vector<DimensionLines*> _owned;
  std::vector<Dimension2D> _pool;  // the first `_shownLines` are shown; the rest are kept for reuse
  size_t _shownLines = 0;
  std::vector<AngleDimension> _angles;
  const Ref<SimpleDrawingLayer2D> _layer;
  float _zoom;
  WeakEventHandle _handle;
};

}  // namespace tessor
