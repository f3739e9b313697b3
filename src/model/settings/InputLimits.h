#pragma once
#include <cstddef>
#include <cstdint>

#include "math/measurements/Distance.h"

// What a project file or a catalogue may ask of the planner, checked where the value comes in. A sound project stays
// far below each limit; beyond them a few damaged bytes would take all memory or time.
namespace tessor::InputLimits {

// The limit of any position or size: a hundred times a hall of 50 m. A float still resolves millimetres there.
constexpr Distance LongestLength = Distance::FromM(5000);
// The least size of a wall, an opening, a mural or an object: a hundredth of what an input field accepts.
constexpr Distance SmallestSize = Distance::FromMM(0.1f);

// The limit of a project, in bytes. It is in memory as a whole while it is opened or saved, with all its photos.
constexpr std::uint64_t LargestProject = std::uint64_t(2) << 30;

// The limits of one JSON text. For comparison, a furnished bathroom has some 100 KB and 2,000 values.
constexpr std::size_t LargestJson = std::size_t(256) << 20;
constexpr std::size_t MostJsonValues = 5'000'000;
constexpr std::size_t MostJsonKeys = 15'000;  // of one object; a room has one for each wall
constexpr std::size_t DeepestJson = 64;

// The limit of pictures for one tile: each of them costs a mesh and a material in 3D.
constexpr int MostTileVariants = 5'000;

// A region that needs more tiles is left bare, and the report says so. A large real floor can reach this limit, with a
// mosaic of 2 cm on 15 × 15 m: it is as much as can be cut and drawn without a long wait.
constexpr double MostTilesOfRegion = 500'000;

}  // namespace tessor::InputLimits
