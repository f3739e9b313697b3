/*
 * Compares the shapes drawn for doors and windows with points worked out from the frame of the
 * opening. MakeAperture sets an opening of fixed size into a wall at a chosen angle, and Door
 * describes what fills it. GetApertureShapeContainer then turns the opening into polygons, arcs
 * and lines for a look and a plane. The last test wraps such shapes in drawables, changes them,
 * moves the opening and passes new shapes to UpdateShapes, which has to keep the changes.
 */
#include "views/drawers/ApertureDrawer.h"

#include <gtest/gtest.h>

#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

using namespace ApertureDrawer;

// An opening 900 mm wide, 120 deep and 2000 high, in a wall that runs at `wallDegrees`.
Ref<Aperture> MakeAperture(ConstructiveAperture data, float wallDegrees = 0) {
  const auto aperture = New<Aperture>(New<ConstructiveAperture>(std::move(data)));
  aperture->Scale = Distance3::FromMM(900, 120, 2000);
  aperture->FrontHalf->FrontFace = New<ConstructionFace>(*aperture->FrontHalf, true);
  const Float2 wall = Rotate(Float2::UnitX(), Angle::FromDegrees(wallDegrees));
  // The first axis points down from the top at z = 2000 and the second runs along the wall. Their
  // cross product points out of the room, towards -y in a wall at 0°, so the opening there covers
  // x 1000 to 1900 and y 380 to 500.
  aperture->SetFrontHalfCoordinateSpace({Float3(1000, 500, 2000), Float3(0, 0, -1), Float3(wall, 0)});
  return aperture;
}

ConstructiveAperture Door(std::vector<ConstructiveAperture::ApertureOpenings> leaves = {}) {
  ConstructiveAperture data;
  data.OpeningType = OpeningType::Door;
  data.DoorTransformationType = DoorTransformationType::Rotate;
  data.ApertureOpeningsData = std::move(leaves);
  return data;
}

// Angles of a pie start at -y and run towards +x.
Float2 PointOnArc(const Pie& arc, Angle angle) { return arc.Location + Rotate(Float2(0, -arc.RadiusY), angle); }

// A leaf swings from its other jamb to where its line ends: into the room or out of it.
TEST(ApertureDrawer, LeavesSwingBetweenTheirJambAndTheirOpenPlace) {
  const auto left = HingesDirections::Left, right = HingesDirections::Right;
  // The number is where the leaf ends, as a share of the width, not how wide it is: 0.4 and 1 give
  // leaves from 0 to 360 and from 360 to 900 mm.
  const std::vector<std::vector<ConstructiveAperture::ApertureOpenings>> doors{
      {{1, left}}, {{1, right}}, {{0.4f, left}, {1, right}}};
  for (const auto& leaves : doors) {
    for (const auto opening : {OpeningDirections::Inside, OpeningDirections::Outside}) {
      for (const float wallDegrees : {0, 30, 90, 135, 180, 250, 315}) {
        const auto door = MakeAperture(Door(leaves), wallDegrees);
        door->OpeningDirection = opening;
        const ApertureShapeContainer shapes =
            GetApertureShapeContainer(*door, ApertureLook::Plan, CoordinateSpace2d::XYSpace());
        ASSERT_EQ(shapes.Arc.size(), leaves.size());
        ASSERT_EQ(shapes.Line.size(), leaves.size());

        const bool opensInside = opening == OpeningDirections::Inside;
        const CoordinateSpace2d& frame = door->FrontHalfCoordinateSpace();
        const Float2 along = frame.DirectionY.XY(), outwards = frame.Normal.XY();
        // A leaf that opens outside hangs at the outer face, 120 mm from the inner one.
        const Float2 corner = frame.OriginNative.XY() + outwards * (opensInside ? 0 : 120);
        float start = 0;
        for (size_t i = 0; i < leaves.size(); i++) {
          const float end = leaves[i].size * 900;
          const bool hangsLeft = leaves[i].hingeDirection == left;
          const Float2 hinge = corner + along * (hangsLeft ? start : end);
          const Float2 otherJamb = corner + along * (hangsLeft ? end : start);
          // `outwards` points out of the room, so a leaf that opens inside gets a negative factor.
          // At 0° a single left leaf has its hinge at (1000, 500), the other jamb at (1900, 500)
          // and its open end at (1000, 1400).
          const Float2 open = hinge + outwards * (opensInside ? start - end : end - start);
          start = end;

          const Pie& arc = shapes.Arc[i];
          const Float2 arcStart = PointOnArc(arc, arc.StartDegree), arcEnd = PointOnArc(arc, arc.EndDegree);
          const auto isAt = [](Float2 a, Float2 b) { return a.EpsilonEquals(b, 0.1f); };
          // The arc may run either way, so its ends are accepted in both orders.
          EXPECT_TRUE(
              isAt(arc.Location, hinge) && isAt(shapes.Line[i].Points[0], hinge) &&
              isAt(shapes.Line[i].Points[1], open) &&
              ((isAt(arcStart, open) && isAt(arcEnd, otherJamb)) || (isAt(arcStart, otherJamb) && isAt(arcEnd, open))))
              << "leaf " << i << " of " << leaves.size() << ", inside: " << opensInside << ", wall: " << wallDegrees;
        }
      }
    }
  }
}

TEST(ApertureDrawer, AnOpeningSeenEdgeOnIsStillAPolygon) {
  const auto size = Distance3::FromMM(1000, 150, 800);
  EXPECT_GE(GetWallViewShape(size, CoordinateSpace2d::YZSpace(), CoordinateSpace2d::XYSpace()).size(), 3u);
}

TEST(ApertureDrawer, ShowsOutlines) {
  const CoordinateSpace2d plan = CoordinateSpace2d::XYSpace();
  const auto boundsFromAbove = [&](const Aperture& aperture) {
    const ApertureShapeContainer shapes = GetApertureShapeContainer(aperture, ApertureLook::Plan, plan);
    EXPECT_TRUE(shapes.Arc.empty() && shapes.Line.empty());
    return shapes.Polygons.at(0).GetBoundingRect();
  };

  // Windows and sliding doors are drawn as deep as their host, wherever the frame is.
  const auto window = MakeAperture({});
  window->MountingDepth = Distance::FromMM(200);
  EXPECT_EQ(boundsFromAbove(*window), BoundingBoxN<Float2>({1000, 380}, {1900, 500}));
  ConstructiveAperture sliding = Door();
  sliding.DoorTransformationType = DoorTransformationType::Slide;
  EXPECT_EQ(boundsFromAbove(*MakeAperture(sliding)), BoundingBoxN<Float2>({1000, 380}, {1900, 500}));

  // The plane starts at z = 2500 with y down, so the opening from z 2000 to 0 lies at y 500 to
  // 2500.
  const CoordinateSpace2d wall(Float3(0, 500, 2500), Float3(1, 0, 0), Float3(0, 0, -1));
  const ApertureShapeContainer elevation = GetApertureShapeContainer(*window, ApertureLook::Elevation, wall);
  EXPECT_EQ(elevation.Polygons.at(0).GetBoundingRect(), BoundingBoxN<Float2>({1000, 500}, {1900, 2500}));

  EXPECT_THROW(GetApertureShapeContainer(*window, ApertureLook::None, plan), InvalidOperationError);
}

TEST(ApertureDrawer, DrawablesFollowTheOpeningAndKeepTheirLook) {
  const auto door = MakeAperture(Door());
  const CoordinateSpace2d plan = CoordinateSpace2d::XYSpace();
  ApertureUIAdapterShapeContainer drawables(GetApertureShapeContainer(*door, ApertureLook::Plan, plan));
  drawables.AddPrimaryShapeTags(New<GridTag>());
  const auto drawn = drawables.GetAllShapes();
  ASSERT_EQ(drawn.size(), 3u);
  EXPECT_EQ(drawables.GetDrawingLayer()->Items(), drawn);
  // The pen is changed by hand to see that UpdateShapes replaces the geometry and leaves the look
  // alone.
  drawables.Arc[0]->Change()->Pen.Width = 5;

  const Float2 before = drawables.Arc[0]->Shape()->Location;
  const CoordinateSpace2d frame = door->FrontHalfCoordinateSpace();
  door->SetFrontHalfCoordinateSpace(frame.MoveTo(frame.OriginNative + Float3(100, 0, 0)));
  drawables.UpdateShapes(GetApertureShapeContainer(*door, ApertureLook::Plan, plan));

  EXPECT_EQ(drawables.Arc[0]->Shape()->Location, before + Float2(100, 0));
  EXPECT_EQ(drawables.Arc[0]->Shape()->Pen.Width, 5);
  EXPECT_EQ(drawables.Polygons[0]->Shape()->GetBoundingRect().Minimum.X, 1100);
  EXPECT_TRUE(drawables.Polygons[0]->Tags.FindTagOfType<GridTag>());
}

}  // namespace
}  // namespace tessor
