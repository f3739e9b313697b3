/*
 * Declares the edits of photos and notes, which add or remove images and set single values on the
 * project or on the selection, and wraps each of them in a command type.
 */
#pragma once
#include "model/project/Attachments.h"
#include "viewmodel/commands/Command.h"

namespace tessor {

namespace AttachmentCommands {

// Tells the panels which photos and notes the project itself has.
void ShowDocumentAttachments(UiCommandContext& context);

void AddImage(UiCommandContext& context, const Bytes& data, const std::string& name);
void RemoveImage(UiCommandContext& context, const Ref<IAttachment>& attachment);
// The attachment is named by its id here, whereas RemoveImage takes the attachment itself.
void SetDocumentValue(UiCommandContext& context, const std::string& attachmentId, const AttachmentValue& value);
void SetSelectionValue(UiCommandContext& context, const std::string& attachmentId, const AttachmentValue& value);

}  // namespace AttachmentCommands

using UAddImageAttachmentToDocument = Command<AttachmentCommands::AddImage>;
using URemoveImageAttachmentFromDocument = Command<AttachmentCommands::RemoveImage>;
using UUpdateDocumentAttachment = Command<AttachmentCommands::SetDocumentValue>;
using UUpdateSelectionAttachment = Command<AttachmentCommands::SetSelectionValue>;

}  // namespace tessor
