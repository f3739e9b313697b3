#include "views/wallfloor/EntitySelectBehavior2D.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "views/input/InputEvents.h"
#include "views/wallfloor/PointedItem.h"

namespace tessor {
namespace {

bool Covers(const SurfaceRegion& region, const Construction& construction) {
  return std::ranges::any_of(construction.AllFaces(), [&](const Ref<ConstructionFace>& face) {
    return face && (face->BackgroundRegion.get() == &region || face->ContainsRegion(region));
  });
}

bool Covers(const SurfaceRegion& region, const Ref<ModelObject>& element) {
  if (const auto aperture = As<Aperture>(element))
    return Covers(region, *aperture->FrontHalf) || Covers(region, *aperture->BackHalf);
  const auto construction = As<Construction>(element);
  return construction && Covers(region, *construction);
}

}  // namespace

void EntitySelectBehavior2D::OnActivate() {
  IUpdatesManager& updates = Context().UpdatesManager();
  const auto onRemoved = [this](const Ref<ModelObject>& element) { OnRemoved(element); };
  SubscribeTo(*this, updates.Wall().Removed(), onRemoved);
  SubscribeTo(*this, updates.Mural().Removed(), onRemoved);
  SubscribeTo(*this, updates.Aperture().Removed(), onRemoved);
  SubscribeTo(*this, updates.RoomObject().Removed(), onRemoved);
  SubscribeTo(*this, updates.RoofBevel().Removed(), onRemoved);
}

void EntitySelectBehavior2D::OnRemoved(const Ref<ModelObject>& element) {
  ISelectionManager& selectionManager = Context().SelectionManager();
  const Ref<ModelObject> selection = selectionManager.Selection();
  const auto region = As<SurfaceRegion>(selection);
  if (selection && (selection == element || (region && Covers(*region, element)))) selectionManager.QueueForDeselect();
}

void EntitySelectBehavior2D::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) TrySelectObject();
}

void EntitySelectBehavior2D::TrySelectObject() {
  if (Context().IsSelectionLocked) return;
  const auto canSelect = [this](const IPickableItem& item) { return CanSelect(item); };
  if (const Ref<IPickableItem> item = FindPointedItem(View().HitTestResults2D, canSelect))
    Context().SelectionManager().QueueForSelection(item);
  else
    Context().SelectionManager().QueueForDeselect();
}

}  // namespace tessor
