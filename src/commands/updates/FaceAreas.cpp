#include "commands/updates/FaceAreas.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "commands/updates/AssignArea.h"
#include "commands/updates/UpdateSafely.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/elements/ConstructionFace.h"

namespace tessor {
namespace {

// Shares what shows of the face between its background and its regions, the uppermost first. False if each of them has
// its part already.
bool ClipRegions(const ConstructionFace& face) {
  Area free = face.VisibleArea;
  bool isChanged = false;
  for (const Ref<SurfaceRegion>& region : face.Regions() | std::views::reverse) {
    Area part = region->OriginalArea;
    part.Intersect(free);
    free.Subtract(region->OriginalArea);
    isChanged |= AssignArea(region->FinalArea, part);
  }
  isChanged |= AssignArea(face.BackgroundRegion->OriginalArea, face.BackgroundArea);
  return AssignArea(face.BackgroundRegion->FinalArea, free) || isChanged;
}

// Without anything cut off.
bool ShowWhole(ConstructionFace& face) {
  face.BackgroundArea = face.VisibleArea = face.Area;
  face.OverlapArea.Reset();
  const bool isChanged = AssignArea(face.BackgroundRegion->OriginalArea, face.Area);
  return AssignArea(face.BackgroundRegion->FinalArea, face.Area) || isChanged;
}

class FaceCutter {
 public:
  explicit FaceCutter(const FaceRelations& relations)
      : _relations(relations), _leaders(relations.Faces.size()), _members(relations.Faces.size()) {
    std::iota(_leaders.begin(), _leaders.end(), 0);
    for (size_t i = 0; i < _members.size(); i++) _members[i] = {int(i)};
    for (const std::vector<int>& group : relations.Groups) {
      const int leader = FindLeader(group);
      for (const int face : group) _leaders[size_t(face)] = leader;
      _members[size_t(leader)] = group;
    }
  }

  ConstructionFace& Face(int face) const { return *_relations.Faces[size_t(face)].Face; }
  int Leader(int face) const { return _leaders[size_t(face)]; }

  // The outline without openings.
  Area CutOut(int face) const {
    Area area = Face(face).Area;
    const std::vector<int>& cutouts = _relations.Cutouts[size_t(face)];
    for (const int other : cutouts) area.Subtract(Project(Face(other).Area, other, face));
    return cutouts.empty() ? area : Geom2D::AreaTools::CleanShape(area);
  }

  // A group is covered by its leader.
  Area Join(int face, const std::vector<Area>& cutOut) const {
    Area area = cutOut[size_t(face)];
    for (const int member : _members[size_t(face)])
      if (member != face) area.Add(Project(cutOut[size_t(member)], member, face));
    return area;
  }

  void Cover(int face) const {
    Area cover;
    for (const int member : _members[size_t(face)])
      for (const int other : _relations.Overlaps[size_t(member)])
        cover.Add(Project(Face(other).BackgroundArea, other, face));

    ConstructionFace& target = Face(face);
    target.VisibleArea = target.OverlapArea = target.BackgroundArea;
    target.OverlapArea.Intersect(cover);
    target.VisibleArea.Subtract(cover);
    if (!cover.IsEmpty()) target.VisibleArea = Geom2D::AreaTools::CleanShape(target.VisibleArea);
    if (Leader(face) != face) target.VisibleArea.Reset();
  }

 private:
  // The largest face of the group, and of equally large ones the last that is covered with something.
  int FindLeader(const std::vector<int>& group) const {
    constexpr double tolerance = 1;  // mm²
    int leader = group.front();
    double largest = Face(leader).Area.CalculateArea();
    for (const int face : group | std::views::drop(1)) {
      const double size = Face(face).Area.CalculateArea();
      const bool isEqual = std::abs(size - largest) <= tolerance;
      if (isEqual ? bool(As<EmptyRegion>(Face(face).BackgroundRegion)) : size < largest) continue;
      leader = face;
      largest = size;
    }
    return leader;
  }

  Area Project(const Area& area, int from, int to) const {
    return Geom2D::AreaTools::ReprojectAreaOnTarget(area, *Face(from).CoordinateSpace, *Face(to).CoordinateSpace);
  }

  const FaceRelations& _relations;
  std::vector<int> _leaders;               // of each face: itself if it stands alone
  std::vector<std::vector<int>> _members;  // that each face covers
};

}  // namespace

std::vector<Ref<ConstructionFace>> UpdateFaceAreas(const Room& room, const FaceRelations& relations,
                                                   std::vector<bool> affected, const ObjectSet& edited) {
  const int count = int(relations.Faces.size());
  std::vector<Ref<ConstructionFace>> changed;
  const auto update = [&](int face, auto updateFace) {
    const Ref<ConstructionFace>& target = relations.Faces[size_t(face)].Face;
    UpdateSafely([&] {
      if (updateFace(*target)) changed.push_back(target);
    });
  };
  if (room.Walls.empty()) {
    for (int i = 0; i < count; i++)
      if (affected[size_t(i)]) update(i, ShowWhole);
    return changed;
  }

  const FaceCutter cutter(relations);
  for (const std::vector<int>& group : relations.Groups) {
    // What covers a face may have made it the leader of its group, none of which shows yet.
    const bool hasNewLeader = cutter.Face(cutter.Leader(group.front())).VisibleArea.IsEmpty();
    const bool isAffected = std::ranges::any_of(group, [&](int face) {
      return affected[size_t(face)] || (hasNewLeader && edited.Contains(cutter.Face(face)));
    });
    for (const int face : group) affected[size_t(face)] = isAffected;
  }

  std::vector<Area> cutOut(relations.Faces.size());
  for (int i = 0; i < count; i++)
    if (affected[size_t(i)]) cutOut[size_t(i)] = cutter.CutOut(i);

  std::vector<bool> isCoveredAnew = affected;
  for (int i = 0; i < count; i++) {
    if (!affected[size_t(i)] || !AssignArea(cutter.Face(i).BackgroundArea, cutter.Join(i, cutOut))) continue;
    for (const int other : relations.Overlaps[size_t(i)])
      isCoveredAnew[size_t(other)] = isCoveredAnew[size_t(cutter.Leader(other))] = true;
  }

  for (int i = 0; i < count; i++) {
    if (isCoveredAnew[size_t(i)]) cutter.Cover(i);
    if (isCoveredAnew[size_t(i)] || edited.Contains(cutter.Face(i))) update(i, ClipRegions);
  }
  return changed;
}

}  // namespace tessor
