#include "viewmodel/SavedProject.h"

#include <nlohmann/json.hpp>

#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/text/JsonValues.h"

namespace tessor {
namespace {

std::string TextOf(const Room& room) { return WriteJson(SerializeRoom(room)); }

}  // namespace

// Fields without a text are left out, since the notes dialog adds one for each that the user leaves empty.
std::string SavedProject::AttachmentsOf(const Document& document) {
  Json content = Json::array();
  for (const auto& attachment : document.AttachmentCollection)
    if (!attachment->IsEmpty()) content.push_back(attachment->GetAttachmentMetadata());
  return WriteJson(content);
}

void SavedProject::Note(const Document& document) {
  _room = TextOf(*document.Room);
  _attachments = AttachmentsOf(document);
}

bool SavedProject::HoldsRoom(const Document& document) const {
  return !_room.empty() && Place.IsThere() && TextOf(*document.Room) == _room;
}

}  // namespace tessor
