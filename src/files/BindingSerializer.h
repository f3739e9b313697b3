#pragma once
#include "files/RoomElements.h"
#include "model/text/JsonValues.h"

namespace tessor {

struct Binding;

// Both raise a MissingElementError for a binding of something that the room doesn't have.
namespace BindingSerializer {

Json SerializeBinding(const Binding& binding, const RoomElements& elements);
Ref<Binding> DeserializeBinding(const Json& object, const RoomElements& elements);

}  // namespace BindingSerializer
}  // namespace tessor
