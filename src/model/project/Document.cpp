/*
 * Defines the destructor where IAttachment, only declared in the header, is complete.
 */
#include "model/project/Document.h"

#include "model/project/Attachments.h"

namespace tessor {

Document::Document(Guid documentGuid) : DocumentGuid(documentGuid) {}
Document::~Document() = default;

}  // namespace tessor
