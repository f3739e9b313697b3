#pragma once
#include "views/3d/ToolBehavior3D.h"
#include "views/base/CoveringTool.h"

namespace tessor {

// The base of the covering tools in 3D. A coloured surface shows which region would be covered. A click on no region
// ends the tool.
class AssignToRegionBehaviorBase3D : public CoveringTool<ToolBehaviorBase3D> {
 public:
  Ref<IDrawingLayer3D> GetToolOverlay() override { return _preview; }

 private:
  struct Target {
    Ref<SurfaceRegion> Region;  // null if no suitable region is under the pointer
    Ref<ConstructionFace> Face;
  };
  virtual bool Takes(const Ref<SurfaceRegion>& region) const = 0;
  // Applies the covering, selects the region and tells the view model, which removes the tool.
  virtual void PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) = 0;

  // The nearest region under the pointer that the tool `Takes`, or that stands for such a region: see
  // TilingHelper::GetTarget.
  Target FindTarget() const;
  void ShowPreview() override;
  void Assign() override;

  const Ref<SimpleDrawingLayer3D> _preview = New<SimpleDrawingLayer3D>("covering preview");
  Ref<SurfaceRegion> _hoveredRegion;
};

// Covers a region with tiles or a texture, or removes its covering.
class RegionAssignBehavior3D : public AssignToRegionBehaviorBase3D {
 public:
  explicit RegionAssignBehavior3D(Ref<RegionFactory> factory) : _regionFactory(std::move(factory)) {}

 private:
  bool Takes(const Ref<SurfaceRegion>&) const override { return true; }
  void PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) override;

  const Ref<RegionFactory> _regionFactory;
};

// Sets the grout of a tiled region.
class GroutColorAssignBehavior3D : public AssignToRegionBehaviorBase3D {
 public:
  explicit GroutColorAssignBehavior3D(Ref<const Grout> newGrout) : _newGrout(std::move(newGrout)) {}

 private:
  bool Takes(const Ref<SurfaceRegion>& region) const override;
  void PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) override;

  const Ref<const Grout> _newGrout;
};

}  // namespace tessor
