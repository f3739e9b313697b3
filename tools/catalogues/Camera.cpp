/*
 * Renders solids into small pictures in software, either at an angle on a shaded ground or from
 * straight above on a transparent one. Each entry point sets up a View and hands it to Take. That
 * draws the opaque solids into a buffer of samples, fills the gaps with the ground, lights
 * everything, blends in the transparent solids and scales the result down. The depths must be
 * complete before the lighting starts, because Openness reads those of neighbouring samples.
 */
#include "Camera.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "Noise.h"

namespace tessor {
namespace {

constexpr int Samples = 3;  // supersampling: samples along each side of a pixel

// A parallel projection. Depth grows towards the viewer, in mm like all else.
struct View {
  Float3 Right, Up, Toward;
  Float2 Corner;  // what the lower left corner of the picture shows
  float Scale;    // samples a mm
  int Width, Height;

  Float2 ToPicture(const Float3& point) const {
    return (Float2(Float3::Dot(point, Right), Float3::Dot(point, Up)) - Corner) * Scale;
  }
  // Undoes ToPicture for a given depth, which works only while Right, Up and Toward are unit
  // vectors at right angles.
  Float3 ToRoom(Float2 picture, float depth) const {
    const Float2 place = picture / Scale + Corner;
    return Right * place.X + Up * place.Y + Toward * depth;
  }
};

// The depth starts at minus infinity so that the first surface wins over it. Seen points into the
// caller's solids, which must outlive the sample.
struct Sample {
  float Depth = -std::numeric_limits<float>::infinity();
  Float3 Normal, Colour;
  const Look* Seen = nullptr;  // null: the sample shows the ground
};

struct Picture {
  Picture(const View& view, float ground) : From(view), Ground(ground), Seen(size_t(view.Width) * view.Height) {}
  View From;
  float Ground;  // the z of the ground
  std::vector<Sample> Seen;
};

Float3 ColourAt(const engine::Texture& picture, Float2 place) {
  // Repeats the picture beyond 0 to 1: -0.25 becomes 0.75, which is pixel 3 of 4. For a tiny
  // negative part the subtraction can round to exactly 1, and the minimum then keeps the index
  // inside.
  const auto pixel = [](float part, int count) { return std::min(int((part - std::floor(part)) * count), count - 1); };
  return picture.At(pixel(place.X, picture.Width()), pixel(place.Y, picture.Height())).XYZ();
}

// Rasterises a solid, and calls plot(index, sample) for every sample that it covers. The depth test is left to `plot`.
template <class Plot>
void Draw(const Solid& solid, const View& view, Plot plot) {
  const TriangleMesh& mesh = solid.Mesh;
  const bool hasPicture = solid.Look.Picture && mesh.HasTextureCoordinates();
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    const int corners[] = {mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]};
    Float2 places[3];
    for (int k = 0; k < 3; ++k) places[k] = view.ToPicture(mesh.Points[corners[k]]);
    // The area has a sign, and so do the crosses divided by it below. Inside the triangle the
    // weights are thus positive for either winding, and back faces get drawn too.
    const float area = Float2::ScalarCross(places[1] - places[0], places[2] - places[0]);
    if (std::abs(area) < 1e-9f) continue;

    const auto [left, right] = std::minmax({places[0].X, places[1].X, places[2].X});
    const auto [bottom, top] = std::minmax({places[0].Y, places[1].Y, places[2].Y});
    for (int y = std::max(0, int(bottom)); y <= std::min(view.Height - 1, int(top)); ++y) {
      for (int x = std::max(0, int(left)); x <= std::min(view.Width - 1, int(right)); ++x) {
        const Float2 centre(float(x) + 0.5f, float(y) + 0.5f);
        float weights[3];
        for (int k = 0; k < 3; ++k)
          weights[k] = Float2::ScalarCross(places[(k + 1) % 3] - centre, places[(k + 2) % 3] - centre) / area;
        if (std::ranges::min(weights) < 0) continue;
        const auto mix = [&](const auto& values) {
          return values[corners[0]] * weights[0] + values[corners[1]] * weights[1] + values[corners[2]] * weights[2];
        };
        Sample sample;
        sample.Seen = &solid.Look;
        sample.Depth = Float3::Dot(mix(mesh.Points), view.Toward);
        sample.Normal = mix(mesh.Normals).Normalize();
        // A face seen from behind is lit as if it faced the viewer.
        if (Float3::Dot(sample.Normal, view.Toward) < 0) sample.Normal = -sample.Normal;
        sample.Colour = hasPicture ? ColourAt(*solid.Look.Picture, mix(mesh.TextureCoordinates)) : solid.Look.Colour;
        plot(size_t(y) * view.Width + x, sample);
      }
    }
  }
}

void AddGround(Picture& picture) {
  const View& view = picture.From;
  for (int i = 0; i < int(picture.Seen.size()); ++i) {
    Sample& sample = picture.Seen[i];
    if (sample.Seen) continue;
    // Moving along Toward changes z by Toward.Z for each mm, so the division gives the depth at
    // which the line of sight meets the ground. The view must not be horizontal. Seen stays null,
    // which later marks the sample as ground.
    const Float3 onScreen = view.ToRoom(Float2(float(i % view.Width), float(i / view.Width)), 0);
    sample.Depth = (picture.Ground - onScreen.Z) / view.Toward.Z;
    sample.Normal = Float3::UnitZ();
  }
}

// The rays for ambient occlusion are unit vectors spread over all directions. Each sample of a pixel has Rays of its
// own, and all pixels use the same set, so that neighbouring pixels agree.
constexpr int Rays = 8;
std::vector<Float3> SpreadRays() {
  std::vector<Float3> rays;
  for (int i = 0; i < Rays * Samples * Samples; ++i) {
    // A sphere has equal area in slices of equal height, so an even spread of `up` spreads the
    // directions evenly.
    const float up = Noise::Random(i, 0, 1) * 2 - 1, turn = Noise::Random(i, 0, 2) * 2 * std::numbers::pi_v<float>;
    const float level = std::sqrt(1 - up * up);
    rays.emplace_back(level * std::cos(turn), level * std::sin(turn), up);
  }
  return rays;
}

// Ambient occlusion: how much of the sky is open above a sample, judged from the depths in the picture. It shades
// corners and the ground below an object.
float Openness(const Picture& picture, int x, int y, float reach) {
  static const std::vector<Float3> rays = SpreadRays();
  const View& view = picture.From;
  const Sample& sample = picture.Seen[size_t(y) * view.Width + x];
  // Lifted off the surface by 2% of the reach, so that the surface doesn't cover its own probes.
  const Float3 place = view.ToRoom({float(x) + 0.5f, float(y) + 0.5f}, sample.Depth) + sample.Normal * (reach * 0.02f);
  // Picks one of nine sets by the sample's place in its pixel: x = 4, y = 5 gives (2 * 3 + 1) * 8
  // = 56.
  const int first = (y % Samples * Samples + x % Samples) * Rays;
  int open = 0;
  for (int i = 0; i < Rays; ++i) {
    const float length = (float(i) + 0.5f) / Rays;
    // The normal plus a unit vector doesn't point below the surface. Squaring the length crowds
    // the probes near the sample, from 0.004 to 0.88 of the reach, where corners matter most.
    const Float3 probe = place + (sample.Normal + rays[first + i]) * (length * length * reach);
    const Float2 there = view.ToPicture(probe);
    if (there.X < 0 || there.Y < 0 || there.X >= float(view.Width) || there.Y >= float(view.Height)) {
      ++open;
      continue;
    }
    const float depth = picture.Seen[size_t(there.Y) * view.Width + size_t(there.X)].Depth;
    const float covered = depth - Float3::Dot(probe, view.Toward);
    // What lies more than the reach in front of the probe counts as a separate object that doesn't
    // shade it.
    if (covered <= 0 || covered > reach) ++open;
  }
  return float(open) / Rays;
}

// The brightness of the surroundings in a direction, as in a photo studio: a bright ceiling, a dark stripe at eye
// level, and a grey floor.
float Studio(const Float3& direction) {
  const auto rise = [&](float from, float to) { return std::clamp((direction.Z - from) / (to - from), 0.0f, 1.0f); };
  // Gives 0.45 for the floor, 0.1 between heights 0 and 0.1, and 1.05 from 0.45 upwards.
  return 0.45f - 0.35f * rise(-0.35f, 0.0f) + 0.95f * rise(0.1f, 0.45f);
}

// The brightness that tall lamps around the studio add in a direction. Metal reflects them.
float Lamps(const Float3& direction) {
  // The sine has four positive waves in a full turn, which makes four lamps. They are at full
  // strength up to a height of 0.1 and fade out at about 0.43.
  const float lamp = std::max(0.0f, std::sin(4 * std::atan2(direction.Y, direction.X)));
  return 0.6f * lamp * lamp * std::clamp(1.3f - 3 * direction.Z, 0.0f, 1.0f);
}

// Lights one sample. Colours are squared first, which approximates the screen's gamma, so that light adds up linearly.
Float3 Shade(const Sample& sample, const Float3& toward, float openness) {
  static const Float3 lamp = Float3(-0.5f, 0.55f, 0.8f).Normalize();
  const Look& look = *sample.Seen;
  const Float3 colour = sample.Colour * sample.Colour;
  const float facing = Float3::Dot(sample.Normal, toward);
  const Float3 mirrored = sample.Normal * (2 * facing) - toward;
  const float sharpness = 8 + 120 * look.Gloss;
  const float highlight = look.Gloss * std::pow(std::max(0.0f, Float3::Dot(mirrored, lamp)), sharpness);
  // Metal has no diffuse light: its colour tints what it mirrors, and only the highlight stays
  // white.
  if (look.IsMetal)
    return colour * ((Studio(mirrored) + Lamps(mirrored)) * (0.5f + 0.5f * openness) * 1.2f) + Float3(highlight);

  const float sky = 0.42f + 0.2f * sample.Normal.Z;
  const float light =
      sky * openness + 0.5f * std::max(0.0f, Float3::Dot(sample.Normal, lamp)) * (0.4f + 0.6f * openness);
  // Gloss mirrors more at a flat angle. Seen head-on, facing is 1 and only Reflectivity remains;
  // at the rim, half the gloss is added. The body's light shrinks by the same share.
  const float mirror = look.Reflectivity + 0.5f * look.Gloss * std::pow(1 - facing, 4.0f);
  return colour * (light * (1 - mirror)) + Float3(Studio(mirrored) * mirror * openness + highlight * 0.3f);
}

engine::Pixel LightToPixel(const Float3& light, float alpha = 1) {
  // The root undoes the squaring in Shade, and adding 0.5 rounds to the nearest step: 0.25 becomes
  // 128.
  const auto value = [](float part) { return std::uint8_t(std::sqrt(std::clamp(part, 0.0f, 1.0f)) * 255 + 0.5f); };
  return {value(light.X), value(light.Y), value(light.Z), std::uint8_t(alpha * 255 + 0.5f)};
}

Ref<engine::Texture> Take(std::span<const Solid> solids, const View& view, float ground, bool showsGround) {
  Picture picture(view, ground);
  for (const Solid& solid : solids) {
    // Transparent solids stay out of the depths, so they neither hide what is behind them nor
    // shade it.
    if (solid.Look.Transparency > 0) continue;
    Draw(solid, view, [&](size_t index, const Sample& sample) {
      if (sample.Depth > picture.Seen[index].Depth) picture.Seen[index] = sample;
    });
  }
  AddGround(picture);

  // A fifth of the picture's longer side, turned from samples into mm, so that the shading looks
  // alike for small and large objects.
  const float reach = 0.2f * float(std::max(view.Width, view.Height)) / view.Scale;
  std::vector<Float3> light(picture.Seen.size());
  std::vector<float> cover(picture.Seen.size(), 1);
  for (int i = 0; i < int(light.size()); ++i) {
    const Sample& sample = picture.Seen[i];
    if (!sample.Seen && !showsGround) {
      cover[i] = 0;
      continue;
    }
    const float openness = Openness(picture, i % view.Width, i / view.Width, reach);
    light[i] = sample.Seen ? Shade(sample, view.Toward, openness) : Float3(0.35f + 0.65f * openness);
  }

  for (const Solid& solid : solids) {
    if (solid.Look.Transparency == 0) continue;
    // A transparency of 0.5 gives an opacity of 0.6, and up to 0.1 the solid is opaque.
    const float opacity = std::min(1.1f - solid.Look.Transparency, 1.0f);  // as in the 3D view
    Draw(solid, view, [&](size_t index, const Sample& sample) {
      if (sample.Depth < picture.Seen[index].Depth) return;
      light[index] = Float3::Lerp(light[index], Shade(sample, view.Toward, 1), opacity);
      // Each layer covers its share of what is still open: two layers of 0.6 give 0.6 and then
      // 0.84.
      cover[index] += (1 - cover[index]) * opacity;
    });
  }

  engine::Texture samples(view.Width, view.Height);
  std::ranges::transform(light, cover, samples.Edit().begin(), LightToPixel);
  return samples.Resized(view.Width / Samples, view.Height / Samples);
}

}  // namespace

BoundingBoxN<Float3> BoundsOf(std::span<const Solid> solids) {
  // Needs at least one solid, since an empty span has no front.
  BoundingBoxN<Float3> bounds = solids.front().Mesh.Bounds();
  for (const Solid& solid : solids) bounds = bounds.Combine(solid.Mesh.Bounds());
  return bounds;
}

Ref<engine::Texture> Camera::TakePreview(std::span<const Solid> solids, int side) {
  View view;
  view.Toward = Float3(0.42f, 0.78f, 0.46f).Normalize();
  view.Right = Float3(view.Toward.Y, -view.Toward.X, 0).Normalize();
  view.Up = Float3::OrthoNormalize(view.Toward, Float3::UnitZ());
  view.Width = view.Height = side * Samples;

  std::vector<Float2> places;
  for (const Solid& solid : solids)
    for (const Float3& point : solid.Mesh.Points)
      places.emplace_back(Float3::Dot(point, view.Right), Float3::Dot(point, view.Up));
  const auto shown = BoundingBoxN<Float2>::FromPoints(places);
  // The extra 14% leaves a margin of 7% of the object's extent on either side of its longer
  // dimension.
  const float extent = shown.GetMaxExtent() * 1.14f;
  view.Corner = shown.GetCenter() - Float2(extent / 2);
  view.Scale = float(view.Width) / extent;
  return Take(solids, view, BoundsOf(solids).Minimum.Z, true);
}

Ref<engine::Texture> Camera::TakeTopView(std::span<const Solid> solids, int longerSide) {
  const BoundingBoxN<Float3> bounds = BoundsOf(solids);
  const Float2 size = bounds.GetDimensions().XY();
  const float scale = float(longerSide) / std::max(size.X, size.Y);
  View view;
  view.Toward = Float3::UnitZ();
  view.Right = Float3::UnitX();
  view.Up = -Float3::UnitY();
  // A very thin object still gets one pixel. Multiplying after the rounding keeps the size
  // divisible by Samples, as the scaling down in Take expects.
  view.Width = std::max(1, int(std::lround(size.X * scale))) * Samples;
  view.Height = std::max(1, int(std::lround(size.Y * scale))) * Samples;
  // With Up along -y, the largest y of the room lands on row 0, and its projection is -Maximum.Y.
  view.Corner = Float2(bounds.Minimum.X, -bounds.Maximum.Y);
  view.Scale = scale * Samples;
  return Take(solids, view, bounds.Minimum.Z, false);
}

}  // namespace tessor
