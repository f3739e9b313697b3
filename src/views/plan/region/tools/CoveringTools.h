#pragma once
#include "views/ToolBehavior.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

struct Grout;
class RegionFactory;
struct TiledSurfaceRegion;

// Puts a new covering in the place of a region, as one step of undo. It is selected then.
Ref<SurfaceRegion> CoverRegion(ToolContext& context, const Ref<ConstructionFace>& face,
                               const Ref<SurfaceRegion>& region, const RegionFactory& factory);

// Changes the covering of the region that is clicked, tapped, or below the finger when it is lifted. A preview shows
// which one that would be. The view model takes the tool away once it has done so.
class CoveringTool : public ToolBehaviorBase2D<RegionView> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnMouseMove(const ToolMouseEvent&) override { ShowPreview(); }
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnTap(const TouchEvent&) override { Assign(); }
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return Preview; }

 protected:
  virtual void ShowPreview() = 0;
  virtual void Assign() = 0;

  const Ref<SimpleDrawingLayer2D> Preview = New<SimpleDrawingLayer2D>("covering preview");

 private:
  void Lock(bool isLocked);
};

// Covers the topmost region there with tiles or a texture, or bares it.
class RegionAssignBehavior : public CoveringTool {
 public:
  explicit RegionAssignBehavior(Ref<RegionFactory> factory) : _regionFactory(std::move(factory)) {}

 private:
  void ShowPreview() override;
  void Assign() override;
  Ref<SurfaceRegion> GetTarget() const;  // or none

  const Ref<RegionFactory> _regionFactory;
  Ref<SurfaceRegion> _hoveredRegion;  // which the preview shows
};

// Fills the joints of the tiles there.
class GroutColorAssignBehavior : public CoveringTool {
 public:
  explicit GroutColorAssignBehavior(Ref<const Grout> newGrout) : _newGrout(std::move(newGrout)) {}

 private:
  void ShowPreview() override;
  void Assign() override;
  Ref<TiledSurfaceRegion> GetTarget() const;  // or none

  const Ref<const Grout> _newGrout;
};

}  // namespace tessor
