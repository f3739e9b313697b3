/*
 * Turns a material's shader name into the pass, reflection flag and #defines that drawing needs.
 * Shadings::Of looks in its cache first and calls Parse only on a miss. Parse tries two fixed
 * names, then ParseLit, then falls back to a solid textured surface.
 */
#include "engine/graphics/Shading.h"

#include <algorithm>
#include <optional>
#include <string_view>

#include "engine/Log.h"

namespace tessor::engine {
namespace {

constexpr struct {
  std::string_view Name, Word;
} LitWords[] = {{"Textured", "TEXTURED "}, {"Colored", "COLORED "}, {"Bumped", "BUMPED "},    {"Specular", "SPECULAR "},
                {"Reflect", "REFLECT "},   {"Alpha", "ALPHA "},     {"Emissive", "EMISSIVE "}};

// Parses the name of a lit shader word by word: "MobileTexturedBumped" has a texture and a bump map.
std::optional<Shading> ParseLit(std::string_view shader) {
  constexpr std::string_view family = "Mobile";
  if (!shader.starts_with(family)) return {};
  shader.remove_prefix(family.size());
  Shading shading;
  while (!shader.empty()) {
    // No Name in the table begins another, so at most one row matches. "MobileTexturedAlpha" gives
    // the words "TEXTURED ALPHA " and the transparent pass.
    const auto word = std::ranges::find_if(LitWords, [&](const auto& row) { return shader.starts_with(row.Name); });
    if (word == std::end(LitWords)) return {};
    if (word->Name == "Alpha") shading.Pass = Shading::Pass::Transparent;
    if (word->Name == "Reflect") shading.Reflects = true;
    shading.Words += word->Word;
    shader.remove_prefix(word->Name.size());
  }
  return shading;
}

Shading Parse(const std::string& shader) {
  if (shader == "Mirror") return {Shading::Pass::Solid, true, "MIRROR"};
  if (shader == "Unlit/Color Overlay") return {Shading::Pass::Overlay, false, "UNLIT"};
  if (const std::optional<Shading> lit = ParseLit(shader)) return *lit;
  Log(LogLevel::Warning, "The shader \"" + shader + "\" is unknown.");
  return {Shading::Pass::Solid, false, "TEXTURED COLORED"};
}

}  // namespace

const Shading& Shadings::Of(const std::string& shader) {
  const auto known = _known.find(shader);
  // Entries of a std::map stay in place when others are added, so ViewDrawing can keep pointers to
  // the result and sort by them.
  return known != _known.end() ? known->second : _known.emplace(shader, Parse(shader)).first->second;
}

}  // namespace tessor::engine
