#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/graphics/Texture.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// Where a sprite lies in its atlas, and the border that keeps its size when the sprite is stretched.
struct SpriteInfo {
  Rect Pixels;
  Float4 Border{0, 0, 0, 0};  // left, right, bottom, top, in units
};

// Named pictures packed into one texture.
class SpriteAtlas {
 public:
  // Takes "Name.svg" and "Name.png"; "Name.6.svg" has a border of 6, which keeps its size when the rest is stretched.
  SpriteAtlas(const std::filesystem::path& folder, float pixelsPerUnit);

  const SpriteInfo* Find(std::string_view name) const;  // null for an unknown name, which logs a warning
  const Ref<Texture>& Picture() const { return _picture; }
  float PixelsPerUnit() const { return _pixelsPerUnit; }

 private:
  float _pixelsPerUnit;
  Ref<Texture> _picture;
  std::map<std::string, SpriteInfo, std::less<>> _sprites;
  mutable std::set<std::string, std::less<>> _missing;  // unknown names that have been logged already
};

// A widget that shows a picture of the UiRoot's atlas, stretched between its borders.
class Sprite : public Widget {
 public:
  std::string Name;  // empty: a plain rectangle

  void Draw(WidgetBatch& batch) override;
  void CopyFrom(const Component& source) override;
};

// A widget that shows a texture of its own instead of a picture of the atlas.
class Picture : public Widget {
 public:
  Ref<engine::Texture> Texture = {};
  bool KeepAspect = false;

  void Draw(WidgetBatch& batch) override;
  void CopyFrom(const Component& source) override;
};

}  // namespace tessor::engine
