#include "commands/updates/FaceAreas.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "commands/updates/AssignArea.h"
#include "commands/updates/DrawnAreas.h"
#include "commands/updates/Solids.h"
#include "commands/updates/TileStarts.h"
#include "commands/updates/UpdateSafely.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoofBevel.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

// Removes slivers left by rounding: outlines that run along each other never quite coincide, and each sliver between
// them would be tiled and counted in the parts list.
Area WithoutHairlines(const Area& area) { return Geom2D::AreaTools::RemoveHairlines(area, Tolerances::Touching); }

Area CleanCut(const Area& area) { return Geom2D::AreaTools::CleanShape(WithoutHairlines(area)); }

// Makes the whole face visible, without cuts; only a face with an empty outline has its regions clipped away. Returns
// whether anything changed.
bool ShowWhole(ConstructionFace& face) {
  face.BackgroundArea = face.VisibleArea = face.Area;
  bool isChanged = AssignArea(face.OverlapArea, {});
  if (face.Area.IsEmpty())
    for (const Ref<SurfaceRegion>& region : face.Regions()) isChanged |= AssignArea(region->FinalArea, {});
  isChanged |= AssignArea(face.BackgroundRegion->OriginalArea, face.Area);
  return AssignArea(face.BackgroundRegion->FinalArea, face.Area) || isChanged;
}

// The steps of ApplyFaces. Faces are identified by their indices in FaceRelations::Faces.
class FaceCutter {
 public:
  FaceCutter(const Room& room, const Solids& solids, const FaceRelations& relations, const FaceChanges& changes)
      : _room(room),
        _solids(solids),
        _relations(relations),
        _changes(changes),
        _affected(changes.Affected),
        _looksOtherwise(Count()),
        _isThreshold(Count()),
        _surfaces(Count()) {
    for (size_t face = 0; face < Count(); face++) _surfaces[face] = {face};
    for (const std::vector<size_t>& thresholds : relations.Thresholds)
      for (const size_t face : thresholds) _isThreshold[face] = true;
  }

  // Divides the faces that touch in one plane into surfaces. If one of them is affected or edited, all are.
  void FormSurfaces() {
    for (const std::vector<size_t>& group : _relations.Groups) {
      const auto isAffected = [&](size_t face) { return _affected[face] || _changes.Edited.Contains(Face(face)); };
      if (std::ranges::any_of(group, isAffected)) Form(group);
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
      Face(face).BackgroundArea = Leads(face) ? Join(face, cutOut) : cutOut[face];
      Face(face).VisibleArea = Leads(face) ? Join(face, free) : Area();
    }
    for (const std::vector<size_t>& group : _groups) ShareOut(GetLeaders(group));
  }

  // Lets the areas on these faces go with the tiles that have moved there.
  void AddMoved(const ObjectSet& faces) {
    const auto isMoved = [&](size_t face) { return faces.Contains(Face(face)); };
    for (const std::vector<size_t>& group : _relations.Groups)
      if (!_affected[group.front()] && std::ranges::any_of(group, isMoved)) Form(group);
    for (size_t face = 0; face < Count(); face++)
      if (isMoved(face)) _affected[face] = _looksOtherwise[face] = true;
  }

  // Returns the faces that look different now.
  std::vector<Ref<ConstructionFace>> CoverAndCutRegions() const {
    std::vector<bool> isChanged = _looksOtherwise, isCut(Count());
    const auto cut = [&](const std::vector<size_t>& group) {
      UpdateSafely(*_relations.Faces[group.front()].Element, [&] { CutRegions(group, isChanged); });
      for (const size_t face : group) isCut[face] = true;
    };
    std::ranges::for_each(_groups, cut);
    std::vector<Ref<ConstructionFace>> changed;
    for (size_t face = 0; face < Count(); face++) {
      if (!isCut[face] && (_affected[face] || _changes.Edited.Contains(Face(face)))) cut({face});
      if (isChanged[face]) changed.push_back(_relations.Faces[face].Face);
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

  void Form(const std::vector<size_t>& group) {
    _groups.push_back(group);
    for (const size_t face : group) _affected[face] = true, _surfaces[face].clear();
    for (const Surfaces::Faces& surface :
         Surfaces::Divide(SelectArray(group, [&](size_t face) { return _relations.Faces[face].Face; }))) {
      const auto find = [&](const Ref<ConstructionFace>& sought) {
        return *std::ranges::find(group, sought, [&](size_t face) { return _relations.Faces[face].Face; });
      };
      _surfaces[find(surface.front())] = SelectArray(surface, find);
    }
  }

  bool Leads(size_t face) const { return !_surfaces[face].empty(); }
  std::vector<size_t> GetLeaders(std::vector<size_t> group) const {
    std::erase_if(group, [&](size_t face) { return !Leads(face); });
    return group;
  }

  // What two surfaces have in common belongs to the covered one, else to the smaller, so that each covering is seen.
  void ShareOut(std::vector<size_t> leaders) const {
    if (leaders.size() < 2) return;
    const auto getRank = [&](size_t face) {
      constexpr double rounding = 1000;  // mm²; more than saving and loading changes
      const bool isBare = bool(As<EmptyRegion>(Face(face).BackgroundRegion));
      return std::pair(isBare, std::round(Face(face).VisibleArea.CalculateArea() / rounding));
    };
    std::ranges::stable_sort(leaders, {}, getRank);
    for (size_t lower = 1; lower < leaders.size(); lower++)
      for (size_t upper = 0; upper < lower; upper++) {
        Area& area = Face(leaders[lower]).VisibleArea;
        const Area taken = Project(Face(leaders[upper]).VisibleArea, Face(leaders[upper]), leaders[lower]);
        if (!Surfaces::HaveAPartInCommon(area, taken)) continue;
        area.Subtract(taken);
        area = CleanCut(area);
      }
  }

  // Lets the areas that are drawn on a face go with the edges of what lies in its plane, and with the tiles.
  void MoveDrawnAreas(const std::vector<size_t>& group, std::vector<bool>& isChanged) const {
    std::vector<size_t> faces = group;
    std::erase_if(faces, [&](size_t face) { return Face(face).Regions().empty(); });
    const std::vector<bool> areMoved = DrawnAreas::Follow(SelectArray(faces, [&](size_t face) {
      return DrawnAreas::CoveredFace{Face(face).Regions(), GetEdges(group, face),
                                     TileStarts::Describe(_room, Face(face)),
                                     GetBackground(GetSurface(group, face), face)};
    }));
    for (size_t i = 0; i < faces.size(); i++)
      if (areMoved[i]) isChanged[faces[i]] = true;
  }

  void RememberTilesBelow(const std::vector<size_t>& group) const {
    for (const size_t face : group) {
      const std::vector<Ref<SurfaceRegion>> areas = Face(face).Regions();
      if (areas.empty()) continue;
      const Surfaces::Faces surface = GetSurface(group, face);
      DrawnAreas::RememberTilesBelow(areas, TileStarts::Describe(_room, Face(face)), *GetBackground(surface, face),
                                     Project(surface.front()->VisibleArea, *surface.front(), face));
    }
  }

  Surfaces::Faces GetSurface(const std::vector<size_t>& group, size_t face) const {
    const auto leader =
        std::ranges::find_if(group, [&](size_t other) { return std::ranges::count(_surfaces[other], face) > 0; });
    return SelectArray(_surfaces[*leader], [&](size_t other) { return _relations.Faces[other].Face; });
  }

  // What the surface is covered with, in the plane of one of its faces. An empty face may have no plane yet.
  Ref<SurfaceRegion> GetBackground(const Surfaces::Faces& surface, size_t face) const {
    const ConstructionFace& leader = *surface.front();
    if (leader.Area.IsEmpty() || Face(face).Area.IsEmpty()) return Face(face).BackgroundRegion;
    const Ref<SurfaceRegion> background = Surfaces::Carry(leader.BackgroundRegion, leader, Face(face));
    background->Start = leader.BackgroundRegion->Start;  // which still tells when it was laid
    return background;
  }

  DrawnAreas::EdgeChange GetEdges(const std::vector<size_t>& group, size_t face) const {
    const auto getEdges = [](const Area& area) { return Geom2D::AreaTools::GetStraightSides(WithoutHairlines(area)); };
    Area whole, cutOut, visible, hidden;
    std::vector<LineSegment> seams;
    for (const size_t other : group) {
      // Where the floor goes on into a doorway, it still ends at the wall.
      if (other == face || !Surfaces::IsReveal(Face(other))) {
        const Area part = Project(GetWhole(other), Face(other), face);
        whole.Add(part);
        std::ranges::copy(getEdges(part), std::back_inserter(seams));
      }
      const Area hiddenAsBefore =
          _solids.GetHiddenPart(Face(other), *_relations.Faces[other].Element, _changes.Elements);
      hidden.Add(Project(hiddenAsBefore, Face(other), face));
      if (!Leads(other)) continue;
      cutOut.Add(Project(Face(other).BackgroundArea, Face(other), face));
      visible.Add(Project(Face(other).VisibleArea, Face(other), face));
    }
    cutOut.Intersect(whole);
    Area withoutChanges = cutOut;
    withoutChanges.Subtract(hidden);
    return {{getEdges(whole), seams, getEdges(cutOut), getEdges(visible)},
            getEdges(withoutChanges),
            !_relations.Faces[face].IsFloorOrCeiling(),
            _changes.AreRearranged,
            _changes.AreBlocksPushed,
            _changes.AreLengthsCorrected};
  }

  // Divides what is visible of the faces of a group among their regions, the uppermost first: drawn areas lie above the
  // backgrounds of all faces in their plane, and those of the first face above the others. Marks the faces of which any
  // region changed.
  void CutRegions(const std::vector<size_t>& group, std::vector<bool>& isChanged) const {
    MoveDrawnAreas(group, isChanged);
    const std::vector<size_t> leaders = GetLeaders(group);
    std::vector<Area> free = SelectArray(leaders, [&](size_t face) { return Face(face).VisibleArea; });
    bool hasDrawn = false;
    for (const size_t face : group) {
      const std::vector<Ref<SurfaceRegion>> regions = Face(face).Regions();
      for (size_t i = regions.size(); i-- > 0;) {
        hasDrawn = true;
        Area visible;
        for (size_t j = 0; j < leaders.size(); j++) {
          const Area outline = Project(regions[i]->OriginalArea, Face(face), leaders[j]);
          Area part = outline;
          part.Intersect(free[j]);
          free[j].Subtract(outline);
          visible.Add(Project(part, Face(leaders[j]), face));
        }
        if (AssignArea(regions[i]->FinalArea, WithoutHairlines(visible))) isChanged[face] = true;
      }
    }
    for (const size_t face : group) {
      SurfaceRegion& background = *Face(face).BackgroundRegion;
      if (AssignArea(background.OriginalArea, Face(face).BackgroundArea)) isChanged[face] = true;
      const auto leader = std::ranges::find(leaders, face);
      const Area left = leader == leaders.end() ? Area() : free[leader - leaders.begin()];
      if (AssignArea(background.FinalArea, hasDrawn ? WithoutHairlines(left) : left)) isChanged[face] = true;
    }
    RememberTilesBelow(group);
  }

  // The part of the face that could be covered if nothing hid it.
  Area CutOut(size_t face) const {
    Area area = Face(face).Area;
    if (_relations.Cutouts[face].empty()) return area;
    for (const size_t other : _relations.Cutouts[face]) {
      // Where an opening is as high as its wall, the wall's narrow side lies on the reveal, but there is no wall.
      if (_isThreshold[face] && !Face(other).CanJoin()) continue;
      // Along the opening's normal, as the face may be slanted.
      area.Subtract(Geom2D::AreaTools::ReprojectAreaFromSource(Face(other).Area, Face(other).CoordinateSpace.value(),
                                                               Face(face).CoordinateSpace.value()));
    }
    return CleanCut(area);
  }

  // The parts of all faces of a surface, which `face` leads.
  Area Join(size_t face, const std::vector<Area>& parts) const {
    Area area = parts[face];
    for (const size_t other : _surfaces[face])
      if (other != face && !parts[other].IsEmpty()) area.Add(Project(parts[other], Face(other), face));
    return _surfaces[face].size() == 1 ? area : WithoutHairlines(area);
  }

  // Moves what is hidden of `area`, the face without its openings, to the face's OverlapArea, and returns the rest.
  Area Hide(size_t face, const Area& area) {
    const Area hiddenPart = GetHiddenPart(face);
    Area visible = area, hidden;
    if (!hiddenPart.IsEmpty()) {
      hidden = area;
      hidden.Intersect(hiddenPart);
      visible.Subtract(hiddenPart);
      visible = CleanCut(visible);
    }
    _looksOtherwise[face] = AssignArea(Face(face).OverlapArea, hidden);
    return visible;
  }

  // In a closed room, the floor and the ceiling reach to the walls' outer sides, and the margin outside the room's
  // inner outline is hidden here, except the thresholds of openings.
  Area GetHiddenPart(size_t face) const {
    Area hidden;
    if (EndsAtShell(face)) {
      hidden = Face(face).Area;
      for (const size_t other : _relations.Thresholds[face])
        hidden.Subtract(Project(Face(other).Area, Face(other), face));
      hidden.Subtract(GetWhole(face));
    }
    hidden.Add(_solids.GetHiddenPart(Face(face), *_relations.Faces[face].Element));
    return hidden;
  }

  bool EndsAtShell(size_t face) const { return _relations.Faces[face].IsFloorOrCeiling() && _solids.IsEnclosed(); }

  // The face as if nothing were in the room but its walls and slopes.
  Area GetWhole(size_t face) const {
    if (!EndsAtShell(face)) return Face(face).Area;
    const Area inside = Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetInnerFloorPolygon(_room));
    Area whole = Project(inside, *_room.Floor->Face, face);
    if (&Face(face) == _room.Ceiling->Face.get())
      for (const Ref<RoofBevel>& slope : _room.RoofBevels)
        whole.Subtract(Project(slope->FrontFace->Area, *slope->FrontFace, face));
    return whole;
  }

  // An empty face may have no plane yet.
  Area Project(const Area& area, const ConstructionFace& from, size_t to) const {
    return Face(to).Area.IsEmpty() && &from != &Face(to) ? Area() : Surfaces::Carry(area, from, Face(to));
  }

  const Room& _room;
  const Solids& _solids;
  const FaceRelations& _relations;
  const FaceChanges& _changes;
  std::vector<bool> _affected;        // for each face: whether its areas must be recomputed
  std::vector<bool> _looksOtherwise;  // for each face: whether its OverlapArea or its tiles have changed
  std::vector<bool> _isThreshold;     // for each face: whether it is the side of a reveal in a floor or ceiling's plane
  std::vector<std::vector<size_t>> _surfaces;  // for each face: the surface that it leads, or none
  std::vector<std::vector<size_t>> _groups;    // of faces that touch in one plane, as far as they are affected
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
                                              const FaceChanges& changes) {
  ObjectSet moved;
  const auto moveTiles = [&] { UpdateSafely(room, [&] { moved = TileStarts::Follow(room); }); };
  if (room.Walls.empty()) {
    const std::vector<Ref<ConstructionFace>> changed = ShowAllWhole(relations, changes.Affected);
    moveTiles();
    return changed;
  }
  FaceCutter cutter(room, solids, relations, changes);
  cutter.FormSurfaces();
  cutter.CutAndJoin();
  moveTiles();
  cutter.AddMoved(moved);
  return cutter.CoverAndCutRegions();
}

}  // namespace tessor
