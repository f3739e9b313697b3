#pragma once
#include <functional>
#include <string>

namespace tessor {

struct Document;

// Where a project is stored.
struct ProjectPlace {
  std::string Name = {};
  std::string Address = {};                             // tells the project from every other one, also in other stores
  std::function<bool()> IsThere = [] { return true; };  // whether the store still has it, as far as it can tell

  bool operator==(const ProjectPlace& other) const { return Address == other.Address; }
};

// The stored project that the open document belongs to. It answers everybody who asks whether the document is saved.
class SavedProject {
 public:
  ProjectPlace Place;  // without an address while the document is a new project

  void Note(const Document& document);  // the stored project is like the document now
  void Forget() { *this = {}; }         // the document is a new project

  // Whether the stored project is there and still like the document, or has at least its room.
  bool Holds(const Document& document) const { return HoldsRoom(document) && AttachmentsOf(document) == _attachments; }
  bool HoldsRoom(const Document& document) const;
  bool IsGone() const { return !_room.empty() && !Place.IsThere(); }  // it was removed, by whatever program

 private:
  static std::string AttachmentsOf(const Document& document);

  std::string _room, _attachments;  // as they were stored
};

}  // namespace tessor
