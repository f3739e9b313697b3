/*
 * Builds a shader program from one source text and sets its uniforms. The constructor compiles the
 * text twice, each time behind a generated header, and links the two stages; a failure in either
 * step throws with OpenGL's log. Afterwards each Set looks up its uniform through Location, which
 * asks OpenGL once per name.
 */
#include "engine/graphics/GlProgram.h"

#include <epoxy/gl.h>

#include <sstream>

#include "math/vectors/Float4x4.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

std::string Header(const std::string& words) {
  // The #version line has to come before everything else in a shader, so the defines follow it.
  // The words "A B" add two lines, "#define A" and "#define B".
  std::string header = "#version 300 es\nprecision highp float;\nprecision highp int;\n";
  std::istringstream list(words);
  for (std::string word; list >> word;) header += "#define " + word + "\n";
  return header;
}

void Compile(unsigned program, GLenum stage, const std::string& header, std::string_view source) {
  const unsigned shader = glCreateShader(stage);
  // The lengths are passed along because a string_view need not end in a zero.
  const char* parts[] = {header.data(), source.data()};
  const int lengths[] = {int(header.size()), int(source.size())};
  glShaderSource(shader, 2, parts, lengths);
  glCompileShader(shader);
  glAttachShader(program, shader);
  glDeleteShader(shader);  // OpenGL keeps the shader while it is attached to the program

  int good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  char log[2000] = "";
  if (!good) glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  // The program already owns the shader here. When the constructor throws, its _program member is
  // destroyed and queues the name for deletion.
  if (!good) throw InvalidOperationError(std::string("A shader does not compile: ") + log);
}

}  // namespace

GlProgram::GlProgram(std::string_view source, const std::string& words) {
  const std::string header = Header(words);
  // Only this stage sees VERTEX. The #line directive restarts the count after the header, so that
  // line numbers in the log match the source text.
  Compile(_program, GL_VERTEX_SHADER, header + "#define VERTEX\n#line 1\n", source);
  Compile(_program, GL_FRAGMENT_SHADER, header + "#line 1\n", source);
  glLinkProgram(_program);
  int good = 0;
  glGetProgramiv(_program, GL_LINK_STATUS, &good);
  char log[2000] = "";
  if (!good) glGetProgramInfoLog(_program, sizeof log, nullptr, log);
  if (!good) throw InvalidOperationError(std::string("A shader does not link: ") + log);
}

void GlProgram::Use() const { glUseProgram(_program); }

int GlProgram::Location(const char* name) const {
  const auto known = _locations.find(name);
  if (known != _locations.end()) return known->second;
  // A name without a uniform gives -1, which is remembered too and which glUniform calls ignore.
  // The locations stay valid because the program is linked only once.
  return _locations[name] = glGetUniformLocation(_program, name);
}

void GlProgram::Set(const char* name, int value) const { glUniform1i(Location(name), value); }
void GlProgram::Set(const char* name, float value) const { glUniform1f(Location(name), value); }
void GlProgram::Set(const char* name, Float2 value) const { glUniform2f(Location(name), value.X, value.Y); }
void GlProgram::Set(const char* name, const Float3& value) const {
  glUniform3f(Location(name), value.X, value.Y, value.Z);
}
void GlProgram::Set(const char* name, const Float4& value) const {
  glUniform4f(Location(name), value.X, value.Y, value.Z, value.W);
}
void GlProgram::Set(const char* name, const Float4x4& value) const {
  // GL_FALSE makes OpenGL read the array column by column.
  glUniformMatrix4fv(Location(name), 1, GL_FALSE, value.ToArray().data());
}

}  // namespace tessor::engine
