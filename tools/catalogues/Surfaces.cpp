/*
 * Paints pictures of materials, each pixel on its own. Surface::Read checks the kind and the
 * colours; Draw looks the kind up in Painters and calls that function with a Spot for each pixel.
 * Irregular patterns come from Spot::Cloud, which is told apart by seeds within a picture and by
 * the variant between pictures. Colours run from 0 to 1 but may go beyond on the way, as ToPixel
 * cuts them off at the end.
 */
#include "Surfaces.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "Noise.h"
#include "Source.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// The input of a surface function: a position in the picture, from 0 to 1, with the picture's size and variant.
struct Spot {
  Float2 At;
  Float2 Size;  // of the picture, in mm
  int Variant;

  // Seamless value noise from 0 to 1. The first octave has cells of `cell` mm, and each further one halves them.
  float Cloud(Float2 cell, int octaves, int seed) const {
    float sum = 0, weight = 0, share = 1;
    // A whole number of cells has to fit the picture for its edges to match: 1000 mm with cells of
    // 450 gives 2 columns of 500.
    int columns = std::max(1, int(std::lround(Size.X / cell.X))), rows = std::max(1, int(std::lround(Size.Y / cell.Y)));
    for (int octave = 0; octave < octaves; ++octave, share /= 2, columns *= 2, rows *= 2) {
      sum += share * Interpolate(columns, rows, seed * 16 + octave);
      weight += share;
    }
    return sum / weight;
  }

 private:
  float Interpolate(int columns, int rows, int seed) const {
    const float x = At.X * float(columns), y = At.Y * float(rows);
    const int column = int(x), row = int(y);
    const auto corner = [&](int i, int j) {
      // The remainder gives the last cell the first one's corners, which closes the seam. The
      // seeds that arrive here stay below 100, so steps of 1000 keep the variants apart.
      return Noise::Random((column + i) % columns, (row + j) % rows, seed + 1000 * Variant);
    };
    // Flat at 0 and 1, so that cells meet without a crease; 0.25 becomes about 0.16.
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const float right = ease(x - float(column)), up = ease(y - float(row));
    return std::lerp(std::lerp(corner(0, 0), corner(1, 0), right), std::lerp(corner(0, 1), corner(1, 1), right), up);
  }
};

using Colours = std::vector<Float3>;

// Uses just the first and the last colour. Callers may overshoot at both ends.
Float3 Mix(const Colours& colours, float share) {
  return Float3::Lerp(colours.front(), colours.back(), std::clamp(share, 0.0f, 1.0f));
}

// The coverage of a soft-edged line at this distance from its middle: 1 on the line, fading to 0 beside it.
float Line(float distance, float width) { return std::clamp(1.5f - std::abs(distance) / width, 0.0f, 1.0f); }

Float3 Plain(const Spot&, const Colours& colours) { return colours.front(); }

Float3 Glaze(const Spot& spot, const Colours& colours) {
  return colours.front() * (0.97f + 0.05f * spot.Cloud({50, 50}, 2, 1));
}

Float3 Clay(const Spot& spot, const Colours& colours) {
  return colours.front() * (0.92f + 0.1f * spot.Cloud({120, 120}, 4, 1) + 0.06f * spot.Cloud({2, 2}, 1, 2));
}

// Veins run where a bent wave crosses zero, all in one direction; they come and go, in a haze of their colour.
Float3 Marble(const Spot& spot, const Colours& colours) {
  const float bend = spot.Cloud({450, 450}, 6, 1), fineBend = spot.Cloud({260, 260}, 6, 2);
  // Whole multiples of x and y make the waves meet at the picture's edges. The bend shifts a vein
  // by up to three quarters of a wave.
  const float vein = std::sin(2 * Pi * (spot.At.X + spot.At.Y + 0.75f * bend));
  const float fineVein = std::sin(2 * Pi * (2 * spot.At.X + 3 * spot.At.Y + 1.3f * fineBend));
  // 0 where the cloud is below about 0.29 and 1 above about 0.71, so that veins vanish in some
  // places.
  const auto patches = [&](int seed) { return std::clamp(2.4f * spot.Cloud({280, 280}, 3, seed) - 0.7f, 0.0f, 1.0f); };
  const float haze = std::exp(-5 * std::abs(vein)) * spot.Cloud({40, 40}, 4, 6);
  return Mix(colours, 0.14f * spot.Cloud({300, 300}, 5, 4) + patches(3) * (0.42f * Line(vein, 0.025f) + 0.7f * haze) +
                          0.22f * patches(5) * Line(fineVein, 0.04f));
}

Float3 Stone(const Spot& spot, const Colours& colours) {
  const float layers = spot.Cloud({220, 60}, 5, 1), clouds = spot.Cloud({200, 200}, 5, 2);
  return Mix(colours, 1.5f * (0.4f * layers + 0.6f * clouds) - 0.25f) *
         (0.95f + 0.09f * spot.Cloud({1.5f, 1.5f}, 1, 3));
}

// The grain runs along y: growth rings cut at a flat angle, and fine pores. Each variant is of another tree.
Float3 Wood(const Spot& spot, const Colours& colours) {
  const float growth = spot.Cloud({90, 1100}, 3, 1);
  const float rings = 0.5f + 0.5f * std::sin(2 * Pi * 7 * growth);
  const float fibres = spot.Cloud({3, 160}, 3, 2), pores = spot.Cloud({1.2f, 25}, 1, 3);
  // Shifts the whole picture between the two colours, by -0.15 to 0.25 for variants from 0 up:
  // variant 0 gets 0.01, variant 1 about -0.14.
  const float tone = 0.4f * std::fmod(0.4f + 0.618f * float(spot.Variant), 1.0f) - 0.15f;
  return Mix(colours, 0.25f * rings * rings + 0.4f * fibres + 0.2f * growth + tone) * (pores > 0.82f ? 0.94f : 1.0f);
}

// Stones of 50 mm in all the colours but the last, which is that of the joints.
Float3 Mosaic(const Spot& spot, const Colours& colours) {
  constexpr float Pitch = 50, HalfJoint = 1.5f;
  const Float2 place(spot.At.X * spot.Size.X, spot.At.Y * spot.Size.Y);
  const int column = int(place.X / Pitch), row = int(place.Y / Pitch);
  const float x = place.X - float(column) * Pitch, y = place.Y - float(row) * Pitch;
  const float edge = std::min({x, y, Pitch - x, Pitch - y}) - HalfJoint;
  if (edge < 0) return colours.back();
  // The product is cut down to a whole number, so random numbers below 1 never pick the last
  // colour, the joint's: four colours give 0 to 2.
  const int stone = int(Noise::Random(column, row, 5) * float(colours.size() - 1));
  const float shade = 0.93f + 0.1f * Noise::Random(column, row, 6) + 0.02f * spot.Cloud({20, 20}, 2, 1);
  return colours[stone] * shade * (edge < 1.5f ? 0.9f : 1.0f);
}

// A printed tile that is alike in all four directions: a flower, with rings that neighbours complete.
Float3 Cement(const Spot& spot, const Colours& colours) {
  const Float2 fromCentre = spot.At - Float2(0.5f);
  const Float2 fromCorner(0.5f - std::abs(fromCentre.X), 0.5f - std::abs(fromCentre.Y));
  const float petals = 0.21f + 0.09f * std::cos(8 * std::atan2(fromCentre.Y, fromCentre.X));
  const float radius = fromCentre.Length(), cornerRadius = fromCorner.Length();
  // Later tests override earlier ones, so their order matters: a place 0.2 from a corner passes
  // the tests for 0.3 and 0.25 and ends as colour 0.
  size_t colour = 0;
  if (radius < petals) colour = 1;
  if (radius < 0.06f || std::abs(radius - 0.37f) < 0.012f) colour = 2;
  if (cornerRadius < 0.3f) colour = 2;
  if (cornerRadius < 0.25f) colour = 0;
  if (cornerRadius < 0.16f) colour = 1;
  return colours[std::min(colour, colours.size() - 1)] * (0.93f + 0.1f * spot.Cloud({30, 30}, 4, 1));
}

Float3 Plaster(const Spot& spot, const Colours& colours) {
  Spot beside = spot;
  beside.At = {spot.At.X, spot.At.Y + 1.5f / spot.Size.Y};
  if (beside.At.Y >= 1) beside.At.Y -= 1;
  // The rise of the noise over 1.5 mm along y acts like light from one side: rising parts get
  // brighter, falling ones darker.
  const float slope = beside.Cloud({14, 10}, 3, 1) - spot.Cloud({14, 10}, 3, 1);
  return colours.front() * std::clamp(0.96f + 0.5f * slope, 0.8f, 1.04f);
}

Float3 Stripes(const Spot& spot, const Colours& colours) {
  const float wave = std::sin(2 * Pi * 4 * spot.At.X);
  // The factor 20 makes the step between the colours steep, with a soft edge where the wave is
  // within 0.025 of zero.
  return Mix(colours, std::clamp(wave * 20 + 0.5f, 0.0f, 1.0f)) * (0.98f + 0.03f * spot.Cloud({1, 8}, 1, 1));
}

Float3 Dots(const Spot& spot, const Colours& colours) {
  const float x = spot.At.X * 8, y = spot.At.Y * 8;
  const bool isOddRow = int(y) % 2 == 1;
  // Odd rows move by half a cell. Eight rows are an even number, so the alternation goes on across
  // the seam.
  const float column = x + (isOddRow ? 0.5f : 0);
  const Float2 fromDot(column - std::floor(column) - 0.5f, y - std::floor(y) - 0.5f);
  return Mix(colours, (0.2f - fromDot.Length()) * 20);
}

Float3 Linen(const Spot& spot, const Colours& colours) {
  return Mix(colours, 0.5f * spot.Cloud({1.5f, 60}, 2, 1) + 0.5f * spot.Cloud({60, 1.5f}, 2, 2));
}

Float3 Trellis(const Spot& spot, const Colours& colours) {
  const float x = 2 * Pi * 3 * spot.At.X, y = 2 * Pi * 3 * spot.At.Y;
  // The sum is zero along straight diagonals, which form the lattice.
  return Mix(colours, Line(std::cos(x) + std::cos(y), 0.2f));
}

using Painter = Float3 (*)(const Spot&, const Colours&);
// The keys are what "surface" may say in the JSON. Surface::Read rejects others, so that Draw
// finds its painter.
const std::map<std::string, Painter> Painters{
    {"plain", Plain}, {"glaze", Glaze},   {"clay", Clay},       {"marble", Marble},   {"stone", Stone},
    {"wood", Wood},   {"mosaic", Mosaic}, {"cement", Cement},   {"plaster", Plaster}, {"stripes", Stripes},
    {"dots", Dots},   {"linen", Linen},   {"trellis", Trellis},
};

// The brightness factor for a tile's edges: 1 inside, falling to 0.9 at the very edge.
float EdgeShade(Float2 place, Float2 size) {
  const Float2 fromEdge(std::min(place.X, 1 - place.X) * size.X, std::min(place.Y, 1 - place.Y) * size.Y);
  // 1% of the longer side: 6 mm for a tile of 600 x 300, where the factor is 0.95 at 3 mm from the
  // edge.
  const float width = 0.01f * std::max(size.X, size.Y);
  return 0.9f + 0.1f * std::min(1.0f, std::min(fromEdge.X, fromEdge.Y) / width);
}

engine::Pixel ToPixel(const Float3& colour) {
  // Cut off first, since shades above 1 would not fit the byte. Adding 0.5 rounds to the nearest
  // value.
  const auto value = [](float part) { return std::uint8_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
  return {value(colour.X), value(colour.Y), value(colour.Z), 255};
}

Float3 ToColour(const std::vector<float>& rgb) { return Float3::Make(rgb) / 255; }

}  // namespace

Float3 ReadColour(const Source& source, const std::string& key) { return ToColour(source.Numbers(key)); }

Surface Surface::Read(const Source& source) {
  Surface surface;
  surface.Kind = source.Text("surface", "plain");
  if (!Painters.contains(surface.Kind)) throw FormatError("There is no surface \"" + surface.Kind + "\".");
  for (const auto& rgb : source.Rows("rgb")) surface.Colours.push_back(ToColour(rgb));
  if (surface.Colours.empty()) throw FormatError("A surface has no colour.");
  return surface;
}

Float3 Surface::MeanColour() const {
  Float3 sum;
  for (const Float3& colour : Colours) sum += colour;
  // Each colour counts alike, whatever area it covers. There has to be at least one, which Read
  // makes sure of.
  return sum / float(Colours.size());
}

Ref<engine::Texture> Surface::Draw(Float2 size, int longerSide, int variant) const {
  const Painter paint = Painters.at(Kind);
  // Pixels per mm: 600 x 300 mm with a longer side of 512 gives 512 x 256 pixels.
  const float scale = float(longerSide) / std::max(size.X, size.Y);
  const auto picture = New<engine::Texture>(int(std::lround(size.X * scale)), int(std::lround(size.Y * scale)));
  auto pixel = picture->Edit().begin();
  for (int y = 0; y < picture->Height(); ++y) {
    for (int x = 0; x < picture->Width(); ++x) {
      // The middle of the pixel, so that a place lies between 0 and 1 and not on the edge itself.
      const Float2 place((float(x) + 0.5f) / float(picture->Width()), (float(y) + 0.5f) / float(picture->Height()));
      const Float3 colour = paint({place, size, variant}, Colours);
      *pixel++ = ToPixel(HasEdges ? colour * EdgeShade(place, size) : colour);
    }
  }
  return picture;
}

}  // namespace tessor
