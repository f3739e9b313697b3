/*
 * Checks the geometry that lets windows and doors sit in walls, slopes and free-standing blocks.
 * The first tests cover the planes of a turned box and the sides of an outline. The others share a
 * fixture that builds a room with a slope and a divider and gives their faces an area and a plane,
 * from which hosts and openings are then placed. Coordinates on a wall's face start at its upper
 * left with y running down, so a mounting height above the floor has to be converted.
 */
#include "model/derived/ApertureExtensions.h"

#include <gtest/gtest.h>

#include "geometry/Convert.h"
#include "geometry/shapes/Ellipse2D.h"
#include "math/vectors/Float2Extensions.h"
#include "model/RecordedRooms.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ConstructionFaceUpdateHelper.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/MuralConstructionFaceResolver.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

Distance Mm(float value) { return Distance::FromMM(value); }

TEST(BlockExtensions, LaysPlanesOnTheSides) {
  const BoxObjectPositionInfo box{Distance3::FromMM(300, 400, 500), Angle::FromDegrees(30),
                                  Distance3::FromMM(1000, 200, 800)};
  const BlockCornerPoints corners = BlockExtensions::GetCorners(box);
  // Half the width and depth, (500, 100), are turned by 30° and added to the centre; the top lies
  // at 500 + 800 / 2 = 900.
  EXPECT_TRUE(corners.RightTopFront.EpsilonEquals(
      Float3(Float2(300, 400) + Rotate(Float2(500, 100), Angle::FromDegrees(30)), 900), 0.01f));

  const auto expectPlanes = [&](const BlockCoordinateSpaces& planes, float side) {
    const struct {
      CoordinateSpace2d Plane;
      float Distance;  // from the middle
    } sides[] = {{planes.Front, 100}, {planes.Back, 100}, {planes.Left, 500},
                 {planes.Right, 500}, {planes.Top, 400},  {planes.Bottom, 400}};
    // Measured along the plane's normal, the offset from the middle is positive where the normal
    // points away from the middle. The sign thus tells outward from inward planes, while the
    // distance stays half the box's size.
    for (const auto& [plane, distance] : sides)
      EXPECT_NEAR(Float3::Dot(plane.OriginNative - box.Location.ToMM(), plane.Normal), side * distance, 0.01f);
  };
  expectPlanes(BlockExtensions::GetSpaces(corners), 1);           // seen from outside
  expectPlanes(BlockExtensions::GetSpacesInverted(corners), -1);  // seen from inside
  EXPECT_EQ(BlockExtensions::GetSpacesInverted(corners).Front.DirectionX, -Float3::UnitZ());
}

TEST(MuralHelper, GivesEachSideOfAnOutlineAFace) {
  const Area notched = [] {
    Area area(0, 0, 900, 400);
    area.Subtract(Area(0, 0, 300, 100));
    return area;
  }();
  double perimeter = 0;
  // A notch in a corner adds two sides but leaves the perimeter alone: 2 * (900 + 400) = 2600. A
  // lost or doubled side would show in the count or in the sum.
  const std::vector<LineSegment> sides = MuralHelper::GetSideSegments(notched);
  for (const LineSegment& side : sides) perimeter += side.Length();
  EXPECT_EQ(sides.size(), 6);
  EXPECT_NEAR(perimeter, 2600, 0.1);

  const Area round(Geom2D::Ellipse2D(0, 0, 900, 400));
  // A curved outline has no straight sides to give and is refused. FreeMural flattens the shape it
  // is given, so its own outline can be split.
  EXPECT_THROW(MuralHelper::GetSideSegments(round), NotImplementedError);
  const FreeMural mural(nullptr, round, {});
  EXPECT_GT(MuralHelper::GetSideSegments(mural.MuralShape).size(), 10) << "a mural goes round in straight steps";
}

// A rectangular room, 4 × 3 m, with a slope on its second wall and a divider in the middle, all faces in place.
struct Hosts : testing::Test {
  Ref<Room> room = LoadRoom("rectangle");
  Ref<RoofBevel> slope = New<RoofBevel>();
  Ref<Block> divider = New<Block>(nullptr);

  Hosts() {
    slope->DistanceFromWallTop = Mm(1000);
    slope->Angle = Angle::FromDegrees(45);
    // Assigned rather than appended, so that this slope and its binding stand alone whatever the
    // recorded room holds.
    room->RoofBevels = {slope};
    room->Bindings = {New<Binding>(New<WallBindingParent>(room->Walls[1]), New<RoofBevelBindingChild>(slope))};
    room->Murals = {divider};
    *divider->Position = {Distance3::FromMM(1500, 1500, 1000), Angle::FromDegrees(30),
                          Distance3::FromMM(1000, 200, 2000)};

    // The slope must be bound before the areas are computed, because it cuts the faces of the
    // walls it meets.
    const ConstructionFaceUpdateHelper helper(*room);
    for (const Ref<Wall>& wall : room->Walls) {
      Place(*wall->FrontFace, helper.GetWallFrontArea(*wall),
            WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, *room));
      Place(*wall->BackFace, helper.GetWallBackArea(*wall),
            WallExtensions::GetWallBackFaceCoordinateSpace(*wall, *room));
    }
    Place(*slope->FrontFace, helper.GetRoofBevelFrontArea(*slope),
          RoofBevelExtensions::GetRoofBevelFrontFaceCoordinateSpace(*slope, *room, *room->Walls[1]));
    const BlockCoordinateSpaces planes = BlockExtensions::GetSpaces(BlockExtensions::GetCorners(*divider->Position));
    // The list goes round the block as front, right, back and left, so that indices 0 and 2 are
    // opposite each other; the tests rely on this. Each area starts at the origin of its plane.
    divider->Faces = MuralHelper::CreateEmptyFaces(*divider, 4);
    Place(*divider->Faces[0], Area(0, 0, 1000, 2000), planes.Front);
    Place(*divider->Faces[1], Area(0, 0, 200, 2000), planes.Right);
    Place(*divider->Faces[2], Area(0, 0, 1000, 2000), planes.Back);
    Place(*divider->Faces[3], Area(0, 0, 200, 2000), planes.Left);
    Place(*divider->TopFace, Area(0, 0, 1000, 200), planes.Top);
  }
  // An area is given in the coordinates of its plane, so the two have to be set together.
  static void Place(ConstructionFace& face, const Area& area, const CoordinateSpace2d& plane) {
    face.Area = area;
    face.CoordinateSpace = plane;
  }
  // A window whose front lies in the face, with its origin at `origin` in the face's coordinates.
  Ref<Aperture> MakeWindow(const ConstructionFace& face, Float2 origin) {
    const auto window = New<Aperture>(New<ConstructiveAperture>());
    window->Scale = Distance3::FromMM(1000, 150, 1200);
    window->FrontHalf->FrontFace = New<ConstructionFace>(*window->FrontHalf, true);
    window->FrontHalf->BackFace = New<ConstructionFace>(*window->FrontHalf, true);
    const CoordinateSpace2d& plane = *face.CoordinateSpace;
    // Swapping the axes of the face turns the normal round, so that it points into the wall and
    // the window's depth runs along it.
    const CoordinateSpace2d space(plane.ToGlobalSpace(origin), plane.DirectionY, plane.DirectionX);
    AperturableHelper::UpdateHalfApertureCoordinateSpaces(*window->FrontHalf, space, Mm(40));
    window->MountingDepth = Mm(40);
    // Comes last because it follows from the window's size and place: with its upper edge 400
    // below the top of a 2500 wall, a window 1200 high has its lower edge at 2500 - 400 - 1200 =
    // 900.
    window->MountingHeight = BindingHelper::GetMountingHeightFor(*window, face);
    return window;
  }
};

TEST_F(Hosts, LetOpeningsSlideAlongThem) {
  const Distance length = Mm(1000), height = Mm(1200), mountingHeight = Mm(900);
  // The opening is placed by its upper left corner, which slides at y = 2500 - 900 - 1200 = 400.
  // The placeable segment spans the wall's 4000; the constrained one ends at 4000 - 1000 = 3000,
  // where the opening's right edge meets the end of the wall.
  const AperturableData wall =
      New<WallAperturable>(room->Walls[0])->GetAperturableData({}, length, height, mountingHeight);
  EXPECT_EQ(wall.ConstructionFace, room->Walls[0]->FrontFace);
  EXPECT_EQ(wall.PlaceableSegment.Start, Float2(0, 400));
  EXPECT_EQ(wall.PlaceableSegment.End, Float2(4000, 400));
  EXPECT_EQ(wall.ConstrainedSegment->End, Float2(3000, 400));
  // For an opening longer than the wall the constrained segment isn't clamped: its end falls below
  // zero, which shows that the opening doesn't fit.
  const AperturableData tooLong = New<WallAperturable>(room->Walls[0])->GetAperturableData({}, Mm(5000), height, {});
  EXPECT_LT(tooLong.ConstrainedSegment->End.X, 0);

  const AperturableData roof = New<RoofBevelAperturable>(slope)->GetAperturableData({}, length, height, {});
  EXPECT_EQ(roof.Thickness, Settings::DefaultApertureThickness);
  EXPECT_EQ(New<RoofBevelAperturable>(slope)->AcceptedOpeningTypes(), std::vector{OpeningType::Window});

  const Ref<IAperturable> mural = New<MuralAperturable>(divider);
  // Seen from the divider's middle, the point lies about 396 mm along the front's normal, well
  // beyond the front at 100. So the front is chosen, and the thickness is its distance from the
  // back.
  const AperturableData front = mural->GetAperturableData(Distance3::FromMM(1400, 1900, 0), length, height, {});
  EXPECT_EQ(front.ConstructionFace, divider->Faces[0]);
  EXPECT_EQ(front.OppositeConstructionFace, divider->Faces[2]);
  EXPECT_NEAR(front.Thickness.ToMM(), 200, 0.01f);
  // Without faces there is nothing to slide along; the segment then stays unset and the call
  // doesn't fail.
  divider->Faces.clear();
  EXPECT_FALSE(mural->GetAperturableData({}, length, height, {}).ConstrainedSegment);
}

TEST_F(Hosts, ShowAnyPlaneTheirNearestFace) {
  using MuralConstructionFaceResolver::CalculateFaces;
  const Ref<ConstructionFace> front = divider->Faces[0], back = divider->Faces[2];
  const CoordinateSpace2d elevation = *front->CoordinateSpace;
  const Float2 middle = Geom2D::Convert::Cast(front->Area.GetBounds().Center());
  const Distance3 point = Distance3::FromMM(elevation.ToGlobalSpace(middle));

  // The flag chooses between faces parallel to the given plane and faces across it. The point is
  // the middle of the front, so the parallel search must return the front itself.
  const auto parallel = CalculateFaces(*divider, point, elevation, true);
  EXPECT_EQ(parallel.Nearest, front);
  EXPECT_EQ(parallel.Opposite, back);
  const auto across = CalculateFaces(*divider, point, elevation, false);
  EXPECT_NEAR(Float3::Dot(across.Nearest->CoordinateSpace->Normal, elevation.Normal), 0, 1e-3f);
}

TEST_F(Hosts, AreFoundByTheirPlaceInThePlan) {
  const AperturableHelper helper(*room);
  // The slope starts 1000 below the wall's top at 45° and so reaches from x = 4000 to x = 3000. At
  // x = 3500 a window goes into it, but a door, which slopes don't accept, goes into the wall
  // behind. The divider is found from inside, at (1500, 1550), as well as from 73 mm in front of
  // it, at (1500, 1700).
  const struct {
    Float2 Point;
    OpeningType Type;
    Ref<ModelObject> Host;
  } cases[] = {{{100, 1500}, OpeningType::Door, room->Walls[3]},
               {{1500, 1550}, OpeningType::Door, divider},
               {{1500, 1700}, OpeningType::Door, divider},
               {{3500, 1500}, OpeningType::Window, slope},
               {{3500, 1500}, OpeningType::Door, room->Walls[1]}};
  for (const auto& [point, type, host] : cases) {
    const Ref<IAperturable> found = helper.GetNearestAperturable({Distance2::FromMM(point), {}}, type);
    EXPECT_EQ(found->AperturableObject(), host) << point.ToString();
  }
  EXPECT_EQ(AperturableHelper::GetAperturable(slope)->AperturableObject(), Ref<ModelObject>(slope));
  // A floor can't take openings and a room without walls has no nearest host; both are reported as
  // errors, not as null.
  EXPECT_THROW(AperturableHelper::GetAperturable(room->Floor), InvalidOperationError);
  EXPECT_THROW(AperturableHelper(Room(Mm(2500))).GetNearestAperturable({}, OpeningType::Door), IndexOutOfRangeError);

  const AperturableData wall = AperturableHelper::GetAperturable(room->Walls[0])->GetAperturableData({}, {}, {}, {});
  EXPECT_EQ(AperturableHelper::GetAperturablePolygon(wall, wall.CoordinateSpace)[2], Distance2::FromMM(4000, 2500));
}

TEST_F(Hosts, KeepTheirWindowsWhereTheyWereBound) {
  const Ref<Aperture> window = MakeWindow(*room->Walls[0]->FrontFace, {700, 400});
  EXPECT_EQ(window->MountingHeight, Mm(900));
  const Ref<Binding> binding = BindingHelper::BindAperture(window, room->Walls[0]);
  EXPECT_EQ(BindingHelper::GetBindedParentConstruction(*binding), Ref<Construction>(room->Walls[0]));
  // The binding holds the window's place relative to its wall, here 700 along the face.
  EXPECT_NEAR(As<ApertureBindingChild>(binding->Child)->RelativeDistance.X.ToMM(), 700, 0.01f);
  EXPECT_THROW(BindingHelper::BindAperture(window, room->Floor), NotImplementedError);
}

TEST_F(Hosts, WindowsKeepTheirLeftAndLowerEdges) {
  const ConstructionFace& face = *room->Walls[1]->FrontFace;
  const Ref<Aperture> window = MakeWindow(face, {700, 400});
  const BlockCornerPoints before = ApertureExtensions::GetCorners(*window);
  const Float3 center = ApertureExtensions::GetCenter(*window);
  // The window grows by 300 in width, 100 in depth and 300 in height. As its left and lower edges
  // stay, its centre moves 150 to the right and 150 up, which is -150 in the face's y. In depth
  // the middle stays, so the front comes out by 100 / 2 = 50, against the normal.
  ApertureExtensions::SetScale(*window, Distance3::FromMM(1300, 250, 1500));
  const BlockCornerPoints after = ApertureExtensions::GetCorners(*window);

  const Float3 depth = window->FrontHalfCoordinateSpace().Normal;
  EXPECT_TRUE(after.LeftBottomFront.EpsilonEquals(before.LeftBottomFront - depth * 50, 0.01f));
  EXPECT_TRUE(ApertureExtensions::GetCenter(*window).EpsilonEquals(
      center + face.CoordinateSpace->ToGlobalSpaceVector({150, -150}), 0.01f));
  EXPECT_EQ(BindingHelper::GetMountingHeightFor(*window, face), window->MountingHeight);
  // The planes of the faces must follow the new size: this one has its origin in the new upper
  // left corner of the front.
  EXPECT_NEAR(window->FrontHalf->BackFace->CoordinateSpace->Project(after.LeftTopFront).Length(), 0, 0.01f);
  EXPECT_NEAR(ApertureExtensions::TopViewGetAngle(*window).ToDegrees(), 90, 0.01f);
  EXPECT_EQ(ApertureExtensions::GetFrontalWallBounds(*window).Maximum, Distance2::FromMM(1300, 1500));
}

}  // namespace
}  // namespace tessor
