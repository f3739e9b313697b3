/*
 * Checks rendered pictures against stored ones, pixel by pixel. A description of the difference
 * travels up from Difference through DifferenceFromFile to ExpectPicture, and an empty one means
 * that the picture passes. Each description continues a sentence that starts with the picture's
 * name.
 */
#include "Picture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/services/Files.h"

namespace tessor {
namespace {

using engine::Pixel;
using engine::Texture;

// Drivers round colours and place edges a little differently.
constexpr int ToleratedDifference = 12;        // in one colour channel, out of 255
// A picture of 1280 x 800 has 1,024,000 pixels, so 204 may differ and the 205th makes it fail.
constexpr double ToleratedShare = 1 / 5000.0;  // the share of pixels that may differ by more

bool Differs(const Pixel& a, const Pixel& b) {
  // The colour of a fully transparent pixel can't be seen, so it doesn't count.
  if (a.A == 0 && b.A == 0) return false;
  const int differences[] = {a.R - b.R, a.G - b.G, a.B - b.B, a.A - b.A};
  return std::ranges::any_of(differences, [](int difference) { return std::abs(difference) > ToleratedDifference; });
}

std::string DifferenceFromFile(const Texture& got, const std::filesystem::path& file) {
  if (!std::filesystem::exists(file)) return "is new";
  const Ref<Texture> stored = Texture::Decode(engine::Files::Read(file));
  return stored ? Difference(got, *stored) : "has no readable stored picture";
}

void Write(const std::filesystem::path& file, const Texture& picture) {
  std::filesystem::create_directories(file.parent_path());
  engine::Files::Write(file, picture.EncodePng());
}

}  // namespace

std::string Difference(const Texture& got, const Texture& expected) {
  const auto size = [](const Texture& texture) {
    return std::to_string(texture.Width()) + " x " + std::to_string(texture.Height());
  };
  // Must come before the loop, which uses the indices of one picture for both.
  if (size(got) != size(expected)) return "is " + size(got) + " pixels large instead of " + size(expected);

  std::size_t count = 0, first = 0;
  // Runs backwards, so that `first` ends at the lowest index that differs. Testing before
  // decrementing lets the unsigned index stop at 0.
  for (std::size_t i = got.Pixels().size(); i-- > 0;) {
    if (!Differs(got.Pixels()[i], expected.Pixels()[i])) continue;
    ++count;
    first = i;
  }
  if (double(count) <= ToleratedShare * double(got.Pixels().size())) return {};
  // Rows follow each other from the bottom: at a width of 1280, index 2570 is column 10 of row 2.
  return "differs in " + std::to_string(count) + " pixels, the lowest at (" + std::to_string(first % got.Width()) +
         ", " + std::to_string(first / got.Width()) + ") from the bottom left";
}

void KeepPicture(const std::string& name, const Texture& picture) { Write("build/pictures/" + name, picture); }

void ExpectPicture(const std::string& name, const Texture& picture) {
  const std::filesystem::path stored = std::filesystem::path("tests/pictures") / name;
  const std::string difference = DifferenceFromFile(picture, stored);
  if (difference.empty()) return;

  const char* store = std::getenv("STORE_PICTURES");
  // Only the value 1 stores the picture, and then the test doesn't fail.
  if (store && std::string(store) == "1") return Write(stored, picture);
  KeepPicture(name, picture);
  ADD_FAILURE() << name << " " << difference << ". It lies in build/pictures.";
}

}  // namespace tessor
