/*
 * Feeds one renderer a fixed series of shapes and notes each primitive that reaches the engine's
 * immediate drawing: Q or T, the number of vertices, and a star for a textured material.
 */
#include "frontend/drawing/Renderer2D.h"

#include <gtest/gtest.h>

#include <array>

#include "engine/Stage.h"

namespace tessor {
namespace {

TEST(Renderer2DTest, BeginsAPrimitiveOnlyForAnotherKindOrMaterial) {
  engine::Stage stage({});
  std::string drawn;
  engine::App::Current().Immediate.Observer = [&](engine::PrimitiveKind kind, const engine::Material& material,
                                                  std::span<const engine::Vertex> vertices) {
    drawn += (kind == engine::PrimitiveKind::Quads ? "Q" : "T") + std::to_string(vertices.size()) +
             (material.MainTexture ? "* " : " ");
  };
  const std::array<Float3, 4> quad{Float3(0, 0, 0), Float3(1, 0, 0), Float3(1, 1, 0), Float3(0, 1, 0)};
  const std::vector<std::vector<Float3>> outline(2, {quad.begin(), quad.end()});
  const std::array<Float2, 4> uv{};
  const Float4 red{1, 0, 0, 1}, blue{0, 0, 1, 1};
  const engine::Material font{"2D/Texture", red, New<engine::Texture>(1, 1)};

  Renderer2D renderer = Renderer2DFactory::Instance().GetRenderer2D();
  renderer.PrepareRendering();
  renderer.Quad(quad, red);
  renderer.Quad(quad, outline, red, blue);
  renderer.Triangle(std::span(quad).first(3), outline, red, blue);
  renderer.Image(quad, uv, font.MainTexture);
  for (const BatchStatus status : {BatchStatus::Begin, BatchStatus::Middle, BatchStatus::End})
    renderer.Text(quad, uv, font, red, status);
  renderer.Quad(quad, red);
  renderer.FinalizeRendering();
  // The first two quads share Q16: 4 vertices, then 4 for the second fill and 8 for its outline of
  // two rings with four points each. The triangle ends that run, and its outline needs quads
  // again. The three parts of the text join into 12.
  EXPECT_EQ(drawn, "Q16 T3 Q8 Q4* Q12* Q4 ");
}

}  // namespace
}  // namespace tessor
