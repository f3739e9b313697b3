#include "app/PlannerScene.h"

#include <gtest/gtest.h>

#include "Picture.h"
#include "engine/Stage.h"
#include "frontend/Frontend.h"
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

class PlannerSceneTest : public testing::Test {
 protected:
  engine::Stage _stage{BuildPlannerScene, engine::Stage::Windowed(1280, 800)};
  Frontend& _frontend = *engine::SceneObject::FindFirst<Frontend>();
};

TEST_F(PlannerSceneTest, ShowsAViewBetweenThePanelsAndHandsItThePointer) {
  const auto view = MakeView<RecordingView>(_frontend.Proxy()->Framework, &_frontend);
  view->Drawing->AddItem(MakeDrawable(
      PolygonShape({{4000, 2000}, {8000, 2000}, {8000, 5000}, {4000, 5000}}, {Colors::White}, {Colors::Black, 3}),
      ZIndexHint::Wall));
  view->SetShowGrid(true);
  _frontend.Proxy()->RunAndLog(New<ShowView>(view));
  _frontend.SetCursor(Cursor::Move);
  _stage.Frames(2);
  ExpectPicture("planner.png", *_stage.Picture());

  for (const Float2 place : {Float2(600, 300), Float2(30, 300)}) {  // in the view and on a panel
    _stage.MoveTo(place);
    _stage.Press();
    _stage.Release();
  }
  ASSERT_EQ(view->Presses.size(), 1u);
  EXPECT_EQ(view->Presses[0], Float2(600, 500));  // y down
}

}  // namespace
}  // namespace tessor
