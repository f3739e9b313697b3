/*
 * Computes the axis-parallel bounds of a module's tiles and merges them into the module's outline.
 */
#include "model/tiling/TileModule.h"

#include <cmath>

#include "geometry/Convert.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/AreaTools.h"

namespace tessor {

// A 300 x 600 tile turned by 90° gives about 600 x 300. The absolute values keep both sides
// positive at every angle.
Float2 ModuleElement::TransformedSize() const {
  const double x = std::abs(std::cos(double(Angle.ToRadians()))), y = std::abs(std::sin(double(Angle.ToRadians())));
  return {float(FullSize.X * x + FullSize.Y * y), float(FullSize.X * y + FullSize.Y * x)};
}

Rectangle2D ModuleElement::GetShape() const {
  const Float2 size = TransformedSize();
  const Float2 corner = IsRoot() ? Float2() : ParentMagnets[0].Position - size;
  return {corner.X, corner.Y, size.X, size.Y};
}

Float2 ModuleElement::GetCenterPoint() const { return Geom2D::Convert::Cast(GetShape().Center()); }

// An element turned askew counts with its whole bounding box.
Area TileModule::GetShape() const {
  Geom2D::GeneralPath path;
  for (const ModuleElement& element : Elements) path.Append(element.GetShape(), false);
  return Geom2D::AreaTools::CleanShape(Area(path));
}

}  // namespace tessor
