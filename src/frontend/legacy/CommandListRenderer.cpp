/*
 * Records drawing calls as line strips and textured quads, and replays them in the order of the
 * calls through immediate drawing. Lines, arcs, crosses and rectangle borders all end in
 * DrawLineStrip; filled rectangles, pictures and glyphs end in AddTexture. Positions stay y down
 * in the commands and are flipped with the camera's height only in the two Draw methods. DrawNow
 * replays the list and then clears it, so whatever is to be seen must be recorded again for each
 * frame.
 */
#include "frontend/legacy/CommandListRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "frontend/legacy/BitmapFont.h"
#include "frontend/legacy/Misc.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/MathHelper.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// In pixels: 4 drawn, then a gap of 3.
constexpr float DashLength = 4, DashPitch = 7;

// By default nearbyint rounds halves to the even number: 2.5 becomes 2 and 3.5 becomes 4.
Float2 Snap(Float2 p) { return {std::nearbyint(p.X), std::nearbyint(p.Y)}; }

// Calls `visit(glyph or null, pen position)` for each character, and returns the width of the text.
template <class Visit>
float LayOut(const BitmapFont& font, std::string_view text, float size, float letterSpacing, Visit visit) {
  const float scale = size / float(font.Size());
  float pen = 0;
  for (const char32_t character : ToUtf32(text)) {
    const BitmapFont::CharInfo* glyph = font.GetChar(character);
    visit(glyph, pen);
    const float advance = font.Spacing().X + float(glyph ? glyph->XAdvance : font.Size());
    // Each advance is cut to whole pixels. At a scale of 0.5, an advance of 20 with a spacing of 1
    // gives 10.5 and moves the pen by 10. A character without a glyph leaves a gap of the font's
    // size, without letter spacing.
    pen += std::trunc(scale * advance + (glyph ? letterSpacing : 0));
  }
  return pen;
}

}  // namespace

float Renderer2d::Height() const { return Object().Get<engine::Camera>()->PixelRect().Height; }

Renderer2d::Point Renderer2d::AutoZ(Point position) {
  // A depth other than 0 is kept and does not move the counter.
  if (position.Z == 0) position.Z = _lastDepth += 0.001f;
  return {Snap(position.XY), position.Z};
}

void Renderer2d::DrawLine(Point a, Point b, const Float4& colour, int thickness, bool dashed) {
  if (!dashed) return DrawLineStrip(std::array{a, b}, colour, thickness);
  const float length = (b.XY - a.XY).Length();
  // A length of 10 gives dashes from 0 to 4 and from 7 to 10. Equal ends give none, so there is no
  // division by a length of 0. Both ends of a dash take the depth of a.
  for (float from = 0; from < length; from += DashPitch) {
    const float to = std::min(length, from + DashLength);
    DrawLine({Float2::Lerp(a.XY, b.XY, from / length), a.Z}, {Float2::Lerp(a.XY, b.XY, to / length), a.Z}, colour,
             thickness);
  }
}

void Renderer2d::DrawLineStrip(std::span<const Point> points, const Float4& colour, int thickness) {
  if (points.size() < 2) return;
  LineStrip strip{colour, {}, thickness};
  for (const Point& point : points) strip.Points.push_back(AutoZ(point));
  _drawCmds.emplace_back(std::move(strip));
}

void Renderer2d::DrawArc(Point centre, float start, float end, Float2 radii, const Float4& colour, int thickness) {
  // The divisor is the arc length in pixels of one degree at the mean radius, so a step covers
  // about 10 pixels. A radius of 100 gives 1.75 pixels per degree and steps of 5.7 degrees. The
  // limits keep small arcs round and large ones cheap, and turn the infinite step of a zero radius
  // into 22.5.
  const float step = std::clamp(10 / ((radii.X + radii.Y) * MathHelper::Pi / 360), 2.f, 22.5f);
  // Taking off 90 puts angle 0 at the top; as y points down, angles grow clockwise.
  start = ReferenceCode::Misc::NormalizeAngle(start) - 90;
  end = ReferenceCode::Misc::NormalizeAngle(end) - 90;
  // A start of 180 and an end of 0 become 180 to 360, so the loop runs forwards across the zero.
  if (end < start) end += 360;
  std::vector<Point> points;
  const auto add = [&](float angle) {
    const float radians = MathHelper::ToRadians(angle);
    points.emplace_back(centre.XY + Float2::Modulate(radii, {std::cos(radians), std::sin(radians)}), centre.Z);
  };
  for (float angle = start; angle < end; angle += step) add(angle);
  // The loop stops short of the end, which seldom falls on a step, so it is added exactly.
  add(end);
  DrawLineStrip(points, colour, thickness);
}

void Renderer2d::DrawCircle(Point centre, float radius, const Float4& colour, int thickness) {
  DrawEllipse(centre, {radius, radius}, colour, thickness);
}

void Renderer2d::DrawEllipse(Point centre, Float2 radii, const Float4& colour, int thickness) {
  DrawArc(centre, 0, 360, radii, colour, thickness);
}

void Renderer2d::DrawCross(Point position, const Float4& colour, float armLength, int thickness) {
  // The length is measured along each axis from the centre. An arm of 5 with a thickness of 3
  // reaches 8 pixels both ways in x and y.
  const float length = armLength + float(thickness >= 2 ? thickness : 0);
  const Float2 down(length, length), up(length, -length);
  DrawLine({position.XY + up, position.Z}, {position.XY - up, position.Z}, colour, thickness);
  DrawLine({position.XY - down, position.Z}, {position.XY + down, position.Z}, colour, thickness);
}

void Renderer2d::DrawRect(Point position, Float2 size, const Float4& colour, int thickness, const TurnAbout& turn) {
  // Lines are centred on their path, so the inset keeps a thick border inside the rectangle. With
  // a thickness of 4, the top line runs at y = 2 and covers 0 to 4, and the sides start at 4, so
  // that translucent corners are not painted twice. For thin borders the left side is one pixel
  // longer, to reach the corner.
  const int half = thickness / 2;
  const float inset = float(half);
  const float w = size.X, h = size.Y, longer = thickness > 1 ? 0 : 1;
  const std::pair<Float2, Float2> edges[] = {{{0, inset}, {w, inset}},
                                             {{0, h - inset}, {w, h - inset}},
                                             {{inset, 2 * inset}, {inset, h - 2 * inset + longer}},
                                             {{w - inset, 2 * inset}, {w - inset, h - 2 * inset}}};
  for (const auto& [a, b] : edges)
    DrawLine({TransformPoint(position.XY + a, turn), position.Z}, {TransformPoint(position.XY + b, turn), position.Z},
             colour, thickness);
}

void Renderer2d::DrawFilledRect(Float2 position, Float2 size, const Float4& colour, const TurnAbout& turn) {
  DrawTexture(position, {}, {.Size = size, .Colour = colour, .Turn = turn});
}

void Renderer2d::DrawQuad(const Point (&corners)[4], const Float4& colour, Ref<engine::Texture> texture,
                          const engine::Material* material) {
  engine::Material copy = material ? *material : MatTx;
  copy.Colour = colour;
  copy.MainTexture = std::move(texture);
  // The corners come clockwise from the top left and are stored counterclockwise, hence the order
  // 0, 3, 2, 1.
  Add({{AutoZ(corners[0]), AutoZ(corners[3]), AutoZ(corners[2]), AutoZ(corners[1])}, std::move(copy), {0, 1}, {1, 0}});
}

void Renderer2d::DrawTexture(Float2 destination, Ref<engine::Texture> texture, const TextureLook& look) {
  // Read before the texture is moved into the material below. Without a texture the size counts as
  // 1 by 1, which makes the source cover all of it.
  const Float2 whole = texture ? Float2(float(texture->Width()), float(texture->Height())) : Float2(1, 1);
  engine::Material material = look.Material ? *look.Material : MatTx;
  material.Colour = look.Colour;
  material.MainTexture = std::move(texture);
  AddTexture(Snap(destination), look.Size == Float2() ? whole : look.Size, {0, 0, whole.X, whole.Y},
             std::move(material), look.Turn);
}

void Renderer2d::AddTexture(Float2 destination, Float2 size, const engine::Rect& source, engine::Material material,
                            const TurnAbout& turn) {
  const Ref<engine::Texture>& texture = material.MainTexture;
  const Float2 whole =
      texture ? Float2(float(texture->Width()), float(texture->Height())) : Float2(source.Width, source.Height);
  const auto place = [&](float x, float y) { return TransformPoint(destination + Float2(x, y), turn); };
  // The source counts y from the top, texture coordinates from the bottom. Rows 0 to 16 of a
  // texture 64 high give 1 down to 0.75.
  const Float2 topLeft(source.X / whole.X, 1 - source.Y / whole.Y);
  const Float2 bottomRight((source.X + source.Width) / whole.X, 1 - (source.Y + source.Height) / whole.Y);
  Add({{place(0, 0), place(0, size.Y), place(size.X, size.Y), place(size.X, 0)},
       std::move(material),
       topLeft,
       bottomRight});
}

void Renderer2d::DrawText(const BitmapFont& font, std::string_view text, float size, Float2 position,
                          const TextLook& look) {
  const float scale = size / float(font.Size());
  Float2 start = Snap(position);
  // Centring is horizontal only, and half the width is cut to whole pixels so that the start stays
  // on the pixel grid.
  if (look.Centred) start.X -= std::trunc(GetTextBounds(font, text, size, look.LetterSpacing).X / 2);

  engine::Material material = font.Mat();
  material.Colour = look.Colour;
  material.MainTexture = font.TX;
  if (font.Outline() > 0) material.Values["_ColorOutline"] = look.Outline;
  LayOut(font, text, size, look.LetterSpacing, [&](const BitmapFont::CharInfo* glyph, float pen) {
    if (!glyph) return;
    // Counting from the baseline makes the given position the baseline's left end. With a base of
    // 26, an offset of 6 and a scale of 0.5, the glyph's top lies 10 pixels above it.
    const Float2 offset(float(glyph->XOffset), float(glyph->YOffset - font.Base()));
    AddTexture(start + Float2(pen, 0) + offset * scale, Float2(glyph->Rect.Width, glyph->Rect.Height) * scale,
               glyph->Rect, material, {});
  });
}

Float2 Renderer2d::GetTextBounds(const BitmapFont& font, std::string_view text, float size, float letterSpacing) {
  float height = 0;
  const float width = LayOut(font, text, size, letterSpacing, [&](const BitmapFont::CharInfo* glyph, float) {
    // The height is that of the tallest glyph, without its offset from the line's top; empty text
    // gives 0 by 0.
    if (glyph) height = std::max(height, size / float(font.Size()) * glyph->Rect.Height);
  });
  return {width, height};
}

void Renderer2d::SetClipRect(const engine::Rect& fromTop) {
  // Stored with y up: in a camera 600 high, a top of 100 and a height of 50 give 450. The height
  // is read now, so the rectangle must be set again after the camera is resized.
  _clip = {fromTop.X, Height() - fromTop.Y - fromTop.Height, fromTop.Width, fromTop.Height};
}

Float2 Renderer2d::TransformPoint(Float2 position, const TurnAbout& turn) {
  return turn.Rotation == 0 ? position : RotateAround(position, turn.Pivot, MathHelper::ToRadians(turn.Rotation));
}

void Renderer2d::Add(const Quad& quad) { _drawCmds.emplace_back(quad); }

void Renderer2d::Clear() {
  _drawCmds.clear();
  // Restarting the depth keeps it from climbing from frame to frame.
  _lastDepth = FirstDepth;
}

void Renderer2d::DrawNow(bool in2D) {
  engine::ImmediateDrawing& drawing = engine::App::Current().Immediate;
  drawing.Save();
  if (in2D) drawing.PixelSpace();
  if (in2D && _clip.Width > 0) {
    const engine::Rect camera = Object().Get<engine::Camera>()->PixelRect();
    drawing.PixelSpace(_clip);
    // The clip rectangle counts from the camera's corner, so the camera's own offset is added. The
    // viewport has the same size as the pixel space, which keeps the scale at one to one.
    drawing.Viewport({camera.X + _clip.X, camera.Y + _clip.Y, _clip.Width, _clip.Height});
  }
  for (const auto& command : _drawCmds) std::visit([this](const auto& shape) { Draw(shape); }, command);
  drawing.Use(MatLine);  // the quads' materials are destroyed by Clear, so none may stay in use
  drawing.Restore();
  Clear();
}

void Renderer2d::Draw(const LineStrip& strip) const {
  engine::ImmediateDrawing& drawing = engine::App::Current().Immediate;
  const float height = Height();
  const auto emit = [&](const Point& p, Float2 aside = {}) {
    drawing.Emit({p.XY.X + aside.X, height - p.XY.Y - aside.Y, p.Z});
  };
  const bool isThin = strip.Thickness < 2;
  drawing.Use(MatLine);
  drawing.Begin(isThin ? engine::PrimitiveKind::Lines : engine::PrimitiveKind::Quads);
  drawing.Colour(strip.Colour);
  std::optional<Float2> sideBefore;
  for (std::size_t i = 1; i < strip.Points.size(); ++i) {
    const Point a = strip.Points[i - 1], b = strip.Points[i];
    if (isThin) {
      emit(a), emit(b);
      continue;
    }
    // Equal points have no direction to normalize. Skipping them keeps sideBefore, so the next
    // segment still joins the last real one.
    if (a.XY == b.XY) continue;
    const Float2 side = (b.XY - a.XY).Normalize().CcwOrt() * (float(strip.Thickness) / 2);
    // Two segments that meet at an angle leave a notch on the outer side of the bend; this quad
    // between their end edges fills it.
    if (sideBefore) emit(a, -*sideBefore), emit(a, -side), emit(a, *sideBefore), emit(a, side);
    emit(a, -side), emit(b, -side), emit(b, side), emit(a, side);
    sideBefore = side;
  }
  drawing.End();
}

void Renderer2d::Draw(const Quad& quad) const {
  engine::ImmediateDrawing& drawing = engine::App::Current().Immediate;
  const float height = Height();
  const Float2 texture[] = {
      quad.TopLeft, {quad.TopLeft.X, quad.BottomRight.Y}, quad.BottomRight, {quad.BottomRight.X, quad.TopLeft.Y}};
  drawing.Use(quad.Material);
  drawing.Begin(engine::PrimitiveKind::Quads);
  // The material already holds the colour, so white replaces the one that an earlier strip may
  // have set.
  drawing.Colour({1, 1, 1, 1});
  for (int i = 0; i < 4; ++i) {
    drawing.TextureCoordinate(texture[i]);
    drawing.Emit({quad.Corners[i].XY.X, height - quad.Corners[i].XY.Y, quad.Corners[i].Z});
  }
  drawing.End();
}

}  // namespace tessor
