/*
 * Loads each font at its first request and returns the same object from then on.
 */
#include "frontend/drawing/Fonts.h"

#include <string>
#include <vector>

#include "engine/services/Resources.h"

namespace tessor {
namespace {

Ref<engine::Font> ReadFont(const char* name) {
  std::vector<std::vector<std::uint8_t>> faces;
  for (const std::string& face : {std::string(name), std::string("DejaVuSans")}) {
    // A missing resource throws, which leaves the caller's static uninitialised, so the next
    // request tries again.
    faces.push_back(engine::Resource("fonts/" + face).value());
  }
  return New<engine::Font>(std::move(faces));
}

}  // namespace

const Ref<engine::Font>& Fonts::Regular() {
  static const Ref<engine::Font> font = ReadFont("OpenSans-Regular");
  return font;
}

const Ref<engine::Font>& Fonts::Strong() {
  static const Ref<engine::Font> font = ReadFont("OpenSans-Semibold");
  return font;
}

}  // namespace tessor
