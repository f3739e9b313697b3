#include "commands/updates/FaceRelations.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <unordered_map>

#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/ShapeComparator.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/room/Bindings.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Box = BoundingBoxN<Float2>;

// What the search needs of a face.
struct Candidate {
  int Index;
  const ConstructionFace* Face;
  const Construction* Parent;
  CoordinateSpace2d Plane;
  Box Bounds;                      // in the plane
  BoundingBoxN<Float3> Surrounds;  // in the room
  float Reach;                     // the largest coordinate of the plane's origin
};

std::vector<FaceRelations::FaceOfElement> GetFaces(const Room& room) {
  std::vector<FaceRelations::FaceOfElement> faces;
  const auto add = [&](const Ref<ModelObject>& element, const Construction& owner) {
    for (const Ref<ConstructionFace>& face : owner.AllFaces())
      if (face) faces.push_back({face, element});
  };
  for (const Ref<Wall>& wall : room.Walls) add(wall, *wall);
  for (const Ref<Mural>& mural : room.Murals) add(mural, *mural);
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
      OrvLogger::Error(
          "One of the walls has null coordinate space when updating indicators. Skipping. If this happens constantly, "
          "please report steps to reproduce to developers! I will buy you a beer if you find a 100% usable steps to "
          "reproduce this crap without clicking all over the place like a madman.");
      continue;
    }
    if (face.Area.IsEmpty()) continue;
    const Float3 origin = face.CoordinateSpace->OriginNative;
    const float reach = std::max({std::abs(origin.X), std::abs(origin.Y), std::abs(origin.Z)});
    const Box bounds = Geom2D::Convert::ToBoundingBox(face.Area.GetBounds());
    const auto surrounds = BoundingBoxN<Float3>::FromPoints(
        face.CoordinateSpace->ToGlobalSpace(std::span<const Float2>(GetPolygon(bounds))));
    const Ref<Construction> parent = face.Parent;
    candidates.push_back({int(i), &face, parent.get(), *face.CoordinateSpace, bounds, surrounds, reach});
  }
  return candidates;
}

// The first of a pair is the one with the lower index, so that nothing depends on where the faces are.
template <class Use>
void ForEachNearPair(std::vector<Candidate> candidates, Use use) {
  constexpr float near = 2;
  std::ranges::sort(candidates, {}, [](const Candidate& face) { return face.Surrounds.Minimum.X; });
  for (auto a = candidates.begin(); a != candidates.end(); ++a)
    for (auto b = a + 1; b != candidates.end() && b->Surrounds.Minimum.X <= a->Surrounds.Maximum.X + near; ++b)
      if (a->Surrounds.Intersects(b->Surrounds, near)) a->Index < b->Index ? use(*a, *b) : use(*b, *a);
}

// Far from the origin, single precision can't tell planes apart that differ by less than this.
bool LieInOnePlane(const Candidate& a, const Candidate& b, float epsilon) {
  constexpr double resolution = 5e-7;
  double distance = 0;
  for (int i = 0; i < 3; i++)
    distance += (double(b.Plane.OriginNative[i]) - a.Plane.OriginNative[i]) * a.Plane.Normal[i];
  return std::abs(distance) <= epsilon + resolution * std::max(a.Reach, b.Reach);
}

// Boxes that only touch don't.
bool Overlap(const Box& a, const Box& b) {
  constexpr float touching = 0.01f;  // what rounding may add
  const Float2 common = Float2::Minimize(a.Maximum, b.Maximum) - Float2::Maximize(a.Minimum, b.Minimum);
  return common.X > touching && common.Y > touching;
}

Box GetBoundsIn(const CoordinateSpace2d& plane, const Candidate& face) {
  std::array<Float2, 4> corners = GetPolygon(face.Bounds);
  for (Float2& corner : corners) corner = plane.Project(face.Plane.ToGlobalSpace(corner));
  return Box::FromPoints(corners);
}

bool LieOnEachOther(const Candidate& a, const Candidate& b) {
  const float epsilon = Settings::OverlapIndicatorEpsilon;
  return (a.Plane.Normal + b.Plane.Normal).EpsilonEquals({}, epsilon) && LieInOnePlane(a, b, epsilon) &&
         Overlap(a.Bounds, GetBoundsIn(a.Plane, b)) && Overlap(b.Bounds, GetBoundsIn(b.Plane, a));
}

bool LieSideBySide(const Candidate& a, const Candidate& b) {
  const float epsilon = Settings::AdjointIndicatorEpsilon;
  if (!a.Face->CanJoin() || !b.Face->CanJoin() || !a.Plane.Normal.EpsilonEquals(b.Plane.Normal, epsilon)) return false;
  return LieInOnePlane(a, b, epsilon) &&
         Geom2D::ShapeComparator::IsAjusted(a.Face->Area,
                                            Geom2D::AreaTools::ReprojectAreaOnTarget(b.Face->Area, b.Plane, a.Plane));
}

bool IsOfOpening(const Candidate& face) { return dynamic_cast<const HalfAperture*>(face.Parent); }

// The members of each group that has several, where `leaders` tells the first member of everyone's group.
std::vector<std::vector<int>> CollectGroups(const std::vector<int>& leaders) {
  std::vector<std::vector<int>> members(leaders.size());
  for (size_t i = 0; i < leaders.size(); i++) members[size_t(leaders[i])].push_back(int(i));
  std::erase_if(members, [](const std::vector<int>& group) { return group.size() < 2; });
  return members;
}

int GetPriority(const FaceRelations::FaceOfElement& a, const FaceRelations::FaceOfElement& b) {
  const auto isLevel = [](const Ref<ModelObject>& element) { return As<Floor>(element) || As<Ceiling>(element); };
  return isLevel(a.Element) || isLevel(b.Element) ? 1 : 0;
}

template <class TIndicator>
void AddPairs(const std::vector<FaceRelations::FaceOfElement>& faces, const std::vector<std::vector<int>>& relations,
              std::vector<Ref<IIndicator>>& indicators) {
  for (size_t i = 0; i < faces.size(); i++)
    for (const int j : relations[i]) {
      const auto &a = faces[i], &b = faces[size_t(j)];
      if (size_t(j) > i) indicators.push_back(New<TIndicator>(a.Face, b.Face, GetPriority(a, b)));
    }
}

}  // namespace

FaceRelations::FaceRelations(const Room& room) : Faces(GetFaces(room)), Cutouts(Faces.size()), Overlaps(Faces.size()) {
  std::vector<int> leaders(Faces.size());
  std::iota(leaders.begin(), leaders.end(), 0);

  ForEachNearPair(GetCandidates(Faces), [&](const Candidate& a, const Candidate& b) {
    if (a.Parent == b.Parent) return;
    if (LieOnEachOther(a, b)) {
      auto& relations = IsOfOpening(a) || IsOfOpening(b) ? Cutouts : Overlaps;
      relations[size_t(a.Index)].push_back(b.Index);
      relations[size_t(b.Index)].push_back(a.Index);
    } else if (LieSideBySide(a, b)) {
      const auto [first, second] = std::minmax(leaders[size_t(a.Index)], leaders[size_t(b.Index)]);
      std::ranges::replace(leaders, int(second), int(first));
    }
  });
  for (auto* relations : {&Cutouts, &Overlaps})
    for (std::vector<int>& partners : *relations) std::ranges::sort(partners);
  Groups = CollectGroups(leaders);
}

std::vector<Ref<IIndicator>> FaceRelations::MakeIndicators() const {
  std::vector<Ref<IIndicator>> indicators;
  AddPairs<SurfaceCutoutIndicator>(Faces, Cutouts, indicators);
  AddPairs<SurfaceOverlapIndicator>(Faces, Overlaps, indicators);
  for (const std::vector<int>& group : Groups) {
    const Ref<SurfaceGroupIdentifier> identifier = New<SurfaceGroupIdentifier>();
    for (const int i : group) indicators.push_back(New<SurfaceJoinIndicator>(Faces[size_t(i)].Face, identifier));
  }
  return indicators;
}

std::vector<bool> FaceRelations::FindAffected(const ObjectSet& elements,
                                              const std::vector<Ref<IIndicator>>& before) const {
  std::vector<bool> belongs;
  std::unordered_map<const ModelObject*, size_t> places;
  for (const auto& [face, element] : Faces) {
    places.emplace(face.get(), belongs.size());
    belongs.push_back(elements.Contains(*element));
  }

  std::vector<bool> isAffected = belongs;
  for (size_t i = 0; i < belongs.size(); i++)
    for (const auto* partners : {&Cutouts[i], &Overlaps[i]})
      for (const int partner : *partners) isAffected[i] = isAffected[i] || belongs[size_t(partner)];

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
    } else if (indicator->IsIntrusive() && (belongsOrIsGone(*first) || belongsOrIsGone(*second))) {
      affect(*first);
      affect(*second);
    }
  }
  for (const Ref<IIndicator>& indicator : before)
    if (groups.Contains(*indicator->Object2())) affect(*indicator->Object1());
  return isAffected;
}

std::vector<Ref<IIndicator>> FindProximities(const Room& room) {
  std::vector<Box> walls;
  for (const Ref<Wall>& wall : room.Walls)
    walls.push_back(Box::FromPoints(Distance2::ToMmArray(GetTopViewWallPolygon(*wall))));

  std::vector<Ref<IIndicator>> indicators;
  const auto find = [&](const Ref<ModelObject>& item, const BoxObjectPositionInfo& position) {
    const Box box = Box::FromPoints(Distance2::ToMmArray(GetTopViewPolygon(position)));
    for (size_t i = 0; i < walls.size(); i++) {
      if (DistanceTo(box, walls[i]) > Settings::ProximityIndicatorDistance) continue;
      const LineSegment between(box.GetCenter(), walls[i].GetCenter());
      const bool isBlocked = std::ranges::any_of(
          walls, [&](const Box& other) { return &other != &walls[i] && between.IntersectsWith(other); });
      if (!isBlocked) indicators.push_back(New<ProximityIndicator>(item, room.Walls[i]));
    }
  };
  for (const Ref<Mural>& mural : room.Murals) find(mural, *mural->Position);
  for (const Ref<RoomObject>& object : room.Objects) find(object, *object->Position);
  return indicators;
}

}  // namespace tessor
