/*
 * Declares the edits of the photos, notes and fields that belong to the project or to the selected
 * element, and wraps those that a user can trigger as Interaction types.
 */
#pragma once
#include "model/project/Attachments.h"
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

namespace AttachmentInteractions {

// Tells the panels which photos and notes the project itself has.
void ShowDocumentAttachments(UiCommandContext& context);

// A blank `name` is replaced by "Image" and a running number.
void AddImage(UiCommandContext& context, const Bytes& data, const std::string& name);
void RemoveImage(UiCommandContext& context, const Ref<IAttachment>& attachment);
// Creates the field if the project has none with this id, which works for a text value only.
void SetDocumentValue(UiCommandContext& context, const std::string& attachmentId, const AttachmentValue& value);
// Does the same for the selected element, or nothing if the selection cannot hold attachments.
void SetSelectionValue(UiCommandContext& context, const std::string& attachmentId, const AttachmentValue& value);

}  // namespace AttachmentInteractions

using UAddImageAttachmentToDocument = Interaction<AttachmentInteractions::AddImage>;
using URemoveImageAttachmentFromDocument = Interaction<AttachmentInteractions::RemoveImage>;
using UUpdateDocumentAttachment = Interaction<AttachmentInteractions::SetDocumentValue>;
using UUpdateSelectionAttachment = Interaction<AttachmentInteractions::SetSelectionValue>;

}  // namespace tessor
