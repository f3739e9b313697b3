#include "views/wallfloor/ZoomOffsetBehavior.h"

#include "model/elements/ConstructionFace.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "views/input/InputEvents.h"
#include "views/plan/region/RegionView.h"

namespace tessor {
namespace {

// Whether the view is of this item: the wall that it shows, or the background of a face. Nobody can drag that in it.
bool IsOf(const View2DBase& view, const Ref<IPickableItem>& item) {
  if (const auto* elevation = dynamic_cast<const IShownWall*>(&view); elevation && elevation->Wall() == item)
    return true;
  const auto* surface = dynamic_cast<const RegionView*>(&view);
  const auto region = As<SurfaceRegion>(item);
  const auto face = surface && region ? surface->FaceOf(*region) : Ref<ConstructionFace>();
  return face && face->BackgroundRegion == region;
}

}  // namespace

void ZoomOffsetBehavior::OnActivate() {
  _helper.emplace(View());
  _simpleWhileTouched.emplace(View());
}

void ZoomOffsetBehavior::OnDeactivate() {
  _helper->OnDeactivate();
  _simpleWhileTouched->Set(false);
  ToolBehaviorBase2D::OnDeactivate();
}

void ZoomOffsetBehavior::OnDrag(const TouchEvent& e) {
  // Simple drawing mode is switched off first: a tool may have taken over the drag, and the early return below would
  // leave the mode on.
  if (e.Phase == TouchPhase2::End || e.Phase == TouchPhase2::Canceled) _simpleWhileTouched->Set(false);
  if (Context().IsOneFingerOffsetLocked || IsOverEditableSelection()) return _helper->EndDrag();
  if (e.Phase == TouchPhase2::Start) _simpleWhileTouched->Set(true);
  _helper->OnDrag(e);
}

void ZoomOffsetBehavior::OnPinch(const TouchEvent& e) {
  const bool isPinching = e.Phase == TouchPhase2::Move;
  _simpleWhileTouched->Set(isPinching);
  if (isPinching) _helper->OnPinch(e);
}

bool ZoomOffsetBehavior::IsOverEditableSelection() const {
  const auto selection = Context().SelectionManager().Selection();
  return selection && selection->IsEditable() && !IsOf(View(), selection) &&
         HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *selection);
}

}  // namespace tessor
