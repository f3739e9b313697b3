#pragma once
#include <string>
#include <vector>

#include "model/elements/IPickableItem.h"
#include "model/room/Room.h"
#include "utility/Guid.h"

namespace tessor {

struct IAttachment;

// The open project. Its own attachments are listed by id, like those of every other holder; the collection has them
// all.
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
