/*
 * Draws a title page straight to the window. Title starts a routine that waits for the end of each
 * frame and then paints again: first the paper over the whole window, then two centred lines of
 * text. Draw stores the window's size, from which DrawCentred finds its left edge, so that has to
 * happen before any text is drawn.
 */
#include "app/TitleScene.h"

#include <cmath>

#include "engine/App.h"
#include "engine/graphics/Font.h"
#include "engine/services/Resources.h"

namespace tessor {
namespace {

constexpr Float4 Paper{0.96f, 0.96f, 0.95f, 1}, Ink{0.15f, 0.18f, 0.22f, 1}, PaleInk{0.45f, 0.5f, 0.55f, 1};

class Title : public engine::Component {
 public:
  void OnStarted() override { Run(Show()); }

 private:
  Routine Show() {
    while (true) {
      co_await Wait::EndOfFrame();  // the window has been cleared
      Draw();
    }
  }

  void Draw() {
    const engine::App& app = engine::App::Current();
    // Read anew for each frame, so the text stays in the middle when the window changes its size.
    _window = {0, 0, float(app.Device.Width), float(app.Device.Height)};
    _drawing.Start(Float4x4::Identity(), _window);
    _drawing.PixelSpace();

    _drawing.Use(_plain);
    _drawing.Begin(engine::PrimitiveKind::Quads);
    _drawing.Colour(Paper);
    const Float3 corners[] = {
        {0, 0, 0}, {_window.Width, 0, 0}, {_window.Width, _window.Height, 0}, {0, _window.Height, 0}};
    for (const Float3& corner : corners) _drawing.Emit(corner);
    _drawing.End();

    // Whole pixels keep the letters sharp: a height of 601 gives 301 here, and 261 for the
    // version's baseline.
    const float middle = std::round(_window.Height / 2);
    DrawCentred(app.Setup().Product, 72, middle, Ink);
    DrawCentred("Version " + app.Setup().Version, 20, middle - 40, PaleInk);
  }

  void DrawCentred(const std::string& text, int size, float baseline, Float4 colour) {
    // A window of 1280 and a text of 301 pixels give 489.5, rounded to 490. A text wider than the
    // window gets a negative edge and loses as much on both sides.
    const float left = std::round((_window.Width - _font.Width(text, size)) / 2);
    const std::vector<engine::PlacedGlyph> glyphs = _font.Shape(text, size);
    _drawing.Use(*_font.GlyphMaterial());
    _drawing.Begin(engine::PrimitiveKind::Quads);
    _drawing.Colour(colour);
    for (const auto& [glyph, position] : glyphs) {
      const float x = left + position.X, y = baseline + position.Y;
      const Float3 corners[] = {
          {x, y, 0}, {x + glyph->Width, y, 0}, {x + glyph->Width, y - glyph->Height, 0}, {x, y - glyph->Height, 0}};
      for (int i = 0; i < 4; ++i) {
        _drawing.TextureCoordinate(glyph->Corners[i]);
        _drawing.Emit(corners[i]);
      }
    }
    _drawing.End();
  }

  engine::ImmediateDrawing& _drawing = engine::App::Current().Immediate;
  engine::Font _font{{engine::Resource("fonts/OpenSans-Semibold").value()}};
  engine::Rect _window;
  engine::Material _plain{.Shader = "2D/Colour"};
};

}  // namespace

void BuildTitleScene(engine::SceneObject& scene) { scene.Add<Title>(); }

}  // namespace tessor
