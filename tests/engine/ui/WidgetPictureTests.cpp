// How widgets look. Each picture is compared with a stored one.
#include "Picture.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/UiTest.h"

namespace tessor::engine {

// Puts a plain ground behind everything and offers short ways to add sprites and labels. The
// root's origin is the middle of the window, so 480 × 720 pixels show x from -240 to 240 and y
// from -360 to 360, and the ground reaches well beyond that.
class WidgetPictureTest : public UiTest {
 protected:
  static constexpr Float4 Ink{0.13f, 0.19f, 0.24f, 1}, Ground{0.95f, 0.96f, 0.97f, 1}, Accent{0.04f, 0.48f, 0.46f, 1};

  explicit WidgetPictureTest(int width = 480, int height = 720) : UiTest(Stage::Windowed(width, height)) {
    Root().Get<UiRoot>()->Sprites = New<SpriteAtlas>(Folders::Current().Resources / "sprites", 1.0f);
    AddSprite(Root(), "", {-1000, -1000, 2000, 2000}, Ground);
  }

  static Sprite& AddSprite(SceneObject& parent, std::string name, Rect rect, Float4 colour) {
    return Add<Sprite>(parent, name, rect, std::function([=](Sprite& sprite) {
                         sprite.Name = name;
                         sprite.Colour = colour;
                       }));
  }

  // Callers name just what differs from these defaults, in the order of declaration, and pass {}
  // to keep them all.
  struct Writing {
    int Size = 14;
    Float4 Colour = Ink;
    TextAlign Align = TextAlign::Left;
    TextFit Fit = TextFit::Shrink;
  };
  static Label& AddText(SceneObject& parent, std::string text, Rect rect, Writing writing) {
    // Text and writing are captured as copies, so the function stays valid however long it is
    // kept.
    return Add<Label>(parent, text, rect, std::function([=](Label& label) {
                        label.Size = writing.Size;
                        label.Colour = writing.Colour;
                        label.Align = writing.Align;
                        label.Fit = writing.Fit;
                        label.SetText(text);
                      }));
  }
};

TEST_F(WidgetPictureTest, DrawsEveryKind) {
  AddText(Root(), "Plan, План, Σχέδιο", {-220, 310, 300, 32}, {.Size = 24});
  AddText(Root(), "A wall of 2,40 m is covered with tiles of 30 × 60 cm. [url=a]More about tiles[/url]",
          {-220, 250, 200, 60}, {.Size = 13, .Fit = TextFit::Wrap})
      .Links = true;
  AddText(Root(), "Text that is much too long for so little room", {-220, 215, 140, 20}, {});

  const char* icons[] = {"Wall", "Door", "Bath", "Tile", "Undo", "Redo", "Save", "Help"};
  SceneObject& bar = Root().AddChild("Icons", [&](SceneObject& object) {
    object.Position = {-220, 190, 0};
    Grid& grid = object.Add<Grid>();
    grid.Columns = 0;
    grid.Cell = {40, 24};
  });
  for (const char* icon : icons) AddSprite(bar, icon, {0, 0, 24, 24}, Ink);
  // The grid was added while the bar was still empty, so it is laid out once all icons are in.
  bar.Get<Grid>()->Layout();

  // The shadow reaches 10 units beyond the plate on each side and is added first, to lie beneath
  // it.
  AddSprite(Root(), "Shadow", {-230, 30, 220, 120}, {0, 0, 0, 1});
  AddSprite(Root(), "Plate", {-220, 40, 200, 100}, {1, 1, 1, 1});
  AddSprite(Root(), "Solid", {-204, 56, 80, 32}, Accent);
  AddText(Root(), "Save", {-204, 56, 80, 32}, {.Colour = {1, 1, 1, 1}, .Align = TextAlign::Centre});
  AddSprite(Root(), "PlateOn", {-116, 56, 80, 32}, {1, 1, 1, 1});
  AddText(Root(), "Cancel", {-116, 56, 80, 32}, {.Align = TextAlign::Centre});

  // As wide as both buttons below with the gap of 8 between them: 80 + 8 + 80 = 168.
  Sprite& field = AddSprite(Root(), "Focus", {-204, 96, 168, 32}, {1, 1, 1, 1});
  TextInput& input = field.Object().Add<TextInput>();
  input.Display = &AddText(field.Object(), "Typed", {-76, -10, 152, 20}, {});
  // The label is a child of the field and can be assigned only once it exists, so OnCreated is
  // called by hand after Display is set and before text and focus are.
  input.OnCreated();
  input.SetText("240 cm");
  input.SetFocused(true);

  ScrollView& view = Add<ScrollView>(Root(), "View", {20, -100, 200, 240}, std::function([](ScrollView& made) {
                                       made.Softness = {0, 24};
                                     }));
  for (int i = 0; i < 12; ++i) {
    // Rows stand 36 units apart and are 30 high, so twelve of them span 426 units, more than the
    // view's 240, and its edges have something to cut. The opacity climbs from 0.1 to 0.87 and
    // stays below 1.
    AddSprite(view.Object(), i % 2 ? "" : "Bar", {-90, 85.0f - i * 36, 180, 30}, {Accent.XYZ(), 0.1f + 0.07f * i});
    AddText(view.Object(), "Entry " + std::to_string(i), {-80, 85.0f - i * 36, 160, 30}, {});
  }
  view.Offset = {0, -70};

  Picture& picture = Add<Picture>(Root(), "Picture", {-220, -100, 200, 100});
  picture.Texture = Texture::DrawSvg(Resource("pictures/Wall").value(), 128);
  picture.KeepAspect = true;
  Sprite& turned = AddSprite(Root(), "Round", {-160, -200, 80, 40}, Accent);
  turned.Object().Euler.Z = 30;
  // The label's rectangle counts from the middle of its parent, so it covers the 80 × 40 sprite
  // exactly and turns along with it.
  AddText(turned.Object(), "Turned", {-40, -20, 80, 40}, {.Colour = {1, 1, 1, 1}, .Align = TextAlign::Centre});

  _stage.Frames(2);
  // The message is evaluated only when the check fails, so front() is not called on an empty log.
  EXPECT_TRUE(_stage.Log.empty()) << _stage.Log.front();
  ExpectPicture("widgets.png", *_stage.Picture());
}

}  // namespace tessor::engine
