/*
 * Declares one overloaded pair, WriteValue and ReadValue, for each type that an interaction can
 * take as an argument, and similar pairs for input events. The Interaction template calls them
 * once for each key and argument, so a function with keys compiles only if its argument types are
 * covered here. The value written under a key is read back under the same key.
 */
#pragma once
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2.h"
#include "model/elements/KeyPoint.h"
#include "model/products/ConstructiveAperture.h"

// Writes and reads the arguments of interactions in recordings. Reading raises a FormatError for a value that is
// missing or has the wrong type.
// Not used by the planner.
namespace tessor {

// Declared without their values, which is enough to pass them by value or reference. It works
// because a scoped enum has the underlying type int unless another is given; a definition with
// another type would have to repeat it here.
enum class EditType;
enum class WallIterationType;
struct KeyboardEvent;
struct TouchEvent;

void WriteValue(nlohmann::ordered_json& data, std::string_view key, Distance value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, Distance2 value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, Distance3 value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, Angle value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, Float2 value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, float value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, int value);
// A string literal passed as the value would choose this overload, since a pointer converts to
// bool more readily than to std::string. Wrap literals in std::string.
void WriteValue(nlohmann::ordered_json& data, std::string_view key, bool value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, const std::string& value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, KeyPoint value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, OpeningDirections value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, HingesDirections value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, EditType value);
void WriteValue(nlohmann::ordered_json& data, std::string_view key, WallIterationType value);

// The result is assigned through a reference, so the type of the caller's variable selects the
// format. A non-const reference doesn't convert: an int variable can't be filled by the float
// overload.
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, Distance& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, Distance2& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, Distance3& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, Angle& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, Float2& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, float& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, int& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, bool& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, std::string& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, KeyPoint& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, OpeningDirections& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, HingesDirections& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, EditType& value);
void ReadValue(const nlohmann::ordered_json& data, std::string_view key, WallIterationType& value);

// Input events are recorded as their fields.
void WriteEvent(nlohmann::ordered_json& data, const TouchEvent& e);
// The caller provides the event, whereas DeserializeKeyboardEvent returns a new one.
void ReadEvent(const nlohmann::ordered_json& data, TouchEvent& e);

namespace KeyboardEventSerializer {
void SerializeKeyboardEvent(nlohmann::ordered_json& data, const KeyboardEvent& e);
KeyboardEvent DeserializeKeyboardEvent(const nlohmann::ordered_json& data);  // the event's TargetView stays empty
}  // namespace KeyboardEventSerializer

}  // namespace tessor
