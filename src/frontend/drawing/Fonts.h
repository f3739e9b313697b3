#pragma once
#include "engine/graphics/Font.h"
#include "utility/Ref.h"

// The fonts of the panels and of the texts in the views.
namespace tessor::Fonts {

const Ref<engine::Font>& Regular();
const Ref<engine::Font>& Strong();

}  // namespace tessor::Fonts
