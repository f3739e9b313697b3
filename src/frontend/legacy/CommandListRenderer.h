#pragma once
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/Component.h"
#include "engine/Rect.h"
#include "engine/graphics/Material.h"
#include "math/vectors/Float4.h"

namespace tessor {

class BitmapFont;

struct TurnAbout {
  float Rotation = 0;
  Float2 Pivot;
};

// Collects lines, pictures and texts during a frame and draws them after its camera has rendered. Positions are pixels
// of the camera with y down. They are rounded to whole ones; angles are degrees.
class Renderer2d : public engine::Component {
 public:
  engine::Material MatLine{"2D/Colour"}, MatTx{"2D/Texture"};

  void DrawLine(Float2 a, Float2 b, const Float4& colour, int thickness = 1, bool dashed = false);
  void DrawLineStrip(std::span<const Float2> points, const Float4& colour, int thickness = 1);
  void DrawArc(Float2 centre, float start, float end, Float2 radii, const Float4& colour, int thickness = 1);
  void DrawCircle(Float2 centre, float radius, const Float4& colour, int thickness = 1);
  void DrawEllipse(Float2 centre, Float2 radii, const Float4& colour, int thickness = 1);
  void DrawCross(Float2 position, const Float4& colour, float armLength, int thickness = 1);

  void DrawRect(Float2 position, Float2 size, const Float4& colour, int thickness = 1, const TurnAbout& turn = {});
  void DrawFilledRect(Float2 position, Float2 size, const Float4& colour, const TurnAbout& turn = {});

  void DrawQuad(const Float2 (&corners)[4], const Float4& colour, Ref<engine::Texture> texture = {});
  struct TextureLook {
    Float2 Size = {};  // none: that of the texture
    Float4 Colour{1, 1, 1, 1};
    TurnAbout Turn = {};
    const engine::Material* Material = nullptr;  // none: MatTx
  };
  void DrawTexture(Float2 destination, Ref<engine::Texture> texture, const TextureLook& look);

  struct TextLook {
    Float4 Colour{0, 0, 0, 1}, Outline{0, 0, 0, 1};
    bool Centred = false;
    float LetterSpacing = 0;
  };
  void DrawText(const BitmapFont& font, std::string_view text, float size, Float2 position, const TextLook& look);
  static Float2 GetTextBounds(const BitmapFont& font, std::string_view text, float size, float letterSpacing = 0);

  void SetClipRect(const engine::Rect& fromTop);  // stays until it is set again; without a width nothing is cut off
  static Float2 TransformPoint(Float2 position, const TurnAbout& turn);

  void DrawNow();  // and forgets all
  void Clear() { _drawCmds.clear(); }
  void OnRendered() override { DrawNow(); }

 private:
  struct LineStrip {
    Float4 Colour;
    std::vector<Float2> Points;
    int Thickness;
  };
  struct Quad {
    Float2 Corners[4];  // from the top left counterclockwise
    engine::Material Material;
    Float2 TopLeft, BottomRight;  // in the texture
  };

  float Height() const;
  void Add(const Quad& quad);
  void AddTexture(Float2 destination, Float2 size, const engine::Rect& source, engine::Material material,
                  const TurnAbout& turn);
  void Draw(const LineStrip& strip) const;
  void Draw(const Quad& quad) const;

  std::vector<std::variant<LineStrip, Quad>> _drawCmds;
  engine::Rect _clip;
};

}  // namespace tessor
