#pragma once
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/Component.h"
#include "engine/Rect.h"
#include "engine/graphics/Material.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4.h"

namespace tessor {

class BitmapFont;

struct TurnAbout {
  float Rotation = 0;
  Float2 Pivot;
};

// Collects lines, pictures and texts during a frame and draws them after its camera has rendered. Positions are pixels
// of the camera with y down. They are rounded to whole ones; angles are degrees.
// Not used by the planner.
class Renderer2d : public engine::Component {
 public:
  engine::Material MatLine{"2D/Colour"}, MatTx{"2D/Texture"};

  // A position to draw at. If Z is 0, AutoZ assigns a depth just above the last one that it assigned.
  struct Point {
    Point(float x, float y, float z = 0) : XY(x, y), Z(z) {}
    Point(Float2 xy, float z = 0) : XY(xy), Z(z) {}
    Float2 XY;
    float Z;
  };

  void DrawLine(Point a, Point b, const Float4& colour, int thickness = 1, bool dashed = false);
  void DrawLineStrip(std::span<const Point> points, const Float4& colour, int thickness = 1);
  void DrawArc(Point centre, float start, float end, Float2 radii, const Float4& colour, int thickness = 1);
  void DrawCircle(Point centre, float radius, const Float4& colour, int thickness = 1);
  void DrawEllipse(Point centre, Float2 radii, const Float4& colour, int thickness = 1);
  void DrawCross(Point position, const Float4& colour, float armLength, int thickness = 1);

  void DrawRect(Point position, Float2 size, const Float4& colour, int thickness = 1, const TurnAbout& turn = {});
  void DrawFilledRect(Float2 position, Float2 size, const Float4& colour, const TurnAbout& turn = {});

  void DrawQuad(const Point (&corners)[4], const Float4& colour, Ref<engine::Texture> texture = {},
                const engine::Material* material = nullptr);  // null: the default material for textures
  struct TextureLook {
    Float2 Size = {};  // zero: use the texture's size
    Float4 Colour{1, 1, 1, 1};
    TurnAbout Turn = {};
    const engine::Material* Material = nullptr;  // null: the default material for textures
  };
  void DrawTexture(Float2 destination, Ref<engine::Texture> texture, const TextureLook& look);

  struct TextLook {
    Float4 Colour{0, 0, 0, 1}, Outline{0, 0, 0, 1};
    bool Centred = false;
    float LetterSpacing = 0;
  };
  void DrawText(const BitmapFont& font, std::string_view text, float size, Float2 position, const TextLook& look);
  static Float2 GetTextBounds(const BitmapFont& font, std::string_view text, float size, float letterSpacing = 0);

  void SetClipRect(const engine::Rect& fromTop);  // holds until it is set again; a width of 0 turns clipping off
  static Float2 TransformPoint(Float2 position, const TurnAbout& turn);

  // Draws the collected commands and clears them. Unless `in2D`, positions are world coordinates seen by the camera.
  void DrawNow(bool in2D = true);
  void Clear();
  void OnRendered() override { DrawNow(); }

 private:
  struct LineStrip {
    Float4 Colour;
    std::vector<Point> Points;
    int Thickness;
  };
  struct Quad {
    Point Corners[4];  // from the top left counterclockwise
    engine::Material Material;
    Float2 TopLeft, BottomRight;  // texture coordinates of these two corners
  };

  static constexpr float FirstDepth = -100;

  float Height() const;
  Point AutoZ(Point position);
  void Add(const Quad& quad);
  void AddTexture(Float2 destination, Float2 size, const engine::Rect& source, engine::Material material,
                  const TurnAbout& turn);
  void Draw(const LineStrip& strip) const;
  void Draw(const Quad& quad) const;

  std::vector<std::variant<LineStrip, Quad>> _drawCmds;
  engine::Rect _clip;
  float _lastDepth = 0;
};

}  // namespace tessor
