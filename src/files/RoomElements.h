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

// The elements of a room by the numbers with which they refer to each other in a project file.
class RoomElements {
 public:
  // Raises a FormatError for a number that is taken.
  void Add(int id, Ref<ModelObject> element);

  int IdOf(const Ref<ModelObject>& element) const;
  // Raises a FormatError for an element of another kind.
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
