#pragma once
#include "views/base/ToolBehavior.h"
#include "views/input/InputEvents.h"

namespace tessor {

class ConstructionFace;
class RegionFactory;
struct Grout;
struct SurfaceRegion;
struct TiledSurfaceRegion;

// A tool that changes the covering of the region that is clicked, tapped, or below the finger when it is lifted. A
// preview shows which region that would be. The view model removes the tool after the change.
template <class TBehavior>
class CoveringTool : public TBehavior {
 public:
  void OnActivate() override { this->Context().Lock(true); }
  void OnDeactivate() override {
    this->Context().Lock(false);
    TBehavior::OnDeactivate();
  }
  void OnMouseMove(const ToolMouseEvent&) override { ShowPreview(); }
  void OnMouseUp(const ToolMouseEvent& e) override {
    if (Has(e.ChangedButton, MouseButton::Left)) Assign();
  }
  void OnPointerLeft() override { ShowPreview(); }  // there is no region under the pointer any more
  void OnTap(const TouchEvent&) override { Assign(); }
  void OnDrag(const TouchEvent& e) override {
    if (e.Phase == TouchPhase2::Move) ShowPreview();
    if (e.Phase == TouchPhase2::End) Assign();
  }

 private:
  virtual void ShowPreview() = 0;
  virtual void Assign() = 0;
};

// The edits of the covering tools in any view. Each is one undo step, selects the region, and pushes the event on which
// the view model removes the tool.
void CoverRegion(ToolBehaviorBase& tool, const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region,
                 const RegionFactory& factory);
void FillJoints(ToolBehaviorBase& tool, const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region,
                const Ref<const Grout>& grout);

}  // namespace tessor
