#pragma once
#include <string>
#include <vector>

#include "model/elements/IPickableItem.h"
#include "model/room/Room.h"
#include "utility/Guid.h"

namespace tessor {

struct IAttachment;

// The open project. As an IAttachmentHolder it lists the ids of the project's own attachments; AttachmentCollection
// holds the attachments themselves, those of the room's elements too.
struct Document : IAttachmentHolder {
  explicit Document(Guid documentGuid = Guid::New());
  ~Document() override;

  const Guid DocumentGuid;
  std::string DocumentName;
  std::string AuthorName;
  Ref<tessor::Room> Room;
  std::vector<Ref<IAttachment>> AttachmentCollection;
};

}  // namespace tessor
