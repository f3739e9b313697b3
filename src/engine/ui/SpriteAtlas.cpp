/*
 * Packs a folder of SVG and PNG pictures into one square texture and finds them there by name. The
 * constructor reads and sorts the pictures, doubles the atlas size until they all fit, then copies
 * their pixels and records where they lie. Picture and place are matched by index, so the list
 * must keep its order between Arrange and the copying. An unreadable picture or a set too large
 * for the biggest atlas makes the constructor throw.
 */
#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "engine/Log.h"
#include "engine/graphics/ShelfPacker.h"
#include "engine/services/Files.h"
#include "engine/ui/Sprite.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"

namespace tessor::engine {
namespace {

namespace fs = std::filesystem;

constexpr int SmallestAtlas = 256, LargestAtlas = 4096;  // pixels

struct NamedPicture {
  std::string Name;
  float Border;  // the width of the sprite's rim that isn't stretched, in widget units
  Ref<Texture> Picture;
};

// The number in an attribute such as width="24".
float ReadAttribute(std::string_view svg, std::string_view name) {
  // The leading space keeps "width" from matching the end of "stroke-width". The first match in
  // the text counts, and a missing or unreadable number gives 0.
  const std::string start = " " + std::string(name) + "=\"";
  const std::size_t place = svg.find(start);
  if (place == svg.npos) return 0;
  const std::string_view value = svg.substr(place + start.size());
  return NumberText::ReadFloat(value.substr(0, value.find('"'))).value_or(0);
}

Ref<Texture> Draw(const fs::path& file, float pixelsPerUnit) {
  const std::vector<std::uint8_t> content = Files::Read(file);
  if (file.extension() != ".svg") return Texture::Decode(content);
  const std::string_view text(reinterpret_cast<const char*>(content.data()), content.size());
  const float longerSide = std::max(ReadAttribute(text, "width"), ReadAttribute(text, "height"));
  // An SVG of 24 by 16 at 2 pixels per unit is requested with 48 pixels. Without both attributes
  // the size would be 0, so it is raised to 1.
  return Texture::DrawSvg(content, std::max(1, int(std::lround(longerSide * pixelsPerUnit))));
}

std::vector<NamedPicture> ReadPictures(const fs::path& folder, float pixelsPerUnit) {
  std::vector<NamedPicture> pictures;
  for (const char* ending : {".svg", ".png"}) {
    for (const fs::path& file : Files::List(folder, ending)) {
      const fs::path name = file.stem();
      // For "Name.6.svg" the stem is "Name.6", whose extension ".6" gives the border 6, and a
      // second stem gives "Name". Whatever follows the last dot of the stem is cut from the name,
      // even if it isn't a number; the border is then 0.
      const float border = NumberText::ReadFloat(name.extension().string().erase(0, 1)).value_or(0);
      const Ref<Texture> picture = Draw(file, pixelsPerUnit);
      if (!picture) throw FormatError("The sprite \"" + file.string() + "\" cannot be read.");
      pictures.push_back({name.stem(), border, picture});
    }
  }
  // Tallest first, as pictures of similar height waste less room on a shelf. The stable sort keeps
  // pictures of equal height in the order of reading.
  std::ranges::stable_sort(pictures, std::greater(), [](const NamedPicture& each) { return each.Picture->Height(); });
  return pictures;
}

// The places of the pictures in a square atlas of this size; empty if they don't all fit.
std::vector<ShelfPacker::Place> Arrange(const std::vector<NamedPicture>& pictures, int size) {
  ShelfPacker packer(size, size);
  std::vector<ShelfPacker::Place> places;
  for (const NamedPicture& each : pictures) {
    const auto place = packer.Add(each.Picture->Width(), each.Picture->Height());
    // An empty result, not a partial one, tells the constructor to try the next size.
    if (!place) return {};
    places.push_back(*place);
  }
  return places;
}

void Copy(const Texture& picture, ShelfPacker::Place place, Texture& atlas) {
  const std::span<Pixel> target = atlas.Edit();
  for (int row = 0; row < picture.Height(); ++row) {
    const auto source = picture.Pixels().subspan(std::size_t(row) * picture.Width(), picture.Width());
    // Rows are copied singly because the atlas is wider than the picture. In an atlas 256 wide,
    // row 2 of a picture placed at (10, 4) begins at pixel 6 * 256 + 10 = 1546.
    std::ranges::copy(source, target.begin() + std::ptrdiff_t(place.Y + row) * atlas.Width() + place.X);
  }
}

}  // namespace

SpriteAtlas::SpriteAtlas(const fs::path& folder, float pixelsPerUnit) : _pixelsPerUnit(pixelsPerUnit) {
  const std::vector<NamedPicture> pictures = ReadPictures(folder, pixelsPerUnit);
  int size = SmallestAtlas;
  // An empty folder passes at once, since zero places match zero pictures, and gives an atlas of
  // the smallest size.
  std::vector<ShelfPacker::Place> places = Arrange(pictures, size);
  while (places.size() < pictures.size() && size < LargestAtlas) places = Arrange(pictures, size *= 2);
  if (places.size() < pictures.size()) throw InvalidOperationError("There are too many sprites for one texture.");

  _picture = New<Texture>(size, size, false);
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    const Texture& picture = *pictures[i].Picture;
    Copy(picture, places[i], *_picture);
    const float border = pictures[i].Border;
    const Rect pixels{float(places[i].X), float(places[i].Y), float(picture.Width()), float(picture.Height())};
    // If two files yield the same name, the later one in the sorted list replaces the entry of the
    // other.
    _sprites[pictures[i].Name] = {pixels, {border, border, border, border}};
  }
}

const SpriteInfo* SpriteAtlas::Find(std::string_view name) const {
  // The returned pointer stays valid as long as the atlas, because _sprites doesn't change after
  // the constructor.
  const auto sprite = _sprites.find(name);
  if (sprite != _sprites.end()) return &sprite->second;
  // The insertion succeeds only the first time, so a widget that asks in each frame doesn't flood
  // the log.
  if (_missing.emplace(name).second) Log(LogLevel::Warning, "There is no sprite \"" + std::string(name) + "\".");
  return nullptr;
}

}  // namespace tessor::engine
