#pragma once
#include <functional>
#include <string>

namespace tessor {

class Stream;
struct Document;

// What has become of a stored project since the planner read or wrote it last. A cloud can't tell at once.
enum class ProjectNow { Same, Changed, Gone, Unknown };

// A project in one of the stores, as it was when the planner read or wrote it last.
struct ProjectPlace {
  std::string Name = {};
  std::string Address = {};                     // tells the project from every other one, also in other stores
  std::string State = {};                       // by StateOf. Empty if unknown: the project then counts as the same
  std::function<std::string()> ReadState = {};  // the state in the store now, or empty if the project is gone

  static std::string StateOf(const Stream& project);  // the same if the project was only saved again
  ProjectNow Now() const;

  bool IsSameProject(const ProjectPlace& other) const { return Address == other.Address; }  // in whatever state
};

// The stored project that the open document belongs to, and in which state. It answers everybody who asks whether the
// document is saved.
class SavedProject {
 public:
  // The document belongs to this project now, or is a new one. It counts as changed until Note is called.
  void Become(ProjectPlace place = {});
  void Note(const Document& document);  // the stored project is like the document
  void Rename(ProjectPlace place);      // the stored project has moved there

  const ProjectPlace& Place() const { return _place; }  // without an address while the document is a new project

  // Whether the document is like the project as it was stored, or has at least its room.
  bool IsLike(const Document& document) const;
  bool HasRoomOf(const Document& document) const;
  // Whether others have removed or replaced what was stored, so that only the open document has it.
  bool IsLost() const;

 private:
  ProjectPlace _place;
  std::string _room, _photosAndNotes;  // as they were stored
};

}  // namespace tessor
