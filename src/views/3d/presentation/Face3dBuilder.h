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

// What is needed to build the meshes that cover a face. Joints lie on the face, tiles 3 mm in front of it, and the
// collision hull for picking another 3 mm further.
namespace Face3dBuilder {

struct FaceBuildInfo {
  const ConstructionFace& Face;
  Ref<const Material> DefaultMaterial;  // for regions without a covering
  MaterialLoaderHelper& MaterialLoader;
};

// Calls `onLoad` for each mesh of a region. A mesh with a catalogue material is delivered once that is downloaded,
// provided the returned tokens are still alive.
std::vector<Ref<IDownloadToken>> BuildRegionGeometry(const SurfaceRegion& region, const FaceBuildInfo& info,
                                                     const std::function<void(const MaterialObject&)>& onLoad);

TriangleMesh GenerateHullCollision(const SurfaceRegion& region, const CoordinateSpace2d& space);

// Triangulates an area of the plane `space` into a mesh in the room, which faces along the plane's normal.
TriangleMesh ToMesh(const Geom2D::Area& area, double flatness, const CoordinateSpace2d& space);

}  // namespace Face3dBuilder
}  // namespace tessor
