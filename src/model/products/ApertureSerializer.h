#pragma once
#include <string_view>

#include "utility/Ref.h"

namespace tessor {

struct ConstructiveAperture;

namespace ApertureSerializer {

// Reads the XML in which the catalogue describes a door or window. Raises an error for a description that is malformed
// or has elements that can't be built.
Ref<const ConstructiveAperture> LoadAperture(std::string_view text);

}  // namespace ApertureSerializer

}  // namespace tessor
