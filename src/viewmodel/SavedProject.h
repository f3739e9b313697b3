#pragma once
#include <functional>
#include <string>
#include <vector>

#include "viewmodel/ProjectState.h"

namespace tessor {

struct Document;

// A project in one of the stores, as it was when the planner read or wrote it last.
struct ProjectPlace {
  std::string Name = {};
  std::string Address = {};  // tells the project from every other one, also in other stores
  ProjectState State = {};
  std::function<ProjectState()> ReadState = {};  // reads what it is now. Absent for a cloud, which must be asked

  bool IsSameProject(const ProjectPlace& other) const { return Address == other.Address; }  // in whatever state
};

// The stored project that the open document belongs to, and in which state. It answers everybody who asks whether the
// document is saved.
class SavedProject {
 public:
  using Then = std::function<void()>;

  // The document belongs to this project now, or is a new one. It counts as changed until Remember is called.
  void Become(ProjectPlace place = {});
  void Remember(const Document& document);  // the stored project is like the document
  // A stored project has moved. False if the document was neither read from it nor sent there.
  bool Rename(const ProjectPlace& from, const ProjectPlace& to);
  // The document is being stored there, which ends in Become. Until then, nobody knows whether it has arrived.
  void Send(ProjectPlace place);
  void GiveUp() { _isGivenUp = true; }  // what others do to the stored project doesn't matter any more

  const ProjectPlace& Place() const { return _place; }  // without an address while the document is a new project
  // States in which stored projects may be found though others have changed nothing: each that was sent since Become,
  // to whatever place, and that of an older project once another planner has saved it again in today's form.
  const std::vector<ProjectPlace>& Expected() const { return _expected; }

  // Finds out what has become of the project in a cloud, if that answers soon, and calls `then`.
  void Look(const Then& then);
  std::function<void(const Then& then)> AskCloud;  // set by the front end; calls Tell with the answer
  // The cloud has this project in the state `now`. That doesn't matter any more if the document belongs to another
  // project by now.
  void Tell(const ProjectPlace& project, ProjectState now);
  // What has become of the project: as far as is known, or if it is in the state `now`.
  ProjectNow Now() const;
  ProjectNow Compare(const ProjectState& now) const;

  // Whether the project as it was stored has all that the document has, or at least its room.
  bool HasAllOf(const Document& document) const;
  bool HasRoomOf(const Document& document) const;
  // Whether others have removed or replaced what was stored, so that only the open document has it.
  bool IsLost() const;

 private:
  ProjectPlace _place;
  std::vector<ProjectPlace> _expected;
  ProjectState _told;  // what the cloud has told last
  bool _isGivenUp = false;
  // The document as it was stored: its room, with the photos and notes of walls and furniture, and those of the
  // project.
  ProjectState _room;
  std::string _photosAndNotes;
};

}  // namespace tessor
