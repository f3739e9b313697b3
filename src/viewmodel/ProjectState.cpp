#include "viewmodel/ProjectState.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <optional>
#include <vector>

#include "files/DocumentDeserializer.h"
#include "files/ProjectArchive.h"
#include "model/settings/Tolerances.h"
#include "utility/Base64.h"
#include "utility/Owned.h"
#include "utility/Stream.h"

namespace tessor {
namespace {

// A face's background has the outline of the face. The planner works that out anew, for some outer faces also from the
// settings, so it is no part of what the user has made.
void RemoveBackgroundOutlines(Json& part) {
  if (part.is_object() && part.contains("Background"))
    for (const char* derived : {"area", "transform"}) part["Background"]["Parameters"].erase(derived);
  for (Json& child : part)
    if (child.is_structured()) RemoveBackgroundOutlines(child);
}

// Where elements are bound is left out, since it follows from their places.
std::string WriteRoom(Json room) {
  RemoveBackgroundOutlines(room);
  for (Json& binding : room["bindings"])
    for (const char* derived : {"location", "angle", "relativeLocation", "relativeAngle"})
      binding["child"].erase(derived);
  return WriteJson(room);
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
  constexpr double lastDigit = 2e-6;  // as a share of the number: a file has seven digits
  constexpr double least = 1e-3;      // small numbers are often differences of large ones
  return std::abs(a - b) <= std::clamp(std::abs(a) * lastDigit, least, double(Tolerances::Rounding));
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

// Whether two results of WriteRoom are the same but for the rounding of their numbers.
bool AreSameRooms(std::string_view a, std::string_view b) {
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
ProjectState ReadState(const ProjectArchive& project) {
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
  const std::string rest = WriteJson({document, attachments});
  return {DigestOf(MemoryStream({rest.begin(), rest.end()})), ReadJson(project, "rooms/0.data")};
}

}  // namespace

ProjectState::ProjectState(std::string rest, Json room) : _rest(std::move(rest)), _room(WriteRoom(std::move(room))) {}

// Files of other formats are compared byte by byte. Their states have no room.
ProjectState ProjectState::Of(const Stream& project) {
  try {
    return ReadState(ProjectArchive::Read(DocumentDeserializer::ReadFile(project)));
  } catch (const std::exception&) {
    ProjectState state;
    state._rest = DigestOf(project);
    return state;
  }
}

ProjectState ProjectState::OfDeleted() {
  ProjectState state;
  state._isDeleted = true;
  return state;
}

ProjectState ProjectState::FromText(std::string_view text) {
  const std::size_t lineBreak = std::min(text.find('\n'), text.size());
  ProjectState state;
  state._rest = text.substr(0, lineBreak);
  state._room = text.substr(std::min(lineBreak + 1, text.size()));
  return state;
}

std::string ProjectState::Text() const { return _rest.empty() ? "" : _rest + "\n" + _room; }

bool ProjectState::HasRoom(const Json& room) const { return AreSameRooms(_room, WriteRoom(room)); }

ProjectState ProjectState::WithRoomOf(const ProjectState& other) const {
  ProjectState state = *this;
  state._room = other._room;
  return state;
}

ProjectNow ProjectState::Compare(const ProjectState& now) const {
  if (!now.IsKnown()) return ProjectNow::Unknown;
  if (now._isDeleted) return ProjectNow::Gone;
  const bool isSame = !IsKnown() || (_rest == now._rest && AreSameRooms(_room, now._room));
  return isSame ? ProjectNow::Same : ProjectNow::Changed;
}

}  // namespace tessor
