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

// A compiled shader. Its source holds both stages, apart by "#ifdef VERTEX".
class GlProgram {
 public:
  GlProgram(std::string_view source, const std::string& words);  // InvalidOperationError with the compiler's words

  void Use() const;
  // Values of the program in use. Names that the compiler has dropped are ignored.
  void Set(const char* name, int value) const;
  void Set(const char* name, float value) const;
  void Set(const char* name, Float2 value) const;
  void Set(const char* name, const Float3& value) const;
  void Set(const char* name, const Float4& value) const;
  void Set(const char* name, const Float4x4& value) const;  // "m * vector" there is "vector * m" here

 private:
  int Location(const char* name) const;

  GlObject _program{GlKind::Program};
  mutable std::map<std::string, int, std::less<>> _locations;
};

}  // namespace tessor::engine
