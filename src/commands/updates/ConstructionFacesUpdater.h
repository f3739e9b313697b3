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

// Gives the faces of an element their outlines and planes, and their backgrounds the matching frames.
namespace ConstructionFacesUpdater {

// Walls, roof slopes, floor and ceiling, which bound one another. Returns those whose faces changed.
std::vector<Ref<ModelObject>> CreateOrUpdateFaces(const Room& room);
// Raises an InvalidOperationError for a corner mural that is bound to no corner.
void CreateOrUpdateFaces(const Room& room, Mural& mural);
// The reveal of a door or window through its host. Raises an InvalidOperationError if it has none.
void CreateOrUpdateFaces(const Room& room, Aperture& aperture);

// Six new faces without anything on them. The front stays where it is.
void MakeFaces(HalfAperture& half);

// Lays the textures and tiles of the backgrounds in their place again: a new background doesn't know it.
void PlaceBackgrounds(const Construction& construction);

}  // namespace ConstructionFacesUpdater

}  // namespace tessor
