#pragma once

// Not used by the planner.
namespace tessor::Flatness {

// How far straight lines may leave the curve that they stand for, where a caller has no tolerance of its own.
inline float TheFlatness = 0.0001f;

}  // namespace tessor::Flatness
