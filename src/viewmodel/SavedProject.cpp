#include "viewmodel/SavedProject.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/text/JsonValues.h"

namespace tessor {
namespace {

enum class Owner { Project, Element };

// Fields without a text are left out, since the notes dialog adds one for each that the user leaves empty.
std::string PhotosAndNotes(const Document& document, Owner owner) {
  Json content = Json::array();
  for (const auto& attachment : document.AttachmentCollection) {
    const bool isProjects = std::ranges::count(document.Attachments, attachment->AttachmentId) > 0;
    if (isProjects == (owner == Owner::Project) && !attachment->IsEmpty())
      content.push_back(attachment->GetAttachmentMetadata());
  }
  return WriteJson(content);
}

// The notes of walls and furniture go with the room.
std::string RoomOf(const Document& document) {
  return WriteJson(SerializeRoom(*document.Room)) + PhotosAndNotes(document, Owner::Element);
}

}  // namespace

std::string SavedProject::AttachmentsOf(const Document& document) { return PhotosAndNotes(document, Owner::Project); }

void SavedProject::Note(const Document& document) {
  _room = RoomOf(document);
  _attachments = AttachmentsOf(document);
}

bool SavedProject::HoldsRoom(const Document& document) const {
  return !_room.empty() && Place.IsThere() && RoomOf(document) == _room;
}

}  // namespace tessor
