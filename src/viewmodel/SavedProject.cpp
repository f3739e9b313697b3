#include "viewmodel/SavedProject.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <string_view>

#include "files/DocumentDeserializer.h"
#include "files/ProjectArchive.h"
#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/settings/Tolerances.h"
#include "model/text/JsonValues.h"
#include "utility/Base64.h"
#include "utility/Owned.h"
#include "utility/Stream.h"

namespace tessor {
namespace {

enum class Owner { Project, Element };

// Fields without a text are left out, since the notes dialog adds one for each that the user leaves empty.
Json PhotosAndNotes(const Document& document, Owner owner) {
  Json content = Json::array();
  for (const auto& attachment : document.AttachmentCollection) {
    const bool isProjects = std::ranges::count(document.Attachments, attachment->AttachmentId) > 0;
    if (isProjects == (owner == Owner::Project) && !attachment->IsEmpty())
      content.push_back(attachment->GetAttachmentMetadata());
  }
  return content;
}

// A face's background has the outline of the face. The planner works that out anew, for some outer faces also from the
// settings, so it is no part of what the user has made.
void RemoveBackgroundOutlines(Json& part) {
  if (part.is_object() && part.contains("Background"))
    for (const char* derived : {"area", "transform"}) part["Background"]["Parameters"].erase(derived);
  for (Json& child : part)
    if (child.is_structured()) RemoveBackgroundOutlines(child);
}

// A room as it is compared by AreSame, after what must be the same to the letter. Where elements are bound is left out,
// since it follows from their places.
std::string TextOf(const std::string& exact, Json room) {
  RemoveBackgroundOutlines(room);
  for (Json& binding : room["bindings"])
    for (const char* derived : {"location", "angle", "relativeLocation", "relativeAngle"})
      binding["child"].erase(derived);
  return exact + "\n" + WriteJson(room);
}

// The notes of walls and furniture go with the room.
std::string RoomOf(const Document& document) {
  return TextOf(WriteJson(PhotosAndNotes(document, Owner::Element)), SerializeRoom(*document.Room));
}

// Takes the number off the beginning of the text, if there is one. What only looks like one, as "007" and "1e999" do,
// is part of a name.
std::optional<double> TakeNumber(std::string_view& text) {
  const std::size_t first = text.starts_with('-');
  const auto isDigit = [&](std::size_t at) { return at < text.size() && text[at] >= '0' && text[at] <= '9'; };
  if (!isDigit(first) || (text[first] == '0' && isDigit(first + 1))) return std::nullopt;
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc()) return std::nullopt;
  text.remove_prefix(std::size_t(end - text.data()));
  return number;
}

// The numbers of a room are in millimetres or radians. They differ by so little, which nobody can enter, after a file
// has taken fewer digits than the planner works with, or after an edit was undone.
bool AreClose(double a, double b) {
  return std::abs(a - b) <= std::clamp(std::abs(a) * 2e-6, 1e-3, double(Tolerances::Rounding));
}

// Takes off both texts what they begin with, a number or a letter. False if that isn't the same.
bool TakeSame(std::string_view& a, std::string_view& b) {
  std::string_view restA = a, restB = b;
  const auto numberA = TakeNumber(restA), numberB = TakeNumber(restB);
  const bool areNumbers = numberA && numberB;
  const bool areSame = areNumbers ? AreClose(*numberA, *numberB) : a.front() == b.front();
  a = areNumbers ? restA : a.substr(1);
  b = areNumbers ? restB : b.substr(1);
  return areSame;
}

// The part of a result of TextOf that tells of the room, from the line break on.
std::string_view RoomIn(std::string_view text) { return text.substr(std::min(text.find('\n'), text.size())); }

// Whether two results of TextOf are the same but for the rounding of the rooms' numbers.
bool AreSame(std::string_view a, std::string_view b) {
  const std::size_t room = a.size() - RoomIn(a).size();
  if (a.substr(0, room) != b.substr(0, room)) return false;
  a.remove_prefix(room);
  b.remove_prefix(room);
  while (!a.empty() && !b.empty())
    if (!TakeSame(a, b)) return false;
  return a.empty() && b.empty();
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

// Saving a project again gives its file another time, and its photos other names. Another computer also writes the
// address of its own catalogue service. None of that is a change.
std::string ContentsOf(const ProjectArchive& project) {
  Json document = ReadJson(project, "document.data");
  document.erase("backendUrl");
  constexpr const char* File = "attachmentDataFile";
  Json attachments = ReadJson(project, "attachments.data");
  std::vector<std::string> photos;
  for (const Json& attachment : attachments)
    if (attachment.contains(File)) photos.push_back(attachment[File]);
  project.CheckSize(photos, InputLimits::LargestProject);
  for (Json& attachment : attachments)
    if (attachment.contains(File)) attachment[File] = DigestOf(MemoryStream(project.Entry(attachment[File])));
  // Only a digest of the notes is kept, since they can name customers.
  const std::string exact = WriteJson({document, attachments});
  return TextOf(DigestOf(MemoryStream({exact.begin(), exact.end()})), ReadJson(project, "rooms/0.data"));
}

}  // namespace

// Files of other formats are compared byte by byte. Their states have no room after the line break.
std::string ProjectPlace::StateOf(const Stream& project) {
  try {
    return ContentsOf(ProjectArchive::Read(DocumentDeserializer::ReadFile(project)));
  } catch (const std::exception&) {
    return DigestOf(project) + "\n";
  }
}

bool ProjectPlace::WasIn(const std::string& state) const { return State.empty() || AreSame(state, State); }

bool HoldsRoom(const std::string& state, const Json& room) { return AreSame(RoomIn(state), TextOf({}, room)); }

void SavedProject::Become(ProjectPlace place) {
  _place = std::move(place);
  _ownStates.clear();
  _told.reset();
  _isGivenUp = false;
  _room.clear();
  _photosAndNotes.clear();
}

void SavedProject::Remember(const Document& document) {
  _room = RoomOf(document);
  _photosAndNotes = WriteJson(PhotosAndNotes(document, Owner::Project));
  // An older project is written in another form today. Another planner that only saves it again doesn't change it.
  ProjectPlace savedAgain = _place;
  savedAgain.State = _place.State.substr(0, _place.State.find('\n')).append(RoomIn(_room));
  if (!_place.WasIn(savedAgain.State)) _ownStates.push_back(savedAgain);
}

void SavedProject::Rename(const ProjectPlace& from, const ProjectPlace& to) {
  const auto follow = [&](ProjectPlace& known) {
    if (known.IsSameProject(from)) known = {to.Name, to.Address, std::move(known.State), to.ReadState};
  };
  follow(_place);
  std::ranges::for_each(_ownStates, follow);  // it may have been moved after it had arrived without an answer
}

void SavedProject::Send(ProjectPlace place) {
  // A cloud may have replaced what the document was like, also if its answer never comes.
  if (place.IsSameProject(_place) && !place.ReadState) _room.clear();
  _ownStates.push_back(std::move(place));
}

void SavedProject::Look(const Then& then) {
  const bool isInCloud = !_place.Address.empty() && !_place.ReadState;
  if (isInCloud && AskCloud)
    AskCloud(then);
  else
    then();
}

void SavedProject::Tell(const ProjectPlace& project, std::string state) {
  if (_place.IsSameProject(project)) _told = std::move(state);
}

ProjectNow SavedProject::Now() const {
  if (!_place.ReadState && !_told) return ProjectNow::Unknown;
  ProjectPlace now = _place;
  now.State = _place.ReadState ? _place.ReadState() : *_told;
  if (now.State.empty()) return ProjectNow::Gone;
  return KnowsState(now) ? ProjectNow::Same : ProjectNow::Changed;
}

bool SavedProject::Knows(const ProjectPlace& project) const {
  const auto isSame = [&](const ProjectPlace& known) { return known.IsSameProject(project); };
  return isSame(_place) || std::ranges::any_of(_ownStates, isSame);
}

bool SavedProject::KnowsState(const ProjectPlace& project) const {
  const auto isSame = [&](const ProjectPlace& known) {
    return known.IsSameProject(project) && known.WasIn(project.State);
  };
  return isSame(_place) || std::ranges::any_of(_ownStates, isSame);
}

bool SavedProject::IsLike(const Document& document) const {
  return HasRoomOf(document) && WriteJson(PhotosAndNotes(document, Owner::Project)) == _photosAndNotes;
}

bool SavedProject::HasRoomOf(const Document& document) const {
  return !_room.empty() && AreSame(RoomOf(document), _room);
}

bool SavedProject::IsLost() const {
  if (_room.empty() || _isGivenUp) return false;
  const ProjectNow now = Now();
  return now == ProjectNow::Gone || now == ProjectNow::Changed;
}

}  // namespace tessor
