#pragma once
#include "commands/core/EditInfos.h"
#include "math/vectors/GeometryTransform.h"

namespace tessor {

// The box that a door or window fills, as it is placed in the scene.
namespace OpeningBox {

GeometryTransform GetTransform(const ApertureEditInfo& opening);  // for a box centred on the origin

}  // namespace OpeningBox
}  // namespace tessor
