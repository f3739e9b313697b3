/*
 * Checks a plan view that fits its drawing to the picture, marks one wall and shows a camera that
 * can be dragged. The tests steer it by events on its bus, and a drag of the camera comes back as
 * move and pan events, which the camera fixture applies. Tests that write to the walls or the
 * camera directly notify the view themselves before the next frame.
 */
#include "views/plan/navigation/NavigationView.h"

#include <gtest/gtest.h>

#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/3d/Camera.h"
#include "views/base/Events.h"
#include "views/base/ShapeBoundsCalculator.h"
#include "views/plan/PlanStage.h"

namespace tessor {
namespace {

// A room of 4 × 3 m.
struct SmallPlanStage : PlanStage<NavigationView> {
  SmallPlanStage() : Walls(AddWalls(Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed)) {
    Redraw();
  }
  void Push(const IEvent& e) { View->ToolManager().EventBus.PushEvent(e); }

  const std::vector<Ref<Wall>> Walls;
};

// The larger part of the picture's width or height that is drawn on.
float GetFilledPart(const View2DBase& view) {
  ShapeBoundsCalculator bounds;
  for (const auto& shape : view.VisibleShapes()) shape->Visit(bounds);
  const Float2 drawn = bounds.Distance2Rectangle().Maximum.ToMM() - bounds.Distance2Rectangle().Minimum.ToMM();
  const Float2 shown = view.CalculateWorldPosition(view.PixelSize()).World2DPosition.ToMM() -
                       view.CalculateWorldPosition(Float2()).World2DPosition.ToMM();
  return std::max(drawn.X / shown.X, drawn.Y / shown.Y);
}

TEST(NavigationView, FramesTheRoomHoweverItGrows) {
  SmallPlanStage stage;
  // 1 / 1.1 is about 0.909: the picture is a tenth larger than the drawing in the tighter
  // direction.
  EXPECT_NEAR(GetFilledPart(*stage.View), 1 / 1.1f, 0.01f);
  // Both ends of the right wall go from x = 4000 to 12000, written straight into the knots, so the
  // walls have to be reported as changed.
  for (const auto& knot : {stage.Walls[1]->StartKnot, stage.Walls[1]->EndKnot}) knot->Location.X = knot->Location.X * 3;
  for (const auto& wall : stage.Walls) stage.Framework.UpdatesManager->Wall().NotifyInvalidated(wall);
  stage.Frame();
  EXPECT_NEAR(GetFilledPart(*stage.View), 1 / 1.1f, 0.01f);
}

TEST(NavigationView, MarksTheWallThatIsShownElsewhere) {
  SmallPlanStage stage;
  const auto marked = [&] {
    std::vector<Ref<Wall>> walls;
    for (const auto& shape : stage.View->VisibleShapes())
      if (const auto tag = shape->Tags.FindTagOfType<WallSelectionHighlightTag>()) walls.push_back(tag->Wall);
    return walls;
  };
  for (const auto& wall : {stage.Walls[0], stage.Walls[2]}) {
    stage.Push(NavigationViewWallChangedNotificationEvent(wall));
    // Equality with a list of one demands that the former mark is gone and that a single shape
    // carries the tag.
    EXPECT_EQ(marked(), std::vector{wall});
  }
  stage.Push(NavigationViewWallChangedNotificationEvent({}));
  EXPECT_TRUE(marked().empty());
}

// Stands in for the view model: moves and turns the camera as the view's events ask.
struct CameraStage : SmallPlanStage {
  CameraStage() {
    Camera->SetFieldOfView(Angle::FromDegrees(45));
    Camera->SetLocation({2000, 0, 1600});  // on a wall
    View->ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& e) {
      if (const auto* moved = dynamic_cast<const NavigationViewCameraMoveEvent*>(&e)) Camera->SetLocation(moved->Item);
      if (const auto* turned = dynamic_cast<const NavigationViewCameraPanChangeEvent*>(&e))
        Camera->SetPan(turned->Item);
    });
    Push(NavigationViewShowCameraMarkerEvent());
    Push(NavigationViewCameraChangedEvent(Camera));
    Frame();
  }
  // The base, with its view, is destroyed after this part, so the listener that captured this
  // object has to go first.
  ~CameraStage() { View->ToolManager().EventBus.EventPushed.Remove(this); }

  Float2 At() const { return Camera->Location().XY(); }
  // The middle of the camera's triangle, as long as the camera looks along -y.
  Float2 Ahead() const { return At() - Float2(0, 7.5f / View->Zoom()); }

  const Ref<tessor::Camera> Camera = New<tessor::Camera>();
};

TEST(NavigationView, MovesTheCameraByItsDisc) {
  CameraStage stage;
  const Float2 beside(10, 5);
  // Grabbed 10 mm beside its middle, the camera has to keep that offset: it moves by 100 to x =
  // 2100, not to the pointer's 2110.
  stage.Drag(stage.At() + beside, stage.At() + beside + Float2(100, -50));
  EXPECT_NEAR(stage.At().X, 2100, 1);
  EXPECT_NEAR(stage.At().Y, -50, 1);
  EXPECT_EQ(stage.Camera->Location().Z, 1600);
  EXPECT_EQ(stage.Framework.SelectionManager->Selection(), nullptr);  // although a wall lies below

  stage.MoveTo({3000, 2000});
  EXPECT_NEAR(stage.At().X, 2100, 1);
}

TEST(NavigationView, TurnsTheCameraToThePointer) {
  // Pan 0 looks along -y, and 90 along +x. Each direction gets a fresh stage, since Ahead() holds
  // only while the camera looks along -y.
  const std::pair<Float2, float> directions[] = {{{0, -900}, 0}, {{900, 0}, 90}, {{-900, 0}, -90}};
  for (const auto& [direction, pan] : directions) {
    CameraStage stage;
    stage.Drag(stage.Ahead(), stage.At() + direction);
    EXPECT_NEAR(stage.Camera->Pan().ToDegrees(), pan, 0.5f);
    EXPECT_EQ(stage.At(), Float2(2000, 0));
  }
}

TEST(NavigationView, FramesTheCameraWhereverItGoes) {
  CameraStage stage;
  // The second place stretches the picture from 4 m to at least 24 m, and the last one requires it
  // to shrink again.
  for (const Float3& place : {Float3(2000, 1500, 1600), Float3(-20000, 1500, 1600), Float3(2000, 200, 1600)}) {
    stage.Camera->SetLocation(place);
    stage.Push(NavigationViewCameraChangedEvent(stage.Camera));
    stage.Frame();
    EXPECT_NEAR(GetFilledPart(*stage.View), 1 / 1.1f, 0.01f) << place.ToString();
  }
}

TEST(NavigationView, HasNoCameraBesideAPlan) {
  CameraStage stage;
  // Hiding the marker in mid-drag has to drop the drag, so the release leaves the camera where it
  // was. A later click near that place then reaches the wall.
  stage.Press(stage.At());
  stage.Push(NavigationViewHideCameraMarkerEvent());
  stage.Frame();
  stage.Release({3000, 2000});
  EXPECT_EQ(stage.At(), Float2(2000, 0));
  stage.Click({2000, -20});
  EXPECT_EQ(stage.Framework.SelectionManager->Selection(), stage.Walls[0]);
}

}  // namespace
}  // namespace tessor
