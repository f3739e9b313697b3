/*
 * Drags the handles of the selected element in the 3D view and checks where the element ends up.
 * Points in the room are turned into pixels by the stage, pressed and pulled, and the position is
 * then read from the model, or from the scene where the picture itself matters. BoxMove3D covers
 * objects and blocks, the ApertureMove3D tests windows and doors. As a handle moves with its
 * element, cases that reuse a fixed point take the drag back first, which also shows that it was a
 * single undo step.
 */
#include <gtest/gtest.h>

#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "math/polygons/PolygonTools.h"
#include "math/vectors/Float3Extensions.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoofedRooms.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "views/3d/tools/ApertureMoveBehavior.h"
#include "views/3d/tools/BoxObjectMoveBehavior3D.h"
#include "views/3d/tools/ToolStage3D.h"
#include "views/base/Events.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {
namespace {

constexpr Float3 Center(2500, 1500, 500);
// Near the middle of the arrows and of the ring, which are a quarter of their full size at this distance.
constexpr Float3 OnYArrow = Center + Float3(0, 100, 0), OnZArrow = Center + Float3(0, 0, 100);
// This is about 96 mm from the centre and midway between the directions of x and y, away from the
// arrows.
constexpr Float3 OnRing = Center + Float3(-68, -68, 0);

// Adds an opening whose upper corner is there on the face.
Ref<Aperture> AddOpening(ToolStage3D& stage, const Ref<Construction>& host, const ConstructionFace& face, Float2 corner,
                         Distance3 size) {
  // The corner is given in the plane of the face, where y runs down from the top, and is turned
  // into a point in the room here.
  const CoordinateSpace2d plane = *face.CoordinateSpace;
  const CoordinateSpace2d space(plane.ToGlobalSpace(corner), plane.DirectionY, plane.DirectionX);
  const auto creation = New<CreateApertureCommand>(stage.Room(), size, MakeOpeningType(), space, host, face);
  stage.Do(creation);
  // The frame lets the view take in the new opening before a test looks for it there.
  stage.Frame();
  return creation->NewAperture;
}

// Puts an object of 1000 x 400 x 600 mm with its centre at Center and selects it with the move
// tool in use. It reaches from 200 to 800 mm in height, so it floats and can move both up and
// down.
struct BoxMove3D : testing::Test {
  BoxMove3D() {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(1000, 400, 600);
    Object = New<RoomObject>(data);
    *Object->Position = {Distance3::FromMM(Center), {}, data->Dimensions};
    // The object is added without a command, so the undo list holds only what a test does itself.
    Stage.Room().Objects.push_back(Object);
    Stage.Updates->InvalidateRoom();
    Stage.Use(New<BoxObjectMoveBehavior3D>());
    Stage.Select(Object);
  }
  void ExpectAt(const Float3& expected) const {
    const Float3 center = Object->Position->Location.ToMM();
    EXPECT_TRUE(center.EpsilonEquals(expected, 1)) << center.ToString();
  }

  ToolStage3D Stage;
  Ref<RoomObject> Object;
};

TEST_F(BoxMove3D, FollowsOneArrowUntilSomethingHoldsIt) {
  // The limits come from half the size of the object: the wall at y 3000 stops its centre at 3000
  // - 200 = 2800, and the floor at 600 / 2 = 300.
  const struct {
    Float3 Handle;
    Float2 Way;  // pixels
    Float3 Expected;
  } Cases[] = {{OnYArrow, {900, 0}, {2500, 2800, 500}},   // to the wall
               {OnYArrow, {0, -200}, Center},             // across the arrow
               {OnZArrow, {0, 900}, {2500, 1500, 300}}};  // to the floor
  for (const auto& [handle, way, expected] : Cases) {
    SCOPED_TRACE(way.ToString());
    Stage.DragPixels(Stage.PixelOf(handle), way);
    ExpectAt(expected);
    // The drag across the arrow moves nothing and may leave no step, hence the question before the
    // undo.
    if (Stage.Commands->CanUndo()) Stage.UndoTheOnlyStep();
  }
}

// In its middle, an arrow that points at the viewer is a dot.
TEST_F(BoxMove3D, GoesAcrossTheViewInItsMiddle) {
  // Returns how far the object went and takes the drag back, so the next one finds the object at
  // Center again.
  const auto drag = [&](const Float3& from) {
    Stage.DragPixels(Stage.PixelOf(from), {100, 0});
    const Float3 way = Object->Position->Location.ToMM() - Center;
    Stage.UndoTheOnlyStep();
    return way;
  };
  // The camera now looks against x, so the right of the picture is towards negative y. A drag in
  // the middle keeps the depth, which is x here.
  Stage.LookFrom({3900, 1500, 900}, -90);
  const Float3 fromFront = drag(Center);
  EXPECT_EQ(fromFront.X, 0);
  EXPECT_LT(fromFront.Y, -50);

  // From 2500 mm above and 1100 mm beside the centre, a tilt of 66° points at it. Here the drag
  // keeps the height, and the right of the picture is positive y.
  Stage.LookFrom({1400, 1500, 3000}, 90, 66);
  const Float3 fromAbove = drag(Center);
  EXPECT_EQ(fromAbove.Z, 0);
  EXPECT_GT(fromAbove.Y, 50);
  // Handles grow with the distance from the camera, about 2731 mm here, so that the arrow has 0.27
  // of its full length. Nine tenths of it is near the tip, away from the middle, where a drag
  // would keep the height.
  const float length = Settings::ManipulatorArrowSize.Z * Stage.Camera().Location().DistanceTo(Center) / 10000;
  Stage.DragPixels(Stage.PixelOf(Center + Float3::UnitZ() * (length * 0.9f)), {0, -100});
  EXPECT_GT(Object->Position->Location.Z.ToMM(), Center.Z + 50) << "its tip does what it shows";
}

TEST_F(BoxMove3D, ACasingKeepsItsObjectOnTheFloor) {
  const Area outline(-500, -200, 1000, 400);
  const auto casing = New<SanitaryMural>(nullptr, outline, outline, 500, 10, 500, false);
  Stage.Room().Murals.push_back(casing);
  // From here on the object is bound to its casing. That blocks the arrow for the height, while
  // the one along y still works up to the wall.
  Stage.Do(BindingHelper::TryMakeSanitaryMuralBindingCommand(Stage.Room(), Object, casing));
  Stage.Frame();
  Stage.DragPixels(Stage.PixelOf(OnZArrow), {0, -200});
  ExpectAt(Center);
  Stage.DragPixels(Stage.PixelOf(OnYArrow), {900, 0});
  ExpectAt({2500, 2800, 500});
}

TEST_F(BoxMove3D, SinksABlockIntoTheFloor) {
  const Distance3 size = Distance3::FromMM(1000, 400, 600);
  RoomsMaker::AddBlock(Stage.Room(), size, Distance3::FromMM(Center), {}, {});
  Stage.Updates->InvalidateRoom();
  Stage.Select(Stage.Room().Murals[0]);
  Stage.DragPixels(Stage.PixelOf(OnZArrow), {0, 200});
  // An object of this height would have stopped at 300, so a value below 250 shows that the block
  // went into the floor.
  EXPECT_LT(Stage.Room().Murals[0]->Position->Location.Z.ToMM(), 250);
  // The block has to return to Center, or the same pixel would no longer lie on its arrow.
  Stage.UndoTheOnlyStep();
  Stage.DragPixels(Stage.PixelOf(OnZArrow), {0, 900});
  // The block is 600 high, so with its centre at -300 its top is level with the floor, and it
  // sinks no further.
  EXPECT_NEAR(Stage.Room().Murals[0]->Position->Location.Z.ToMM(), -300, 0.1f) << "its top can still be seen";
}

TEST_F(BoxMove3D, AnObjectNoLongerFollowsAWallThatItHasLeft) {
  DoAndCommit(*Stage.Commands, BindingHelper::MakeObjectBindingCommand(Stage.Room(), Stage.Room().Walls[0],
                                                                       New<RoomObjectBindingChild>(Object)));
  // The drag itself must remove the binding, since a binding left behind would still tie the
  // object to the wall.
  Stage.DragPixels(Stage.PixelOf(OnYArrow), {900, 0});
  ExpectAt({2500, 2800, 500});
  EXPECT_TRUE(Stage.Room().Bindings.empty());
}

TEST_F(BoxMove3D, UnplugsWhatIsLiftedOutOfItsSocket) {
  // Both points are measured from a lower corner of their object. The socket is in the middle of
  // the holder's top, at a height of 100 - 100 + 200 = 200, and the pin in the middle of the
  // object's underside, at 500 - 300 = 200, so they meet.
  Punkt socket, pin;
  socket.ConnectionPointType = Punkt::PunktType::Socket;
  socket.Location = {500, 200, 200};
  pin.Location = {500, 200, 0};
  Object->Data->Punkts = {New<Punkt>(pin)};
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = Distance3::FromMM(1000, 400, 200);
  data->Punkts = {New<Punkt>(socket)};
  const auto holder = New<RoomObject>(data);
  *holder->Position = {Distance3::FromMM(Center - Float3(0, 0, 400)), {}, data->Dimensions};
  Stage.Room().Objects.push_back(holder);
  Stage.Updates->InvalidateRoom();
  Stage.Do(
      BindingHelper::TryMakeRebindCommand(Stage.Room(), CoordinateSpace2d::XYSpace(), Object, Stage.Room().Objects));
  Stage.Frame();
  // Forgets the step that made the binding, so that the drag below is the only one to undo.
  Stage.Commands->Clear();
  const auto isPluggedIn = [&] { return BindingExtensions::IsBoundTo(*Object, *holder, Stage.Room()); };
  EXPECT_TRUE(isPluggedIn());

  Stage.DragPixels(Stage.PixelOf(OnZArrow), {0, -100});
  const float height = Object->Position->Location.Z.ToMM();
  EXPECT_GT(height, Center.Z + 100);
  EXPECT_FALSE(isPluggedIn());
  // Move and unplugging belong to the same step, so one undo brings back both.
  Stage.UndoTheOnlyStep();
  EXPECT_TRUE(isPluggedIn());
}

TEST_F(BoxMove3D, TurnsWithThePointerAroundTheObject) {
  const Float3 onTip = Center + Float3(35, -92, 0);  // of the curved arrow
  for (const Float3& handle : {OnRing, onTip}) {
    SCOPED_TRACE(handle.ToString());
    // The pointer goes to the point opposite the handle, which is half a turn around the centre.
    // Only the rotation may change.
    Stage.Drag(handle, Center * 2 - handle);
    EXPECT_NEAR(Object->Position->Rotation.ToDegrees(), 180, 35);
    ExpectAt(Center);
    Stage.UndoTheOnlyStep();
  }
}

TEST_F(BoxMove3D, ShowsABlockWhereItIsDraggedTo) {
  RoomsMaker::AddBlock(Stage.Room(), Distance3::FromMM(400, 400, 1000), Distance3::FromMM(Center), {}, {});
  Stage.Updates->InvalidateRoom();
  const Ref<Mural> block = Stage.Room().Murals[0];
  Stage.Select(block);
  // Adds the offset of the scene object to the centre of its mesh. The sum is right whether a move
  // is shown by shifting the object or by building the mesh anew.
  const auto expectTopAboveCenter = [&] {
    const Ref<SceneObject> top = Stage.View->FindBoundObject(*block->TopFace);
    const Float3 built = GetComponentsInChildren<GeometryFilterComponent>(*top).front()->Mesh().Bounds().GetCenter();
    EXPECT_NEAR(built.Y + top->Transform().Position.Y, block->Position->Location.Y.ToMM(), 1);
  };
  const Float2 start = Stage.PixelOf(OnYArrow), end = start + Float2(200, 0);
  Stage.View->OnMouseDown(Stage.MouseAt(start, MouseButton::Left));
  Stage.View->OnMouseMove(Stage.MouseAt(end, MouseButton::Left));
  Stage.Frame();
  // The position in the model must already change while the button is held, or the check after it
  // would compare two unmoved places.
  ASSERT_GT(block->Position->Location.Y.ToMM(), Center.Y + 100);
  expectTopAboveCenter();
  Stage.View->OnMouseUp(Stage.MouseAt(end, MouseButton::Left));
  Stage.Frame();
  expectTopAboveCenter();
}

// Where the first mesh of an element is drawn.
Float3 ShownAt(const View3D& view, const ModelObject& item) {
  // The element must be drawn with at least one mesh, as the first one is taken without a check.
  const Ref<SceneObject> drawn =
      GetSceneObjectsWithComponentOfType<GeometryFilterComponent>(*view.FindBoundObject(item)).front();
  Float3 center = GetComponentOfType<GeometryFilterComponent>(*drawn)->Mesh().Bounds().GetCenter();
  // Goes from the mesh up to the root and applies scale, turn and shift in this order at each
  // level. With a scale of 2, half a turn and a shift of 5, a point at x 1 goes to 2, then -2,
  // then 3.
  for (const SceneObject* object = drawn.get(); object; object = object->Parent()) {
    const GeometryTransform& place = object->Transform();
    center = RotateAround(center * place.Scale, Float3::UnitZ(), place.AngleZPlane) + place.Position;
  }
  return center;
}

TEST_F(BoxMove3D, ShowsADoorAndAnObjectFollowingTheirBlock) {
  RoomsMaker::AddBlock(Stage.Room(), Distance3::FromMM(1500, 200, 1000), Distance3::FromMM(Center), {}, {});
  Stage.Updates->InvalidateRoom();
  Stage.Frame();
  const Ref<Mural> block = Stage.Room().Murals[0];
  const Ref<ConstructionFace> side = block->Faces[1];  // a long one
  // The opening begins 200 mm below the top of the block and is 800 high, so it reaches down to
  // the lower edge at 1000, as a door does.
  const Ref<Aperture> opening = AddOpening(Stage, block, *side, {300, 200}, Distance3::FromMM(600, 200, 800));
  Stage.Do(New<BindToCommand>(Stage.Room(), New<MuralBindingParent>(block), New<RoomObjectBindingChild>(Object)));
  Stage.Select(block);

  for (const Float3& handle : {OnYArrow, OnRing}) {
    SCOPED_TRACE(handle.ToString());
    // The first drag is not undone, so the handle is looked for relative to where the block is
    // now.
    const Float2 start = Stage.PixelOf(block->Position->Location.ToMM() + handle - Center), end = start + Float2(60, 0);
    const auto shown = [&] { return std::pair(ShownAt(*Stage.View, *opening), ShownAt(*Stage.View, *Object)); };
    const auto before = shown();
    Stage.View->OnMouseMove(Stage.MouseAt(start));
    Stage.View->OnMouseDown(Stage.MouseAt(start, MouseButton::Left));
    Stage.View->OnMouseMove(Stage.MouseAt(end, MouseButton::Left));
    Stage.Frame();
    const auto during = shown();
    Stage.View->OnMouseUp(Stage.MouseAt(end, MouseButton::Left));
    Stage.Frame();
    const auto after = shown();
    // Without a real move the two comparisons after it would prove nothing. They demand that the
    // picture during the drag is the one that remains after the release.
    EXPECT_GT(before.first.DistanceTo(after.first), 10);
    EXPECT_TRUE(during.first.EpsilonEquals(after.first, 1)) << during.first.ToString() << after.first.ToString();
    EXPECT_TRUE(during.second.EpsilonEquals(after.second, 1)) << during.second.ToString() << after.second.ToString();
  }
}

TEST_F(BoxMove3D, AClickOnAHandleSelectsWhatIsBehindIt) {
  const Float3 betweenTheArrows = Center + Float3(-100, 100, 0);  // where an invisible handle moves along both
  const Ref<IPickableItem> wall = Stage.Room().Walls[2], none;
  // With this filter a click can pick walls but not the floor.
  Stage.View->ToolManager().EventBus.PushEvent(ThreeDViewPickFilterChangeEvent({typeid(Wall)}));
  const std::pair<Float3, Ref<IPickableItem>> cases[] = {{OnYArrow, wall},
                                                         {OnZArrow, wall},
                                                         {OnRing, Object},
                                                         {betweenTheArrows, none}};  // the floor is behind the last two
  for (const auto& [handle, expected] : cases) {
    SCOPED_TRACE(handle.ToString());
    // Three pixels are too few for a drag, so the press counts as a click: nothing is moved and no
    // undo step is made.
    Stage.DragPixels(Stage.PixelOf(handle), {3, 0});
    EXPECT_EQ(Stage.Selection(), expected);
    EXPECT_FALSE(Stage.Commands->CanUndo());
    // The click may have changed the selection, and the handles have to be back at the object for
    // the next case.
    Stage.Select(Object);
  }
}

// A wall that was measured again can stand in a box.
TEST_F(BoxMove3D, PutsBackIntoTheRoomWhatStandsInAWall) {
  // The object reaches 200 mm to either side of its centre. At 2803 it is 3 mm deep in the wall
  // that starts at 3000, at 2950 it is 150 mm deep, and at 3300 it lies wholly behind the wall's
  // inner face.
  const struct {
    float Start, Expected;  // the place along y
    Float2 Way;
  } Cases[] = {{2803, 2800, {300, 0}}, {2950, 2800, {300, 0}}, {3300, 3000, {-30, 0}}};
  for (const auto& [start, expected, way] : Cases) {
    SCOPED_TRACE(start);
    Object->Position->Location.Y = Distance::FromMM(start);
    Stage.Updates->InvalidateRoom();
    Stage.Frame();
    Stage.Frame();
    Stage.DragPixels(Stage.PixelOf(Float3(2500, start + 100, 500)), way);
    // In the first two cases the pull towards the wall still ends with the object in front of it.
    // From behind the wall it is enough that the object comes nearer.
    if (start < 3000)
      ExpectAt({2500, expected, 500});
    else
      EXPECT_LT(Object->Position->Location.Y.ToMM(), start) << "it can be moved back in";
  }
}

TEST_F(BoxMove3D, GivesThePointerBackWhenItsToolIsReplaced) {
  const Float2 start = Stage.PixelOf(OnYArrow);
  Stage.View->OnMouseDown(Stage.MouseAt(start, MouseButton::Left));
  Stage.View->OnMouseMove(Stage.MouseAt(start + Float2(50, 0), MouseButton::Left));
  // The lock has to be held at this point, or finding it released further down would say nothing.
  EXPECT_TRUE(Stage.View->ToolManager().ToolContext().IsSelectionLocked);
  // The tool goes away while the button is still down, and no release follows. It has to give up
  // its locks and undo the unfinished drag by itself.
  Stage.View->ReplaceBehaviors({});
  EXPECT_FALSE(Stage.View->ToolManager().ToolContext().IsSelectionLocked);
  EXPECT_FALSE(Stage.View->ToolManager().ToolContext().IsOneFingerOffsetLocked);
  EXPECT_FALSE(Stage.Commands->CanUndo()) << "the drag is taken back";
}

TEST(ApertureMove3D, SlidesInItsHostAndStaysInside) {
  ToolStage3D stage;
  const Ref<Wall> wall = stage.Room().Walls[2];
  const CoordinateSpace2d front = *wall->FrontFace->CoordinateSpace;
  const Ref<Aperture> window =
      AddOpening(stage, wall, *wall->FrontFace, Float2(1000, 500), Distance3::FromMM(1000, 150, 800));
  stage.Use(New<ApertureMoveBehavior>());
  stage.Select(window);

  const Float3 center = ApertureExtensions::GetCenter(*window), along = front.DirectionX, up = Float3::UnitZ();
  // The wall is 3000 long and 2500 high, and the window 1000 wide and 800 high. The corner can
  // therefore go to 3000 - 1000 = 2000 at most, and down to 2500 - 800 = 1700.
  const struct {
    Float3 Direction;
    float Way;
    Float2 Expected;  // the upper corner on the face
  } Cases[] = {{along, 9000, {2000, 500}}, {along, -9000, {0, 500}}, {up, 9000, {1000, 0}}, {up, -9000, {1000, 1700}}};
  for (const auto& [direction, way, expected] : Cases) {
    SCOPED_TRACE(direction.ToString());
    const Float2 from = stage.PixelOf(center + direction * 150);
    // A point 10 mm further on tells in which direction the arrow runs in the picture. The drag
    // then covers 900 pixels that way, or the opposite way where Way is negative.
    const Float2 ahead = stage.PixelOf(center + direction * 160) - from;
    stage.DragPixels(from, ahead.Normalize() * (way / 10));
    const Float2 corner = front.Project(window->FrontHalfCoordinateSpace().OriginNative);
    EXPECT_TRUE(corner.EpsilonEquals(expected, 1)) << corner.ToString();
    stage.Commands->Undo();
    stage.Frame();
  }
  stage.View->ToolManager().EventBus.PushEvent(ThreeDViewPickFilterChangeEvent({typeid(Aperture)}));
  stage.Click(center + along * 150);
  EXPECT_EQ(stage.Selection(), window);
  stage.UndoTheOnlyStep();  // the click made no undo step, so this undo removes the window
}

TEST(ApertureMove3D, GoesAlongItsWallWhenItIsSeenFromAbove) {
  ToolStage3D stage;
  const Ref<Wall> wall = stage.Room().Walls[2];
  const CoordinateSpace2d front = *wall->FrontFace->CoordinateSpace;
  const Ref<Aperture> door =
      AddOpening(stage, wall, *wall->FrontFace, Float2(1000, 500), Distance3::FromMM(1000, 150, 2000));
  // The camera is 4000 mm above the centre of the door and 1500 mm before its wall, for which a
  // tilt of 69° is right.
  stage.LookFrom({2500, 1500, 5000}, 90, 69);
  stage.Use(New<ApertureMoveBehavior>());
  stage.Select(door);
  const Float3 center = ApertureExtensions::GetCenter(*door);
  // These are the pixels that 300 mm along the wall take up in the picture, so the corner should
  // go from 1000 to 1300 and keep its height.
  const Float2 way = stage.PixelOf(center + front.DirectionX * 300) - stage.PixelOf(center);
  stage.DragPixels(stage.PixelOf(center), way);
  const Float2 corner = front.Project(door->FrontHalfCoordinateSpace().OriginNative);
  EXPECT_TRUE(corner.EpsilonEquals({1300, 500}, 20)) << corner.ToString();
}

// The slope rises by 45° from a height of 1 m at the right end of the window's wall. The window is pulled along the
// wall or, where it is below the slope's foot, up.
TEST(ApertureMove3D, StaysBelowTheRoof) {
  for (const auto& [corner, isPulledUp] : {std::pair(Float2(1000, 600), false), {Float2(2000, 1600), true}}) {
    SCOPED_TRACE(corner.ToString());
    ToolStage3D stage;
    const Ref<Wall> wall = stage.Room().Walls[2];
    AddSlope(stage.Room(), WallExtensions::NextWall(*wall), 1500, 45);
    stage.Updates->InvalidateRoom();
    stage.Frame();
    const CoordinateSpace2d front = *wall->FrontFace->CoordinateSpace;
    // The roof is 1000 mm high at the wall's right end and rises by 1 mm for each millimetre away
    // from it. The first window has its right end 1000 mm from there and its top at 1900, under a
    // roof at 2000. The second touches the end with its top at 900, under a roof at 1000. Both
    // have 100 mm to spare.
    const Ref<Aperture> window = AddOpening(stage, wall, *wall->FrontFace, corner, Distance3::FromMM(1000, 150, 800));
    stage.Use(New<ApertureMoveBehavior>());
    stage.Select(window);
    const Float3 center = ApertureExtensions::GetCenter(*window);
    const Float3 arrow = isPulledUp ? Float3::UnitZ() : front.DirectionX;
    const Float2 from = stage.PixelOf(center + arrow * 150), ahead = stage.PixelOf(center + arrow * 160) - from;
    for (const float way : {900.0f, -900.0f}) {
      stage.DragPixels(from, ahead.Normalize() * way);
      // Both ends of the window's upper edge are tested, as the slope makes the wall lower towards
      // one side. The point may be outside by 1 mm.
      for (const float side : {0.0f, 1000.0f}) {
        const Float3 end = window->FrontHalfCoordinateSpace().OriginNative + front.DirectionX * side;
        EXPECT_TRUE(PolygonTools::ContainsPoint(Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall)),
                                                front.Project(end), 1))
            << end.ToString();
      }
      // Puts the window back, so that the pull the other way starts on the same pixel of the
      // arrow.
      stage.Commands->Undo();
      stage.Frame();
    }
  }
}

}  // namespace
}  // namespace tessor
