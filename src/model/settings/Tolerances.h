#pragma once

// How near two lengths must be, in mm, to count as the same. A tolerance that has another reason is named where it is
// used.
namespace tessor::Tolerances {

// Lengths that differ by less are equal. Floats and the seven digits of a file resolve this up to 100 m from the
// origin.
inline constexpr float Rounding = 0.01f;

// Things nearer than this touch, and a narrower strip is no part of a surface: snapping may leave a box that far off
// its wall.
inline constexpr float Touching = 0.1f;

// Nobody can tell lengths apart that differ by less.
inline constexpr float Unseen = 1;

}  // namespace tessor::Tolerances
