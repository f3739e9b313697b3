#include "app/PlannerScene.h"

#include <gtest/gtest.h>

#include "Picture.h"
#include "engine/Stage.h"
#include "frontend/Frontend.h"
#include "frontend/NavigationViewFrontend.h"
#include "viewmodel/UiProxy.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

struct RecordingView : PlainView {
  using PlainView::PlainView;
  void OnMouseDown(const FrontendMouseEvent& e) override { Presses.push_back(e.PixelSpacePosition); }
  std::vector<Float2> Presses;
};

struct ShowView : InteractionCommand {
  explicit ShowView(Ref<View2DBase> view) : View(std::move(view)) {}
  void Run(UiCommandContext& context) override { context.UiState.SetView(ViewTypes::Floor, View); }
  Ref<View2DBase> View;
};

struct ShowSmallPlan : ShowView {
  using ShowView::ShowView;
  void Run(UiCommandContext& context) override { context.UiState.SetNavigationView(View, 1.1f); }
};

class PlannerSceneTest : public testing::Test {
 protected:
  // With a square of 3 m.
  Ref<RecordingView> MakeSquare() {
    const auto view = MakeView<RecordingView>(_frontend.Proxy()->Framework, &_frontend);
    const PolygonShape square({{4000, 2000}, {7000, 2000}, {7000, 5000}, {4000, 5000}}, {Colors::White},
                              {Colors::Black, 3});
    view->Drawing->AddItem(MakeDrawable(square, ZIndexHint::Wall));
    return view;
  }
  void Click(Float2 place) {
    _stage.MoveTo(place);
    _stage.Press();
    _stage.Release();
  }

  engine::Stage _stage{BuildPlannerScene, engine::Stage::Windowed(1280, 800)};
  Frontend& _frontend = *engine::SceneObject::FindFirst<Frontend>();
};

TEST_F(PlannerSceneTest, ShowsAViewBetweenThePanelsAndHandsItThePointer) {
  const auto view = MakeSquare();
  view->SetShowGrid(true);
  _frontend.Proxy()->RunAndLog(New<ShowView>(view));
  _frontend.SetCursor(Cursor::Move);
  _stage.Frames(2);
  ExpectPicture("planner.png", *_stage.Picture());

  EXPECT_EQ(view->WorkArea(), BoundingBoxN<Float2>({64, 48}, {1280 - 272, 800 - 48}));
  Click({600, 300});
  Click({30, 300});                                                 // on a panel
  EXPECT_EQ(view->Presses, std::vector<Float2>{Float2(600, 500)});  // y down
}

TEST_F(PlannerSceneTest, ShowsTheSmallPlanAndHandsItThePointer) {
  const auto view = MakeSquare(), smallPlan = MakeSquare();
  _frontend.Proxy()->RunAndLog(New<ShowView>(view));
  engine::SceneObject::Find("SmallPlan")->SetActive(true);
  _stage.Frames();
  _frontend.Proxy()->RunAndLog(New<ShowSmallPlan>(smallPlan));
  _frontend.NavigationViewFrontend->SetRenderingState(true);
  _stage.Frames(3);
  ExpectPicture("small_plan.png", *_stage.Picture());

  const engine::Rect shown = engine::SceneObject::Find("SmallPlan")->Get<engine::Widget>()->ScreenRect();
  Click({shown.X + 10, shown.Y + shown.Height - 20});
  EXPECT_EQ(smallPlan->Presses, std::vector<Float2>{Float2(10, 20)});
  EXPECT_TRUE(view->Presses.empty());
}

}  // namespace
}  // namespace tessor
