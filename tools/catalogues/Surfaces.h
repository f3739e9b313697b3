#pragma once
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "math/vectors/Float3.h"

namespace tessor {

class Source;

// What a tile or material looks like from near. Pictures of it can be repeated without a seam, unless it has edges.
struct Surface {
  // {"surface": "marble", "rgb": [[238, 235, 230], [130, 122, 112]]}
  static Surface Read(const Source& source);

  std::string Kind = "plain";   // a name in the table of Surfaces.cpp
  std::vector<Float3> Colours;  // from 0 to 1: the ground first
  bool HasEdges = false;        // a little darker, as those of tiles

  Float3 MeanColour() const;
  // Width and height are in mm. The same variant always looks the same.
  Ref<engine::Texture> Draw(Float2 size, int longerSide, int variant = 0) const;
};

Float3 ReadColour(const Source& source, const std::string& key);  // [255, 128, 0]

}  // namespace tessor
