#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "geometry/TextureDescriptors.h"
#include "math/vectors/Float4.h"

namespace tessor {

// How a mesh looks, as named parameters that the renderer reads. Materials are compared by value, whatever the order
// of their entries.
struct Material {
  // The value types of a material's parameters; each but None has a list of its own.
  enum class MaterialParameterType : uint8_t { None, Boolean, Float, Color, String, Texture };

  // The parameters of one type, by name. A name that was never set reads as the default value.
  template <class T>
  class Parameters {
   public:
    explicit Parameters(T defaultValue) : _default(std::move(defaultValue)) {}

    const T& operator[](std::string_view name) const {
      for (const auto& [key, value] : _items)
        if (key == name) return value;
      return _default;
    }
    void Set(std::string_view name, T value) {
      for (auto& [key, old] : _items)
        if (key == name) return void(old = std::move(value));
      _items.emplace_back(name, std::move(value));
    }
    bool HasValue(std::string_view name) const {
      for (const auto& item : _items)
        if (item.first == name) return true;
      return false;
    }
    const std::vector<std::pair<std::string, T>>& GetAllItems() const { return _items; }

   private:
    T _default;
    std::vector<std::pair<std::string, T>> _items;  // in order of insertion
  };

  Material();
  explicit Material(Float4 diffuse);

  bool operator==(const Material& other) const;
  size_t GetHashCode() const;

  Parameters<bool> Boolean;
  Parameters<Float4> Color;  // a colour that was never set shows as magenta
  Parameters<float> Float;
  Parameters<std::string> String;
  Parameters<Ref<const ITextureDescriptor>> Texture;

  // Not used by the planner:
  static const Ref<const Material>& Empty();
  // Takes over every entry of `other`. Entries that `other` lacks stay as they are.
  void Assign(const Material& other);
};

}  // namespace tessor
