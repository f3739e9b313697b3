#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "Camera.h"

namespace webprotocol {
class SaniGeometryGroup;
class SaniObjectData;
}  // namespace webprotocol

namespace tessor {

class Source;

using Looks = std::map<std::string, Look>;
Looks ReadLooks(const std::filesystem::path& file);

// Builds the solids of an object from its "parts": each is a loft, a tube or a box, and names its look.
std::vector<Solid> ReadModel(const Source& object, const Looks& looks);

// Converts a model to the catalogue's geometry message. Its texture paths point into the container of `maker`.
webprotocol::SaniGeometryGroup ToMessage(std::span<const Solid> model, const std::string& maker);
std::string TextureFile(const std::string& maker, const Look& look);

// Adds the object's connection points: its "pin", by which it plugs into another object, and the "sockets" into which
// others plug.
void AddConnections(webprotocol::SaniObjectData& message, const Source& object, const Float3& smallestCorner);

}  // namespace tessor
