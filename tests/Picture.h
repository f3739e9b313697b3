#pragma once
#include <string>

#include "engine/graphics/Texture.h"

namespace tessor {

// Compares `picture` with tests/pictures/<name>. If they differ, the test fails and the picture is written into
// build/pictures. With STORE_PICTURES=1 in the environment it overwrites the stored picture instead: check it by eye.
void ExpectPicture(const std::string& name, const engine::Texture& picture);

// Writes build/pictures/<name>, for people to look at.
void KeepPicture(const std::string& name, const engine::Texture& picture);
// Describes how two pictures differ; empty if they differ no more than graphics drivers do.
std::string Difference(const engine::Texture& got, const engine::Texture& expected);

}  // namespace tessor
