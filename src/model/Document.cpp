/*
 * Sets a document's GUID and defines the destructor after the attachments' include.
 */
#include "model/Document.h"

#include "model/Attachments.h"

namespace tessor {

Document::Document(Guid documentGuid) : DocumentGuid(documentGuid) {}
Document::~Document() = default;

}  // namespace tessor
