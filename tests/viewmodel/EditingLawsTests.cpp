// What holds for every kind of element, in each view that edits it.
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "commands/core/CommandsManager.h"
#include "files/RoomDifference.h"
#include "model/derived/WallExtensions.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "views/base/ToolContext.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

// Edit starts each subject in the plan and leaves it only for Elevation or Surface, so Plan needs
// no branch there.
enum class ShownIn { Plan, Elevation, Surface };

// Pairs an element with a view and the function that sets its editing tool. One element may occur
// twice: the door is edited in the plan and in elevation. SetTool runs after Element has been
// selected.
struct Subject {
  const char* Name;
  Ref<IPickableItem> Element;
  ShownIn View;
  void (*SetTool)(UiCommandContext&);
};

Float2 CenterOf(const IUiAdapterShape& shape) { return shape.Shape()->GetBoundingRect().GetCenter(); }

// The parameter is the angle in degrees by which the room is turned. The tests keep using the
// elements of Furniture after CreateRoom, so they rely on the planner showing those very objects
// and not copies.
class EditingLaws : public testing::TestWithParam<float>, public PlannerStage {
 protected:
  // Snapping is switched off so that a drag ends where the pointer does. AddBlock leaves the shelf
  // without the metadata that EquippedRoom gives its pillar, so the shelf shares the pillar's.
  EditingLaws() {
    Context.UiState.Misc.SnappingState = false;
    Shelf->Metadata = Furniture.Pillar->Metadata;
    RoomCreationHelper::CreateRoom(Context, Furniture.Room);
    Frame();
  }

  // Returning to the plan first gives each subject the same start, whatever view the one before it
  // left open. The front wall is selected because the door and the shelf, which are edited in
  // elevation, belong to it.
  void Edit(const Subject& subject) {
    Select(Furniture.FrontWall);
    Proxy.Actions.TopStrip.OnButtonFloorViewClick();
    if (subject.View == ShownIn::Elevation) Proxy.Actions.TopStrip.OnButtonWallViewClick();
    // EquippedRoom puts the picture on the front face of this wall, so another wall would not show
    // it.
    if (subject.View == ShownIn::Surface) UHelper::SetWallRegionView(Context, ShownRoom().Walls[3]);
    Frame();
    Take(subject);
  }

  // The tool is set once the element is selected. The second frame is needed because the handles
  // follow one frame after the change; with a single frame, Grips could miss them.
  void Take(const Subject& subject) {
    Select(subject.Element);
    subject.SetTool(Context);
    Frame();
    Frame();
  }

  // The points at which the selected element can be grabbed: its middle and each handle.
  std::vector<Float2> Grips() {
    std::vector<Float2> grips = Handles(true);
    View2DBase::Shapes body = ShapesOfSelection();
    std::erase_if(body, [](const auto& shape) { return shape->ZIndexHint() == ZIndexHint::Gizmo; });
    // The first shape that is no handle stands for the body. If the element has no shape in this
    // view, at() throws and the test fails instead of dragging nothing. The result therefore holds
    // at least one point.
    grips.push_back(CenterOf(*body.at(0)));
    return grips;
  }

  // Returns centres in millimetres of the view's plane, not pixels. With roundOnesToo false,
  // handles that are not polygons are left out, which leaves those that the sizing test drags.
  std::vector<Float2> Handles(bool roundOnesToo) {
    std::vector<Float2> handles;
    for (const auto& shape : ShapesOfSelection())
      if (shape->ZIndexHint() == ZIndexHint::Gizmo && (roundOnesToo || As<UiAdapterShape<PolygonShape>>(shape)))
        handles.push_back(CenterOf(*shape));
    return handles;
  }

  // Keeps the pickable shapes whose model object is the selected one. It reads the view anew at
  // each call, so a result describes the last frame and goes stale after a drag.
  View2DBase::Shapes ShapesOfSelection() {
    View2DBase::Shapes shapes = View().VisibleShapes();
    std::erase_if(shapes, [&](const auto& shape) {
      return !shape->Tags.template FindTagOfType<PickableShapeTag>() ||
             shape->Tags.GetDataModelObject() != Selection().get();
    });
    return shapes;
  }

  // Places are given in millimetres and turned into pixels at the moment of the event, so a grip
  // found earlier still fits if the view has moved since.
  void Mouse(void (InputActions::*action)(const FrontendMouseEvent&), Float2 place, MouseButton button) {
    const Float2 pixel = View().CalculateWorldPosition(Distance2::FromMM(place)).PixelPosition;
    (Input.*action)({{button, button}, pixel, Proxy.CurrentView()});
  }
  // The pointer first moves there without a button, so that the planner knows what lies under it
  // before the button goes down.
  void Press(Float2 place) {
    Mouse(&InputActions::OnMouseMove, place, MouseButton::None);
    Mouse(&InputActions::OnMouseDown, place, MouseButton::Left);
  }
  void MoveTo(Float2 place) { Mouse(&InputActions::OnMouseMove, place, MouseButton::Left); }
  void Release(Float2 place) {
    Mouse(&InputActions::OnMouseUp, place, MouseButton::Left);
    Frame();
  }
  // The last move falls exactly on the end, since step / steps is then 1. With 12 steps and a way
  // of (55, -70) the first move is about (4.6, -5.8). Steps must be at least 1, or the button is
  // released with no move before it. No frame is drawn until Release.
  void Drag(Float2 from, Float2 to, int steps) {
    Press(from);
    for (int step = 1; step <= steps; ++step) MoveTo(Float2::Lerp(from, to, float(step) / float(steps)));
    Release(to);
  }
  void Type(Key key, Modifier modifier = Modifier::None) {
    Input.OnKeyDown({key, modifier, Proxy.CurrentView()});
    Input.OnKeyUp({key, modifier, Proxy.CurrentView()});
    Frame();
  }

  // Empties the undo history and returns how many steps it held. Because the tests call it after
  // each edit, the number counts just the steps made since the last call.
  int UndoAll() {
    int steps = 0;
    for (; Context.CommandsManager().CanUndo(); ++steps) {
      Context.CommandsManager().Undo();
      Frame();
    }
    Frame();  // the handles follow a frame later
    return steps;
  }

  View2DBase& View() { return *Proxy.CurrentView2D(); }
  Ref<IPickableItem> Selection() { return Proxy.Framework.SelectionManager->Selection(); }
  std::string Saved() { return TextOf(ShownRoom()); }

  // Members are initialised in the order of their declaration: Shelf and Subjects are built from
  // Furniture, and Subjects also from Shelf, so this order must stay.
  EquippedRoom Furniture{GetParam()};
  // The front wall runs along y = 0 before the room is turned, so the shelf's location is 200 mm
  // from it. The sizing test checks this number.
  const Ref<Mural> Shelf = Furniture.AddBlock(Furniture.At(2800, 200), {800, 400, 900}, GetParam());  // at the wall
  UiCommandContext& Context = Proxy.Actions.Context;
  InputActions& Input = Proxy.Actions.Input;
  // The pillar stands free in the room, so the shelf takes its place as the block in elevation.
  const std::vector<Subject> Subjects = {
      {"door in the plan", Furniture.Door, ShownIn::Plan, UHelper::SetApertureEditModeTool},
      {"block in the plan", Furniture.Pillar, ShownIn::Plan, UHelper::SetMuralEditModeTool},
      {"object in the plan", Furniture.Cabinet, ShownIn::Plan, UHelper::SetRoomObjectEditModeTool},
      {"door in elevation", Furniture.Door, ShownIn::Elevation, UHelper::SetApertureEditModeTool},
      {"block in elevation", Shelf, ShownIn::Elevation, UHelper::SetMuralEditModeTool},
      {"region", Furniture.Picture, ShownIn::Surface, UHelper::SetRegionEditModeTool}};
};

constexpr Float2 Way(55, -70);  // a drag in mm, short enough to collide with nothing

TEST_P(EditingLaws, ADragEndsAlikeInFewOrManyStepsAndIsOneStepOfUndo) {
  const std::string before = Saved();
  for (const Subject& subject : Subjects) {
    Edit(subject);
    for (const bool withShift : {false, true}) {
      // Shift stays down over the drags from every grip, so it is sent by itself: Type would let
      // it go at once.
      if (withShift) Input.OnKeyDown({Key::LeftShift, Modifier::Shift, Proxy.CurrentView()});
      for (const Float2 grip : Grips()) {
        SCOPED_TRACE(std::string(subject.Name) + " from " + grip.ToString() + (withShift ? " with Shift" : ""));
        Drag(grip, grip + Way, 1);
        const std::string atOnce = Saved();
        // Undoing here does two things: it counts the steps and puts the room back, so that the
        // slow drag starts from the same state as the quick one.
        EXPECT_EQ(UndoAll(), 1);
        Drag(grip, grip + Way, 12);
        EXPECT_EQ(FindDifference(Saved(), atOnce), "");
        EXPECT_EQ(UndoAll(), 1);
        // An ASSERT, because the following grips would be dragged in a room that is already wrong.
        ASSERT_EQ(FindDifference(Saved(), before), "");
      }
      if (withShift) Input.OnKeyUp({Key::LeftShift, Modifier::None, Proxy.CurrentView()});
    }
  }
}

TEST_P(EditingLaws, SizingLeavesTheOppositeHandleAndTheDistanceFromTheWall) {
  for (const Subject& subject : Subjects) {
    Edit(subject);
    const std::vector<Float2> handles = Handles(false);
    // The cabinet has no polygon handles, so the loops below do nothing for it. The other subjects
    // must have some, or they would pass without being tested.
    EXPECT_EQ(handles.empty(), subject.Element == Furniture.Cabinet) << subject.Name;
    Float2 center;
    for (const Float2 handle : handles) center += handle / float(handles.size());
    for (const Float2 handle : handles) {
      SCOPED_TRACE(std::string(subject.Name) + " from " + handle.ToString());
      // The handle goes a fifth of the way to the centre, and a little aside. With the handle at
      // (900, 0) and the centre at (450, 200), the target is (819, 47) and the opposite handle is
      // at (0, 400).
      const Float2 target = handle + (center - handle) * 0.2f + Float2(9, 7), opposite = center * 2 - handle;
      Drag(handle, target, 3);
      // Reads the handles again at each call, because sizing moves them, and allows a difference
      // of 1 mm.
      const auto hasHandleAt = [&](Float2 place) {
        return std::ranges::any_of(Handles(false), [&](Float2 each) { return each.EpsilonEquals(place, 1); });
      };
      EXPECT_FALSE(hasHandleAt(handle));
      EXPECT_TRUE(hasHandleAt(opposite));
      EXPECT_NEAR(WallExtensions::DistanceTo(*Furniture.FrontWall, Shelf->Position->Location.XY()).ToMM(), 200, 1);
      UndoAll();
    }
  }
}

// A drag that ends before the button is let go is taken back, as whoever presses Escape wants it.
TEST_P(EditingLaws, WhateverInterruptsADragLeavesNothingHalfDone) {
  // EndsDrag tells what must remain. If true, the drag is dropped and there is nothing to undo; if
  // false, it goes on to the release and leaves one step.
  const struct {
    const char* Name;
    bool EndsDrag;
    std::function<void()> Interrupt;
  } interruptions[] = {
      {"undo", false, [&] { Type(Key::Z, Modifier::Control); }},
      {"Delete", false, [&] { Type(Key::Delete); }},
      {"Escape", true, [&] { Type(Key::Escape); }},
      {"the ruler", true, [&] { Proxy.Actions.BottomStrip.OnRulerButtonClick(), Frame(), Type(Key::Escape); }},
      {"auto-save", false, [&] { Proxy.Actions.SaveUI.RequestSerializedRoom(); }}};
  // Seeded with the angle, so a failing run can be repeated. One grip is drawn for each pair of
  // subject and interruption, not all of them.
  std::mt19937 random{unsigned(GetParam())};
  const std::string before = Saved();
  for (const Subject& subject : Subjects) {
    for (const auto& [name, endsDrag, interrupt] : interruptions) {
      Edit(subject);
      const std::size_t shapes = View().VisibleShapes().size();
      const std::vector<Float2> grips = Grips();
      const Float2 grip = grips.at(random() % grips.size());
      SCOPED_TRACE(std::string(subject.Name) + " from " + grip.ToString() + ", then " + name);
      Press(grip);
      MoveTo(grip + Way);
      Frame();
      interrupt();
      // The mouse goes on as if nothing had happened, since the user still holds the button. A
      // drag that was dropped must not come to life again through these events.
      MoveTo(grip + Way * 2);
      Release(grip + Way * 2);
      EXPECT_TRUE(dynamic_cast<UpdatesManager&>(*Proxy.Framework.UpdatesManager).ChangesCommited());
      EXPECT_FALSE(View().ToolManager().ToolContext().IsSelectionLocked);
      EXPECT_FALSE(View().SimpleDrawingMode());
      EXPECT_EQ(UndoAll(), endsDrag ? 0 : 1);
      ASSERT_EQ(FindDifference(Saved(), before), "");
      // The interruption or the undoing may have changed the selection or the tool. Both are set
      // again, so that the number of shapes can be compared with the one taken before the drag.
      Take(subject);
      EXPECT_EQ(View().VisibleShapes().size(), shapes) << "something stays hidden, or is drawn twice";
    }
  }
}

// Whoever presses Delete once too often loses nothing else. Of a drawn area, the first one takes only the covering.
TEST_P(EditingLaws, DeletingIsOneStepOfUndoAndTakesOnlyWhatWasSelected) {
  const std::string before = Saved();
  const std::vector<Ref<IPickableItem>> elements = {Furniture.FrontWall, Furniture.Pillar, Furniture.Slope,
                                                    Furniture.Cabinet,   Furniture.Door,   Furniture.Skylight,
                                                    Furniture.Tiles,     Furniture.Picture};
  for (const Ref<IPickableItem>& element : elements) {
    SCOPED_TRACE(typeid(*element).name());
    Select(element);
    Type(Key::Delete);
    EXPECT_NE(Saved(), before);
    EXPECT_NE(Selection(), element);
    Type(Key::Delete);
    EXPECT_EQ(Selection(), nullptr);
    // For the picture, the second Delete takes the area that was left selected, which makes two
    // steps. For the others it finds nothing selected and adds no step.
    EXPECT_EQ(UndoAll(), element == Furniture.Picture ? 2 : 1);
    EXPECT_EQ(FindDifference(Saved(), before), "");
  }
}

TEST_P(EditingLaws, SteppingComesRoundToEachOfAKindAndChangesNothing) {
  const Room& room = ShownRoom();
  const auto expectRound = [&](const auto& elements) {
    Select(elements.front());
    std::set<Ref<IPickableItem>> seen;
    // As many steps as there are elements lead back to the first. With four walls the selection
    // goes 1, 2, 3, 0, and one step back from 0 must wrap to 3. With the single roof slope it
    // stays where it is.
    for (std::size_t i = 0; i < elements.size(); ++i) {
      Proxy.Actions.Misc.OnNextItemButtonClick();
      Frame();
      seen.insert(Selection());
    }
    EXPECT_EQ(seen, std::set<Ref<IPickableItem>>(elements.begin(), elements.end()));
    Proxy.Actions.Misc.OnPreviousItemButtonClick();
    Frame();
    EXPECT_EQ(Selection(), elements.back());
  };
  expectRound(room.Walls);
  expectRound(room.Murals);
  expectRound(room.Apertures);
  expectRound(room.Objects);
  expectRound(room.RoofBevels);
  EXPECT_EQ(UndoAll(), 0);
}

// Besides the straight room, the angles include slanted ones and one beyond half a turn, where
// left and right are swapped on the screen.
INSTANTIATE_TEST_SUITE_P(Turned, EditingLaws, testing::Values(0, 30, 45, 197));

}  // namespace
}  // namespace tessor
