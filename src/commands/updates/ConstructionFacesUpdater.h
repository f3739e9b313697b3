#pragma once
#include <vector>

#include "utility/Ref.h"

namespace tessor {

struct Aperture;
struct Construction;
struct HalfAperture;
struct ModelObject;
struct Mural;
struct Room;

// Computes the outlines and planes of an element's faces, and fits the Transform of their background regions to them.
namespace ConstructionFacesUpdater {

// Updates the faces of all walls and roof slopes, the floor and the ceiling together, since they bound one another.
// Returns the elements whose faces changed.
std::vector<Ref<ModelObject>> CreateOrUpdateFaces(const Room& room);
// Raises an InvalidOperationError for a corner mural that is bound to no corner.
void CreateOrUpdateFaces(const Room& room, Mural& mural);
// Updates the reveal of a door or window through its host. Raises an InvalidOperationError if it has no host.
void CreateOrUpdateFaces(const Room& room, Aperture& aperture);

// Gives one half of a door or window six new faces without coverings. The front face keeps its plane.
void MakeFaces(HalfAperture& half);

// Fits the Transform of the background regions to the bounds of their faces. A new background region needs this before
// its tiles or texture lie in the right place.
void PlaceBackgrounds(const Construction& construction);

}  // namespace ConstructionFacesUpdater

}  // namespace tessor
