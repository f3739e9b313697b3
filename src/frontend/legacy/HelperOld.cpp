/*
 * Offers unrelated calculations for rotations, throws, colours, textures, strings, the scene tree
 * and random draws. The functions share no state except the random generator inside Uniform, which
 * Random and RandomizeByWeights draw from. Blur builds a kernel and sends the pixels through
 * BlurPass twice, while ApplyMinAlpha and CropTransparent work on engine textures. The tree
 * functions recurse over Children(), and searches or calculations without a result return a
 * special value such as -1, 0 or a null pointer.
 */
#include "frontend/legacy/HelperOld.h"

#include <malloc.h>

#include <cmath>
#include <numeric>
#include <random>

#include "engine/App.h"
#include "engine/Log.h"
#include "math/vectors/MathHelper.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor::ReferenceCode {
namespace {

using engine::SceneObject;

void Log(const std::string& text) { engine::Log(engine::LogLevel::Info, text); }

std::string Join(std::initializer_list<int> numbers, const char* separator = "/") {
  std::string text;
  for (const int number : numbers) text += (text.empty() ? "" : separator) + std::to_string(number);
  return text;
}

// The static generator is seeded once, at the first call. Rounding in float can yield 1 itself,
// which both callers allow for.
float Uniform() {
  static std::mt19937 random{std::random_device()()};
  return std::uniform_real_distribution<float>(0, 1)(random);
}

constexpr std::pair<char, char> Escapes[] = {{'\t', 't'}, {'\n', 'n'}, {'\r', 'r'}, {'\a', 'a'},
                                             {'\b', 'b'}, {'\f', 'f'}, {'\v', 'v'}, {'\0', '0'}};

// Samples a bell curve whose standard deviation is the radius, then divides by the sum so that
// evenly coloured areas keep their brightness. Radius 1 gives about 0.274, 0.452 and 0.274. Radius
// 0 would divide by zero, so Blur returns before calling this.
std::vector<float> GaussianKernel(int radius) {
  std::vector<float> kernel;
  for (int i = -radius; i <= radius; ++i) kernel.push_back(std::exp(-float(i * i) / float(2 * radius * radius)));
  const float sum = std::accumulate(kernel.begin(), kernel.end(), 0.f);
  for (float& weight : kernel) weight /= sum;
  return kernel;
}

// One pass of the separable blur, along the rows or along the columns. Alpha is left unchanged.
HelperOld::Colours BlurPass(const HelperOld::Colours& pixels, int width, int height, const std::vector<float>& kernel,
                            bool alongRows) {
  const int radius = int(kernel.size() / 2);
  HelperOld::Colours blurred(pixels.size());
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      Float4 sum(0, 0, 0, 0);
      for (int i = -radius; i <= radius; ++i) {
        // Beyond the border the nearest edge pixel is used again, so the weights still sum to 1
        // and the edges don't darken.
        const int column = std::clamp(alongRows ? x + i : x, 0, width - 1);
        const int row = std::clamp(alongRows ? y : y + i, 0, height - 1);
        sum += pixels[std::size_t(row * width + column)] * kernel[std::size_t(i + radius)];
      }
      const std::size_t at = std::size_t(y * width + x);
      blurred[at] = Float4(sum.XYZ(), pixels[at].W);
    }
  }
  return blurred;
}

}  // namespace

std::string HelperOld::Vec3ToStr(const Float3& v) {
  return NumberText::Fixed(v.X, 4) + " / " + NumberText::Fixed(v.Y, 4) + " / " + NumberText::Fixed(v.Z, 4);
}

// Each row is the image of one axis: a quarter turn about Z (w = z = 0.707) gives X = (0, 1, 0).
// Dividing by the squared length allows quaternions of any length but zero.
HelperOld::Rows HelperOld::ToMatrix3x3(const Quaternion& q) {
  const float n = q.LengthSquared(), w = q.W, x = q.X, y = q.Y, z = q.Z;
  return {Float3(w * w + x * x - y * y - z * z, 2 * (x * y + z * w), 2 * (x * z - y * w)) / n,
          Float3(2 * (x * y - z * w), w * w - x * x + y * y - z * z, 2 * (y * z + x * w)) / n,
          Float3(2 * (x * z + y * w), 2 * (y * z - x * w), w * w - x * x - y * y + z * z) / n};
}

// Uses 1 / cos² = 1 + tan² to need the tangent alone. With x, v and g all 10 and 45 degrees, the
// result is 10 - 10 = 0: the throw is back at its starting height.
float HelperOld::ParabolicCurve(float x, float v, float angle, float g) {
  const float slope = std::tan(MathHelper::ToRadians(angle));
  return x * slope - g * x * x * (1 + slope * slope) / (2 * v * v);
}

float HelperOld::CalcParabolicAngle(float v, float h, float s, float g) {
  // The tangent t of the launch angle solves the quadratic equation c t² + s t + c - h = 0.
  const float c = -g * s * s / (2 * v * v);
  const float discriminant = s * s - 4 * c * (c - h);
  // Written as a negation so that NaN, as from v = 0 and s = 0, also counts as unreachable.
  if (!(discriminant >= 0)) return -1;
  const auto angle = [&](float root) { return MathHelper::ToDegrees(std::atan((-s + root) / (2 * c))); };
  const float first = angle(std::sqrt(discriminant)), second = angle(-std::sqrt(discriminant));
  // Of a flat and a steep solution, the one nearer to 45 degrees wins. With v = 10, g = 10, s = 8
  // and h = 1, the tangents are 0.75 and 1.75, so 36.9 degrees is chosen over 60.3.
  if (first > 0 && second > 0) return std::abs(first - 45) < std::abs(second - 45) ? first : second;
  return first > 0 ? first : second > 0 ? second : -1;
}

// Solves the equation of ParabolicCurve for v². With x = 10, h = 0, 45 degrees and g = 10, v² is
// 100 and the result 10. If the target lies above the line of aim, v² is negative and the result
// is 0.
float HelperOld::CalcParabolicV0(float x, float h, float angle, float g) {
  const float radians = MathHelper::ToRadians(angle);
  const float squared = -g * x * x / (2 * Sq(std::cos(radians)) * (h - x * std::tan(radians)));
  return squared < 0 ? 0 : std::sqrt(squared);
}

HelperOld::FlightTime HelperOld::CalcParabolicFlightTime(float v, float angle, float h, float s, float g) {
  const float radians = MathHelper::ToRadians(angle);
  const float up = v * std::sin(radians), along = v * std::cos(radians);
  const float discriminant = up * up - 2 * g * h;
  if (!(discriminant >= 0)) return {-1, 0};
  const auto at = [&](float root) {
    const float time = (up + root) / g, miss = std::abs(along * time - s);
    return FlightTime{time, miss < 0.01f ? 0 : miss};
  };
  // The throw passes height h twice, and the pass nearer to distance s is returned, the later one
  // on a tie. With v = 10, 45 degrees, h = 0, s = 10 and g = 10, the passes are at 1.41 and 0
  // seconds and miss by 0 and 10.
  const FlightTime late = at(std::sqrt(discriminant)), early = at(-std::sqrt(discriminant));
  return late.Difference <= early.Difference ? late : early;
}

Float3 HelperOld::HSLtoRGB(const Float3& hsv) {
  // The limit just below 360 keeps the sector at 5 or less; a hue of 1 would otherwise index past
  // the table.
  const float hue = std::clamp(hsv.X * 360, 0.f, 359.9999f) / 60;
  const float s = std::clamp(hsv.Y, 0.f, 1.f), v = std::clamp(hsv.Z, 0.f, 1.f);
  const int sector = int(hue);
  const float part = hue - float(sector);
  const float p = v * (1 - s), q = v * (1 - s * part), t = v * (1 - s * (1 - part));
  const Float3 sectors[] = {{v, t, p}, {q, v, p}, {p, v, t}, {p, q, v}, {t, p, v}, {v, p, q}};
  return sectors[sector];
}

Float3 HelperOld::RGBtoHSL(const Float3& rgb) {
  const float most = std::max({rgb.X, rgb.Y, rgb.Z}), range = most - std::min({rgb.X, rgb.Y, rgb.Z});
  if (most < 0.000001f || range < 0.00001f) return {0, 0, most};
  // The largest channel selects a pair of the six hue sectors, and the other two give the position
  // within it. (0.5, 1, 0) yields -0.5 + 2 = 1.5, a hue of 0.25; (1, 0, 0.5) yields -0.5, which
  // wraps to 5.5.
  float sector = most == rgb.X   ? (rgb.Y - rgb.Z) / range
                 : most == rgb.Y ? (rgb.Z - rgb.X) / range + 2
                                 : (rgb.X - rgb.Y) / range + 4;
  if (sector < 0) sector += 6;
  return {std::clamp(sector * 60 / 360, 0.f, 359.999f), range / most, most};
}

float HelperOld::GetColorPortion(std::span<const Float4> pixels, const Float4& reference, float tolerance) {
  int opaque = 0, alike = 0;
  for (const Float4& pixel : pixels) {
    if (!(pixel.W > 0.5f)) continue;
    ++opaque;
    const Float4 difference = pixel - reference;
    alike +=
        std::abs(difference.X) < tolerance && std::abs(difference.Y) < tolerance && std::abs(difference.Z) < tolerance;
  }
  return opaque == 0 ? 0 : float(alike) / float(opaque);
}

void HelperOld::ApplyMinAlpha(engine::Texture& texture, float minAlpha) {
  // A minimum of 0.5 rounds to 128, so alphas from 1 to 127 are raised. With 0 no pixel qualifies
  // and the texture isn't edited.
  const auto least = std::uint8_t(std::lround(std::clamp(minAlpha, 0.f, 1.f) * 255));
  const auto isFaint = [&](const engine::Pixel& pixel) { return pixel.A > 0 && pixel.A < least; };
  if (std::ranges::none_of(texture.Pixels(), isFaint)) return;
  for (engine::Pixel& pixel : texture.Edit())
    if (isFaint(pixel)) pixel.A = least;
}

// Blurring rows and then columns takes 2 * (2 * radius + 1) samples per pixel instead of the
// square of the kernel's size: 14 instead of 49 for radius 3.
HelperOld::Colours HelperOld::Blur(const Colours& pixels, int width, int height, int radius) {
  if (radius < 1) return pixels;
  const std::vector<float> kernel = GaussianKernel(radius);
  return BlurPass(BlurPass(pixels, width, height, kernel, true), width, height, kernel, false);
}

void HelperOld::CropTransparent(Ref<engine::Texture>& texture) {
  Log("CropTransparent");
  const std::span<const engine::Pixel> pixels = std::as_const(*texture).Pixels();
  int x1 = 9999, x2 = -1, y1 = 9999, y2 = -1;
  for (int y = 0; y < texture->Height(); ++y) {
    for (int x = 0; x < texture->Width(); ++x) {
      if (pixels[std::size_t(y * texture->Width() + x)].A == 0) continue;
      x1 = std::min(x1, x), x2 = std::max(x2, x);
      y1 = std::min(y1, y), y2 = std::max(y2, y);
    }
  }
  Log("x1/x2/y1/y2: " + Join({x1, x2}) + " // " + Join({y1, y2}));
  if (x2 < 0) return;  // all pixels are transparent

  // Both bounds are inclusive, hence the + 1: columns 3 to 7 are 5 wide.
  const int width = x2 - x1 + 1, height = y2 - y1 + 1;
  Log("wh: " + Join({width, height}));
  const auto cropped = New<engine::Texture>(width, height, false);
  const std::span<engine::Pixel> target = cropped->Edit();
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const engine::Pixel& pixel = pixels[std::size_t((y + y1) * texture->Width() + x + x1)];
      target[std::size_t(y * width + x)] =
          pixel.A > 0 ? engine::Pixel{pixel.R, pixel.G, pixel.B, 255} : engine::Pixel{0, 0, 0, 255};
    }
  }
  // Only the caller's reference changes. This comes last because `pixels` still views the old
  // texture during the copy.
  texture = cropped;
}

std::string HelperOld::EscapeToLiteral(std::string text) {
  for (const auto& [character, letter] : Escapes)
    ReplaceAll(text, std::string(1, character), std::string{'\\', letter});
  return text;
}

std::string HelperOld::LiteralsToEscape(std::string text) {
  for (const auto& [character, letter] : Escapes)
    ReplaceAll(text, std::string{'\\', letter}, std::string(1, character));
  return text;
}

std::string HelperOld::FormUrl(std::string file) {
  std::ranges::replace(file, '\\', '/');
  return file.starts_with("file://") || file.starts_with("http://") ? file : "http://" + file;
}

// Takes the first name off the path and searches for the rest below the matching child: "a/b"
// finds "a", then looks for "b" in it. Only the first child with a matching name is followed, even
// if a later namesake would contain the rest.
SceneObject* HelperOld::FindChild(SceneObject* object, std::string_view path) {
  const std::string_view name = path.substr(0, path.find('/'));
  const SceneObject& parent = object ? *object : engine::App::Current().Scene();
  for (SceneObject* child : parent.Children()) {
    if (child->Name != name) continue;
    return name.size() == path.size() ? child : FindChild(child, path.substr(name.size() + 1));
  }
  return nullptr;
}

SceneObject* HelperOld::FindChildByName(SceneObject& root, std::string_view name) {
  if (root.Name == name) return &root;
  for (SceneObject* child : root.Children())
    if (SceneObject* found = FindChildByName(*child, name)) return found;
  return nullptr;
}

SceneObject* HelperOld::FindTransformByName(std::string_view name, SceneObject& root) {
  return FindChildByName(root, name);
}

void HelperOld::GetChildList(const SceneObject& parent, bool recursive, std::vector<SceneObject*>& list) {
  for (SceneObject* child : parent.Children()) {
    list.push_back(child);
    if (recursive) GetChildList(*child, true, list);
  }
}

// An object b in a below the root gives "a/b/". Remove the last slash before passing the result to
// FindChild, which would otherwise look for a child with an empty name.
std::string HelperOld::PathName(const SceneObject& object) {
  return object.Parent() ? PathName(*object.Parent()) + object.Name + "/" : "";
}

void HelperOld::ForEach(SceneObject& object, const std::function<void(SceneObject&)>& action) {
  action(object);
  for (SceneObject* child : object.Children()) ForEach(*child, action);
}

void HelperOld::HierarchicalClearRigidBody(SceneObject& object) {
  RemoveComponents<Joint>(object, true);
  RemoveComponents<RigidBody>(object, true);
  RemoveComponents<Collider>(object, true);
}

void HelperOld::HierarchicalClearRotations(SceneObject& object) {
  ForEach(object, [](SceneObject& each) { each.Euler = {0, 0, 0}; });
  if (!object.Parent()) return;
  // The object gets the inverse of its parent's world rotation, so that it ends up unrotated in the world.
  const Float3 angles = Quaternion::RotationMatrix(object.Parent()->World()).Invert().GetYawPitchRoll();
  // The angles arrive as yaw, pitch and roll, but Euler holds the turns about X, Y and Z, so the
  // first two change places.
  object.Euler = {MathHelper::ToDegrees(angles.Y), MathHelper::ToDegrees(angles.X), MathHelper::ToDegrees(angles.Z)};
}

void HelperOld::HierarchicalEnableCollider(SceneObject& object, bool enable) {
  for (Collider* collider : object.Below<Collider>(true)) collider->SetActive(enable);
}

void HelperOld::HierarchicalEnablePhysics(SceneObject& object, bool enable) {
  for (RigidBody* body : object.Below<RigidBody>(true)) body->IsKinematic = !enable;
}

void HelperOld::HierarchicalSetLayer(SceneObject& object, int layer) {
  ForEach(object, [layer](SceneObject& each) { each.Layer = layer; });
}

void HelperOld::MemCleanup(bool report) {
  const auto usedMB = [] { return int(mallinfo2().uordblks >> 20); };
  const int before = usedMB();
  malloc_trim(0);
  if (report) Log(">> mem-used before/after clear: " + Join({before, usedMB()}) + " mb");
}

// The clamp matters when Uniform yields 1: a range of 6 would otherwise return 6.
int HelperOld::Random(int range) { return range < 1 ? 0 : std::clamp(int(Uniform() * float(range)), 0, range - 1); }

// Adds up the shares until they pass the drawn number. Weights 1 and 3 give the limits 0.25 and 1,
// so 0.2 picks index 0 and 0.25 picks index 1. The final 0 is the fallback if rounding keeps the
// total from passing the draw.
int HelperOld::RandomizeByWeights(std::span<const int> weights) {
  const int sum = std::accumulate(weights.begin(), weights.end(), 0);
  if (sum == 0) return -1;
  const float drawn = Uniform();
  float passed = 0;
  for (std::size_t i = 0; i < weights.size(); ++i) {
    passed += float(weights[i]) / float(sum);
    if (passed > drawn) return int(i);
  }
  return 0;
}

}  // namespace tessor::ReferenceCode
