/*
 * Compares, hashes and merges materials across their five typed parameter lists. Equality and hash
 * both disregard the order of entries, and materials that compare equal must hash equally. A new
 * list therefore has to join the comparison before it joins the hash, and Assign as well if it is
 * to be copied.
 */
#include "geometry/Material.h"

#include <algorithm>
#include <functional>

#include "math/vectors/Colors.h"

namespace tessor {
namespace {

template <class T>
bool SameValue(const T& a, const T& b) {
  return a == b;
}
// Overload resolution prefers this to the template for textures, so they are compared by
// SameTexture.
bool SameValue(const Ref<const ITextureDescriptor>& a, const Ref<const ITextureDescriptor>& b) {
  return SameTexture(a, b);
}

template <class T>
size_t HashOf(const T& value) {
  return std::hash<T>()(value);
}
size_t HashOf(const Ref<const ITextureDescriptor>& texture) { return texture ? texture->GetHashCode() : 0; }

template <class T>
void AssignAll(Material::Parameters<T>& target, const Material::Parameters<T>& source) {
  for (const auto& [name, value] : source.GetAllItems()) target.Set(name, value);
}

template <class T>
bool ParameterListsEquals(const Material::Parameters<T>& list1, const Material::Parameters<T>& list2) {
  // Set keeps names unique, so equal sizes and a match for every entry of list1 leave nothing over
  // in list2. HasValue is needed because a missing name reads as the default, which might equal
  // the value.
  return list1.GetAllItems().size() == list2.GetAllItems().size() &&
         std::ranges::all_of(list1.GetAllItems(), [&](const auto& item) {
           return list2.HasValue(item.first) && SameValue(list2[item.first], item.second);
         });
}

// The hash of a list of parameters is a sum, so that the order of the entries doesn't matter.
template <class T>
size_t HashOfAll(const Material::Parameters<T>& parameters) {
  size_t hash = 0;
  // Name and value are mixed before the sum, so the hash depends on which name holds which value.
  for (const auto& [name, value] : parameters.GetAllItems()) hash += (HashOf(name) * 397) ^ HashOf(value);
  return hash;
}

}  // namespace

Material::Material() : Boolean(false), Color(Colors::Magenta), Float(0), String(""), Texture(nullptr) {}

Material::Material(Float4 diffuse) : Material() { Color.Set("diffuse", diffuse); }

const Ref<const Material>& Material::Empty() {
  static const Ref<const Material> empty = New<Material>();
  return empty;
}

void Material::Assign(const Material& other) {
  AssignAll(Boolean, other.Boolean);
  AssignAll(Color, other.Color);
  AssignAll(Float, other.Float);
  AssignAll(String, other.String);
  AssignAll(Texture, other.Texture);
}

// Only entries are compared, not defaults: a material with a Float set to 0 differs from one that
// never set it.
bool Material::operator==(const Material& other) const {
  return ParameterListsEquals(Boolean, other.Boolean) && ParameterListsEquals(Color, other.Color) &&
         ParameterListsEquals(Float, other.Float) && ParameterListsEquals(String, other.String) &&
         ParameterListsEquals(Texture, other.Texture);
}

size_t Material::GetHashCode() const {
  return HashOfAll(Boolean) + HashOfAll(Color) + HashOfAll(Float) + HashOfAll(String) + HashOfAll(Texture);
}

}  // namespace tessor
