/*
 * Pins down how a material stores values by key and when two materials or texture descriptors
 * count as equal. Each kind of value has its own map with a default for absent keys. Equality and
 * hash codes are checked together, because equal objects with different hashes would get lost in
 * hashed containers.
 */
#include "geometry/Material.h"

#include <gtest/gtest.h>

#include "math/vectors/Colors.h"

namespace tessor {
namespace {

TEST(Material, ReadsWhatWasSetLastElseTheDefault) {
  Material material(Colors::Red);
  material.Color.Set("diffuse", Colors::Green);
  EXPECT_EQ(material.Color["diffuse"], Colors::Green);
  // The constructor already put red under "diffuse", so setting green replaces that entry instead
  // of adding a second one.
  EXPECT_EQ(material.Color.GetAllItems().size(), 1u);
  // Keys are case-sensitive, so "Diffuse" is absent and gives the default colour.
  EXPECT_EQ(material.Color["Diffuse"], Colors::Magenta);
  EXPECT_EQ(material.String["preset"], "");
  EXPECT_FALSE(material.Texture["diffuse"]);
}

TEST(Material, IsEqualWhateverTheOrderOfItsEntries) {
  Material first(Colors::Red), second;
  first.Texture.Set("diffuse", New<SaniTextureDescriptor>("brand\\wood.png"));
  first.Float.Set("specular", 0.5f);
  first.Float.Set("glossiness", 0.25f);
  second.Float.Set("glossiness", 0.25f);
  second.Float.Set("specular", 0.5f);
  second.Texture.Set("diffuse", New<SaniTextureDescriptor>("brand\\wood.png"));
  EXPECT_FALSE(first == second);
  // Assign brings in the missing red and keeps the texture and float entries of `second`;
  // otherwise the materials would still differ.
  second.Assign(Material(Colors::Red));
  EXPECT_TRUE(first == second);
  EXPECT_EQ(first.GetHashCode(), second.GetHashCode());

  second.Boolean.Set("is-metal", false);
  EXPECT_FALSE(first == second) << "an entry that holds the default still counts";
}

struct NamedItem : IPrevievableItem {
  PrevievableItemInfo GetInfo() const override { return {"7", "brand"}; }
};

TEST(TextureDescriptors, AreEqualWhereTheyNameOnePicture) {
  const auto sani = New<SaniTextureDescriptor>("a.png");
  const auto tile = New<TileTextureDescriptor>("brand", "1", "a.png");
  const auto material = New<MaterialLibraryTextureDescriptor>("brand", "a.png");
  const auto top = New<RoomObjectTopPreviewTextureDescriptor>("brand", "7");
  const auto preview = New<PreviewTextureDescriptor>(nullptr, New<NamedItem>());
  const std::vector<Ref<const ITextureDescriptor>> kinds{sani, tile, material, top, preview, nullptr};
  // Each descriptor may equal only itself, although several share "a.png" or the pair "brand" and
  // "7": the kind counts too. The null entry also checks that null equals null and nothing else.
  for (const auto& a : kinds)
    for (const auto& b : kinds) EXPECT_EQ(SameTexture(a, b), a == b);

  // The second argument of a tile doesn't count. The previews hold two separate items, so they are
  // compared by what GetInfo returns, not by address.
  const std::pair<Ref<const ITextureDescriptor>, Ref<const ITextureDescriptor>> equal[] = {
      {tile, New<TileTextureDescriptor>("brand", "2", "a.png")},
      {top, New<RoomObjectTopPreviewTextureDescriptor>("brand", "7")},
      {preview, New<PreviewTextureDescriptor>(nullptr, New<NamedItem>())}};
  for (const auto& [a, b] : equal) {
    EXPECT_TRUE(SameTexture(a, b));
    EXPECT_EQ(a->GetHashCode(), b->GetHashCode());
  }

  EXPECT_FALSE(SameTexture(tile, New<TileTextureDescriptor>("other brand", "1", "a.png")));
  EXPECT_FALSE(SameTexture(material, New<MaterialLibraryTextureDescriptor>("other brand", "a.png")));
}

}  // namespace
}  // namespace tessor
