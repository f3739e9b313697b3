/*
 * Builds the lines and points that elements snap to in plans and elevations, each with a weight. A
 * factory keeps a getter and a function that turns what it returns into targets; both run whenever
 * targets are asked for, so these follow the model and nothing is cached here. Factories for model
 * elements go through `MakeFactory`, which also sets the rank, while those for angles, loose edges
 * and sockets build their lists directly. A `SnappingFeedback` makes the targets and carries what
 * is shown for them. Coordinates are in millimetres, in the plane of the view that uses the
 * factory.
 */
#include "views/snapping/ElementSnappingFactories.h"

#include <algorithm>

#include "geometry/Convert.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/ITilingSchema.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/SurfaceRegion.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "model/tiling/ModuleTilingSchema.h"
#include "utility/EnumerableExtensions.h"
#include "views/constraints/AperturePlacementHelper.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/RegionDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/snapping/SnappingFeedback.h"
#include "views/snapping/SnappingSolver2.h"

namespace tessor {
namespace {

using Targets = std::vector<SnappingPrimitive>;

// Makes a factory that calls `addTargets` for each item that `getItems` returns.
template <class T>
Ref<ISnappingFactory> MakeFactory(std::string name, ItemsGetter<T> getItems,
                                  std::function<void(const T& item, Targets& targets)> addTargets,
                                  SnappingPredicate isApplicable = {}, SnappingRank rank = SnappingRank::Element) {
  // The getter and the function are moved into the closure, as the factory outlives this call.
  // What they capture by reference or as `this` must live as long as the factory.
  const auto getPrimitives = [getItems = std::move(getItems), addTargets = std::move(addTargets),
                              rank](const ViewInformation&) {
    Targets targets;
    // Items are dereferenced without a test, so a getter must leave out null ones.
    for (const Ref<T>& item : getItems()) addTargets(*item, targets);
    // Set after the targets are collected, so `addTargets` needn't know the rank, and one that it
    // sets itself is overwritten. The visit reaches lines and points alike through their common
    // base.
    for (SnappingPrimitive& target : targets)
      std::visit([&](SnappingPrimitiveBase& base) { base.Rank = rank; }, target);
    return targets;
  };
  return New<SnappingFactoryBase>(std::move(name), getPrimitives, std::move(isApplicable));
}

// Two points that coincide give no direction, so the result can be empty. Callers then leave the
// target out, which keeps sides without length from becoming lines.
std::optional<LineN<Float2>> TryMakeLine(Float2 start, Float2 end) {
  constexpr float Epsilon = 1e-5f;
  return LineN<Float2>::TryMakeFromPoints(start, end, Epsilon);
}

Pen LinePen() { return {Settings::ConstructionSnappingStrokeColor, Settings::ConstructionSnappingStrokeWidth}; }

Ref<SnappingFeedback> MakeFeedback(const std::string& layerName, std::vector<Float2> body) {
  const auto feedback = New<SnappingFeedback>(layerName, LinePen());
  feedback->SetBody(std::move(body));
  return feedback;
}

Ref<SnappingFeedback> MakeFeedback(const Wall& wall) {
  return MakeFeedback("Wall snapping feedback.", Distance2::ToMmArray(WallDrawer::GetTopViewWallPolygon(wall)));
}

// Unlike `AddSides`, this also gives the target the length of the edge, so the target knows more
// than the line that the edge lies on.
void AddEdge(const LineSegment& edge, SnappingFeedback& feedback, Targets& targets) {
  const auto line = TryMakeLine(edge.Start, edge.End);
  if (!line) return;
  LineSnappingPrimitive target = feedback.MakeTarget(*line, SnappingWeights::Region);
  target.Length = edge.Length();
  targets.push_back(std::move(target));
}

void AddSides(const std::vector<Float2>& outline, SnappingFeedback& feedback, float weight, Targets& targets) {
  // `true` closes the outline: four corners give four sides, with the last from the fourth corner
  // back to the first. The targets of one outline share one feedback.
  for (const LineSegment& side : PolygonTools::GetSegments(outline, true))
    if (const auto line = TryMakeLine(side.Start, side.End)) targets.push_back(feedback.MakeTarget(*line, weight));
}

// The rectangle around a mural, in its own axes. A casing surrounds only the free sides of its bath, but the middle of
// its box is that of the bath.
std::vector<Float2> GetTopViewRectangle(const Mural& mural) {
  // Other murals are drawn by their box, whose polygon already has the right corners and angle.
  if (!dynamic_cast<const SanitaryMural*>(&mural))
    return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(*mural.Position));
  const ConstructionFace& bottom = *mural.BottomFace;
  const CoordinateSpace2d plane = bottom.CoordinateSpace.value_or(CoordinateSpace2d());
  // Takes the bounds in the plane of the bottom face and then turns the corners into the room.
  // Bounds taken along the room's axes would be too large for a turned mural: a square of 1000 at
  // 45 degrees would become one of about 1414.
  return SelectArray(GetPolygon(Geom2D::Convert::ToBoundingBox(bottom.Area.GetBounds())),
                     [&](Float2 corner) { return plane.ToGlobalSpace(corner).XY(); });
}

// The list is a copy, so erasing from it leaves the caller's regions alone. The test uses the
// bounds of the area, so a place in the notch of an L-shaped region still counts, and regions with
// overlapping bounds can both remain.
std::vector<Ref<TiledSurfaceRegion>> GetRegionsAt(std::vector<Ref<TiledSurfaceRegion>> regions, Float2 place) {
  std::erase_if(regions, [&](const Ref<TiledSurfaceRegion>& region) {
    return !region->FinalArea.GetBounds().Contains(place.X, place.Y);
  });
  return regions;
}

}  // namespace

Ref<ISnappingFactory> WallSnappingFactory(ItemsGetter<Wall> getWalls) {
  return MakeFactory<Wall>("Wall snapping", std::move(getWalls), [](const Wall& wall, Targets& targets) {
    // The line runs through the two knots, whatever the thickness of the wall. The feedback shows
    // the whole wall.
    const Float2 start = wall.StartKnot->Location.ToMM(), end = wall.EndKnot->Location.ToMM();
    if (const auto line = TryMakeLine(start, end))
      targets.push_back(MakeFeedback(wall)->MakeTarget(*line, SnappingWeights::Wall));
  });
}

Ref<ISnappingFactory> WallKnotSnappingFactory(ItemsGetter<WallKnot> getKnots) {
  return MakeFactory<WallKnot>("WallKnot snapping", std::move(getKnots), [](const WallKnot& knot, Targets& targets) {
    const auto feedback = New<SnappingFeedback>(Pen{Settings::ConstructionSnappingStrokeColor, 2}, Distance::FromMM(3));
    targets.push_back(feedback->MakeTarget(knot.Location.ToMM(), SnappingWeights::WallKnot));
  });
}

Ref<ISnappingFactory> WallEndPerpendicularSnappingFactory(ItemsGetter<WallKnot1> getKnots) {
  return MakeFactory<WallKnot1>("Open wall knot perpendicular line snapping", std::move(getKnots),
                                [](const WallKnot1& knot, Targets& targets) {
                                  const Ref<Wall> wall = knot.Wall;
                                  // A wall without a direction has no perpendicular, so its knot
                                  // gives no target. For a wall along X with its open end at
                                  // (4000, 0), the line is X = 4000.
                                  const Float2 direction = WallTools::GetDirection(*wall);
                                  if (direction == Float2()) return;
                                  const LineN<Float2> line(knot.Location.ToMM(), direction.CwOrt());
                                  targets.push_back(MakeFeedback(*wall)->MakeTarget(line, SnappingWeights::Wall));
                                });
}

Ref<ISnappingFactory> WallAngleSnappingFactory(std::function<std::pair<Ref<Wall>, Ref<WallKnot>>()> getWallAndKnot) {
  const auto getPrimitives = [getWallAndKnot = std::move(getWallAndKnot)](const ViewInformation&) {
    const auto [wall, knot] = getWallAndKnot();
    Targets targets;
    // A missing wall or knot is treated like a wall without a direction: the list stays empty.
    const Float2 along = wall && knot ? WallTools::GetDirection(*wall) : Float2();
    if (along == Float2()) return targets;
    const auto feedback = MakeFeedback(*wall);
    const Float2 across = along.CwOrt();
    // Adding and subtracting two perpendicular vectors of the same length gives the diagonals.
    // With (1, 0) along the wall and (0, -1) across it, they are (1, -1) and (1, 1). The lines go
    // through the knot, so an end can be dragged straight on, square or at 45 degrees.
    for (const Float2 direction : {along, across, along + across, along - across})
      targets.push_back(feedback->MakeTarget(LineN<Float2>(knot->Location.ToMM(), direction), SnappingWeights::Wall));
    return targets;
  };
  return New<SnappingFactoryBase>("Wall 90/45 degree snapping", getPrimitives);
}

// Gives for each wall a line parallel to it, on which the middle of the polygon lies when the
// polygon just touches the line between the wall's knots. The room must be on the clockwise side
// of the wall's direction, and that direction must have unit length, as it serves both to measure
// the reach and to shift the line.
Ref<ISnappingFactory> WallOffsetLinesSnappingFactory(ItemsGetter<Wall> getWalls,
                                                     std::function<std::vector<Float2>()> getPolygon,
                                                     SnappingPredicate isApplicable) {
  constexpr float Weight = 7;
  const auto addTarget = [getPolygon = std::move(getPolygon)](const Wall& wall, Targets& targets) {
    // Asked again for each wall, so the lines fit the size and angle that the polygon has at that
    // moment.
    const std::vector<Float2> polygon = getPolygon();
    const Float2 direction = WallTools::GetDirection(wall);
    if (direction == Float2()) return;
    const Float2 center = BoundingBoxN<Float2>::FromPoints(polygon).GetCenter(), intoRoom = direction.CwOrt();
    float reach = 0;
    // Finds how far the polygon extends from its middle back towards the wall. A rectangle 600
    // deep that is parallel to the wall reaches 300, so the line is 300 from the knots; turned by
    // a quarter, a width of 800 gives 400.
    for (const Float2 corner : polygon) reach = std::max(reach, Float2::Dot(center - corner, intoRoom));
    const LineN<Float2> line(wall.StartKnot->Location.ToMM() + intoRoom * reach, direction);
    const auto feedback = New<SnappingFeedback>("Wall snapping feedback.");
    feedback->SetBody(Distance2::ToMmArray(WallDrawer::GetTopViewWallPolygon(wall)));
    targets.push_back(feedback->MakeTarget(line, Weight));
  };
  return MakeFactory<Wall>("Wall snapping", std::move(getWalls), addTarget, std::move(isApplicable));
}

Ref<ISnappingFactory> WallViewWallSnappingFactory(ItemsGetter<Wall> getWalls) {
  return MakeFactory<Wall>("Wall snapping", std::move(getWalls), [](const Wall& wall, Targets& targets) {
    const auto feedback = New<SnappingFeedback>("Wall view wall snapping feedback", LinePen());
    // The sides come from the drawn polygon, so a sloping upper edge gives a sloping line.
    AddSides(Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(wall)), *feedback, SnappingWeights::WallViewWall,
             targets);
  });
}

Ref<ISnappingFactory> WallViewApertureSnappingFactory(ItemsGetter<Aperture> getApertures, SpaceGetter getSpace) {
  const auto addTargets = [getSpace = std::move(getSpace)](const Aperture& aperture, Targets& targets) {
    // The space is asked for along with the outline, so a getter that returns the current view's
    // space keeps the targets right after the view changes.
    const auto outline = Distance2::ToMmArray(ApertureDrawer::GetWallViewShape(aperture, getSpace()));
    AddSides(outline, *MakeFeedback("Wall view aperture snapping feedback.", outline), SnappingWeights::Block, targets);
  };
  return MakeFactory<Aperture>("Aperture snapping", std::move(getApertures), addTargets);
}

Ref<ISnappingFactory> MuralSnappingFactory(ItemsGetter<Mural> getMurals) {
  return MakeFactory<Mural>("Block snapping", std::move(getMurals), [](const Mural& mural, Targets& targets) {
    // The outline serves twice, as the sides to snap to and as the body of the feedback. Both thus
    // follow the special rectangle of sanitary murals.
    const std::vector<Float2> outline = GetTopViewRectangle(mural);
    AddSides(outline, *MakeFeedback("Block snapping feedback.", outline), SnappingWeights::Block, targets);
  });
}

Ref<ISnappingFactory> TileKeyPointSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<TiledSurfaceRegion> get) {
  // The key points are taken from the tiling as they are, in world coordinates, without regard to
  // whether they lie inside the visible area.
  const auto addTargets = [](const TiledSurfaceRegion& region, Targets& targets) {
    const auto feedback = New<SnappingFeedback>();
    for (const auto& point : region.TilingSchema->GetTilingKeyPointParameters())
      targets.push_back(feedback->MakeTarget(point.WorldSpaceStartingPoint.ToMM(), SnappingWeights::TileKeyPoint));
  };
  return MakeFactory<TiledSurfaceRegion>("Tile snapping", std::move(get), addTargets, std::move(isApplicable));
}

// Where the joints of a region's tiles meet, each place once.
std::vector<Float2> GetTileCorners(const TiledSurfaceRegion& region) {
  // The angle, offset and centre are the same as for the snapping lines below. They must stay so,
  // or the corners would no longer lie where those lines cross.
  const auto joints =
      region.TilingSchema->CalculateGrid(region.FinalArea, float(region.Transform.Angle()), region.StartingPointOffset,
                                         Distance2::FromMM(RegionDrawer::GetCenter(region.Transform)));
  std::vector<Float2> corners;
  // Joints that meet can have ends that differ by a tiny error. Rounding makes such ends equal, so
  // that they can be recognized as one place.
  for (const LineSegment& joint : *joints)
    for (const Float2 corner : {joint.Start, joint.End}) corners.push_back(Round(corner, 1));
  // `std::unique` drops just equal neighbours, so the corners must be sorted by both coordinates
  // first. Where four joints end at (300, 200), four equal entries become one; otherwise that
  // place would get four targets.
  std::ranges::sort(corners, {}, [](Float2 corner) { return std::pair(corner.X, corner.Y); });
  corners.erase(std::unique(corners.begin(), corners.end()), corners.end());
  return corners;
}

Ref<ISnappingFactory> TilingGridSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<TiledSurfaceRegion> get) {
  const auto addTargets = [](const TiledSurfaceRegion& region, Targets& targets) {
    const auto feedback =
        New<SnappingFeedback>("Tiling lines snapping feedback.", Pen{Settings::GridSnappingStrokeColor});
    const auto joints = region.TilingSchema->GetSnappingLines(
        region.FinalArea, float(region.Transform.Angle()), region.StartingPointOffset,
        Distance2::FromMM(RegionDrawer::GetCenter(region.Transform)));
    // The ends are rounded like the corners above. A joint that shrinks to a point by this makes
    // no line and is skipped.
    for (const LineSegment& joint : *joints)
      if (const auto line = TryMakeLine(Round(joint.Start, 1), Round(joint.End, 1)))
        targets.push_back(feedback->MakeTarget(*line, SnappingWeights::TilingGrid));
    // In herringbone, some joint is in line with any place. So the corners of the tiles pull more than lines that
    // cross.
    if (!As<ModuleTilingSchema>(region.TilingSchema)) return;
    // These come in addition to the joint lines. At three times the weight of one line, a corner
    // stands out against the lines that pass close to it.
    for (const Float2 corner : GetTileCorners(region))
      targets.push_back(feedback->MakeTarget(corner, 3 * SnappingWeights::TilingGrid));
  };
  // The rank `Tiles` sets joints and tile middles apart from targets of elements, which keep the
  // default rank `Element`.
  return MakeFactory<TiledSurfaceRegion>("Tile grid snapping", std::move(get), addTargets, std::move(isApplicable),
                                         SnappingRank::Tiles);
}

Ref<ISnappingFactory> TilingCenterLinesSnappingFactory(SnappingPredicate isApplicable,
                                                       ItemsGetter<TiledSurfaceRegion> get) {
  const auto addTargets = [](const TiledSurfaceRegion& region, Targets& targets) {
    const auto feedback =
        New<SnappingFeedback>("Tiling lines snapping feedback.", Pen{Settings::GridSnappingStrokeColor});
    const auto middles = region.TilingSchema->GetVerticalCentralSnappingLines(
        region.FinalArea, float(region.Transform.Angle()), region.StartingPointOffset,
        Distance2::FromMM(RegionDrawer::GetCenter(region.Transform)));
    // These are already endless lines with a direction, so they need no `TryMakeLine`.
    for (const LineN<Float2>& middle : *middles)
      targets.push_back(feedback->MakeTarget(middle, SnappingWeights::TilingGrid));
  };
  return MakeFactory<TiledSurfaceRegion>("Tile center snapping", std::move(get), addTargets, std::move(isApplicable),
                                         SnappingRank::Tiles);
}

// Tells whether an object is placed by its middle rather than its sides. A tool should use it both
// for the condition of the middle lines and for the points that it snaps, or middles would be
// offered to corners.
bool IsLaidOutByMiddle(const RoomObjectData& object) { return object.DimensioningType == DimensioningType::TopCenter; }

std::vector<Ref<ISnappingFactory>> TileSnappingFactories(ItemsGetter<TiledSurfaceRegion> getRegions,
                                                         std::function<Float2()> getMiddle,
                                                         SnappingPredicate usesMiddles) {
  // `getRegions` is copied, since the next closure needs it as well, while `getMiddle` is used
  // once and can be moved. The middle is read at each request, so the joints offered are those
  // below the object's present place.
  const auto getRegionsBelow = [getRegions, getMiddle = std::move(getMiddle)] {
    return GetRegionsAt(getRegions(), getMiddle());
  };
  const auto getSides = [getRegions] {
    const auto regions = getRegions();
    // A vector of refs to a derived type doesn't convert to one of refs to its base, so the
    // elements are converted one by one.
    return std::vector<Ref<SurfaceRegion>>(regions.begin(), regions.end());
  };
  // Joints and tile middles are limited to regions below the object's middle. Region edges come
  // from all the regions, as an object can approach an edge from outside. Just the middle lines
  // depend on `usesMiddles`.
  return {TilingGridSnappingFactory({}, getRegionsBelow),
          TilingCenterLinesSnappingFactory(std::move(usesMiddles), getRegionsBelow),
          RegionSnappingFactory({}, getSides, SnappingRank::Tiles)};
}

std::vector<Distance2> GetMiddleOverTiles(std::vector<Distance2> corners,
                                          const std::vector<Ref<TiledSurfaceRegion>>& regions) {
  // Without corners there is no box to take a middle of. The empty list goes back as it is, which
  // is what a tool without a place returns.
  if (corners.empty()) return corners;
  const Float2 middle = BoundingBoxN<Float2>::FromPoints(Distance2::ToMmArray(corners)).GetCenter();
  // Over tiles the corners are replaced by one point: (0, 0), (600, 0), (600, 400) and (0, 400)
  // become (300, 200). Elsewhere the corners stay, so the object can still snap to walls with its
  // sides.
  return GetRegionsAt(regions, middle).empty() ? corners : std::vector{Distance2::FromMM(middle)};
}

Ref<ISnappingFactory> RegionSnappingFactory(SnappingPredicate isApplicable, ItemsGetter<SurfaceRegion> getRegions,
                                            SnappingRank rank) {
  const auto addTargets = [](const SurfaceRegion& region, Targets& targets) {
    const auto feedback = New<SnappingFeedback>("Region snapping feedback.", LinePen());
    // Uses the rectangle given by the region's transform, not its final area, so the edges of
    // cut-outs give no targets.
    for (const LineSegment& side :
         PolygonTools::GetSegments(RegionDrawer::GetRectangleRegionPolygon(region.Transform), true))
      AddEdge(side, *feedback, targets);
  };
  return MakeFactory<SurfaceRegion>("Region snapping", std::move(getRegions), addTargets, std::move(isApplicable),
                                    rank);
}

Ref<ISnappingFactory> EdgeSnappingFactory(std::function<std::vector<LineSegment>()> getEdges,
                                          SnappingPredicate isApplicable) {
  // Edges are plain segments rather than refs to model elements, so `MakeFactory` doesn't suit
  // them. Their targets keep the rank that they are made with.
  const auto getPrimitives = [getEdges = std::move(getEdges)](const ViewInformation&) {
    const auto feedback = New<SnappingFeedback>("Edge snapping feedback.", LinePen());
    Targets targets;
    for (const LineSegment& edge : getEdges()) AddEdge(edge, *feedback, targets);
    return targets;
  };
  return New<SnappingFactoryBase>("Edge snapping", getPrimitives, std::move(isApplicable));
}

std::vector<Ref<Mural>> GetMuralsToSnapTo(const Room& room, const std::vector<Ref<ModelObject>>& dragged) {
  // A copy, as the room's own list must not lose the murals that are erased here.
  std::vector<Ref<Mural>> murals = room.Murals;
  std::erase_if(murals, [&](const Ref<Mural>& mural) {
    // Leaves out the dragged elements and the murals bound to them. Those could move along, and an
    // element would then snap to itself or to something that keeps its distance. Corner murals are
    // left out in any case, even if nothing is dragged.
    return As<CornerMural>(mural) || std::ranges::any_of(dragged, [&](const Ref<ModelObject>& element) {
             return element == mural || BindingExtensions::IsBoundTo(*mural, *element, room);
           });
  });
  return murals;
}

Ref<ISnappingFactory> SocketSnappingFactory(std::function<std::vector<Float2>()> getSockets) {
  const auto getPrimitives = [getSockets = std::move(getSockets)](const ViewInformation&) {
    const auto feedback = New<SnappingFeedback>();
    Targets targets;
    // Each socket is a single point, so an empty list from the getter simply gives no targets.
    for (const Float2 socket : getSockets()) targets.push_back(feedback->MakeTarget(socket, SnappingWeights::Socket));
    return targets;
  };
  return New<SnappingFactoryBase>("Socket snapping", getPrimitives);
}

Ref<ISnappingFactory> FloorViewApertureSnappingFactory(ItemsGetter<Aperture> getApertures) {
  return MakeFactory<Aperture>(
      "Aperture snapping", std::move(getApertures), [](const Aperture& aperture, Targets& targets) {
        // The upper corners serve for the plan, as their height is dropped below.
        const BlockCornerPoints corners = ApertureExtensions::GetCorners(aperture);
        const auto feedback =
            MakeFeedback("Floor view aperture snapping feedback.", ApertureDrawer::GetTopViewPolygon(corners));
        // Takes just the two ends of the opening, each as a line from back to front through the
        // wall. For an opening from X = 1000 to X = 1900 in a wall along X, the lines are X = 1000
        // and X = 1900, so things can line up with its sides.
        for (const auto& [back, front] : {std::pair(corners.LeftTopBack, corners.LeftTopFront),
                                          std::pair(corners.RightTopBack, corners.RightTopFront)})
          if (const auto line = TryMakeLine(back.XY(), front.XY()))
            targets.push_back(feedback->MakeTarget(*line, SnappingWeights::Aperture));
      });
}

Ref<ISnappingFactory> FloorViewAperturePlacableRegionSnappingFactory(ItemsGetter<Wall> getWalls) {
  return MakeFactory<Wall>("Wall placable region snapping", std::move(getWalls),
                           [](const Wall& wall, Targets& targets) {
                             const LineSegment stretch = AperturePlacementHelper::GetPlacableSegment(wall);
                             const auto feedback = New<SnappingFeedback>();
                             // Offers the two ends of the stretch as points and not the line
                             // between them. They pull with the same weight as sockets.
                             for (const Float2 end : {stretch.Start, stretch.End})
                               targets.push_back(feedback->MakeTarget(end, SnappingWeights::Socket));
                           });
}

}  // namespace tessor
