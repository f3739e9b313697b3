#include "commands/updates/FaceRelations.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <unordered_map>
#include <unordered_set>

#include "commands/updates/Solids.h"
#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/ShapeComparator.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Bindings.h"
#include "model/room/ElementOrder.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using Box = BoundingBoxN<Float2>;

// A face with the bounds that the search for neighbouring faces needs, computed once.
struct Candidate {
  size_t Index;
  const ConstructionFace* Face;
  const Construction* Parent;
  CoordinateSpace2d Plane;
  Box Bounds;                      // the face's bounds in the coordinates of Plane
  BoundingBoxN<Float3> Surrounds;  // the bounding box in 3D
};

std::vector<FaceRelations::FaceOfElement> GetFaces(const Room& room) {
  std::vector<FaceRelations::FaceOfElement> faces;
  const auto add = [&](const Ref<ModelObject>& element, const Construction& owner) {
    for (const Ref<ConstructionFace>& face : owner.AllFaces())
      if (face) faces.push_back({face, element});
  };
  for (const Ref<Wall>& wall : OrderWalls(room)) add(wall, *wall);
  for (const Ref<Mural>& mural : OrderMurals(room)) add(mural, *mural);
  for (const Ref<RoofBevel>& bevel : room.RoofBevels) add(bevel, *bevel);
  for (const Ref<Aperture>& aperture : room.Apertures) add(aperture, *aperture->FrontHalf);
  add(room.Floor, *room.Floor);
  add(room.Ceiling, *room.Ceiling);
  return faces;
}

std::vector<Candidate> GetCandidates(const std::vector<FaceRelations::FaceOfElement>& faces) {
  std::vector<Candidate> candidates;
  for (size_t i = 0; i < faces.size(); i++) {
    const ConstructionFace& face = *faces[i].Face;
    if (!face.CoordinateSpace) {
      OrvLogger::Error("A face has no plane, so it is left out when touching faces are looked for.");
      continue;
    }
    if (face.Area.IsEmpty()) continue;
    const Box bounds = Geom2D::Convert::ToBoundingBox(face.Area.GetBounds());
    const auto surrounds = BoundingBoxN<Float3>::FromPoints(
        face.CoordinateSpace->ToGlobalSpace(std::span<const Float2>(GetPolygon(bounds))));
    const Ref<Construction> parent = face.Parent;
    candidates.push_back({i, &face, parent.get(), *face.CoordinateSpace, bounds, surrounds});
  }
  return candidates;
}

// Calls `use` for each pair of faces whose 3D bounds nearly touch. The face with the lower index is passed first, so
// that the result doesn't depend on where the faces are.
template <class Use>
void ForEachNearPair(std::vector<Candidate> candidates, Use use) {
  constexpr float near = 2;
  std::ranges::sort(candidates, {}, [](const Candidate& face) { return face.Surrounds.Minimum.X; });
  for (auto a = candidates.begin(); a != candidates.end(); ++a)
    for (auto b = a + 1; b != candidates.end() && b->Surrounds.Minimum.X <= a->Surrounds.Maximum.X + near; ++b)
      if (a->Surrounds.Intersects(b->Surrounds, near)) a->Index < b->Index ? use(*a, *b) : use(*b, *a);
}

// Whether the boxes overlap by more than the tolerance; boxes that only touch don't overlap.
bool Overlap(const Box& a, const Box& b) {
  const Float2 common = Float2::Minimize(a.Maximum, b.Maximum) - Float2::Maximize(a.Minimum, b.Minimum);
  return common.X > Tolerances::Touching && common.Y > Tolerances::Touching;
}

Box GetBoundsIn(const CoordinateSpace2d& plane, const Candidate& face) {
  std::array<Float2, 4> corners = GetPolygon(face.Bounds);
  for (Float2& corner : corners) corner = plane.Project(face.Plane.ToGlobalSpace(corner));
  return Box::FromPoints(corners);
}

// Compares two normals by the length of their difference. Compared axis by axis, the answer would change when the room
// is rotated.
bool PointTheSameWay(Float3 normal, Float3 other, float epsilon) {
  return (normal - other).LengthSquared() <= epsilon * epsilon;
}

// The two faces must be about parallel. Their gap is measured in the middle of what their bounds have in common: at a
// plane's origin, which may be metres away, the slightest tilt would part them.
bool LieInOnePlane(const Candidate& a, const Candidate& b) {
  const Box other = GetBoundsIn(a.Plane, b);
  const Float2 middle =
      (Float2::Maximize(a.Bounds.Minimum, other.Minimum) + Float2::Minimize(a.Bounds.Maximum, other.Maximum)) / 2;
  const float gap = Float3::Dot(a.Plane.ToGlobalSpace(middle) - b.Plane.OriginNative, b.Plane.Normal);
  return std::abs(gap) <= Tolerances::Touching;
}

// Whether two faces that are about parallel lie in one plane with overlapping bounds.
bool ShareAnArea(const Candidate& a, const Candidate& b) {
  return LieInOnePlane(a, b) && Overlap(a.Bounds, GetBoundsIn(a.Plane, b)) &&
         Overlap(b.Bounds, GetBoundsIn(b.Plane, a));
}

bool LieOnEachOther(const Candidate& a, const Candidate& b) {
  return PointTheSameWay(a.Plane.Normal, -b.Plane.Normal, Settings::OverlapIndicatorEpsilon) && ShareAnArea(a, b);
}

bool IsOfOpening(const Candidate& face) { return dynamic_cast<const HalfAperture*>(face.Parent); }

// Whether the face is an outer side of a wall or roof slope.
bool IsOutside(const Candidate& face) {
  if (const auto* wall = dynamic_cast<const Wall*>(face.Parent)) return wall->BackFace.get() == face.Face;
  const auto* slope = dynamic_cast<const RoofBevel*>(face.Parent);
  return slope && (slope->BackFace.get() == face.Face || slope->LeftBackFace.get() == face.Face ||
                   slope->RightBackFace.get() == face.Face);
}

bool IsMouth(const Candidate& face) {
  const auto* half = dynamic_cast<const HalfAperture*>(face.Parent);
  return half && (half->FrontFace.get() == face.Face || half->BackFace.get() == face.Face);
}

bool LieSideBySide(const Candidate& a, const Candidate& b, bool isRoomEnclosed) {
  const float epsilon = Settings::AdjointIndicatorEpsilon;
  if (!a.Face->CanJoin() || !b.Face->CanJoin() || !PointTheSameWay(a.Plane.Normal, b.Plane.Normal, epsilon))
    return false;
  if (!LieInOnePlane(a, b)) return false;
  // Near a corner a reveal can be in line with the back of the next wall, and a block that goes through a wall can end
  // with its back. Outdoors must not be tiled along with them.
  if (IsOutside(a) != IsOutside(b) && (isRoomEnclosed || IsOfOpening(a) || IsOfOpening(b))) return false;
  const Area other = Geom2D::AreaTools::ReprojectAreaOnTarget(b.Face->Area, b.Plane, a.Plane);
  if (Geom2D::ShapeComparator::IsAjusted(a.Face->Area, other)) return true;
  // Overlapping faces are joined even if they share no edge, or their common part would be tiled twice.
  return !IsMouth(a) && !IsMouth(b) && Surfaces::HaveAPartInCommon(a.Face->Area, other);
}

bool IsThreshold(const Candidate& face, const Candidate& level) {
  return PointTheSameWay(face.Plane.Normal, level.Plane.Normal, Settings::OverlapIndicatorEpsilon) &&
         IsOfOpening(face) && ShareAnArea(face, level);
}

// Whether `cap`, a narrow side face of a wall or roof slope, stands in the way through an opening, as where a slope
// ends beside its window. `mouth` is the front or back face of the opening.
bool IsInPassage(const Candidate& cap, const Candidate& mouth) {
  constexpr float edgeOn = 0.1f;
  return std::abs(Float3::Dot(cap.Plane.Normal, mouth.Plane.Normal)) > edgeOn &&
         Overlap(mouth.Bounds, GetBoundsIn(mouth.Plane, cap));
}

// An opening goes through the whole thickness of its wall or slope, so it is also cut out of the narrow side faces
// (caps) that stand in its way. A wall has such a slanted end at a corner with a thicker wall.
void AddCutoutsOfCaps(const Room& room, const std::vector<Candidate>& candidates,
                      std::vector<std::vector<size_t>>& cutouts) {
  for (const Ref<Aperture>& aperture : room.Apertures) {
    const Ref<ModelObject> host = RoomExtensions::GetBoundParent(room, *aperture);
    const auto mouth = std::ranges::find(candidates, aperture->FrontHalf->FrontFace.get(), &Candidate::Face);
    if (mouth == candidates.end()) continue;
    for (const Candidate& cap : candidates) {
      if (cap.Parent != host.get() || cap.Face->CanJoin() || !IsInPassage(cap, *mouth)) continue;
      cutouts[cap.Index].push_back(mouth->Index);
      cutouts[mouth->Index].push_back(cap.Index);
    }
  }
}

// The members of each group of two or more faces. `firsts` holds, for each face, the lowest index in its group.
std::vector<std::vector<size_t>> CollectGroups(const std::vector<size_t>& firsts) {
  std::vector<std::vector<size_t>> members(firsts.size());
  for (size_t i = 0; i < firsts.size(); i++) members[firsts[i]].push_back(i);
  std::erase_if(members, [](const std::vector<size_t>& group) { return group.size() < 2; });
  return members;
}

void AddCutouts(const FaceRelations& relations, std::vector<Ref<IIndicator>>& indicators) {
  const auto& faces = relations.Faces;
  for (size_t i = 0; i < faces.size(); i++)
    for (const size_t j : relations.Cutouts[i]) {
      if (j < i) continue;
      const int priority = faces[i].IsFloorOrCeiling() || faces[j].IsFloorOrCeiling() ? 1 : 0;
      indicators.push_back(New<SurfaceCutoutIndicator>(faces[i].Face, faces[j].Face, priority));
    }
}

// The sides of a mural as seen from above.
std::vector<LineSegment> GetTopViewSides(const Mural& mural) {
  std::vector<LineSegment> sides;
  for (const Ref<ConstructionFace>& face : mural.AllFaces()) {
    // The bounds of a level face can reach past its outline, which the upright faces follow.
    const bool isUpright = face->CoordinateSpace && std::abs(face->CoordinateSpace->Normal.Z) < 0.5f;
    if (!isUpright || face->Area.IsEmpty()) continue;
    std::vector<Float2> corners;
    for (const Float2 corner : GetPolygon(Geom2D::Convert::ToBoundingBox(face->Area.GetBounds())))
      corners.push_back(face->CoordinateSpace->ToGlobalSpace(corner).XY());
    std::ranges::copy(PolygonTools::GetSegments(corners, true), std::back_inserter(sides));
  }
  return sides;
}

// A thing before a wall: X runs along the wall's inner side, Y from there into the room.
struct BeforeWall {
  Ref<tessor::Wall> Wall;
  Box Place;
};

// Where a thing with this outline is before the wall, if it is there at all. What lies past an end of the wall doesn't
// count: beside a chimney breast, a thing that is as deep as it stands at its side, not at its front.
std::optional<BeforeWall> FindPlaceBefore(const Ref<Wall>& wall, const std::vector<LineSegment>& outline) {
  const LineSegment inner = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
  const Float2 along = DirectionTo(inner.Start, inner.End);
  const auto locate = [&](Float2 point) {
    return Float2(Float2::Dot(point - inner.Start, along), Float2::Dot(point - inner.Start, along.CwOrt()));
  };
  std::vector<Float2> points;
  for (const LineSegment& side : outline) {
    Float2 from = locate(side.Start), to = locate(side.End);
    if (from.X > to.X) std::swap(from, to);
    if (to.X < 0 || from.X > inner.Length()) continue;
    const auto at = [&](float x) {
      return from.X < to.X ? Float2::Lerp(from, to, (x - from.X) / (to.X - from.X)) : from;
    };
    points.insert(points.end(), {at(std::max(from.X, 0.0f)), at(std::min(to.X, inner.Length()))});
  }
  if (points.empty()) return {};
  const BeforeWall thing{wall, Box::FromPoints(points)};
  return thing.Place.GetDimensions().X > Tolerances::Touching ? std::optional(thing) : std::nullopt;
}

// The straight way from a thing to the wall's inner side, if the thing stands at the wall or at what is built before it
// as far as `front`.
std::optional<LineSegment> FindWayToWall(const BeforeWall& thing, float front) {
  const auto [wall, place] = thing;
  const float reach = Settings::ProximityIndicatorDistance.ToMM() + Tolerances::Touching;
  if (place.Minimum.Y > std::max(reach, front + Tolerances::Touching) ||
      place.Maximum.Y < -wall->Thickness.ToMM() - reach)
    return {};
  constexpr float within = 1;  // the way begins in the thing, so that it also crosses a wall that the thing touches
  const float start = place.Maximum.Y < 0 ? place.Maximum.Y - within : std::max(place.Minimum.Y, 0.0f) + within;
  const LineSegment inner = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
  const Float2 along = DirectionTo(inner.Start, inner.End), foot = inner.Start + along * place.GetCenter().X;
  return LineSegment(foot + along.CwOrt() * start, foot);
}

bool HasBackTo(const Wall& wall, const BoxObjectPositionInfo& box) {
  const LineSegment inner = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  const auto at = [&](KeyPoint point) {
    return BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(box, point).ToMM();
  };
  constexpr float nearlySquare = 0.99f;  // to 8°
  return Float2::Dot(DirectionTo(at(KeyPoint::TopMiddle), at(KeyPoint::BottomMiddle)),
                     DirectionTo(inner.Start, inner.End).CwOrt()) > nearlySquare;
}

// How far the blocks between a thing and its wall reach into the room. One that is deeper than wide is a partition.
float GetFrontOfBlocks(const std::vector<BeforeWall>& blocks, const BeforeWall& thing) {
  float front = 0;
  for (const auto& [wall, block] : blocks) {
    const float common =
        std::min(block.Maximum.X, thing.Place.Maximum.X) - std::max(block.Minimum.X, thing.Place.Minimum.X);
    const bool isPartition = block.Maximum.Y > block.GetDimensions().X;
    if (wall == thing.Wall && common > Tolerances::Touching && !isPartition) front = std::max(front, block.Maximum.Y);
  }
  return front;
}

std::vector<Ref<IIndicator>> FindProximities(const Room& room) {
  std::vector<Ref<IIndicator>> indicators;
  const auto find = [&](const Ref<ModelObject>& item, const std::vector<LineSegment>& outline, auto getFront) {
    std::vector<BeforeWall> found;
    for (const Ref<Wall>& wall : room.Walls) {
      const auto thing = FindPlaceBefore(wall, outline);
      const auto way = thing ? FindWayToWall(*thing, getFront(*thing)) : std::nullopt;
      const auto isBetween = [&](const Ref<Wall>& other) {
        return other != wall && WallExtensions::GetInternalSegmentInNativeUnits(*other).IntersectsWith(*way);
      };
      if (!way || std::ranges::any_of(room.Walls, isBetween)) continue;
      indicators.push_back(New<ProximityIndicator>(item, wall));
      found.push_back(*thing);
    }
    return found;
  };

  std::vector<BeforeWall> blocks;
  for (const Ref<Mural>& mural : room.Murals) {
    if (As<SanitaryMural>(mural)) continue;  // a casing goes with its object
    const auto found = find(mural, GetTopViewSides(*mural), [](const BeforeWall&) { return 0.0f; });
    blocks.insert(blocks.end(), found.begin(), found.end());
  }
  // A toilet on a ledge stands at the wall behind the ledge.
  for (const Ref<RoomObject>& object : room.Objects)
    find(object, PolygonTools::GetSegments(Distance2::ToMmArray(GetTopViewPolygon(*object->Position)), true),
         [&](const BeforeWall& thing) {
           return HasBackTo(*thing.Wall, *object->Position) ? GetFrontOfBlocks(blocks, thing) : 0.0f;
         });
  return indicators;
}

}  // namespace

bool FaceRelations::FaceOfElement::IsFloorOrCeiling() const { return As<Floor>(Element) || As<Ceiling>(Element); }

FaceRelations::FaceRelations(const Room& room, const Solids& solids)
    : Faces(GetFaces(room)), Cutouts(Faces.size()), Thresholds(Faces.size()) {
  std::vector<size_t> firsts(Faces.size());
  std::iota(firsts.begin(), firsts.end(), 0);

  const std::vector<Candidate> candidates = GetCandidates(Faces);
  ForEachNearPair(candidates, [&](const Candidate& a, const Candidate& b) {
    if (a.Parent == b.Parent) return;
    if ((IsOfOpening(a) || IsOfOpening(b)) && LieOnEachOther(a, b)) {
      Cutouts[a.Index].push_back(b.Index);
      Cutouts[b.Index].push_back(a.Index);
    } else if (LieSideBySide(a, b, solids.IsEnclosed())) {
      const size_t first = firsts[a.Index], second = firsts[b.Index];
      std::ranges::replace(firsts, std::max(first, second), std::min(first, second));
    }
    // The floor and the ceiling are last in Faces, so in a pair with a reveal they are always b.
    if (IsThreshold(a, b) && Faces[b.Index].IsFloorOrCeiling()) Thresholds[b.Index].push_back(a.Index);
  });
  AddCutoutsOfCaps(room, candidates, Cutouts);
  for (auto* relations : {&Cutouts, &Thresholds})
    for (std::vector<size_t>& partners : *relations) std::ranges::sort(partners);
  Groups = CollectGroups(firsts);
  for (const auto& [face, element] : Faces) Hiders.push_back(solids.FindNear(*face, *element));
}

std::vector<bool> FaceRelations::FindAffected(const ObjectSet& elements,
                                              const std::vector<Ref<IIndicator>>& before) const {
  std::vector<bool> belongs;
  std::unordered_map<const ModelObject*, size_t> places;
  std::unordered_set<const ModelObject*> present;
  for (const auto& [face, element] : Faces) {
    places.emplace(face.get(), belongs.size());
    present.insert(element.get());
    belongs.push_back(elements.Contains(*element));
  }

  std::vector<bool> isAffected = belongs;
  for (size_t i = 0; i < belongs.size(); i++) {
    for (const auto* partners : {&Cutouts[i], &Thresholds[i]})
      for (const size_t partner : *partners) isAffected[i] = isAffected[i] || belongs[partner];
    for (const Ref<ModelObject>& hider : Hiders[i]) isAffected[i] = isAffected[i] || elements.Contains(*hider);
  }

  const auto affect = [&](const ModelObject& face) {
    if (const auto place = places.find(&face); place != places.end()) isAffected[place->second] = true;
  };
  const auto belongsOrIsGone = [&](const ModelObject& face) {
    const auto place = places.find(&face);
    return place == places.end() || belongs[place->second];
  };
  ObjectSet groups;
  for (const Ref<IIndicator>& indicator : before) {
    const Ref<ModelObject> first = indicator->Object1(), second = indicator->Object2();
    if (As<SurfaceJoinIndicator>(indicator)) {
      if (belongsOrIsGone(*first)) groups.Add(second);
    } else if (As<SurfaceOverlapIndicator>(indicator)) {
      if (elements.Contains(*second) || !present.contains(second.get())) affect(*first);
    } else if (indicator->IsIntrusive() && (belongsOrIsGone(*first) || belongsOrIsGone(*second))) {
      affect(*first);
      affect(*second);
    }
  }
  for (const Ref<IIndicator>& indicator : before)
    if (groups.Contains(*indicator->Object2())) affect(*indicator->Object1());
  return isAffected;
}

void UpdateIndicators(Room& room, const FaceRelations& relations) {
  room.Indicators = FindProximities(room);
  AddCutouts(relations, room.Indicators);
  for (size_t i = 0; i < relations.Faces.size(); i++)
    for (const Ref<ModelObject>& hider : relations.Hiders[i])
      room.Indicators.push_back(New<SurfaceOverlapIndicator>(relations.Faces[i].Face, hider));
  for (const std::vector<size_t>& group : relations.Groups) {
    const Ref<SurfaceGroupIdentifier> identifier = New<SurfaceGroupIdentifier>();
    for (const size_t face : group)
      room.Indicators.push_back(New<SurfaceJoinIndicator>(relations.Faces[face].Face, identifier));
  }
}

}  // namespace tessor
