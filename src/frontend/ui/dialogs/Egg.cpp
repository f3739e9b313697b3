#include "frontend/ui/dialogs/Egg.h"

#include "engine/App.h"
#include "frontend/ui/kit/Kit.h"

namespace tessor {
namespace {

// Keys that are not in Word are ignored, so Word is made of rare letters: were it "tile", typing "toilet" would match.
constexpr std::string_view Word = "zqxj";
constexpr int TileSize = 14, TilePitch = 16;
constexpr std::string_view Mosaic[] = {" ## ", "#..#", "#..#", " ## "};

}  // namespace

void Egg::OnFrame() {
  for (const char letter : Word) {
    if (engine::App::Current().Input.WentUp(letter)) _keys += letter;  // letters are their own key codes
  }
  if (_keys.size() < Word.size()) return;
  if (_keys.starts_with(Word)) {
    for (engine::SceneObject* child : Object().Children()) child->SetActive(true);
  }
  _keys.clear();
}

Egg& Egg::Build(engine::SceneObject& workArea) {
  constexpr int side = int(std::size(Mosaic)) * TilePitch;
  const Place corner{.Left = 12, .Bottom = 12, .Width = side, .Height = side};
  Egg& egg = Kit::Add(workArea, "Egg", corner).Object().Add<Egg>();
  engine::SceneObject& picture = Kit::Add(egg.Object(), "Mosaic", Place::Whole()).Object();
  for (int row = 0; row < int(std::size(Mosaic)); ++row) {
    for (int column = 0; column < int(Mosaic[row].size()); ++column) {
      const char tile = Mosaic[row][std::size_t(column)];
      if (tile == ' ') continue;
      const Place place{.Left = column * TilePitch, .Top = row * TilePitch, .Width = TileSize, .Height = TileSize};
      Kit::Plate(picture, {}, place, tile == '#' ? Look::Accent : Look::AccentPale);
    }
  }
  picture.SetActive(false);
  return egg;
}

}  // namespace tessor
