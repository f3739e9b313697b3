#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/graphics/Texture.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

struct SpriteInfo {
  Rect Pixels;
  Float4 Border{0, 0, 0, 0};  // left, right, bottom, top, in units
};

// Named pictures packed into one texture.
class SpriteAtlas {
 public:
  SpriteAtlas(const std::filesystem::path& folder,
              float pixelsPerUnit);  // "Name.svg", "Name.png"; "Name.6.svg": border 6
  const SpriteInfo* Find(std::string_view name) const;
  const Ref<Texture>& Picture() const;
};

// A picture of the root's atlas, stretched between its borders.
class Sprite : public Widget {
 public:
  std::string Name;  // none: a plain rectangle
};

// A texture of its own.
class Picture : public Widget {
 public:
  Ref<engine::Texture> Texture = {};
  bool KeepAspect = false;
};

}  // namespace tessor::engine
