/*
 * Checks which preset a construction gets by default. Walls and ceilings share one, floors have
 * their own, and a null construction is a valid argument with a preset too. Each of the four
 * materials must also carry the core_material flag.
 */
#include "views/3d/presentation/MaterialManager.h"

#include <gtest/gtest.h>

#include "geometry/Material.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"

namespace tessor {
namespace {

TEST(MaterialManager, KnowsTheBareMaterialOfEachConstruction) {
  const auto preset = [](const Construction* construction) {
    const Ref<Material>& material = Presentation::MaterialManager::GetDefaultMaterialForConstruction(construction);
    EXPECT_TRUE(material->Boolean["core_material"]);
    return material->String["preset"];
  };
  EXPECT_EQ(preset(nullptr), "DEFAULT");
  EXPECT_EQ(preset(New<Floor>().get()), "FLOOR_DEFAULT");
  EXPECT_EQ(preset(New<Ceiling>().get()), "CONCRETE");
  EXPECT_EQ(preset(New<Wall>().get()), "CONCRETE");
}

}  // namespace
}  // namespace tessor
