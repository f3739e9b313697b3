#pragma once
#include <filesystem>
#include <map>
#include <set>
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
  // Takes "Name.svg" and "Name.png"; "Name.6.svg" has a border of 6, which keeps its size when the rest is stretched.
  SpriteAtlas(const std::filesystem::path& folder, float pixelsPerUnit);

  const SpriteInfo* Find(std::string_view name) const;  // null, with a warning: none of that name
  const Ref<Texture>& Picture() const { return _picture; }
  float PixelsPerUnit() const { return _pixelsPerUnit; }

 private:
  float _pixelsPerUnit;
  Ref<Texture> _picture;
  std::map<std::string, SpriteInfo, std::less<>> _sprites;
  mutable std::set<std::string, std::less<>> _missing;  // those that the log knows of
};

// A picture of the root's atlas, stretched between its borders.
class Sprite : public Widget {
 public:
  std::string Name;  // none: a plain rectangle

  void Draw(WidgetBatch& batch) override;
  void CopyFrom(const Component& source) override;
};

// A texture of its own.
class Picture : public Widget {
 public:
  Ref<engine::Texture> Texture = {};
  bool KeepAspect = false;

  void Draw(WidgetBatch& batch) override;
  void CopyFrom(const Component& source) override;
};

}  // namespace tessor::engine
