/*
 * Checks how toggles share a sprite with a button that recolours it and swaps its image under the
 * pointer. The fixture builds one plate with such a button; each test adds a toggle to it and
 * moves the pointer on and off.
 */
#include "frontend/ui/kit/ColourToggles.h"

#include "frontend/ui/KitTest.h"

namespace tessor {

class ColourTogglesTest : public KitTest {
 protected:
  ColourTogglesTest() {
    Build([this](engine::SceneObject& root) {
      plate = &Kit::Plate(root, "Plate", {.Left = 100, .Top = 100, .Width = 50, .Height = 50});
      button = &plate->Object().Add<engine::Button>();
      button->Target = plate;
      button->HoverSprite = "Lit";
      button->NormalSprite = "Plate";
    });
  }
  engine::Sprite* plate;
  engine::Button* button;
};

TEST_F(ColourTogglesTest, ADisabledLookOutlastsThePointer) {
  SpriteColorToggle& toggle = plate->Object().Add<SpriteColorToggle>();
  toggle.TargetSprite = plate;
  toggle.SetState(false);
  _stage.MoveTo(plate->Object());
  EXPECT_EQ(plate->Colour, button->Hovered);
  _stage.MoveTo({10, 10});
  EXPECT_EQ(plate->Colour, toggle.SpriteDisabledColor);
}

TEST_F(ColourTogglesTest, ACheckedButtonKeepsItsSpriteUnderThePointer) {
  ToggleButton& toggle = plate->Object().Add<ToggleButton>();
  toggle.ButtonTarget = button;
  toggle.CheckedStateSprite = "PlateOn";
  toggle.NormalStateSprite = "Plate";
  toggle.SetIsChecked(true);
  _stage.MoveTo(plate->Object());
  EXPECT_EQ(plate->Name, "PlateOn");
  // The repeat must not store "PlateOn" as the sprite to go back to, or unchecking would never
  // bring "Lit" back.
  toggle.SetIsChecked(true);
  toggle.SetIsChecked(false);
  EXPECT_EQ(plate->Name, "Lit") << "the hover sprite that it had before";
  _stage.MoveTo({10, 10});
  EXPECT_EQ(plate->Name, "Plate");
}

}  // namespace tessor
