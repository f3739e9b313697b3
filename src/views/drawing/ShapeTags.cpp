/*
 * Searches a drawable's tags by exact dynamic type, where a derived tag doesn't match. Tags must
 * not be null, as their type is read through the reference.
 */
#include "views/drawing/ShapeTags.h"

#include <algorithm>
#include <typeinfo>

#include "utility/Errors.h"

namespace tessor {

namespace {

auto IsExactly(std::type_index tagType) {
  return [tagType](const Ref<IShapeTag>& tag) { return std::type_index(typeid(*tag)) == tagType; };
}

}  // namespace

void ShapeTags::ReplaceTag(std::type_index tagType, Ref<IShapeTag> newTag) {
  const auto replaced = std::find_if(_tags.begin(), _tags.end(), IsExactly(tagType));
  if (replaced == _tags.end()) throw InvalidOperationError("No shape of this tag to replace");
  _tags.erase(replaced);
  // The new tag goes to the end, not into the old place, so other matching tags now come before it
  // in look-ups.
  _tags.push_back(std::move(newTag));
}

Ref<IShapeTag> ShapeTags::FindTagOfType(std::type_index tagType) const {
  const auto found = std::find_if(_tags.begin(), _tags.end(), IsExactly(tagType));
  return found == _tags.end() ? Ref<IShapeTag>() : *found;
}

const ModelObject* ShapeTags::GetDataModelObject() const {
  // Only the first carrier is asked: if its item is null, later carriers aren't tried.
  const auto carrier = FindTagOfType<IItemCarrierTag>();
  return carrier ? carrier->Item() : nullptr;
}

std::string ShapeTags::ToString() const {
  std::string names;
  for (const auto& tag : _tags) {
    if (!names.empty()) names += ", ";
    names += tag->Name();
  }
  return names;
}

}  // namespace tessor
