/*
 * Answers the panels' questions that a stored value cannot: those about the camera, the walls, the
 * selection and the attachments. Each call asks the planner or the view afresh, so the answer
 * holds only until the next change. Questions about the selection ask the selection manager for an
 * element of a certain type and treat null as a no.
 */
#include "viewmodel/PanelProperties.h"

#include <algorithm>

#include "model/elements/SurfaceRegion.h"
#include "model/project/Attachments.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/tiling/ModuleTilingSchema.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "views/3d/View3D.h"

namespace tessor {

namespace {

// An attachment can be in a list and still be empty, so the length of a list does not tell whether
// there is content.
bool HasContent(const Ref<IAttachment>& attachment) { return !attachment->IsEmpty(); }

}  // namespace

float MiscProperties::CameraHight() const {
  const auto view = State.ActiveView3D();
  // A camera at height 0 gives the same result as a missing view.
  return view ? view->Camera->Location().Z : 0;
}

bool MiscProperties::CanApplyToAllWalls() const { return SelectionInteractions::CanApplyToAllWalls(Planner, State); }
bool MiscProperties::HasCoveringForAllWalls() const {
  return SelectionInteractions::HasCoveringForAllWalls(Planner, State);
}

bool MiscProperties::HasRoom() const { return !Planner.Room().Walls.empty(); }

bool SelectionProperties::IsArea() const { return bool(Planner.SelectionManager->GetSelection<SurfaceRegion>()); }
bool SelectionProperties::IsTiled() const { return bool(Planner.SelectionManager->GetSelection<TiledSurfaceRegion>()); }
bool SelectionProperties::HasFixedJoints() const {
  const auto tiles = Planner.SelectionManager->GetSelection<TiledSurfaceRegion>();
  // The check of `tiles` must come first, as it is null unless a tiled region is selected. A tiled
  // region with another kind of schema also gives false.
  return tiles && As<ModuleTilingSchema>(tiles->TilingSchema);
}
bool SelectionProperties::CanHoldAttachments() const {
  return bool(Planner.SelectionManager->GetSelection<IAttachmentHolder>());
}

std::vector<Ref<IAttachment>> AttachmentProperties::DocumentAttachments() const {
  // The document is passed twice: as the project to search and as the holder whose attachments are
  // wanted.
  return AttachmentsOf(*Planner.Document, *Planner.Document);
}

std::vector<Ref<IAttachment>> AttachmentProperties::SelectionAttachments() const {
  const auto holder = Planner.SelectionManager->GetSelection<IAttachmentHolder>();
  // An exception keeps this case apart from a holder without attachments, which gives an empty
  // list.
  if (!holder) throw InvalidOperationError("Attachments not supported for selection!");
  return AttachmentsOf(*Planner.Document, *holder);
}

bool AttachmentProperties::SelectionContainsAttachment() const {
  const auto holder = Planner.SelectionManager->GetSelection<IAttachmentHolder>();
  // Gives false where SelectionAttachments would throw. A holder with only empty attachments also
  // gives false.
  return holder && std::ranges::any_of(AttachmentsOf(*Planner.Document, *holder), HasContent);
}

bool AttachmentProperties::DocumentContainsImageAttachments() const {
  // The type alone decides here; HasContent is not asked.
  return std::ranges::any_of(DocumentAttachments(),
                             [](const auto& attachment) { return As<ImageAttachment>(attachment) != nullptr; });
}

bool AttachmentProperties::DocumentContainsTextAttachments() const {
  return std::ranges::any_of(DocumentAttachments(), [](const auto& attachment) {
    // A project whose only meta attachment is empty gives false, although DocumentAttachments
    // returns one entry.
    return attachment->IsMetaAttachment() && HasContent(attachment);
  });
}

}  // namespace tessor
