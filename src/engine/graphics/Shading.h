#pragma once
#include <map>
#include <string>

namespace tessor::engine {

// How materials with a given shader name are drawn: in which pass, and with which variant of the shader program.
struct Shading {
  enum class Pass { Solid, Transparent, Overlay };
  engine::Shading::Pass Pass = Pass::Solid;
  bool Reflects = false;
  std::string Words;  // the #defines with which the program "Surface" is compiled
};

// Parses shader names into Shadings, and caches them.
class Shadings {
 public:
  // An unknown shader logs one warning and gives the plain lit surface.
  const Shading& Of(const std::string& shader);

 private:
  std::map<std::string, Shading> _known;
};

}  // namespace tessor::engine
