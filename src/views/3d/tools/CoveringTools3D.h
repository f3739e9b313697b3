#pragma once
#include "views/3d/ToolBehavior3D.h"
#include "views/base/CoveringTool.h"

namespace tessor {

// A coloured surface shows which region would be covered. Where there is none, the tool ends.
class AssignToRegionBehaviorBase3D : public CoveringTool<ToolBehaviorBase3D> {
 public:
  Ref<IDrawingLayer3D> GetToolOverlay() override { return _preview; }

 private:
  struct Target {
    Ref<SurfaceRegion> Region;  // or none
    Ref<ConstructionFace> Face;
  };
  virtual bool Takes(const Ref<SurfaceRegion>& region) const = 0;
  // Selects the region and tells the view model, which takes the tool away.
  virtual void PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) = 0;

  Target FindTarget() const;  // the nearest one that the pointer meets
  void ShowPreview() override;
  void Assign() override;

  const Ref<SimpleDrawingLayer3D> _preview = New<SimpleDrawingLayer3D>("covering preview");
  Ref<SurfaceRegion> _hoveredRegion;
};

// Covers a region with tiles or a texture, or bares it.
class RegionAssignBehavior3D : public AssignToRegionBehaviorBase3D {
 public:
  explicit RegionAssignBehavior3D(Ref<RegionFactory> factory) : _regionFactory(std::move(factory)) {}

 private:
  bool Takes(const Ref<SurfaceRegion>&) const override { return true; }
  void PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) override;

  const Ref<RegionFactory> _regionFactory;
};

// Fills the joints of tiles.
class GroutColorAssignBehavior3D : public AssignToRegionBehaviorBase3D {
 public:
  explicit GroutColorAssignBehavior3D(Ref<const Grout> newGrout) : _newGrout(std::move(newGrout)) {}

 private:
  bool Takes(const Ref<SurfaceRegion>& region) const override;
  void PlaceToThisRegion(const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& face) override;

  const Ref<const Grout> _newGrout;
};

}  // namespace tessor
