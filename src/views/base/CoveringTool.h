#pragma once
#include "views/base/ToolBehavior.h"
#include "views/input/InputEvents.h"

namespace tessor {

class ConstructionFace;
class RegionFactory;
struct Grout;
struct SurfaceRegion;
struct TiledSurfaceRegion;

// Changes the covering of the region that is clicked, tapped, or below the finger when it is lifted. A preview shows
// which one that would be. The view model takes the tool away once it has done so.
template <class TBehavior>
class CoveringTool : public TBehavior {
 public:
  void OnActivate() override { Lock(true); }
  void OnDeactivate() override {
    Lock(false);
    TBehavior::OnDeactivate();
  }
  void OnMouseMove(const ToolMouseEvent&) override { ShowPreview(); }
  void OnMouseUp(const ToolMouseEvent& e) override {
    if (Has(e.ChangedButton, MouseButton::Left)) Assign();
  }
  void OnTap(const TouchEvent&) override { Assign(); }
  void OnDrag(const TouchEvent& e) override {
    if (e.Phase == TouchPhase2::Move) ShowPreview();
    if (e.Phase == TouchPhase2::End) Assign();
  }

 private:
  virtual void ShowPreview() = 0;
  virtual void Assign() = 0;

  void Lock(bool isLocked) { this->Context().IsSelectionLocked = this->Context().IsOneFingerOffsetLocked = isLocked; }
};

// What these tools do in any view: each is one step of undo, selects the region and tells the view model.
void CoverRegion(ToolBehaviorBase& tool, const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region,
                 const RegionFactory& factory);
void FillJoints(ToolBehaviorBase& tool, const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region,
                Ref<const Grout> grout);

}  // namespace tessor
