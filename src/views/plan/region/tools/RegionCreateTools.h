#pragma once
#include <optional>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/primitives/BoundingBoxN.h"
#include "views/base/ToolBehavior.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

class RegionFactory;

// The base of the tools that put a new region on top of the others of the face. The view model removes the tool once
// the region is created.
class RegionCreateBehavior : public ToolBehaviorBase2D<RegionView> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }

 protected:
  explicit RegionCreateBehavior(Ref<RegionFactory> factory);

  virtual void InputStarted(const PointerPositions& pointer) = 0;
  virtual void InputUpdate(const PointerPositions& pointer) = 0;
  virtual void InputEnded(const PointerPositions& pointer) = 0;

  void SetOutline(Area area, const AffineTransform& placement);
  const AffineTransform& Placement() const { return _placement; }
  const Area& Outline() const { return _preview->Shape()->Area; }
  void ShowPreview(bool isShown);
  void CreateRegion();

 private:
  void MoveCrosshair(Distance2 place);

  const Ref<RegionFactory> _regionFactory;
  const Ref<SimpleDrawingLayer2D> _overlay;
  const Ref<UiAdapterShape<PolygonShape>> _crosshair;  // keeps its size on the screen at every zoom
  const Ref<UiAdapterShape<AreaShape>> _preview;
  AffineTransform _placement;
  Distance2 _pointer;
};

// Creates a region by a drag from one corner of its bounds to the opposite one. A region no larger than
// `Settings::MinimumRegionSize` in either direction isn't created.
class DrawnRegionCreateBehavior : public RegionCreateBehavior {
 protected:
  using RegionCreateBehavior::RegionCreateBehavior;

 private:
  void InputStarted(const PointerPositions& pointer) override { _start = pointer; }
  void InputUpdate(const PointerPositions& pointer) override;
  void InputEnded(const PointerPositions& pointer) override;
  // An end of the drag beyond these bounds lies at them.
  virtual BoundingBoxN<Float2> GetLimits() const = 0;
  virtual Area GetRegionArea(const Geom2D::Rectangle2D& bounds) const = 0;

  std::optional<PointerPositions> _start;  // the first corner, while the drag runs
};

class RectangularRegionCreateBehavior : public DrawnRegionCreateBehavior {
 public:
  explicit RectangularRegionCreateBehavior(Ref<RegionFactory> factory)
      : DrawnRegionCreateBehavior(std::move(factory)) {}

 private:
  // A rectangle ends where the surface ends.
  BoundingBoxN<Float2> GetLimits() const override;
  Area GetRegionArea(const Geom2D::Rectangle2D& bounds) const override;
};

class EllipseRegionCreateBehavior : public DrawnRegionCreateBehavior {
 public:
  explicit EllipseRegionCreateBehavior(Ref<RegionFactory> factory) : DrawnRegionCreateBehavior(std::move(factory)) {}

 private:
  // An ellipse has none: an arch is drawn as one that the edge of the surface cuts off.
  BoundingBoxN<Float2> GetLimits() const override { return BoundingBoxN<Float2>::FromPoints(std::vector<Float2>()); }
  Area GetRegionArea(const Geom2D::Rectangle2D& bounds) const override;
};

// Creates a region of a given outline, which follows the pointer until the button is released.
class PredefinedRegionCreateBehavior : public RegionCreateBehavior {
 public:
  // `predefinedArea` must already lie where `predefinedTransform` places it.
  PredefinedRegionCreateBehavior(Ref<RegionFactory> factory, const Area& predefinedArea,
                                 const AffineTransform& predefinedTransform);
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;

 private:
  void InputStarted(const PointerPositions&) override {}
  void InputUpdate(const PointerPositions& pointer) override;
  void InputEnded(const PointerPositions&) override { CreateRegion(); }
  AffineTransform PlaceAt(Distance2 place) const;
};

}  // namespace tessor
