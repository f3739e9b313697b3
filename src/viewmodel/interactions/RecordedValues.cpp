/*
 * Converts the arguments and input events of interactions to JSON and back. Each WriteValue has a
 * ReadValue for the same type, and overload resolution picks the pair, so callers need no type
 * tags. Measurements and plain values go through JsonExtensions or straight into the JSON object,
 * while enums go through WriteName and ReadName with one table for each enum. The event functions
 * are built from these overloads, so both halves of a pair must agree on keys and format.
 */
#include "viewmodel/interactions/RecordedValues.h"

#include <nlohmann/json.hpp>

#include "model/text/JsonValues.h"
#include "views/drawing/ShapeTags.h"
#include "views/input/InputEvents.h"

namespace tessor {

namespace {

// An enum value with its name. Recordings store the name; older recordings store the number.
template <class T>
struct Named {
  // The number of older recordings isn't kept here: ReadName derives it from Value. Renumbering an
  // enum therefore changes what those recordings mean, while recordings with names are unaffected.
  T Value;
  const char* Name;
};
// The names are part of the recording format. Changing one makes recordings that hold the old name
// unreadable, and a new enum value needs a row before it can be recorded.
constexpr Named<KeyPoint> KeyPoints[] = {{KeyPoint::TopLeft, "TopLeft"},
                                         {KeyPoint::TopMiddle, "TopMiddle"},
                                         {KeyPoint::TopRight, "TopRight"},
                                         {KeyPoint::MiddleRight, "MiddleRight"},
                                         {KeyPoint::BottomRight, "BottomRight"},
                                         {KeyPoint::BottomMiddle, "BottomMiddle"},
                                         {KeyPoint::BottomLeft, "BottomLeft"},
                                         {KeyPoint::MiddleLeft, "MiddleLeft"},
                                         {KeyPoint::Middle, "Middle"}};
constexpr Named<OpeningDirections> OpeningNames[] = {
    {OpeningDirections::none, "none"}, {OpeningDirections::Inside, "Inside"}, {OpeningDirections::Outside, "Outside"}};
constexpr Named<HingesDirections> HingesNames[] = {
    {HingesDirections::none, "none"}, {HingesDirections::Left, "Left"}, {HingesDirections::Right, "Right"}};
constexpr Named<EditType> EditTypes[] = {{EditType::Relative, "Relative"}, {EditType::Self, "Self"}};
constexpr Named<WallIterationType> Neighbours[] = {{WallIterationType::Left, "Left"},
                                                   {WallIterationType::Right, "Right"}};

// Count is deduced from the table, so a row can be added without changing anything else. A value
// without a row leaves `data` untouched.
template <class T, std::size_t Count>
void WriteName(Json& data, std::string_view key, const Named<T> (&names)[Count], T value) {
  for (const Named<T>& name : names)
    if (name.Value == value) data[key] = name.Name;
}

template <class T, std::size_t Count>
void ReadName(const Json& data, std::string_view key, const Named<T> (&names)[Count], T& value) {
  // The key is read once as text, and that text is compared with both forms of each row.
  const std::string text = JsonExtensions::ReadString(data, key);
  for (const Named<T>& name : names) {
    // Names must match exactly. With HingesNames, "Left" gives HingesDirections::Left, but "left"
    // matches no row and ends in the FormatError below. The decimal number of an enum value is
    // accepted in place of its name.
    if (text != name.Name && text != std::to_string(int(name.Value))) continue;
    value = name.Value;
    return;
  }
  // Reached only if no row matched. `value` then still holds what the caller passed in.
  throw FormatError("The value \"" + std::string(key) + "\" is none of those known: " + text);
}

}  // namespace

void WriteValue(Json& data, std::string_view key, Distance value) { JsonExtensions::WriteLength(data, key, value); }
void WriteValue(Json& data, std::string_view key, Distance2 value) { JsonExtensions::WriteLength2(data, key, value); }
void WriteValue(Json& data, std::string_view key, Distance3 value) { JsonExtensions::WriteLength3(data, key, value); }
void WriteValue(Json& data, std::string_view key, Angle value) { JsonExtensions::WriteAngle(data, key, value); }
void WriteValue(Json& data, std::string_view key, Float2 value) { JsonExtensions::WriteFloat2(data, key, value); }
void WriteValue(Json& data, std::string_view key, float value) { data[key] = value; }
void WriteValue(Json& data, std::string_view key, int value) { data[key] = value; }
// Stored as the text "True" or "False", not as a JSON boolean. Other readers of recordings have to
// expect a string here.
void WriteValue(Json& data, std::string_view key, bool value) { data[key] = value ? "True" : "False"; }
void WriteValue(Json& data, std::string_view key, const std::string& value) { data[key] = value; }
void WriteValue(Json& data, std::string_view key, KeyPoint value) { WriteName(data, key, KeyPoints, value); }
void WriteValue(Json& data, std::string_view key, OpeningDirections value) {
  WriteName(data, key, OpeningNames, value);
}
void WriteValue(Json& data, std::string_view key, HingesDirections value) { WriteName(data, key, HingesNames, value); }
void WriteValue(Json& data, std::string_view key, EditType value) { WriteName(data, key, EditTypes, value); }
void WriteValue(Json& data, std::string_view key, WallIterationType value) { WriteName(data, key, Neighbours, value); }

void ReadValue(const Json& data, std::string_view key, Distance& value) {
  value = JsonExtensions::ReadLength(data, key);
}
void ReadValue(const Json& data, std::string_view key, Distance2& value) {
  value = JsonExtensions::ReadLength2(data, key);
}
void ReadValue(const Json& data, std::string_view key, Distance3& value) {
  value = JsonExtensions::ReadLength3(data, key);
}
void ReadValue(const Json& data, std::string_view key, Angle& value) { value = JsonExtensions::ReadAngle(data, key); }
void ReadValue(const Json& data, std::string_view key, Float2& value) { value = JsonExtensions::ReadFloat2(data, key); }
void ReadValue(const Json& data, std::string_view key, float& value) { value = JsonExtensions::ReadFloat(data, key); }
void ReadValue(const Json& data, std::string_view key, int& value) { value = JsonExtensions::ReadInt(data, key); }
void ReadValue(const Json& data, std::string_view key, bool& value) { value = JsonExtensions::ReadBool(data, key); }
void ReadValue(const Json& data, std::string_view key, std::string& value) {
  value = JsonExtensions::ReadString(data, key);
}
void ReadValue(const Json& data, std::string_view key, KeyPoint& value) { ReadName(data, key, KeyPoints, value); }
void ReadValue(const Json& data, std::string_view key, OpeningDirections& value) {
  ReadName(data, key, OpeningNames, value);
}
void ReadValue(const Json& data, std::string_view key, HingesDirections& value) {
  ReadName(data, key, HingesNames, value);
}
void ReadValue(const Json& data, std::string_view key, EditType& value) { ReadName(data, key, EditTypes, value); }
void ReadValue(const Json& data, std::string_view key, WallIterationType& value) {
  ReadName(data, key, Neighbours, value);
}

// Key and modifiers are cast to int and stored as numbers, unlike the enums with a name table.
// Renumbering Key or Modifier would change the meaning of stored events.
void KeyboardEventSerializer::SerializeKeyboardEvent(Json& data, const KeyboardEvent& e) {
  WriteValue(data, "key", int(e.Key));
  WriteValue(data, "modifiers", int(e.Modifier));
  // Empty text is left out altogether, and DeserializeKeyboardEvent takes the missing key for
  // empty text.
  if (!e.Text.empty()) WriteValue(data, "text", e.Text);
}

KeyboardEvent KeyboardEventSerializer::DeserializeKeyboardEvent(const Json& data) {
  KeyboardEvent e;
  e.Key = Key(JsonExtensions::ReadInt(data, "key"));
  e.Modifier = Modifier(JsonExtensions::ReadInt(data, "modifiers"));
  // The key is optional, and ReadValue would raise an error for a missing one, hence the test. The
  // key and modifiers above are required.
  if (data.contains("text")) ReadValue(data, "text", e.Text);
  return e;
}

// The key names differ in style from those of keyboard events: they are spelled like the fields.
// ReadEvent looks them up with the same spelling.
void WriteEvent(Json& data, const TouchEvent& e) {
  WriteValue(data, "PixelSpacePosition", e.PixelSpacePosition);
  WriteValue(data, "PositionDelta", e.PositionDelta);
  WriteValue(data, "GestureDelta", e.GestureDelta);
  WriteValue(data, "Phase", int(e.Phase));
}

// Fills an existing event field by field. Fields other than these four keep the caller's values,
// and if a read raises an error, the fields before it have already been overwritten.
void ReadEvent(const Json& data, TouchEvent& e) {
  ReadValue(data, "PixelSpacePosition", e.PixelSpacePosition);
  ReadValue(data, "PositionDelta", e.PositionDelta);
  ReadValue(data, "GestureDelta", e.GestureDelta);
  // The counterpart of the int cast in WriteEvent. The stored number is the enum value itself, so
  // the order of TouchPhase2 belongs to the recording format.
  e.Phase = TouchPhase2(JsonExtensions::ReadInt(data, "Phase"));
}

}  // namespace tessor
