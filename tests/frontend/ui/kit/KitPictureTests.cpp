/*
 * Draws one screen with nearly every kind of control from the kit and compares it with a stored
 * picture. The build lays out a bar, a page of fields, a dialog and a scrolled list; afterwards
 * the pointer, the selection and an open list are put in place, as they need the finished objects.
 * Any change in the look of a control, or in the layout here, shows up as a difference.
 */
#include "Picture.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Slider.h"
#include "frontend/ui/KitTest.h"

namespace tessor {

class KitPictureTest : public KitTest {
 protected:
  // The picture needs a stage that draws, so this one has a window, and its size fixes where
  // everything anchored to the right or bottom lands.
  KitPictureTest() : KitTest(engine::Stage::Windowed(960, 720)) {}
};

TEST_F(KitPictureTest, ShowsAPageABarAndADialog) {
  // Filled during the build and used after it, when the list is opened for the picture.
  engine::Alive<UIPopupListWithScrollView> choice;
  Build([&](engine::SceneObject& root) {
    Kit::Background(root, Look::Ground);

    engine::SceneObject& bar = Kit::Add(root, "Bar", {.Left = 0, .Right = 0, .Top = 0, .Height = Look::Bar}).Object();
    Kit::Background(bar);
    Kit::Plate(bar, {}, {.Left = 0, .Right = 0, .Bottom = 0, .Height = 1}, Look::Line);
    int left = 8;
    for (const char* icon : {"New", "Open", "Save", "Undo", "Redo", "Help", "Settings"}) {
      UIButtonEx& button = Kit::IconButton(bar, icon, icon, {.Left = left, .Top = 2}, [] {});
      // Only Redo gets the disabled look, so both looks stand side by side in the bar.
      button.Object().Get<SpriteColorToggle>()->SetState(std::string(icon) != "Redo");
      left += 48;
    }

    engine::SceneObject& page =
        Kit::Add(root, "Page", {.Right = 0, .Top = Look::Bar, .Bottom = 0, .Width = 272}).Object();
    Kit::Background(page);
    Kit::Text(page, "Wall", {.Left = 16, .Top = 8, .Width = 200, .Height = 32}, {.Size = 18, .Strong = true});
    // The rows start at 56, clear of the title, which ends at 8 + 32 = 40.
    Stack stack(page, 56);
    stack.Length({"Wall height", "1", "1000"}).SetLength(Distance::FromMM(2500));
    LengthInputContainer& length = stack.Length({"Length", "1"});
    length.SetLength(Distance::FromMM(3125));
    stack.Length({"Thickness", "1", "200"}).SetIsEnabled(false);
    stack.Angle({"Rotation"}).SetAngle(Angle::FromDegrees(22.5f));
    stack.Area("Area").SetArea(Distance::FromMM(12'345'678));
    choice = &stack.Choice("Units", {"Metric", "Imperial"});
    choice->KeepValue = true;
    stack.Switch("Right angles").Set(true);
    stack.Switch("Snapping");
    engine::SceneObject& buttons = stack.Row();
    Kit::TextButton(buttons, "Copy", Kit::ButtonKind::Plain, {.Left = 0, .Width = 116, .Height = 32}, [] {});
    engine::Button& paste =
        Kit::TextButton(buttons, "Paste", Kit::ButtonKind::Plain, {.Right = 0, .Width = 116, .Height = 32}, [] {});
    // The button's state and its colour are set separately; the picture needs the second call for
    // the disabled look.
    paste.SetActive(false);
    paste.Object().Get<SpriteColorToggle>()->SetState(false);

    engine::SceneObject& card = Kit::Card(root, "Box", {420, 200}, "Save the project?", [] {});
    card.Position = {-120, 120, 0};
    card.Get<engine::Widget>()->Depth = 10;
    card.Children().front()->SetActive(false);  // the backdrop would dim the rest
    Kit::Text(card, "This room has changes. Save them first?", {.Left = 24, .Right = 24, .Top = 64, .Height = 40});
    Kit::TextButton(card, "Yes", Kit::ButtonKind::Primary, {.Right = 24, .Bottom = 20, .Width = 100, .Height = 36},
                    [] {});
    Kit::TextButton(card, "No", Kit::ButtonKind::Plain, {.Right = 132, .Bottom = 20, .Width = 100, .Height = 36},
                    [] {});
    Kit::TextButton(card, "Delete", Kit::ButtonKind::Danger, {.Left = 24, .Bottom = 20, .Width = 100, .Height = 36},
                    [] {});

    engine::SceneObject& list =
        Kit::Add(root, "List", {.Left = 40, .Bottom = 40, .Width = 300, .Height = 200}).Object();
    Kit::Plate(list, "Plate", {.Left = 0, .Right = 0, .Top = 0, .Bottom = 0});
    Kit::TextField(list, {.Left = 12, .Right = 12, .Top = 12, .Height = 32}, "Search");
    engine::ScrollView& view = Kit::ScrollArea(list, {.Left = 12, .Right = 4, .Top = 52, .Bottom = 30});
    engine::SceneObject& tiles = Kit::Add(view.Object(), "Tiles", {.Left = 0, .Top = 0}).Object();
    // Twenty tiles in four columns make five rows, 5 * 64 + 4 * 4 = 336 high, while the view has
    // 200 - 52 - 30 = 118. So the content overflows and there is something to scroll.
    engine::Grid& grid = tiles.Add<engine::Grid>();
    grid.Columns = 4;
    grid.Gap = {4, 4};
    for (int i = 0; i < 20; ++i) {
      // One tile in the second row wears the sprite of a chosen one, for comparison with its
      // neighbours.
      engine::Sprite& tile = Kit::Plate(tiles, i == 5 ? "PlateOn" : "Plate", {.Width = 64, .Height = 64});
      Kit::Icon(tile.Object(), i % 2 ? "Tile" : "Bath", {}, Look::Muted);
    }
    Kit::ProgressBar(list, {.Left = 12, .Right = 12, .Bottom = 12, .Height = 8}).Set(0.6f);
  });
  _stage.MoveTo(*engine::SceneObject::Find("Open"));
  _stage.Frames(60);
  engine::SceneObject::Find("Length")->Get<LengthInputContainer>()->SetIsSelected(true);
  choice->Show();
  // Frames must pass after the selection and the opening, before the picture is taken, for both to
  // be drawn.
  _stage.Frames(2);
  // The message is evaluated only when the check fails, so front() is never called on an empty
  // log.
  EXPECT_TRUE(_stage.Log.empty()) << _stage.Log.front();
  ExpectPicture("kit.png", *_stage.Picture());
}

}  // namespace tessor
