#pragma once
#include "views/base/CoveringTool.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

class CoveringTool2D : public CoveringTool<ToolBehaviorBase2D<RegionView>> {
 public:
  Ref<IDrawingLayer2D> GetToolOverlay() override { return Preview; }

 protected:
  const Ref<SimpleDrawingLayer2D> Preview = New<SimpleDrawingLayer2D>("covering preview");
};

// Covers the topmost region under the pointer with tiles or a texture, or removes its covering.
class RegionAssignBehavior : public CoveringTool2D {
 public:
  explicit RegionAssignBehavior(Ref<RegionFactory> factory) : _regionFactory(std::move(factory)) {}

 private:
  void ShowPreview() override;
  void Assign() override;
  Ref<SurfaceRegion> GetTarget() const;  // the region under the pointer, or null

  const Ref<RegionFactory> _regionFactory;
  Ref<SurfaceRegion> _hoveredRegion;  // the region that the preview shows
};

// Sets the grout of the tiled region under the pointer.
class GroutColorAssignBehavior : public CoveringTool2D {
 public:
  explicit GroutColorAssignBehavior(Ref<const Grout> newGrout) : _newGrout(std::move(newGrout)) {}

 private:
  void ShowPreview() override;
  void Assign() override;
  Ref<TiledSurfaceRegion> GetTarget() const;  // the tiled region under the pointer, or null

  const Ref<const Grout> _newGrout;
};

}  // namespace tessor
