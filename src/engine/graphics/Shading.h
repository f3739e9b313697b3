#pragma once
#include <map>
#include <string>

namespace tessor::engine {

// What the name of a material's shader stands for.
struct Shading {
  enum class Pass { Solid, Transparent, Overlay };
  engine::Shading::Pass Pass = Pass::Solid;
  bool Reflects = false;
  std::string Words;  // of the program "Surface"
};

class Shadings {
 public:
  const Shading& Of(const std::string& shader);  // an unknown one: one warning, then the plain lit surface

 private:
  std::map<std::string, Shading> _known;
};

}  // namespace tessor::engine
