#include "commands/updates/ConstructionFacesUpdater.h"

#include <algorithm>
#include <cmath>

#include "commands/updates/AssignArea.h"
#include "commands/updates/FaceRelations.h"
#include "commands/updates/UpdateSafely.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/CapSides.h"
#include "model/derived/ConstructionFaceUpdateHelper.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/WallKnot.h"
#include "model/room/Aperturables.h"
#include "model/room/Bindings.h"
#include "model/settings/Tolerances.h"

namespace tessor::ConstructionFacesUpdater {
namespace {

using Faces = std::vector<Ref<ConstructionFace>>;

constexpr size_t SidesOfReveal = 4, SidesOfCornerMural = 3;

// Sets the face's area and plane, and returns whether either has changed.
bool SetOutline(ConstructionFace& face, const Area& area, const CoordinateSpace2d& plane) {
  const bool isMoved = face.CoordinateSpace != plane;
  face.CoordinateSpace = plane;
  return AssignArea(face.Area, area) || isMoved;
}

// The bounds of the face's outline. A face without extent, such as the floor of a room with fewer than two walls, gets
// the unit square, which is also what it has in a room just opened.
Geom2D::Rectangle2D GetBoundsOrUnitSquare(const ConstructionFace& face) {
  const Geom2D::Rectangle2D bounds = face.Area.GetBounds(), unitSquare(-0.5, -0.5, 1, 1);
  return bounds.Width > 0 && bounds.Height > 0 ? bounds : unitSquare;
}

void PlaceBackground(const ConstructionFace& face, const Geom2D::Rectangle2D& bounds, double angle) {
  face.BackgroundRegion->Transform =
      AffineTransform::CreateTransform(bounds.Width, bounds.Height, angle, Geom2D::Vector2D(bounds.Center()));
}

// Fits the face's BackgroundRegion to `bounds`, and keeps the region's rotation.
void PlaceBackground(const ConstructionFace& face, const Geom2D::Rectangle2D& bounds) {
  PlaceBackground(face, bounds, face.BackgroundRegion->Transform.Angle());
}

// Caps are the narrow faces between the front and the back of a wall or slope. Each existing cap takes the outline of
// the next of newCaps that faces the same way, and so keeps its coverings. A cap without a match stays, with an empty
// area, because commands on the undo stack still refer to it.
void ReshapeCaps(Faces& caps, const std::optional<CoordinateSpace2d>& oldFront, Faces newCaps,
                 const CoordinateSpace2d& front) {
  using namespace CapSides;
  for (const Ref<ConstructionFace>& cap : caps) {
    const Float2 side = GetSide(*cap, oldFront);
    const auto next = std::ranges::find(newCaps, side, [&](const auto& newCap) { return GetSide(*newCap, front); });
    if (next == newCaps.end()) {
      SetOutline(*cap, {}, GetPlaneOnSide(side, front));
    } else {
      SetOutline(*cap, (*next)->Area, *(*next)->CoordinateSpace);
      newCaps.erase(next);
    }
  }
  caps.insert(caps.end(), newCaps.begin(), newCaps.end());
}

bool UpdateWall(const Room& room, Wall& wall, const ConstructionFaceUpdateHelper& outlines) {
  const std::optional<CoordinateSpace2d> oldFront = wall.FrontFace->CoordinateSpace;
  const bool isFrontChanged = SetOutline(*wall.FrontFace, outlines.GetWallFrontArea(wall),
                                         WallExtensions::GetWallFrontFaceCoordinateSpace(wall, room));
  const bool isBackChanged = SetOutline(*wall.BackFace, outlines.GetWallBackArea(wall),
                                        WallExtensions::GetWallBackFaceCoordinateSpace(wall, room));
  if (!isFrontChanged && !isBackChanged) return false;
  ReshapeCaps(wall.AdditionalFaces, oldFront,
              ConstructionFaceUpdateHelper::BuildCapFaces(*wall.FrontFace, *wall.BackFace),
              *wall.FrontFace->CoordinateSpace);
  return true;
}

bool UpdateRoofBevel(const Room& room, RoofBevel& bevel, const ConstructionFaceUpdateHelper& outlines) {
  using namespace RoofBevelExtensions;
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(bevel, room);
  const Ref<Wall> parent = binding ? As<Wall>(binding->Parent->DataModelParent()) : nullptr;
  if (!parent) throw InvalidOperationError("A roof slope must be bound to its wall.");
  const Wall& wall = *parent;

  const std::optional<CoordinateSpace2d> oldFront = bevel.FrontFace->CoordinateSpace;
  bool isChanged = false;
  const auto set = [&](const Ref<ConstructionFace>& face, const Area& area, const CoordinateSpace2d& plane) {
    isChanged |= SetOutline(*face, area, plane);
  };
  set(bevel.FrontFace, outlines.GetRoofBevelFrontArea(bevel), GetRoofBevelFrontFaceCoordinateSpace(bevel, room, wall));
  set(bevel.BackFace, outlines.GetRoofBevelBackArea(bevel), GetRoofBevelBackFaceCoordinateSpace(bevel, room, wall));
  set(bevel.LeftFrontFace, outlines.GetRoofBevelLeftFrontArea(bevel),
      GetRoofBevelLeftFrontFaceCoordinateSpace2D(bevel, room, wall));
  set(bevel.LeftBackFace, outlines.GetRoofBevelLeftBackArea(bevel),
      GetRoofBevelLeftBackFaceCoordinateSpace2D(bevel, room, wall));
  set(bevel.RightFrontFace, outlines.GetRoofBevelRightFrontArea(bevel),
      GetRoofBevelRightFrontFaceCoordinateSpace2D(bevel, room, wall));
  set(bevel.RightBackFace, outlines.GetRoofBevelRightBackArea(bevel),
      GetRoofBevelRightBackFaceCoordinateSpace2D(bevel, room, wall));
  if (!isChanged) return false;

  Faces caps;
  for (const auto& [front, back] :
       {std::pair(bevel.FrontFace, bevel.BackFace), std::pair(bevel.LeftFrontFace, bevel.LeftBackFace),
        std::pair(bevel.RightFrontFace, bevel.RightBackFace)})
    for (const Ref<ConstructionFace>& cap : ConstructionFaceUpdateHelper::BuildCapFaces(*front, *back))
      caps.push_back(cap);
  ReshapeCaps(bevel.AdditionalFaces, oldFront, std::move(caps), *bevel.FrontFace->CoordinateSpace);
  return true;
}

bool UpdateFloor(const Room& room) {
  std::vector<Distance2> knots;
  for (const Ref<Wall>& wall : room.Walls)
    knots.insert(knots.end(), {wall->StartKnot->Location, wall->EndKnot->Location});
  room.Floor->Inside = Distance2Rectangle::FromPoints(knots).value_or(Distance2Rectangle());
  const std::vector<Float2> corners = FloorExtensions::GetOuterFloorPolygon(room);
  const Area area = corners.empty() ? Area() : Geom2D::AreaTools::FromPolygonPoints(corners);
  return SetOutline(*room.Floor->Face, area, FloorExtensions::GetFloorCoordinateSpace(room));
}

bool UpdateCeiling(const Room& room, const ConstructionFaceUpdateHelper& outlines) {
  room.Ceiling->Face->IsReverseIn3D = false;
  return SetOutline(*room.Ceiling->Face, outlines.GetCeilingArea(), FloorExtensions::GetCeilingCoordinateSpace(room));
}

// Depth is the vector along which a mural's outline is extruded, and OutlineHeight the size of that outline along the y
// of its plane.
struct Extrusion {
  Float3 Depth;
  float OutlineHeight;
};

Extrusion GetExtrusion(const Mural& mural) {
  const Float3 size = mural.Position->Scale.ToNativeUnits(), normal = mural.Space.Normal;
  if (normal == Float3::UnitZ()) return {normal * size.Z, size.Y};
  return {normal * size.Y, size.Z};
}

void UpdateSideFaces(Mural& mural, const std::vector<LineSegment>& sides) {
  const CoordinateSpace2d& space = mural.Space;
  const Float3 depth = GetExtrusion(mural).Depth;
  if (mural.Faces.size() != sides.size()) mural.Faces = MuralHelper::CreateEmptyFaces(mural, int(sides.size()));
  for (size_t i = 0; i < sides.size(); i++) {
    const LineSegment& side = sides[i];
    ConstructionFaceUpdateHelper::UpdateFace(*mural.Faces[i], Area(0, 0, side.Length(), depth.Length()), side.Start,
                                             space.ToGlobalSpaceNormal(side.End - side.Start), -space.Normal, depth,
                                             *mural.Position, space);
  }
}

void UpdateTopAndBottom(Mural& mural, const Area& top, const Area& bottom) {
  const CoordinateSpace2d& space = mural.Space;
  const Float3 depth = GetExtrusion(mural).Depth;
  const auto update = ConstructionFaceUpdateHelper::UpdateFace;
  update(*mural.TopFace, top, {}, space.DirectionX, space.DirectionY, depth, *mural.Position, space);
  update(*mural.BottomFace, bottom.Scale(-1, 1), {}, -space.DirectionX, space.DirectionY, -depth, *mural.Position,
         space);
}

// A mural whose outline is stretched to its size: any but a corner mural.
void UpdateStretchedMural(Mural& mural) {
  const Geom2D::Rectangle2D bounds = mural.MuralShape.GetBounds();
  const double scaleX = mural.Position->Scale.X.ToNativeUnits() / bounds.Width;
  const double scaleY = GetExtrusion(mural).OutlineHeight / bounds.Height;

  Area top = mural.MuralShape;
  if (const auto* sanitary = dynamic_cast<const SanitaryMural*>(&mural)) top.Subtract(sanitary->InnerShape);
  const Area outline = mural.MuralShape.Scale(scaleX, scaleY);
  UpdateSideFaces(mural, MuralHelper::GetSideSegments(outline));
  UpdateTopAndBottom(mural, top.Scale(scaleX, scaleY), outline);
}

// The first of a corner mural's Faces is always its front, so that each face keeps its coverings when the corner moves.
// While the walls are in line the faces stay, with empty areas, because commands on the undo stack refer to them.
void UpdateCornerMural(const Room& room, CornerMural& mural) {
  const Ref<WallKnot2> corner = As<WallKnot2>(RoomExtensions::GetBoundParent(room, mural));
  if (!corner) throw InvalidOperationError("Corner mural must be bind to WallKnot2");
  const CornerOutline outline = MuralHelper::GetCornerOutline(mural, *corner);
  mural.Position->Location = {Distance2::FromNativeUnits(outline.Center), mural.Position->Location.Z};
  UpdateTopAndBottom(mural, outline.Triangle, outline.Triangle);

  std::vector<LineSegment> sides = MuralHelper::GetSideSegments(outline.Triangle);
  if (sides.size() == SidesOfCornerMural) {
    std::rotate(sides.begin(), sides.begin() + outline.FrontSide, sides.end());
    UpdateSideFaces(mural, sides);
  } else {
    for (const Ref<ConstructionFace>& face : mural.Faces) SetOutline(*face, {}, *mural.TopFace->CoordinateSpace);
  }
}

void SetCorners(ConstructionFace& face, const CoordinateSpace2d& plane, const std::vector<Float3>& corners) {
  face.CoordinateSpace = plane;
  face.Area = Geom2D::AreaTools::FromPolygonPoints(plane.Project(corners));
}

// How far the frame is from the front of its host, in native units. In walls and slopes the reveal can be covered that
// far, since the rest is outdoors. Both sides of a block are in the room, and a mere hole has no frame.
float GetDistanceToFrame(const Aperture& aperture, const Construction& host) {
  if (dynamic_cast<const Mural*>(&host) || aperture.Data->Elements.empty()) return INFINITY;
  const Distance depth = aperture.DepthInHost();
  return (aperture.OpeningDirection == OpeningDirections::Outside ? aperture.Scale.Y - depth : depth).ToNativeUnits();
}

// An edge of the reveal, from the front of the host past the frame to the other side. In a slope the four edges differ
// in length, because its sides aren't parallel.
struct RevealEdge {
  RevealEdge(Float3 front, Float3 behind, float toFrame) : Front(front), AtFrame(behind), Behind(behind) {
    if (const float length = (behind - front).Length(); toFrame < length)
      AtFrame = Float3::Lerp(front, behind, toFrame / length);
  }

  Float3 Front, AtFrame, Behind;
};

// Divides a side of the reveal, which lies between two edges, at the frame. The part beyond the frame belongs to the
// back half, and can't be covered.
void SetSide(const Aperture& aperture, size_t side, const CoordinateSpace2d& plane, const RevealEdge& first,
             const RevealEdge& second) {
  SetCorners(*aperture.FrontHalf->SideFaces.at(side), plane,
             {first.Front, first.AtFrame, second.AtFrame, second.Front});
  ConstructionFace& beyond = *aperture.BackHalf->SideFaces.at(side);
  SetCorners(beyond, plane, {first.AtFrame, first.Behind, second.Behind, second.AtFrame});
  beyond.OverlapArea = beyond.Area;  // shows it bare in 3D
}

}  // namespace

std::vector<Ref<ModelObject>> CreateOrUpdateFaces(const Room& room) {
  const ConstructionFaceUpdateHelper outlines(room);
  std::vector<Ref<ModelObject>> changed;
  const auto update = [&](const Ref<Construction>& element, auto updateFaces) {
    UpdateSafely(*element, [&] {
      if (!updateFaces()) return;
      PlaceBackgrounds(*element);
      changed.push_back(element);
    });
  };
  for (const Ref<Wall>& wall : room.Walls) update(wall, [&] { return UpdateWall(room, *wall, outlines); });
  for (const Ref<RoofBevel>& bevel : room.RoofBevels)
    update(bevel, [&] { return UpdateRoofBevel(room, *bevel, outlines); });
  update(room.Floor, [&] { return UpdateFloor(room); });
  update(room.Ceiling, [&] { return UpdateCeiling(room, outlines); });
  return changed;
}

void CreateOrUpdateFaces(const Room& room, Mural& mural) {
  if (auto* cornerMural = dynamic_cast<CornerMural*>(&mural)) {
    UpdateCornerMural(room, *cornerMural);
  } else {
    UpdateStretchedMural(mural);
  }
}

void MakeFaces(HalfAperture& half) {
  const auto plane = half.FrontFace ? half.FrontFace->CoordinateSpace : std::nullopt;
  half.FrontFace = New<ConstructionFace>(half, true);
  half.FrontFace->CoordinateSpace = plane;
  half.BackFace = New<ConstructionFace>(half, true);
  half.SideFaces.clear();
  for (size_t i = 0; i < SidesOfReveal; i++) half.SideFaces.push_back(New<ConstructionFace>(half, true));
}

void CreateOrUpdateFaces(const Room& room, Aperture& aperture) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(aperture, room);
  if (!binding) throw InvalidOperationError("An opening must be bound to its host.");
  HalfAperture& half = *aperture.FrontHalf;
  if (!half.FrontFace || !half.BackFace || half.SideFaces.size() != SidesOfReveal) MakeFaces(half);
  if (aperture.BackHalf->SideFaces.size() != SidesOfReveal) MakeFaces(*aperture.BackHalf);

  const Ref<Construction> host = BindingHelper::GetBindedParentConstruction(*binding);
  const AperturableData side = BindingHelper::GetSideOfHost(host, aperture);
  const CoordinateSpace2d& front = side.CoordinateSpace;
  const CoordinateSpace2d& back = side.OppositeConstructionFace->CoordinateSpace.value();
  const auto makeEdge = [&](Float3 corner, float toFrame) {
    return RevealEdge(corner, back.ToGlobalSpace(back.ReprojectPoint(front.Project(corner), front)), toFrame);
  };

  const BlockCornerPoints corners = ApertureExtensions::GetCorners(aperture);
  const float toFrame = GetDistanceToFrame(aperture, *host);
  const RevealEdge leftTop = makeEdge(corners.LeftTopFront, toFrame),
                   rightTop = makeEdge(corners.RightTopFront, toFrame),
                   rightBottom = makeEdge(corners.RightBottomFront, toFrame),
                   leftBottom = makeEdge(corners.LeftBottomFront, toFrame);

  const BlockCoordinateSpaces planes = ApertureExtensions::GetSpacesInverted(aperture);
  SetCorners(*half.FrontFace, planes.Front, {leftTop.Front, rightTop.Front, rightBottom.Front, leftBottom.Front});
  SetCorners(*half.BackFace, CoordinateSpace2d::FromPoints(rightTop.Behind, rightBottom.Behind, leftTop.Behind),
             {leftTop.Behind, rightTop.Behind, rightBottom.Behind, leftBottom.Behind});
  SetSide(aperture, 0, planes.Left, leftTop, leftBottom);
  SetSide(aperture, 1, planes.Top, leftTop, rightTop);
  SetSide(aperture, 2, planes.Right, rightTop, rightBottom);
  const bool isOnFloor = leftBottom.Front.Z < Tolerances::Touching;  // the floor goes on under the door
  const float alongFloor = isOnFloor ? INFINITY : toFrame;
  SetSide(aperture, 3, planes.Bottom, makeEdge(leftBottom.Front, alongFloor), makeEdge(rightBottom.Front, alongFloor));
  PlaceBackgrounds(half);
}

void PlaceBackgrounds(const Construction& construction) {
  if (const auto* wall = dynamic_cast<const Wall*>(&construction)) {
    PlaceBackground(*wall->FrontFace, GetBoundsOrUnitSquare(*wall->FrontFace));
  } else if (const auto* bevel = dynamic_cast<const RoofBevel*>(&construction)) {
    const Geom2D::Rectangle2D bounds = GetBoundsOrUnitSquare(*bevel->FrontFace);
    PlaceBackground(*bevel->FrontFace, bounds);
    PlaceBackground(*bevel->BackFace, bounds);
  } else if (const auto* floor = dynamic_cast<const Floor*>(&construction)) {
    PlaceBackground(*floor->Face, GetBoundsOrUnitSquare(*floor->Face));
  } else if (dynamic_cast<const HalfAperture*>(&construction)) {
    for (const Ref<ConstructionFace>& face : construction.AllFaces()) {
      const Geom2D::Rectangle2D bounds = GetBoundsOrUnitSquare(*face);
      const Geom2D::Vector2D center(bounds.Center());
      face->BackgroundRegion->Transform = AffineTransform::CreateTransform(bounds.Height, bounds.Width, 0, center);
    }
  } else if (dynamic_cast<const Mural*>(&construction)) {
    for (const Ref<ConstructionFace>& face : construction.AllFaces())
      PlaceBackground(*face, GetBoundsOrUnitSquare(*face), 0);
  }
}

}  // namespace tessor::ConstructionFacesUpdater
