#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4.h"
#include "model/text/Multilingual.h"

// The values of project files as JSON. Keys keep the order in which they are written. Reading is lenient, since old
// projects hold such data: a number may be a text, a text a number, and null the empty text.
namespace tessor {

using Json = nlohmann::ordered_json;

// Raises a FormatError for a malformed text and for one beyond the InputLimits.
Json ParseJson(std::string_view text);
// Writes compact JSON, or indents each level by `indentation` blanks. Bytes that are no UTF-8 are replaced, so that a
// bad catalogue text can't block saving.
std::string WriteJson(const Json& value, int indentation = -1);

// Visitors that write or read the members of a record, so that the record lists its members only once for both:
// field("Name", record.Name), and so on.
struct FieldWriter {
  void operator()(const char* key, const std::string& value) const;
  void operator()(const char* key, const MultilingualStringContainer& value) const;
  void operator()(const char* key, int value) const;
  void operator()(const char* key, float value) const;
  Json& Object;
};
struct FieldReader {
  void operator()(const char* key, std::string& value) const;
  void operator()(const char* key, MultilingualStringContainer& value) const;
  void operator()(const char* key, int& value) const;
  void operator()(const char* key, float& value) const;
  const Json& Object;
};

namespace JsonExtensions {

// A length is written with its unit: "15 mm". A length without a unit is read as centimetres.
void WriteLength(Json& object, std::string_view key, Distance value);
void WriteLength2(Json& object, std::string_view key, Distance2 value);
void WriteLength3(Json& object, std::string_view key, Distance3 value);
void WriteFloat(Json& object, std::string_view key, float value);
void WriteFloat2(Json& object, std::string_view key, Float2 value);
void WriteFloat3(Json& object, std::string_view key, Float3 value);
void WriteFloat4(Json& object, std::string_view key, Float4 value);
void WriteAngle(Json& object, std::string_view key, Angle value);  // in radians
void WriteText(Json& object, std::string_view key, const MultilingualStringContainer& value);

// Raises a FormatError that names the key for a position or size beyond InputLimits::LongestLength.
void CheckLength(double millimetres, std::string_view key);

// These raise a FormatError that names the key when it is missing or holds another type. Lengths and floats must also
// pass CheckLength. A number that isn't finite reads as 0, and goes into the DamageReport.
Distance ReadLength(const Json& object, std::string_view key);
Distance2 ReadLength2(const Json& object, std::string_view key);
Distance3 ReadLength3(const Json& object, std::string_view key);
float ReadFloat(const Json& object, std::string_view key);
Float2 ReadFloat2(const Json& object, std::string_view key);
Float3 ReadFloat3(const Json& object, std::string_view key);
Float4 ReadFloat4(const Json& object, std::string_view key);
Angle ReadAngle(const Json& object, std::string_view key);
int ReadInt(const Json& object, std::string_view key);
bool ReadBool(const Json& object, std::string_view key);
std::string ReadString(const Json& object, std::string_view key);
MultilingualStringContainer ReadText(const Json& object, std::string_view key);
// The value under the key, unconverted. Raises a FormatError if it is missing.
const Json& Member(const Json& object, std::string_view key);

}  // namespace JsonExtensions

}  // namespace tessor
