#pragma once
#include <unordered_map>

#include "model/elements/ModelObject.h"
#include "utility/Errors.h"

namespace tessor {

// Something refers to an element that the room doesn't have.
class MissingElementError : public Error {
 public:
  using Error::Error;
};

// Maps between the elements of a room and the ids by which they refer to each other in a project file.
class RoomElements {
 public:
  // Raises a FormatError if the id is already in use.
  void Add(int id, Ref<ModelObject> element);

  int IdOf(const Ref<ModelObject>& element) const;
  // Raises a FormatError if the element with this id is no T, and a MissingElementError if there is none.
  template <class T>
  Ref<T> Get(int id) const {
    if (Ref<T> element = As<T>(Find(id))) return element;
    throw FormatError("An element of the room refers to one of a wrong kind.");
  }

 private:
  const Ref<ModelObject>& Find(int id) const;

  std::unordered_map<int, Ref<ModelObject>> _elements;
  std::unordered_map<const ModelObject*, int> _ids;
};

}  // namespace tessor
