/*
 * Checks how a material becomes an engine material: which shader name follows from its textures,
 * numbers and colour, when the cache hands out an object it already has, and how a picture of
 * heights turns into a normal map.
 */
#include "frontend/scene3d/MaterialCache.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

const Ref<const ITextureDescriptor> Picture = New<SaniTextureDescriptor>("picture");

TEST(MaterialCache, FindsTheShaderForWhatAMaterialNames) {
  // A diffuse texture outweighs a colour, as the third row shows, and a bare material counts as
  // textured too. Both "bump" and "normal" lead to Bumped.
  const struct {
    std::vector<std::string> Textures, Floats;
    bool IsColoured;
    const char* Shader;
  } Cases[] = {{{}, {}, false, "MobileTexturedSpecular"},
               {{}, {"specular"}, true, "MobileColoredSpecular"},
               {{"diffuse"}, {"specular", "glossiness"}, true, "MobileTexturedSpecular"},
               {{"diffuse", "bump"}, {"reflectivity"}, false, "MobileTexturedBumpedReflect"},
               {{"normal"}, {"transparency", "emissivity"}, true, "MobileColoredBumpedAlphaEmissive"}};
  for (const auto& [textures, floats, isColoured, shader] : Cases) {
    Material material;
    for (const std::string& name : textures) material.Texture.Set(name, Picture);
    for (const std::string& name : floats) material.Float.Set(name, 0.5f);
    if (isColoured) material.Color.Set("diffuse", {1, 0, 0, 1});
    EXPECT_EQ(ComposeShaderName(material), shader);
  }
}

TEST(MaterialCache, SharesEqualMaterialsAndCopiesPresets) {
  MaterialCache cache({}, {});
  Material glass({0.5f, 0.6f, 0.7f, 1});
  glass.Float.Set("transparency", 0.6f);
  const Ref<engine::Material> shown = cache.GetOrAddMaterial(glass);
  // A copy is passed, so the entry has to be found by what the material holds, not by its address.
  EXPECT_EQ(cache.GetOrAddMaterial(Material(glass)), shown);
  EXPECT_FLOAT_EQ(shown->Colour.W, 0.5f);

  Material preset;
  preset.String.Set("preset", "WOOD");
  preset.Color.Set("diffuse", {1, 0, 0, 1});
  EXPECT_EQ(cache.GetOrAddMaterial(preset)->Colour, Float4(1, 0, 0, 1));
  preset.Boolean.Set("core_material", true);
  // The flag was set on the same object after its first lookup, so it must count in the
  // comparison; otherwise the red entry would come back.
  EXPECT_NE(cache.GetOrAddMaterial(preset)->Colour, Float4(1, 0, 0, 1));
  preset.String.Set("preset", "NONE");
  EXPECT_THROW(cache.GetOrAddMaterial(preset), NotImplementedError);
}

TEST(MaterialCache, TurnsHeightsIntoSlopes) {
  engine::Texture heights(4, 4);
  for (int i = 0; i < 16; ++i) {
    // Column 1 is a ridge 100 higher than the rest. All rows are alike, so green stays at 128.
    const std::uint8_t grey = i % 4 == 1 ? 200 : 100;
    heights.Edit()[std::size_t(i)] = {grey, grey, grey, 255};
  }
  const Ref<engine::Texture> slopes = GreyscaleToNormal(heights, 1);
  const auto across = [&](int x) { return int(slopes->Pixels()[std::size_t(4 + x)].R); };
  EXPECT_EQ(across(1), 128);  // at the top
  // The neighbours of x = 0 differ by 100, and half of that is taken off: 128 - 50 = 78. Behind
  // the ridge it is added: 178.
  EXPECT_EQ(across(0), 78);   // up to the right
  EXPECT_EQ(across(2), 178);
  EXPECT_EQ(slopes->Pixels()[5].G, 128);

  for (int i = 0; i < 16; ++i)
    heights.Edit()[std::size_t(i)] = i % 4 == 1 ? engine::Pixel{0, 255, 255, 255} : engine::Pixel{0, 0, 0, 255};
  // 0.79 * 255 is about 201, half of it about 101, and 128 - 101 = 27.
  EXPECT_EQ(GreyscaleToNormal(heights, 1)->Pixels()[4].R, 27) << "cyan has 79 % of the height of white";
}

}  // namespace
}  // namespace tessor
