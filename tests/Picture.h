#pragma once
#include <string>

#include "engine/graphics/Texture.h"

namespace tessor {

// Compares with tests/pictures/<name>. When they differ, the test fails and the picture is written into build/pictures.
// With STORE_PICTURES=1 in the environment it takes the stored one's place instead: look at it.
void ExpectPicture(const std::string& name, const engine::Texture& picture);

// Writes build/pictures/<name>, for people to look at.
void KeepPicture(const std::string& name, const engine::Texture& picture);
// How two pictures differ by more than drivers do; empty: they don't.
std::string Difference(const engine::Texture& got, const engine::Texture& expected);

}  // namespace tessor
