#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "model/text/JsonValues.h"

namespace tessor {

class Stream;
struct Document;

// What has become of a stored project since the planner read or wrote it last. Unknown until a cloud has told it.
enum class ProjectNow { Same, Changed, Gone, Unknown };

// A project in one of the stores, as it was when the planner read or wrote it last.
struct ProjectPlace {
  std::string Name = {};
  std::string Address = {};  // tells the project from every other one, also in other stores
  std::string State = {};    // by StateOf. Empty if unknown: the project then counts as the same
  // The state in the store now, or empty if the project is gone. Absent for a cloud, which must be asked.
  std::function<std::string()> ReadState = {};

  // What the project holds, as a text. It can be compared by WasIn.
  static std::string StateOf(const Stream& project);
  // Whether `state` is the State but for the rounding of its numbers, as after the project was only saved again.
  bool WasIn(const std::string& state) const;

  bool IsSameProject(const ProjectPlace& other) const { return Address == other.Address; }  // in whatever state
};

// Whether a project in this state has the very room that was written as `room`.
bool HoldsRoom(const std::string& state, const Json& room);

// The stored project that the open document belongs to, and in which state. It answers everybody who asks whether the
// document is saved.
class SavedProject {
 public:
  using Then = std::function<void()>;

  // The document belongs to this project now, or is a new one. It counts as changed until Remember is called.
  void Become(ProjectPlace place = {});
  void Remember(const Document& document);                        // the stored project is like the document
  void Rename(const ProjectPlace& from, const ProjectPlace& to);  // a stored project has moved there
  // The document is being stored there, which ends in Become. Until then, nobody knows whether it has arrived.
  void Send(ProjectPlace place);
  void GiveUp() { _isGivenUp = true; }  // what others do to the stored project doesn't matter any more

  const ProjectPlace& Place() const { return _place; }  // without an address while the document is a new project
  // The states that are no change by others: each one that was sent, to whatever place, and the one that an older
  // project gets when another planner only saves it again.
  const std::vector<ProjectPlace>& OwnStates() const { return _ownStates; }

  // Finds out what has become of the project in a cloud, if that answers soon, and calls `then`.
  void Look(const Then& then);
  std::function<void(const Then& then)> AskCloud;  // set by the front end; calls Tell with the answer
  // The cloud has this project in this state, or an empty one if it is gone. That doesn't matter any more if the
  // document belongs to another project by now.
  void Tell(const ProjectPlace& project, std::string state);
  ProjectNow Now() const;

  // Whether the document was read from this project or written to it, and whether in the state that it has there.
  bool Knows(const ProjectPlace& project) const;
  bool KnowsState(const ProjectPlace& project) const;

  // Whether the document is like the project as it was stored, or has at least its room.
  bool IsLike(const Document& document) const;
  bool HasRoomOf(const Document& document) const;
  // Whether others have removed or replaced what was stored, so that only the open document has it.
  bool IsLost() const;

 private:
  ProjectPlace _place;
  std::vector<ProjectPlace> _ownStates;  // since Become
  std::optional<std::string> _told;      // the state that the cloud has told last
  bool _isGivenUp = false;
  std::string _room, _photosAndNotes;  // as they were stored
};

}  // namespace tessor
