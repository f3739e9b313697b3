#pragma once
#include <functional>
#include <vector>

#include "math/meshes/TriangleMesh.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
class IDownloadToken;
class MaterialLoaderHelper;
struct CoordinateSpace2d;
struct Material;
struct MaterialObject;
struct SurfaceRegion;

namespace Geom2D {
class Area;
}

// What covers a face, as meshes in the room: joints lie on the face, tiles 3 mm in front of it, and what the pointer
// hits another 3 mm further.
namespace Face3dBuilder {

struct FaceBuildInfo {
  const ConstructionFace& Face;
  Ref<const Material> DefaultMaterial;  // of what isn't covered
  MaterialLoaderHelper& MaterialLoader;
};

// Gives the pieces of a region one after the other. Those with a material from a catalogue come when it arrives, as
// long as the returned tokens live.
std::vector<Ref<IDownloadToken>> BuildRegionGeometry(const SurfaceRegion& region, const FaceBuildInfo& info,
                                                     const std::function<void(const MaterialObject&)>& onLoad);

TriangleMesh GenerateHullCollision(const SurfaceRegion& region, const CoordinateSpace2d& space);

// An outline of a plane as triangles in the room, which face along its normal.
TriangleMesh ToMesh(const Geom2D::Area& area, double flatness, const CoordinateSpace2d& space);

}  // namespace Face3dBuilder
}  // namespace tessor
