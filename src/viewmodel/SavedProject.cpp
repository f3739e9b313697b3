#include "viewmodel/SavedProject.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/text/JsonValues.h"
#include "utility/Base64.h"
#include "utility/Owned.h"
#include "utility/Stream.h"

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

// A face's background has the outline of the face. The planner works that out anew, for some outer faces also from the
// settings, so it is no part of what the user has made.
void RemoveBackgroundOutlines(Json& part) {
  if (part.is_object() && part.contains("Background"))
    for (const char* derived : {"area", "transform"}) part["Background"]["Parameters"].erase(derived);
  for (Json& child : part)
    if (child.is_structured()) RemoveBackgroundOutlines(child);
}

// The notes of walls and furniture go with the room.
std::string RoomOf(const Document& document) {
  Json room = SerializeRoom(*document.Room);
  RemoveBackgroundOutlines(room);
  return WriteJson(room) + PhotosAndNotes(document, Owner::Element);
}

}  // namespace

std::string ProjectPlace::StateOf(const Stream& project) {
  const Owned<EVP_MD_CTX, EVP_MD_CTX_free> digest(EVP_MD_CTX_new());
  EVP_DigestInit_ex(digest.get(), EVP_sha256(), nullptr);
  Bytes part(1 << 20);
  for (std::uint64_t offset = 0; const std::size_t size = project.ReadAt(offset, part); offset += size)
    EVP_DigestUpdate(digest.get(), part.data(), size);
  std::array<char, EVP_MAX_MD_SIZE> state;
  unsigned size = 0;
  EVP_DigestFinal_ex(digest.get(), reinterpret_cast<unsigned char*>(state.data()), &size);
  return ToBase64String({state.data(), size});
}

ProjectNow ProjectPlace::Now() const {
  if (!ReadState) return ProjectNow::Unknown;
  const std::string now = ReadState();
  if (now.empty()) return ProjectNow::Gone;
  return State.empty() || now == State ? ProjectNow::Same : ProjectNow::Changed;
}

void SavedProject::Become(ProjectPlace place) {
  _place = std::move(place);
  _room.clear();
  _attachments.clear();
}

void SavedProject::Note(const Document& document) {
  _room = RoomOf(document);
  _attachments = AttachmentsOf(document);
}

void SavedProject::Rename(ProjectPlace place) {
  place.State = std::move(_place.State);
  _place = std::move(place);
}

std::string SavedProject::AttachmentsOf(const Document& document) { return PhotosAndNotes(document, Owner::Project); }

bool SavedProject::HasRoomOf(const Document& document) const { return !_room.empty() && RoomOf(document) == _room; }

bool SavedProject::IsLost() const {
  if (_room.empty()) return false;
  const ProjectNow now = _place.Now();
  return now == ProjectNow::Gone || now == ProjectNow::Changed;
}

}  // namespace tessor
