#pragma once
#include "utility/WeakEvent.h"
#include "views/dimensions/AngleDimension.h"
#include "views/dimensions/Dimension2D.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/dimensions/IDimensionDrawer.h"

namespace tessor {

struct IZoomChangeNotifier;

// Shows the dimension lines that tools hand it.
class DimensionDrawer : public IDimensionDrawer, public IWeakEventHandleOwner {
 public:
  explicit DimensionDrawer(IZoomChangeNotifier& view);

  DimensionRegistry& GetAllShapes() override { return _shapes; }
  Ref<DimensionedShapeBase> GetShapeForObject(const ModelObject& element) const override;
  void SetDrawnParameters(const std::vector<DimensionParameters>& lines) override;
  void UpdateDimensions() override;
  void ClearDimensions() override;
  void SetHidden(bool isHidden) override;
  Ref<IDrawingLayer2D> GetDrawingLayer() override { return _layer; }
  void Deactivate() override;
  WeakEventHandle& Handle() override { return _handle; }

 protected:
  // Shows the lines and angles at once. Unlike `SetDrawnParameters`, it keeps lines that are very short.
  void Show(std::vector<DimensionParameters> lines, const std::vector<AngleDimensionParameters>& angles);
  // An override reserves the places of other things in the view that labels must not cover.
  virtual void ReservePlaces(LabelPlacer&) const {}

 private:
  void PlaceLabels();

  DimensionRegistry _shapes;
  std::vector<DimensionParameters> _lines;
  std::vector<Dimension2D> _pool;  // the first `_lines.size()` are shown; the rest are kept for reuse
  std::vector<AngleDimension> _angles;
  const Ref<SimpleDrawingLayer2D> _layer;
  float _zoom;
  bool _isHidden = false;
  WeakEventHandle _handle;
};

}  // namespace tessor
