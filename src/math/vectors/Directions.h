#pragma once
#include <cstdint>
#include <span>

namespace tessor {

struct Float2;

// The way round a ring, seen with y pointing up.
enum class Directions : int32_t { Counterclockwise = -1, Unknown = 0, Clockwise = 1 };

namespace DirectionCalculator {

Directions Flip(Directions dir);

// The winding direction of a ring; Unknown for fewer than three points and for a ring without an area.
Directions GetRingBypassDirection(std::span<const Float2> points);

}  // namespace DirectionCalculator
}  // namespace tessor
