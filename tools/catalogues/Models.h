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

// Builds an object of its "parts", each a loft, a tube or a box that names its look.
std::vector<Solid> ReadModel(const Source& object, const Looks& looks);

// The geometry as catalogues keep it. Its pictures are found in the container of this maker.
webprotocol::SaniGeometryGroup ToMessage(std::span<const Solid> model, const std::string& maker);
std::string TextureFile(const std::string& maker, const Look& look);

// Where another object can be fixed on this one, or this one on another: at "pin" and "sockets".
void AddConnections(webprotocol::SaniObjectData& message, const Source& object, const Float3& smallestCorner);

}  // namespace tessor
