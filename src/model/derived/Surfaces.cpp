/*
 * Turns the groups of faces that touch in one plane into surfaces covered alike, and works out
 * outlines, bounds, edges and coverings in the plane of a chosen face. The groups come from the
 * room's SurfaceJoinIndicators, so these must be up to date before a surface is asked for; Divide
 * then splits each group, anew on each call. The order within a surface matters: its front is the
 * leader, and several functions read it without a check, so they need a surface that isn't empty.
 * Areas of different faces are compared only after Carry has brought them into one plane.
 */
#include "model/derived/Surfaces.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <unordered_map>

#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/ShapeComparator.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/room/Room.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/RegionPlace.h"

namespace tessor::Surfaces {
namespace {

// Only the background counts: a face with regions laid on an EmptyRegion is still bare.
bool IsBare(const ConstructionFace& face) { return bool(As<EmptyRegion>(face.BackgroundRegion)); }

bool HaveSameCovering(const ConstructionFace& a, const ConstructionFace& b) {
  return tessor::HaveSameCovering(*a.BackgroundRegion, *b.BackgroundRegion);
}

// One face of the surface is enough. An overlap counts as well as what IsAjusted accepts, so faces
// that lie partly over each other also hold together.
bool Touch(const Faces& surface, const ConstructionFace& face) {
  return std::ranges::any_of(surface, [&](const Ref<ConstructionFace>& other) {
    const Area area = Carry(face.Area, face, *other);
    return Geom2D::ShapeComparator::IsAjusted(other->Area, area) || HaveAPartInCommon(other->Area, area);
  });
}

// Adds the face to the surface that `isSought`, joining all of them if there are several, or makes a new one.
template <class IsSought>
void AddTo(std::vector<Faces>& surfaces, const Ref<ConstructionFace>& face, IsSought isSought) {
  const auto first = std::ranges::find_if(surfaces, isSought);
  if (first == surfaces.end()) {
    surfaces.push_back({face});
    return;
  }
  first->push_back(face);
  // The new face can bridge surfaces that were apart: with {A} and {B}, a face C that fits both
  // gives {A, C, B}. The earliest surface keeps its leader. Erasing behind `first` leaves that
  // iterator valid.
  for (auto next = first + 1; next != surfaces.end();) {
    if (isSought(*next)) {
      first->insert(first->end(), next->begin(), next->end());
      next = surfaces.erase(next);
    } else {
      ++next;
    }
  }
}

// The groups of faces that touch in one plane, as the update pass has found them.
std::vector<Faces> GetGroups(const Room& room) {
  std::vector<Faces> groups;
  // Maps each identifier to the index of its group. Groups and their faces thus keep the order of
  // the room's indicators and not that of the hash map, which matters because the order decides
  // who leads.
  std::unordered_map<const SurfaceGroupIdentifier*, size_t> places;
  for (const Ref<IIndicator>& indicator : room.Indicators)
    if (const auto* join = dynamic_cast<const SurfaceJoinIndicator*>(indicator.get())) {
      const auto [place, isNew] = places.emplace(join->TypedObject2.get(), groups.size());
      if (isNew) groups.emplace_back();
      groups[place->second].push_back(join->TypedObject1);
    }
  return groups;
}

}  // namespace

std::vector<Faces> Divide(const Faces& joined) {
  Faces faces, bareReveals;
  // Two passes put reveals behind all other faces, so that a wall leads a reveal covered like it:
  // a covered reveal R before walls V and W becomes V, W, R. Bare reveals are set aside until the
  // surfaces they could join exist.
  for (const bool areReveals : {false, true})
    for (const Ref<ConstructionFace>& face : joined)
      if (IsReveal(*face) == areReveals) (IsBareReveal(*face) ? bareReveals : faces).push_back(face);

  const auto isLikeFirst = [&](const auto& face) { return HaveSameCovering(*face, *faces.front()); };
  std::vector<Faces> surfaces;
  // No contact is asked for here: the faces already form one group, and two of them may be linked
  // only by a bare reveal, which isn't in `faces`.
  if (!faces.empty() && std::ranges::all_of(faces, isLikeFirst)) {
    surfaces.push_back(faces);
  } else {
    for (const Ref<ConstructionFace>& face : faces)
      AddTo(surfaces, face,
            [&](const Faces& other) { return HaveSameCovering(*other.front(), *face) && Touch(other, *face); });
  }

  // A bare ceiling takes in no reveals, but a bare wall or floor does. Covered reveals are no
  // hosts either.
  const auto isHost = [](const Faces& surface) {
    const ConstructionFace& leader = *surface.front();
    return !IsReveal(leader) && !(IsBare(leader) && As<Ceiling>(leader.Parent.Get()));
  };
  const auto hosts = std::ranges::count_if(surfaces, isHost);
  for (const Ref<ConstructionFace>& face : bareReveals) {
    // A single host takes the reveal without a test of contact, so a reveal that touches it only
    // by way of another one is not lost, whichever comes first. Among several hosts, the first
    // that touches wins.
    const auto host = std::ranges::find_if(
        surfaces, [&](const Faces& surface) { return isHost(surface) && (hosts == 1 || Touch(surface, *face)); });
    if (host != surfaces.end())
      host->push_back(face);
    else
      AddTo(surfaces, face, [&](const Faces& other) {
        // Such surfaces can only come from this loop, as bare reveals were kept out of `faces`.
        return IsReveal(*other.front()) && IsBare(*other.front()) && Touch(other, *face);
      });
  }
  return surfaces;
}

// A face without a join indicator is in no group and makes up a surface by itself.
Faces GetSurface(const Room& room, const Ref<ConstructionFace>& face) {
  for (const Faces& group : GetGroups(room)) {
    if (!std::ranges::count(group, face)) continue;
    for (const Faces& surface : Divide(group))
      if (std::ranges::count(surface, face)) return surface;
  }
  return {face};
}

std::vector<Faces> GetJoinedSurfaces(const Room& room) {
  std::vector<Faces> joined;
  for (const Faces& group : GetGroups(room))
    for (Faces& surface : Divide(group))
      if (surface.size() > 1) joined.push_back(std::move(surface));
  return joined;
}

// `face` must be in the surface: the search then ends there at the latest, and its result can be
// dereferenced.
Ref<ConstructionFace> GetFaceForTop(const Faces& surface, const Area& area, const Ref<ConstructionFace>& face) {
  return *std::ranges::find_if(surface, [&](const Ref<ConstructionFace>& other) {
    const Area outline = Carry(area, *face, *other);
    return other == face || std::ranges::any_of(other->Regions(), [&](const Ref<SurfaceRegion>& region) {
             return HaveAPartInCommon(region->OriginalArea, outline);
           });
  });
}

std::vector<Ref<SurfaceRegion>> GetRegions(const Room& room, const Ref<ConstructionFace>& face) {
  std::vector<Ref<SurfaceRegion>> regions;
  for (const Ref<ConstructionFace>& other : GetSurface(room, face)) {
    // True only for the leader, so its background stands for the whole surface and those of the
    // other faces are left out.
    if (regions.empty()) regions.push_back(Carry(other->BackgroundRegion, *other, *face));
    for (const Ref<SurfaceRegion>& region : other->Regions()) regions.push_back(Carry(region, *other, *face));
  }
  return regions;
}

Faces GetCovered(const Faces& surface) {
  Faces covered = surface;
  // If a reveal leads, nothing is removed; otherwise a surface of bare reveals would end up empty.
  if (!IsReveal(*surface.front())) std::erase_if(covered, [](const auto& face) { return IsBareReveal(*face); });
  return covered;
}

bool IsReveal(const ConstructionFace& face) { return bool(As<HalfAperture>(face.Parent.Get())); }

bool IsBareReveal(const ConstructionFace& face) { return IsReveal(face) && IsBare(face); }

Ref<SurfaceRegion> CopyCovering(const SurfaceRegion& covering, const SurfaceRegion& region) {
  Ref<SurfaceRegion> covered = CloneOf(covering);
  // FinalArea starts out whole again, whatever had been cut from the region that is replaced.
  covered->OriginalArea = covered->FinalArea = region.OriginalArea;
  covered->Transform = region.Transform;
  return covered;
}

TilingPlace GetPlaceOfBackground(const Faces& surface, const ConstructionFace& face) {
  const ConstructionFace& leader = *surface.front();
  const SurfaceRegion& laid = *leader.BackgroundRegion;
  Area outline = laid.FinalArea.IsEmpty() ? laid.OriginalArea : laid.FinalArea;
  if (const Faces covered = GetCovered(surface); covered.size() < surface.size()) {
    Area inRoom = outline;
    for (const Ref<ConstructionFace>& other : surface)
      if (!std::ranges::count(covered, other)) inRoom.Subtract(Carry(other->Area, *other, leader));
    inRoom = Geom2D::AreaTools::RemoveHairlines(inRoom, Tolerances::Touching);
    if (!inRoom.IsEmpty()) outline = inRoom;  // a block can hide all but a doorway
  }
  // The rest of the place comes from the face's own background; only the outline is the leader's.
  TilingPlace place = GetTilingPlace(*face.BackgroundRegion);
  place.Outline = Carry(outline, leader, face);
  return place;
}

Rectangle2D GetBounds(const Room& room, const Faces& surface, const ConstructionFace& face) {
  const Construction& element = *face.Parent.Get();
  if (dynamic_cast<const Floor*>(&element) || dynamic_cast<const Ceiling*>(&element))
    return GetBoundsBetweenWalls(room, *face.CoordinateSpace);

  // The face counts whole even if it is a bare reveal, which GetCovered may leave out below.
  Rectangle2D bounds = face.Area.GetBounds();
  for (const Ref<ConstructionFace>& other : GetCovered(surface)) {
    if (other.get() == &face) continue;
    Area shown = other->Area;
    if (!other->OverlapArea.IsEmpty()) shown.Subtract(other->OverlapArea);
    if (!shown.IsEmpty()) bounds.Add(Carry(shown, *other, face).GetBounds());
  }
  return bounds;
}

// The present faces know it, but not the walls: some of them may just have been removed.
Rectangle2D GetBoundsBetweenWalls(const Room& room, const CoordinateSpace2d& plane) {
  const Distance2Rectangle& inside = room.Floor->Inside;
  const auto project = [&](Distance2 corner) { return Geom2D::Convert::Cast(plane.Project(Float3(corner.ToMM(), 0))); };
  return {project(inside.Minimum), project(inside.Maximum)};
}

std::vector<LineSegment> GetEdges(const Faces& surface, const ConstructionFace& face) {
  const ConstructionFace& leader = *surface.front();
  return Geom2D::AreaTools::GetStraightSides(Carry(leader.VisibleArea, leader, face));
}

std::vector<LineSegment> GetEdgesAndHiddenEnds(const Room& room, const Faces& surface, const ConstructionFace& face) {
  const ConstructionFace& leader = *surface.front();
  const bool endsBelowWalls = As<Floor>(leader.Parent.Get()) && RoomExtensions::IsClosed(room);
  // In a closed room the floor ends at the walls' inner sides, though its own area reaches
  // further. With an open end, the background area has to do.
  Area whole = endsBelowWalls ? Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetInnerFloorPolygon(room))
                              : leader.BackgroundArea;
  whole.Add(leader.VisibleArea);  // a floor goes on into the doorways
  whole = Geom2D::AreaTools::RemoveHairlines(whole, Tolerances::Touching);
  std::vector<LineSegment> edges = Geom2D::AreaTools::GetStraightSides(Carry(whole, leader, face));
  // `ends` is a copy because `edges` grows while the predicate is still in use. A visible edge
  // from 0 to 1200 on an end from 0 to 3000 is dropped as a duplicate; one along a block stays.
  const auto isPartOfEnd = [&, ends = edges](const LineSegment& edge) {
    return std::ranges::any_of(ends, [&](const LineSegment& end) {
      return end.ContainsPoint(edge.Start, Tolerances::Touching) && end.ContainsPoint(edge.End, Tolerances::Touching);
    });
  };
  std::ranges::remove_copy_if(GetEdges(surface, face), std::back_inserter(edges), isPartOfEnd);
  return edges;
}

Area Carry(const Area& area, const ConstructionFace& from, const ConstructionFace& to) {
  if (&from == &to || area.IsEmpty()) return area;
  return Geom2D::AreaTools::ReprojectAreaOnTarget(area, from.CoordinateSpace.value(), to.CoordinateSpace.value());
}

Ref<SurfaceRegion> Carry(const Ref<SurfaceRegion>& region, const ConstructionFace& from, const ConstructionFace& to) {
  if (&from == &to) return region;
  const CoordinateSpace2d &source = from.CoordinateSpace.value(), &target = to.CoordinateSpace.value();
  // The centre goes through global space, as the two planes can have different origins and axes.
  const Float2 centre = target.Project(source.ToGlobalSpace(ToZelcraftVector(region->Transform.Offset())));
  // The turn between the planes is the angle of the source's X axis as seen in the target. If that
  // axis is (0, 1) there, atan2(1, 0) adds 90° to the region's angle.
  const Float2 x = target.ProjectNormal(source.DirectionX);
  const auto placement =
      AffineTransform::CreateTransform(region->Transform.Width(), region->Transform.Height(),
                                       region->Transform.Angle() + std::atan2(x.Y, x.X), Geom2D::Vector2D(centre));
  const Area area = Carry(region->OriginalArea, from, to);

  // Stays an EmptyRegion unless a branch below replaces it, so a new kind of covering needs its
  // own branch to survive the move.
  Ref<SurfaceRegion> carried = New<EmptyRegion>(area, placement);
  if (const auto tiles = As<TiledSurfaceRegion>(region)) {
    carried = New<TiledSurfaceRegion>(area, placement, tiles->TilingSchema, tiles->Grout);
  } else if (const auto texture = As<TexturedSurfaceRegion>(region)) {
    const auto copy = New<TexturedSurfaceRegion>(area, placement, texture->MaterialInfo);
    copy->WorldTextureSize = texture->WorldTextureSize;
    copy->TexturingAngle = texture->TexturingAngle;
    carried = copy;
  }
  // Set for all kinds alike, after the branches, since `carried` may have been replaced there.
  carried->FinalArea = Carry(region->FinalArea, from, to);
  carried->StartingPointOffset = region->StartingPointOffset;
  return carried;
}

bool HaveAPartInCommon(Area area, const Area& other) {
  // The bounds rule out most pairs before the costlier intersection. For X ranges 0 to 100 and 100
  // to 200 the difference is 100 - 100 = 0, and for a gap it is negative.
  const Geom2D::Rectangle2D a = area.GetBounds(), b = other.GetBounds();
  if (std::min(a.MaxX(), b.MaxX()) - std::max(a.MinX(), b.MinX()) < Tolerances::Touching ||
      std::min(a.MaxY(), b.MaxY()) - std::max(a.MinY(), b.MinY()) < Tolerances::Touching)
    return false;
  // Overlapping bounds prove nothing for shapes that aren't rectangles, so the areas themselves
  // decide. `area` is taken by value because Intersect changes it.
  area.Intersect(other);
  return !Geom2D::AreaTools::RemoveHairlines(area, Tolerances::Touching).IsEmpty();
}

}  // namespace tessor::Surfaces
