#include "commands/updates/FaceAreas.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <span>

#include "commands/updates/AssignArea.h"
#include "commands/updates/Solids.h"
#include "commands/updates/UpdateSafely.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoofBevel.h"

namespace tessor {
namespace {

// Removes slivers left by rounding: outlines that run along each other never quite coincide, and each sliver between
// them would be tiled and counted in the parts list.
Area WithoutHairlines(const Area& area) { return Geom2D::AreaTools::RemoveHairlines(area, FaceRelations::Touching); }

Area CleanCut(const Area& area) { return Geom2D::AreaTools::CleanShape(WithoutHairlines(area)); }

// Divides the face's VisibleArea among its regions, the uppermost first, and gives the rest to the background. Returns
// whether the area of any of them changed.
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

// Makes the whole face visible, without cuts; only a face with an empty outline has its regions clipped away. Returns
// whether anything changed.
bool ShowWhole(ConstructionFace& face) {
  face.BackgroundArea = face.VisibleArea = face.Area;
  bool isChanged = AssignArea(face.OverlapArea, {});
  if (face.Area.IsEmpty()) return CutRegions(face) || isChanged;
  isChanged |= AssignArea(face.BackgroundRegion->OriginalArea, face.Area);
  return AssignArea(face.BackgroundRegion->FinalArea, face.Area) || isChanged;
}

// The steps of ApplyFaces. Faces are identified by their indices in FaceRelations::Faces.
class FaceCutter {
 public:
  FaceCutter(const Room& room, const Solids& solids, const FaceRelations& relations, std::vector<bool> affected)
      : _room(room),
        _solids(solids),
        _relations(relations),
        _affected(std::move(affected)),
        _hasNewOverlap(Count()),
        _leaders(Count()),
        _members(Count()) {
    std::iota(_leaders.begin(), _leaders.end(), 0);
    for (size_t face = 0; face < Count(); face++) _members[face] = {face};
  }

  // Picks the leader of each group of joined faces: the face whose coverings spread over the whole group. If one member
  // is affected, all are.
  void ChooseLeaders(const ObjectSet& edited) {
    for (const std::vector<size_t>& group : _relations.Groups) {
      const size_t leader = GetPriorityFace(group);
      // The group's areas must also be recomputed if another of its faces now leads it (see GetPriorityFace). A new
      // covering or a new order of the walls can cause that without any face moving.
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

  // Recomputes the areas of each face marked in _affected, but not those of its regions.
  void CutAndJoin() {
    std::vector<Area> cutOut(Count()), free(Count());
    const std::vector<size_t> faces = GetAffected();
    for (const size_t face : faces)
      UpdateSafely(*_relations.Faces[face].Element, [&] {
        cutOut[face] = CutOut(face);
        free[face] = Hide(face, cutOut[face]);
      });
    for (const size_t face : faces) {
      Face(face).BackgroundArea = Join(face, cutOut);
      Face(face).VisibleArea = _leaders[face] == face ? Join(face, free) : Area();
    }
  }

  // Returns the faces that look different now.
  std::vector<Ref<ConstructionFace>> CoverAndCutRegions(const ObjectSet& edited) const {
    std::vector<Ref<ConstructionFace>> changed;
    for (size_t face = 0; face < Count(); face++) {
      if (!_affected[face] && !edited.Contains(Face(face))) continue;
      UpdateSafely(*_relations.Faces[face].Element, [&] {
        if (CutRegions(Face(face)) || _hasNewOverlap[face]) changed.push_back(_relations.Faces[face].Face);
      });
    }
    return changed;
  }

 private:
  size_t Count() const { return _relations.Faces.size(); }
  ConstructionFace& Face(size_t face) const { return *_relations.Faces[face].Face; }
  std::vector<size_t> GetAffected() const {
    std::vector<size_t> faces;
    for (size_t face = 0; face < Count(); face++)
      if (_affected[face]) faces.push_back(face);
    return faces;
  }

  bool IsCovered(size_t face) const {
    return std::ranges::any_of(ConstructionFaceExtensions::GetRegionsOfType<SurfaceRegion>(Face(face)),
                               [](const auto& region) { return !As<EmptyRegion>(region); });
  }

  // The largest covered face of the group, so that a bare face beside it strips nothing. If all are bare, the largest.
  // Of equally large ones, the last covered or the first bare one.
  size_t GetPriorityFace(const std::vector<size_t>& group) const {
    constexpr double rounding = 1e-4;  // relative error of an area after saving and loading
    size_t leader = group.front();
    double largest = Face(leader).Area.CalculateArea();
    for (const size_t face : std::span(group).subspan(1)) {
      const double size = Face(face).Area.CalculateArea();
      const bool isCovered = IsCovered(face), isEqual = std::abs(size - largest) <= rounding * largest;
      if (isEqual || isCovered != IsCovered(leader) ? !isCovered : size < largest) continue;
      leader = face;
      largest = size;
    }
    return leader;
  }

  // The part of the face that could be covered if nothing hid it.
  Area CutOut(size_t face) const {
    Area area = Face(face).Area;
    if (_relations.Cutouts[face].empty()) return area;
    for (const size_t other : _relations.Cutouts[face])  // along the opening's normal, as the face may be slanted
      area.Subtract(Geom2D::AreaTools::ReprojectAreaFromSource(Face(other).Area, Face(other).CoordinateSpace.value(),
                                                               Face(face).CoordinateSpace.value()));
    return CleanCut(area);
  }

  Area Join(size_t face, const std::vector<Area>& cutOut) const {
    Area area = cutOut[face];
    for (const size_t member : _members[face])
      if (member != face && !cutOut[member].IsEmpty()) area.Add(Project(cutOut[member], Face(member), face));
    return _members[face].size() == 1 ? area : WithoutHairlines(area);
  }

  // Moves what is hidden of `area`, the face without its openings, to the face's OverlapArea, and returns the rest.
  Area Hide(size_t face, const Area& area) {
    const Area cover = GetCover(face);
    Area visible = area, hidden;
    if (!cover.IsEmpty()) {
      hidden = area;
      hidden.Intersect(cover);
      visible.Subtract(cover);
      visible = CleanCut(visible);
    }
    _hasNewOverlap[face] = AssignArea(Face(face).OverlapArea, hidden);
    return visible;
  }

  // In a closed room, the floor and the ceiling reach to the walls' outer sides, and the margin outside the room's
  // inner outline is hidden here.
  Area GetCover(size_t face) const {
    const bool endsAtShell = _relations.Faces[face].IsFloorOrCeiling() && _solids.IsEnclosed();
    Area cover = endsAtShell ? GetPartBeyondShell(face) : Area();
    cover.Add(_solids.GetHiddenPart(Face(face), *_relations.Faces[face].Element));
    return cover;
  }

  // The hidden part of the floor or the ceiling: what lies under or over the walls, except the thresholds of openings,
  // and for the ceiling also what lies above the slopes.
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

  // Projects an area onto the face with the index `to`. Empty areas return early, since their faces may have no plane
  // yet.
  Area Project(const Area& area, const ConstructionFace& from, size_t to) const {
    if (area.IsEmpty() || Face(to).Area.IsEmpty()) return {};
    return Geom2D::AreaTools::ReprojectAreaOnTarget(area, from.CoordinateSpace.value(),
                                                    Face(to).CoordinateSpace.value());
  }

  const Room& _room;
  const Solids& _solids;
  const FaceRelations& _relations;
  std::vector<bool> _affected;       // for each face: whether its areas must be recomputed
  std::vector<bool> _hasNewOverlap;  // for each face: whether its OverlapArea changed
  std::vector<size_t> _leaders;      // for each face: the joined face whose coverings spread over it, or itself
  std::vector<std::vector<size_t>> _members;  // for each face: the joined faces that its coverings spread over
};

std::vector<Ref<ConstructionFace>> ShowAllWhole(const FaceRelations& relations, const std::vector<bool>& affected) {
  std::vector<Ref<ConstructionFace>> changed;
  for (size_t i = 0; i < affected.size(); i++) {
    const auto& [face, element] = relations.Faces[i];
    UpdateSafely(*element, [&] {
      if (affected[i] && ShowWhole(*face)) changed.push_back(face);
    });
  }
  return changed;
}

}  // namespace

std::vector<Ref<ConstructionFace>> ApplyFaces(const Room& room, const Solids& solids, const FaceRelations& relations,
                                              std::vector<bool> affected, const ObjectSet& edited) {
  if (room.Walls.empty()) return ShowAllWhole(relations, affected);
  FaceCutter cutter(room, solids, relations, std::move(affected));
  cutter.ChooseLeaders(edited);
  cutter.CutAndJoin();
  return cutter.CoverAndCutRegions(edited);
}

}  // namespace tessor
