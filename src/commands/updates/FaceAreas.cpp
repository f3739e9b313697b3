#include "commands/updates/FaceAreas.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <span>

#include "commands/updates/AssignArea.h"
#include "commands/updates/UpdateSafely.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// Outlines that run along each other never quite coincide, and each hairline between them would be tiled and ordered.
Area WithoutHairlines(const Area& area) { return Geom2D::AreaTools::RemoveHairlines(area, FaceRelations::Touching); }

Area CleanCut(const Area& area) { return Geom2D::AreaTools::CleanShape(WithoutHairlines(area)); }

// Shares what shows of the face between its background and its regions, the uppermost first. False if each of them has
// its part already.
bool CutRegions(const ConstructionFace& face) {
  const std::vector<Ref<SurfaceRegion>> regions = face.Regions();
  Area free = face.VisibleArea;
  bool isChanged = false;
  for (size_t i = regions.size(); i-- > 0;) {
    const Ref<SurfaceRegion>& region = regions[i];
    Area part = region->OriginalArea;
    part.Intersect(free);
    free.Subtract(region->OriginalArea);
    isChanged |= AssignArea(region->FinalArea, WithoutHairlines(part));
  }
  isChanged |= AssignArea(face.BackgroundRegion->OriginalArea, face.BackgroundArea);
  return AssignArea(face.BackgroundRegion->FinalArea, regions.empty() ? free : WithoutHairlines(free)) || isChanged;
}

// Cuts nothing off the face, but a face without an outline shows no regions either. False if it looks so already.
bool ShowWhole(ConstructionFace& face) {
  face.BackgroundArea = face.VisibleArea = face.Area;
  bool isChanged = AssignArea(face.OverlapArea, {});
  if (face.Area.IsEmpty()) return CutRegions(face) || isChanged;
  isChanged |= AssignArea(face.BackgroundRegion->OriginalArea, face.Area);
  return AssignArea(face.BackgroundRegion->FinalArea, face.Area) || isChanged;
}

// All walls form one closed outline.
bool IsEnclosed(const Room& room) {
  return RoomExtensions::IsClosed(room) &&
         RoomExtensions::EnumerateWallsInDirectOrder(room).size() == room.Walls.size();
}

// The steps of ApplyFaces. Faces are told by their places in FaceRelations::Faces.
class FaceCutter {
 public:
  FaceCutter(const Room& room, const FaceRelations& relations, std::vector<bool> affected)
      : _room(room), _relations(relations), _affected(std::move(affected)), _leaders(Count()), _members(Count()) {
    std::iota(_leaders.begin(), _leaders.end(), 0);
    for (size_t face = 0; face < Count(); face++) _members[face] = {face};
  }

  // A group is covered by its leader, and cut anew as a whole.
  void ChooseLeaders(const ObjectSet& edited) {
    for (const std::vector<size_t>& group : _relations.Groups) {
      const size_t leader = GetPriorityFace(group);
      // Another covering or another order of the walls may have changed the leader, though no face has moved.
      const bool isAffected = std::ranges::any_of(group, [&](size_t face) {
        const bool hasLed = face != leader && !Face(face).VisibleArea.IsEmpty();
        return _affected[face] || hasLed || (Face(leader).VisibleArea.IsEmpty() && edited.Contains(Face(face)));
      });
      _members[leader] = group;
      for (const size_t face : group) {
        _leaders[face] = leader;
        _affected[face] = isAffected;
      }
    }
  }

  // Gives the affected faces their BackgroundArea. Where that changes, the faces that lie on it are affected too.
  void CutOutAndJoin() {
    std::vector<Area> cutOut(Count());
    std::vector<size_t> faces;
    for (size_t face = 0; face < Count(); face++)
      if (_affected[face]) faces.push_back(face);
    for (const size_t face : faces) cutOut[face] = CutOut(face);
    for (const size_t face : faces) {
      if (!AssignArea(Face(face).BackgroundArea, Join(face, cutOut))) continue;
      for (const size_t other : _relations.Overlaps[face]) _affected[other] = _affected[_leaders[other]] = true;
      if (IsSlope(face)) _affected.back() = true;  // the ceiling, of which a slope hides what lies above it
    }
  }

  // Returns the faces that look different now.
  std::vector<Ref<ConstructionFace>> CoverAndCutRegions(const ObjectSet& edited) const {
    std::vector<Ref<ConstructionFace>> changed;
    for (size_t face = 0; face < Count(); face++) {
      if (!_affected[face] && !edited.Contains(Face(face))) continue;
      UpdateSafely([&] {
        const bool isOverlapChanged = _affected[face] && Cover(face);
        if (CutRegions(Face(face)) || isOverlapChanged) changed.push_back(_relations.Faces[face].Face);
      });
    }
    return changed;
  }

 private:
  size_t Count() const { return _relations.Faces.size(); }
  ConstructionFace& Face(size_t face) const { return *_relations.Faces[face].Face; }
  bool IsSlope(size_t face) const { return bool(As<RoofBevel>(_relations.Faces[face].Element)); }
  bool IsOfShell(size_t face) const { return As<Wall>(_relations.Faces[face].Element) || IsSlope(face); }

  // The largest face of the group, and of equally large ones the last that is covered with something.
  size_t GetPriorityFace(const std::vector<size_t>& group) const {
    constexpr double rounding = 1e-4;  // the part of an area by which saving may change it
    size_t leader = group.front();
    double largest = Face(leader).Area.CalculateArea();
    for (const size_t face : std::span(group).subspan(1)) {
      const double size = Face(face).Area.CalculateArea();
      const bool isEqual = std::abs(size - largest) <= rounding * largest;
      if (isEqual ? bool(As<EmptyRegion>(Face(face).BackgroundRegion)) : size < largest) continue;
      leader = face;
      largest = size;
    }
    return leader;
  }

  // The outline without openings.
  Area CutOut(size_t face) const {
    Area area = Face(face).Area;
    const std::vector<size_t>& cutouts = _relations.Cutouts[face];
    for (const size_t other : cutouts)  // along the opening's normal, since a cap may stand at a slant to it
      area.Subtract(Geom2D::AreaTools::ReprojectAreaFromSource(Face(other).Area, Face(other).CoordinateSpace.value(),
                                                               Face(face).CoordinateSpace.value()));
    return cutouts.empty() ? area : CleanCut(area);
  }

  Area Join(size_t face, const std::vector<Area>& cutOut) const {
    Area area = cutOut[face];
    for (const size_t member : _members[face])
      if (member != face && !cutOut[member].IsEmpty()) area.Add(Project(cutOut[member], Face(member), face));
    return _members[face].size() == 1 ? area : WithoutHairlines(area);
  }

  // Parts the BackgroundArea into what shows and what other faces hide. False if the hidden part is as it was.
  bool Cover(size_t face) const {
    const Area cover = GetCover(face);
    ConstructionFace& target = Face(face);
    Area visible = target.BackgroundArea, hidden;
    if (!cover.IsEmpty()) {
      hidden = visible;
      hidden.Intersect(cover);
      visible.Subtract(cover);
      visible = CleanCut(visible);
    }
    target.VisibleArea = _leaders[face] == face ? visible : Area();
    return AssignArea(target.OverlapArea, hidden);
  }

  Area GetCover(size_t face) const {
    // The floor and the ceiling reach to the walls' outer sides. Caps don't hide all of that: a wall whose front and
    // back a slope cuts differently has no level cap on top.
    const bool endsAtShell = _relations.Faces[face].IsFloorOrCeiling() && IsEnclosed(_room);
    Area cover = endsAtShell ? GetPartBeyondShell(face) : Area();
    for (const size_t member : _members[face])
      for (const size_t other : _relations.Overlaps[member])
        if (!endsAtShell || !IsOfShell(other)) cover.Add(Project(Face(other).BackgroundArea, Face(other), face));
    return cover;
  }

  // Of the floor or the ceiling: what lies within the walls, but for the thresholds, and what lies above the slopes.
  Area GetPartBeyondShell(size_t face) const {
    const Area inside = Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetInnerFloorPolygon(_room));
    Area beyond = Face(face).Area;
    beyond.Subtract(Project(inside, *_room.Floor->Face, face));
    for (const size_t other : _relations.Thresholds[face])
      beyond.Subtract(Project(Face(other).Area, Face(other), face));
    if (&Face(face) != _room.Ceiling->Face.get()) return beyond;
    for (const Ref<RoofBevel>& slope : _room.RoofBevels)
      beyond.Add(Project(slope->FrontFace->Area, *slope->FrontFace, face));
    return beyond;
  }

  // An empty area may be that of a face which has no plane yet.
  Area Project(const Area& area, const ConstructionFace& from, size_t to) const {
    if (area.IsEmpty() || Face(to).Area.IsEmpty()) return {};
    return Geom2D::AreaTools::ReprojectAreaOnTarget(area, from.CoordinateSpace.value(),
                                                    Face(to).CoordinateSpace.value());
  }

  const Room& _room;
  const FaceRelations& _relations;
  std::vector<bool> _affected;                // for each face: whether it is cut anew
  std::vector<size_t> _leaders;               // of each face: itself if it stands alone
  std::vector<std::vector<size_t>> _members;  // that each face covers
};

std::vector<Ref<ConstructionFace>> ShowAllWhole(const FaceRelations& relations, const std::vector<bool>& affected) {
  std::vector<Ref<ConstructionFace>> changed;
  for (size_t i = 0; i < affected.size(); i++) {
    const Ref<ConstructionFace>& face = relations.Faces[i].Face;
    UpdateSafely([&] {
      if (affected[i] && ShowWhole(*face)) changed.push_back(face);
    });
  }
  return changed;
}

}  // namespace

std::vector<Ref<ConstructionFace>> ApplyFaces(const Room& room, const FaceRelations& relations,
                                              std::vector<bool> affected, const ObjectSet& edited) {
  if (room.Walls.empty()) return ShowAllWhole(relations, affected);
  FaceCutter cutter(room, relations, std::move(affected));
  cutter.ChooseLeaders(edited);
  cutter.CutOutAndJoin();
  return cutter.CoverAndCutRegions(edited);
}

}  // namespace tessor
