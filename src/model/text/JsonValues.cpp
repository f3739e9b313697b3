/*
 * Writes lengths, numbers, angles and texts into JSON and reads them back with checks. Text enters
 * through ParseJson, which estimates the cost before the library builds anything. Readers fetch a
 * value with Member, bring it to text with TextOf and convert that text, so JSON strings and
 * numbers share one path. Vectors are child objects whose components are read and written by the
 * functions for single values. A missing or unreadable value ends in a FormatError that names its
 * key.
 */
#include "model/text/JsonValues.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <numbers>
#include <vector>

#include "model/settings/InputLimits.h"
#include "model/text/DamageReport.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// The position of the quote that ends the JSON string which begins at `start`.
std::size_t EndOfString(std::string_view text, std::size_t start) {
  // A backslash skips the character after it too, so an escaped quote doesn't end the string. For
  // a string that is never closed the result lies at or past the end of the text, which also ends
  // the caller's loop.
  std::size_t i = start + 1;
  while (i < text.size() && text[i] != '"') i += text[i] == '\\' ? 2 : 1;
  return i;
}

// Finds out in one pass what parsing would cost. The parser compares each key with all earlier ones of its object, so
// these comparisons are counted: many large objects are as slow as one that is too large.
void CheckLimits(std::string_view text) {
  // An object with n keys costs 0 + 1 + ... + (n - 1) comparisons, just under half of n squared.
  // Four keys cost 6, against a bound of 8. The total for the whole text is held to what one
  // object of the largest size may cost.
  constexpr std::size_t MostComparisons = InputLimits::MostJsonKeys * InputLimits::MostJsonKeys / 2;
  // One counter of keys for each bracket that is still open; its size is the current depth.
  std::vector<std::size_t> keysOfLevel;
  std::size_t values = 0, comparisons = 0;
  for (std::size_t i = 0; i < text.size(); i++) {
    const char c = text[i];
    // Jumps over the string, so that brackets, commas and colons inside it aren't counted.
    if (c == '"') i = EndOfString(text, i);
    if (c == '[' || c == '{') keysOfLevel.push_back(0);
    // Counting openings and commas comes close to the number of values without parsing: [1,2,3]
    // counts as 3.
    if (c == '[' || c == '{' || c == ',') values++;
    // Outside all brackets there is no counter to use or remove. A stray closing bracket is thus
    // passed over here and left to the parser.
    if (keysOfLevel.empty()) continue;
    // Adds the number of earlier keys in this object, then counts the new key.
    if (c == ':') comparisons += keysOfLevel.back()++;
    if (c == ']' || c == '}') keysOfLevel.pop_back();
    if (keysOfLevel.size() > InputLimits::DeepestJson) throw FormatError("The JSON text is nested too deeply.");
    if (values > InputLimits::MostJsonValues || comparisons > MostComparisons)
      throw FormatError("The JSON text has too many values.");
  }
}

std::string Quoted(std::string_view key) { return "\"" + std::string(key) + "\""; }

// A JSON string or number as a text; null gives the empty text.
std::string TextOf(const Json& value, std::string_view key) {
  if (value.is_string()) return value.get<std::string>();
  if (value.is_number()) return value.dump();
  if (value.is_null()) return {};
  throw FormatError("The value " + Quoted(key) + " is no text.");
}

std::string TextAt(const Json& object, std::string_view key) {
  return TextOf(JsonExtensions::Member(object, key), key);
}

// Turns an empty result into an error with the key, which the number parsers themselves don't
// know.
template <class T>
T Checked(std::optional<T> value, std::string_view key) {
  if (!value) throw FormatError("The value " + Quoted(key) + " is no number.");
  return *value;
}

// NaN and infinity read as 0, so that a room that was saved with such a number still opens.
std::optional<float> ReadNumber(std::string_view text) {
  if (text != "NaN" && text != "Infinity" && text != "-Infinity") return NumberText::ReadFloat(text);
  DamageReport::Add("A number that isn't finite is read as 0.");
  return 0.0f;
}

// Has no limit on size, unlike ReadFloat. Angles and the float members of records are read this
// way.
float ReadAnyFloat(const Json& object, std::string_view key) { return Checked(ReadNumber(TextAt(object, key)), key); }

// Reads a length such as "15 mm" or "1.5 cm". A number without a unit is in centimetres.
std::optional<Distance> TryParseDistance(std::string_view text) {
  // Only the part up to a second blank is taken as the unit, and its case doesn't matter. Units
  // other than mm and cm give no length, so "2 m" is refused.
  const std::size_t blank = text.find(' ');
  const auto number = ReadNumber(text.substr(0, blank));
  if (!number) return {};
  std::string unit = "cm";
  if (blank != text.npos) unit = ToLower(text.substr(blank + 1, text.find(' ', blank + 1) - blank - 1));
  if (unit == "mm") return Distance::FromMM(*number);
  if (unit == "cm") return Distance::FromCM(*number);
  return {};
}

}  // namespace

Json ParseJson(std::string_view text) {
  // Has to run before the parser, since the parsing itself is the cost to be avoided.
  CheckLimits(text);
  try {
    return Json::parse(text);
  } catch (const Json::exception& error) {
    // Callers need to catch only FormatError, as MultilingualStringContainer::Deserialize does,
    // and not the library's own exceptions.
    throw FormatError(error.what());
  }
}

std::string WriteJson(const Json& value, int indentation) {
  // The false keeps letters beyond ASCII as they are instead of writing them as escapes.
  return value.dump(indentation, ' ', false, Json::error_handler_t::replace);
}

namespace JsonExtensions {

void WriteLength(Json& object, std::string_view key, Distance value) { object[key] = value.ToString(); }

void WriteLength2(Json& object, std::string_view key, Distance2 value) {
  // The new member starts as null and becomes an object with its first key. An ordered object
  // keeps its members in a vector, so this reference holds only until another member is added to
  // the parent.
  Json& child = object[key];
  WriteLength(child, "x", value.X);
  WriteLength(child, "y", value.Y);
}

void WriteLength3(Json& object, std::string_view key, Distance3 value) {
  WriteLength2(object, key, value.XY());
  // Adds z to the child that WriteLength2 has just made, which keeps the order x, y, z.
  WriteLength(object[key], "z", value.Z);
}

void WriteFloat(Json& object, std::string_view key, float value) { object[key] = NumberText::Shortest(value); }

void WriteFloat2(Json& object, std::string_view key, Float2 value) {
  Json& child = object[key];
  WriteFloat(child, "x", value.X);
  WriteFloat(child, "y", value.Y);
}

void WriteFloat3(Json& object, std::string_view key, Float3 value) {
  WriteFloat2(object, key, {value.X, value.Y});
  WriteFloat(object[key], "z", value.Z);
}

void WriteFloat4(Json& object, std::string_view key, Float4 value) {
  // Written first, so files hold the order w, x, y, z. Reading goes by key and doesn't depend on
  // it.
  WriteFloat(object[key], "w", value.W);
  WriteFloat3(object, key, value.XYZ());
}

void WriteAngle(Json& object, std::string_view key, Angle value) { object[key] = value.ToString(); }

// The value is a JSON string that itself contains JSON; ReadText undoes both layers.
void WriteText(Json& object, std::string_view key, const MultilingualStringContainer& value) {
  object[key] = value.Serialize();
}

// The limit itself still passes, on either side of zero.
void CheckLength(double millimetres, std::string_view key) {
  if (std::abs(millimetres) > InputLimits::LongestLength.ToMM())
    throw FormatError("The value " + Quoted(key) + " is larger than any room.");
}

Distance ReadLength(const Json& object, std::string_view key) {
  const std::string text = TextAt(object, key);
  const auto length = TryParseDistance(text);
  if (!length) throw FormatError("Distance parse failed for string: " + text + " (" + std::string(key) + ")");
  CheckLength(length->ToMM(), key);
  return *length;
}

Distance2 ReadLength2(const Json& object, std::string_view key) {
  const Json& child = Member(object, key);
  return {ReadLength(child, "x"), ReadLength(child, "y")};
}

Distance3 ReadLength3(const Json& object, std::string_view key) {
  return {ReadLength2(object, key), ReadLength(Member(object, key), "z")};
}

// The plain number is held to the same limit as a length, as if it were in millimetres.
float ReadFloat(const Json& object, std::string_view key) {
  const float value = ReadAnyFloat(object, key);
  CheckLength(value, key);
  return value;
}

Float2 ReadFloat2(const Json& object, std::string_view key) {
  const Json& child = Member(object, key);
  return {ReadFloat(child, "x"), ReadFloat(child, "y")};
}

Float3 ReadFloat3(const Json& object, std::string_view key) {
  return {ReadFloat2(object, key), ReadFloat(Member(object, key), "z")};
}

Float4 ReadFloat4(const Json& object, std::string_view key) {
  return {ReadFloat3(object, key), ReadFloat(Member(object, key), "w")};
}

Angle ReadAngle(const Json& object, std::string_view key) {
  // The angle is reduced by whole turns: the input fields take any number, so a sound project can hold an angle that
  // would overflow when converted to degrees.
  constexpr double hundredTurns = 200 * std::numbers::pi;
  return Angle::FromRadians(float(std::fmod(ReadAnyFloat(object, key), hundredTurns)));
}

int ReadInt(const Json& object, std::string_view key) { return Checked(NumberText::ReadInt(TextAt(object, key)), key); }

bool ReadBool(const Json& object, std::string_view key) {
  const Json& value = Member(object, key);
  // A JSON boolean is taken directly; strings, numbers and null go through their text to
  // ReadBoolean.
  const auto flag = value.is_boolean() ? std::optional(value.get<bool>()) : ReadBoolean(TextOf(value, key));
  if (!flag) throw FormatError("The value " + Quoted(key) + " is neither true nor false.");
  return *flag;
}

std::string ReadString(const Json& object, std::string_view key) { return TextAt(object, key); }

MultilingualStringContainer ReadText(const Json& object, std::string_view key) {
  return MultilingualStringContainer::Deserialize(TextAt(object, key));
}

// Returns a reference into the object, so the object must outlive it and stay unchanged. A parent
// that is no object is reported like a missing key.
const Json& Member(const Json& object, std::string_view key) {
  if (object.is_object())
    if (const auto member = object.find(key); member != object.end()) return *member;
  throw FormatError("The value " + Quoted(key) + " is missing.");
}

}  // namespace JsonExtensions

void FieldWriter::operator()(const char* key, const std::string& value) const { Object[key] = value; }
void FieldWriter::operator()(const char* key, const MultilingualStringContainer& value) const {
  JsonExtensions::WriteText(Object, key, value);
}
void FieldWriter::operator()(const char* key, int value) const { Object[key] = value; }
// Stored as text, whereas an int stays a JSON number. FieldReader accepts both forms.
void FieldWriter::operator()(const char* key, float value) const { Object[key] = NumberText::General(value); }

void FieldReader::operator()(const char* key, std::string& value) const {
  value = JsonExtensions::ReadString(Object, key);
}
void FieldReader::operator()(const char* key, MultilingualStringContainer& value) const {
  value = JsonExtensions::ReadText(Object, key);
}
void FieldReader::operator()(const char* key, int& value) const { value = JsonExtensions::ReadInt(Object, key); }
// Skips the length limit of ReadFloat, so a record's member can be any number.
void FieldReader::operator()(const char* key, float& value) const { value = ReadAnyFloat(Object, key); }

}  // namespace tessor
