#pragma once
#include <unordered_map>
#include <vector>

#include "commands/updates/ObjectSet.h"
#include "geometry/shapes/Area.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

class ConstructionFace;
struct Room;
struct Slit;
struct SolidSide;

// What is solid in a room: the walls, the murals with the slits beside them, and all that lies below the floor and
// above the ceiling and the roof slopes, but for the ways through their openings. For a mural that goes through the
// wall of a closed room, all outside is solid too. The part of a face that has something solid close before it is
// hidden: nobody can see it, or cover it with tiles.
class Solids {
 public:
  explicit Solids(const Room& room);

  // `element` is the face's element; for a face of a reveal, the aperture. What the elements `without` hide doesn't
  // count.
  Area GetHiddenPart(const ConstructionFace& face, const ModelObject& element, const ObjectSet& without = {}) const;
  // The elements that can hide a part of the face. In a closed room these include all at which the floor and the
  // ceiling end.
  std::vector<Ref<ModelObject>> FindNear(const ConstructionFace& face, const ModelObject& element) const;

  // Whether all walls form a single closed outline. The floor and the ceiling then end there, and of the solids only
  // murals hide more of them.
  bool IsEnclosed() const { return _isEnclosed; }

 private:
  // A shell is a wall or a roof slope, a slab all below the floor or above the ceiling, and a way the hole of an
  // opening.
  enum class Kind { Shell, Slab, Outdoors, Mural, Slit, Way };
  // An outline without curves that is extruded along the normal of its plane, both ways, and of that the part behind
  // each of Ends.
  struct Body {
    Solids::Kind Kind;
    std::vector<Ref<ModelObject>> Elements;  // for a slit all that are around it, else one
    Area Outline;
    CoordinateSpace2d Plane;
    std::vector<CoordinateSpace2d> Ends;
    BoundingBoxN<Float3> Bounds;
    std::vector<Body> Ways = {};  // through the openings of Elements
    bool IsOutdoors = false;      // a mural that stands wholly outside a closed room
  };
  struct Probe;

  void Add(Body body);
  void AddOutdoors(const Room& room);
  void AddWays(const Room& room);
  void AddSlits();
  // Adds the slits between `side`, a side of `body`, and all other bodies to `slits`, and in further rounds those
  // before their mouths.
  void FindSlitsBefore(const SolidSide& side, const Body& body, int rounds, std::vector<Body>& slits) const;
  static Body Fill(const Slit& slit, const Body& body, const Body& other);
  template <class Use>
  void ForEachNear(const ConstructionFace& face, const ModelObject& element, Use use) const;
  static Area GetSection(const Body& body, const Probe& probe);

  bool _isEnclosed;
  std::vector<Body> _bodies;
  std::unordered_map<const ModelObject*, size_t> _places;  // in _bodies, of each element, and of an opening's host
};

}  // namespace tessor
