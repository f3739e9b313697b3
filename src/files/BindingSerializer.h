#pragma once
#include <string_view>

#include "files/RoomElements.h"
#include "model/text/JsonValues.h"

namespace tessor {

struct Binding;

// Writes and reads a binding as the JSON of a project file.
namespace BindingSerializer {

// The "type" of a binding's parent or child is this prefix, followed by the name of its class.
inline constexpr std::string_view TypePrefix = "Orvane.Zel.Shared.DataModel.Bindings.";

// Both raise a MissingElementError for a binding of something that the room doesn't have.
Json SerializeBinding(const Binding& binding, const RoomElements& elements);
Ref<Binding> DeserializeBinding(const Json& object, const RoomElements& elements);

}  // namespace BindingSerializer
}  // namespace tessor
