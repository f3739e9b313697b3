#pragma once
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "math/vectors/Float3.h"

namespace tessor {

class Source;

// The procedural texture of a tile or material. Its pictures repeat without a seam, unless HasEdges is set.
struct Surface {
  // Reads a description like {"surface": "marble", "rgb": [[238, 235, 230], [130, 122, 112]]}.
  static Surface Read(const Source& source);

  std::string Kind = "plain";   // a name in the table of Surfaces.cpp
  std::vector<Float3> Colours;  // from 0 to 1; the first is the base colour
  bool HasEdges = false;        // darkens the edges a little, as on a tile

  Float3 MeanColour() const;
  // Draws the texture for a piece of `size` mm, `longerSide` pixels long. The same variant always looks the same.
  Ref<engine::Texture> Draw(Float2 size, int longerSide, int variant = 0) const;
};

Float3 ReadColour(const Source& source, const std::string& key);  // reads [255, 128, 0] as channels from 0 to 1

}  // namespace tessor
