#pragma once
#include <vector>

#include "model/derived/RoofSlope.h"

namespace tessor {

class ConstructionFace;
struct BoxObjectPositionInfo;

// The outlines of a room's walls, roof slopes and ceiling as they follow from its walls, each in the plane of its face.
// Made anew for each update of the faces.
class ConstructionFaceUpdateHelper {
 public:
  explicit ConstructionFaceUpdateHelper(const Room& room);

  Area GetWallFrontArea(const Wall& wall) const;
  Area GetWallBackArea(const Wall& wall) const;

  // These return an empty area for a slope that has no surface in the room.
  Area GetRoofBevelFrontArea(const RoofBevel& bevel) const;
  Area GetRoofBevelBackArea(const RoofBevel& bevel) const;
  Area GetRoofBevelLeftFrontArea(const RoofBevel& bevel) const;
  Area GetRoofBevelLeftBackArea(const RoofBevel& bevel) const;
  Area GetRoofBevelRightFrontArea(const RoofBevel& bevel) const;
  Area GetRoofBevelRightBackArea(const RoofBevel& bevel) const;

  Area GetCeilingArea() const;

  // Makes the caps: the faces that close the body between two faces of a construction, along their outer rings. If the
  // faces are in several pieces, each ring is joined to the ring most like it in place and size.
  static std::vector<Ref<ConstructionFace>> BuildCapFaces(const ConstructionFace& face0, const ConstructionFace& face1);

  // Sets the area and the plane of a face of a box-shaped object. The face's origin is `origin`, a point of
  // objectSpace, plus half of offsetVector, measured from the object's centre. That origin and the two axes are given
  // for the unrotated object, and are then rotated and moved by `position`.
  static void UpdateFace(ConstructionFace& face, const Area& area, Float2 origin, Float3 xAxis, Float3 yAxis,
                         Float3 offsetVector, const BoxObjectPositionInfo& position,
                         const CoordinateSpace2d& objectSpace);

 private:
  const RoofSlope& Find(const RoofBevel& bevel) const;

  const Room& _room;
  const std::vector<RoofSlope> _slopes;
};

}  // namespace tessor
