#pragma once
#include <string_view>

#include "files/RoomElements.h"
#include "model/text/JsonValues.h"

namespace tessor {

struct Binding;

// The stored form of a binding.
namespace BindingSerializer {

// The "type" of each side is this, followed by the name of its class.
inline constexpr std::string_view TypePrefix = "Orvane.Zel.Shared.DataModel.Bindings.";

// Both raise a MissingElementError for a binding of something that the room doesn't have.
Json SerializeBinding(const Binding& binding, const RoomElements& elements);
Ref<Binding> DeserializeBinding(const Json& object, const RoomElements& elements);

}  // namespace BindingSerializer
}  // namespace tessor
