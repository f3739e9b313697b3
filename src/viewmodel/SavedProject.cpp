/*
 * Tells whether the open document is like its stored project, and whether others have changed that
 * project. Become sets the place and drops all that was known, and Remember then records the
 * document's room, photos and notes. Send lists the state that is on its way, so that a write
 * whose answer was lost isn't taken for a change by others. The questions at the end compare these
 * records with the document or with the store.
 */
#include "viewmodel/SavedProject.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"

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

// The notes of elements take the place of `rest`, so an edited wall note counts as a change just
// as a moved wall does. Without attachments the text is still an empty JSON array, so the state
// counts as known.
ProjectState RoomOf(const Document& document) {
  return {PhotosAndNotes(document, Owner::Element), SerializeRoom(*document.Room)};
}

}  // namespace

void SavedProject::Become(ProjectPlace place) {
  _place = std::move(place);
  _expected.clear();
  _told = {};
  _isGivenUp = false;
  _room = {};
  _photosAndNotes.clear();
}

void SavedProject::Remember(const Document& document) {
  _room = RoomOf(document);
  _photosAndNotes = PhotosAndNotes(document, Owner::Project);
  ProjectPlace savedAgain = _place;
  savedAgain.State = _place.State.WithRoomOf(_room);
  if (_place.State.Compare(savedAgain.State) == ProjectNow::Changed) _expected.push_back(savedAgain);
}

bool SavedProject::Rename(const ProjectPlace& from, const ProjectPlace& to) {
  bool isKnown = false;
  const auto follow = [&](ProjectPlace& place) {
    if (!place.IsSameProject(from)) return;
    // Only the state is kept, since moving a project doesn't alter what it holds.
    place = {to.Name, to.Address, std::move(place.State), to.ReadState};
    isKnown = true;
  };
  follow(_place);
  std::ranges::for_each(_expected, follow);  // it may have been moved after it had arrived without an answer
  return isKnown;
}

void SavedProject::Send(ProjectPlace place) {
  // A cloud may have replaced what the document was like, also if its answer never comes.
  if (place.IsSameProject(_place) && !place.ReadState) _room = {};
  _expected.push_back(std::move(place));
}

void SavedProject::Look(const Then& then) {
  const bool isInCloud = !_place.Address.empty() && !_place.ReadState;
  if (isInCloud && AskCloud)
    AskCloud(then);
  else
    then();
}

void SavedProject::Tell(const ProjectPlace& project, ProjectState now) {
  if (_place.IsSameProject(project)) _told = std::move(now);
}

// A place with a reader is read afresh on each call. For a cloud the last answer counts, which is
// unknown until Tell has been called.
ProjectNow SavedProject::Now() const { return Compare(_place.ReadState ? _place.ReadState() : _told); }

ProjectNow SavedProject::Compare(const ProjectState& now) const {
  const auto isLike = [&](const ProjectPlace& expected) {
    return expected.IsSameProject(_place) && expected.State.Compare(now) == ProjectNow::Same;
  };
  const ProjectNow result = _place.State.Compare(now);
  // Only Changed can be excused by an expected state. Gone and Unknown are passed on as they are.
  return result == ProjectNow::Changed && std::ranges::any_of(_expected, isLike) ? ProjectNow::Same : result;
}

bool SavedProject::HasAllOf(const Document& document) const {
  return HasRoomOf(document) && PhotosAndNotes(document, Owner::Project) == _photosAndNotes;
}

bool SavedProject::HasRoomOf(const Document& document) const {
  // ProjectState::Compare calls everything the same as an unknown state, so without the first
  // check a document would count as saved right after Become.
  return _room.IsKnown() && _room.Compare(RoomOf(document)) == ProjectNow::Same;
}

bool SavedProject::IsLost() const {
  if (!_room.IsKnown() || _isGivenUp) return false;
  const ProjectNow now = Now();
  return now == ProjectNow::Gone || now == ProjectNow::Changed;
}

}  // namespace tessor
