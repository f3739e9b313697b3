#pragma once

namespace tessor {

// How a view draws doors and windows.
enum class ApertureLook { None, Plan, Elevation };

}  // namespace tessor
