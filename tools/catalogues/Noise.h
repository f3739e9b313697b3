#pragma once
#include <cstdint>

// Randomness that depends on nothing but its arguments: the same pictures on every machine.
namespace tessor::Noise {

inline std::uint32_t Hash(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
  std::uint32_t hash = a * 0x9E3779B1u ^ (b + 0x7F4A7C15u) * 0x85EBCA77u ^ (c + 0x165667B1u) * 0xC2B2AE3Du;
  hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
  hash = (hash ^ hash >> 12) * 0x297A2D39u;
  return hash ^ hash >> 15;
}

// A pseudo-random number from 0 to 1, always the same for the same arguments.
inline float Random(int a, int b, int c) { return float(Hash(a, b, c) >> 8) / float(1 << 24); }

}  // namespace tessor::Noise
