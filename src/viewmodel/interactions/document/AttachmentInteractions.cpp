/*
 * Adds, removes and changes the attachments of the project or of the selected element. The
 * attachments themselves lie in one collection in the document, while a holder, which may be the
 * document itself, lists only the ids of its own. Attach and RemoveImage therefore have to keep
 * both lists in step. The functions for images then send the project's attachments to the panels,
 * which those for values do not.
 */
#include "viewmodel/interactions/document/AttachmentInteractions.h"

#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

namespace {

void Attach(Document& document, IAttachmentHolder& holder, const Ref<IAttachment>& attachment) {
  document.AttachmentCollection.push_back(attachment);
  // Without its id in the document's own list, an attachment is dropped from the collection by
  // RoomCreationHelper::ReplaceRoom.
  holder.Attachments.push_back(attachment->AttachmentId);
}

// Sets the holder's field `id`, or creates it. Only the holder's own attachments are searched, since a wall may have a
// field with the same id as the project.
void SetValue(Document& document, IAttachmentHolder& holder, const std::string& id, const AttachmentValue& value) {
  // The first field with this id takes the value and ends the search. Attachments that are no
  // IMetaAttachment are passed over.
  for (const auto& attachment : AttachmentsOf(document, holder))
    if (const auto field = As<IMetaAttachment>(attachment); field && field->AttachmentStringIdentifier == id)
      return field->SetValue(value);
  // No field has this id yet. A value that is not a text throws here, before either list is
  // changed.
  const auto* text = std::get_if<std::string>(&value);
  if (!text) throw NotImplementedError("Only a text can be the first value of a field");
  Attach(document, holder, New<TextAttachment>(id, *text));
}

std::string GetImageName(const std::string& given) {
  // Counts through the whole run of the program, also across projects, and only blank names use up
  // a number: " ", "Hall", " " become "Image 1", "Hall", "Image 2".
  static int unnamedImages = 0;
  const bool isBlank = given.find_first_not_of(" \t\r\n") == std::string::npos;
  return isBlank ? "Image " + std::to_string(++unnamedImages) : given;
}

}  // namespace

void AttachmentInteractions::ShowDocumentAttachments(UiCommandContext& context) {
  const Document& document = *context.Framework.Document;
  context.UiState.Events.DocumentAttachments.DocumentAttachmentsChanged.Send(AttachmentsOf(document, document));
}

void AttachmentInteractions::AddImage(UiCommandContext& context, const Bytes& data, const std::string& name) {
  // The attachment is built from the stored file, so this comes first. If storing throws, the
  // project's lists are unchanged.
  const auto file = context.UiState.StorageProvider->StoreTemporaryFile(data);
  Document& document = *context.Framework.Document;
  Attach(document, document, New<ImageAttachment>(GetImageName(name), file));
  ShowDocumentAttachments(context);
}

void AttachmentInteractions::RemoveImage(UiCommandContext& context, const Ref<IAttachment>& attachment) {
  Document& document = *context.Framework.Document;
  std::erase(document.AttachmentCollection, attachment);
  std::erase(document.Attachments, attachment->AttachmentId);
  ShowDocumentAttachments(context);
}

void AttachmentInteractions::SetDocumentValue(UiCommandContext& context, const std::string& attachmentId,
                                              const AttachmentValue& value) {
  Document& document = *context.Framework.Document;
  SetValue(document, document, attachmentId, value);
}

void AttachmentInteractions::SetSelectionValue(UiCommandContext& context, const std::string& attachmentId,
                                               const AttachmentValue& value) {
  if (const auto holder = As<IAttachmentHolder>(context.Framework.SelectionManager->Selection()))
    SetValue(*context.Framework.Document, *holder, attachmentId, value);
}

}  // namespace tessor
