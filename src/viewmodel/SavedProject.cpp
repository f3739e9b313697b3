#include "viewmodel/SavedProject.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "files/DocumentDeserializer.h"
#include "files/ProjectArchive.h"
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

// The notes of walls and furniture go with the room. The angles at which elements are bound follow from their places.
// They are worked out anew after each edit, and so would differ by their rounding from before an edit that was undone.
std::string RoomOf(const Document& document) {
  Json room = SerializeRoom(*document.Room);
  RemoveBackgroundOutlines(room);
  for (Json& binding : room["bindings"]) binding["child"].erase("relativeAngle");
  return WriteJson(room) + PhotosAndNotes(document, Owner::Element);
}

std::string DigestOf(const Stream& data) {
  const Owned<EVP_MD_CTX, EVP_MD_CTX_free> digest(EVP_MD_CTX_new());
  EVP_DigestInit_ex(digest.get(), EVP_sha256(), nullptr);
  Bytes part(1 << 20);
  for (std::uint64_t offset = 0; const std::size_t size = data.ReadAt(offset, part); offset += size)
    EVP_DigestUpdate(digest.get(), part.data(), size);
  std::array<char, EVP_MAX_MD_SIZE> result;
  unsigned size = 0;
  EVP_DigestFinal_ex(digest.get(), reinterpret_cast<unsigned char*>(result.data()), &size);
  return ToBase64String({result.data(), size});
}

// Saving a project again gives its file another time, and its photos other names. Neither is a change.
MemoryStream ContentsOf(const ProjectArchive& project) {
  constexpr const char* File = "attachmentDataFile";
  Json attachments = ReadJson(project, "attachments.data");
  std::vector<std::string> photos;
  for (const Json& attachment : attachments)
    if (attachment.contains(File)) photos.push_back(attachment[File]);
  project.CheckSize(photos, InputLimits::LargestProject);
  for (Json& attachment : attachments)
    if (attachment.contains(File)) attachment[File] = DigestOf(MemoryStream(project.Entry(attachment[File])));
  Json room = ReadJson(project, "rooms/0.data");
  RemoveBackgroundOutlines(room);
  const std::string contents = WriteJson({ReadJson(project, "document.data"), room, attachments});
  return MemoryStream({contents.begin(), contents.end()});
}

}  // namespace

// Files of other formats are compared byte by byte.
std::string ProjectPlace::StateOf(const Stream& project) {
  try {
    return DigestOf(ContentsOf(ProjectArchive::Read(DocumentDeserializer::ReadFile(project))));
  } catch (const std::exception&) {
    return DigestOf(project);
  }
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
  _photosAndNotes.clear();
}

void SavedProject::Note(const Document& document) {
  _room = RoomOf(document);
  _photosAndNotes = PhotosAndNotes(document, Owner::Project);
}

void SavedProject::Rename(ProjectPlace place) {
  place.State = std::move(_place.State);
  _place = std::move(place);
}

bool SavedProject::IsLike(const Document& document) const {
  return HasRoomOf(document) && PhotosAndNotes(document, Owner::Project) == _photosAndNotes;
}

bool SavedProject::HasRoomOf(const Document& document) const { return !_room.empty() && RoomOf(document) == _room; }

bool SavedProject::IsLost() const {
  if (_room.empty()) return false;
  const ProjectNow now = _place.Now();
  return now == ProjectNow::Gone || now == ProjectNow::Changed;
}

}  // namespace tessor
