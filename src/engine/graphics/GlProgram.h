#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/graphics/GlContext.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4.h"

namespace tessor {
struct Float4x4;
}

namespace tessor::engine {

// A linked shader program. Its one source holds the vertex and the fragment stage, told apart by "#ifdef VERTEX".
class GlProgram {
 public:
  // Raises InvalidOperationError with the compiler's log if the source does not compile.
  GlProgram(std::string_view source, const std::string& words);

  void Use() const;
  // Set a uniform; the program must be in use. A uniform that the compiler has optimised away is ignored.
  void Set(const char* name, int value) const;
  void Set(const char* name, float value) const;
  void Set(const char* name, Float2 value) const;
  void Set(const char* name, const Float3& value) const;
  void Set(const char* name, const Float4& value) const;
  void Set(const char* name, const Float4x4& value) const;  // "m * vector" in GLSL is "vector * m" in C++

 private:
  int Location(const char* name) const;

  GlObject _program{GlKind::Program};
  mutable std::map<std::string, int, std::less<>> _locations;
};

}  // namespace tessor::engine
