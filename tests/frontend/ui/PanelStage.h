#pragma once
#include <nlohmann/json.hpp>

#include "frontend/ui/KitTest.h"
#include "frontend/ui/MainUi.h"
#include "frontend/ui/panel/UiHelper.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/interactions/RegisteredCommands.h"

namespace tessor {

// The panels over a planner without a front end. A unit is a pixel.
class PanelStage : public KitTest {
 protected:
  explicit PanelStage(engine::AppSetup setup = engine::Stage::Windowless(), Ref<IResourceFetcher> fetcher = {})
      : KitTest(std::move(setup)), _planner(std::move(fetcher)) {
    _root = &engine::App::Current().Scene().AddChild("UI Root", [](engine::SceneObject& made) {
      made.Layer = 9;
      BuildMainUi(made);
    });
    _root->Get<UiHelper>()->InitializeHelper(_planner.Proxy);
    _planner.Proxy.Actions.Misc.CreateDefaultRoom();
    Frames();
  }

  void Frames(int count = 1) {
    for (int i = 0; i < count; ++i) {
      _planner.Frame();
      _stage.Frames();
    }
  }
  // Clicks the button named `name` in `panel`. Messages are read first.
  void Click(const engine::SceneObject& panel, const std::string& name) {
    if (panel.Get<MessageBox>()) _stage.Frames(3, 0.25);
    for (const engine::Button* button : panel.Below<engine::Button>()) {
      if (button->Object().Name == name) return _stage.Click(button->Object());
    }
    ADD_FAILURE() << "There is no button \"" << name << "\".";
  }
  UiState& State() { return _planner.Proxy.Actions.Context.UiState; }

  // The name and JSON data of the last command that the panels sent to the view model.
  std::string LastCommand() {
    const Ref<InteractionCommand> command = _planner.Proxy.GetExecutedEvents().back().Command;
    nlohmann::ordered_json data = nlohmann::ordered_json::object();
    command->SerializeData(data);
    for (const RegisteredCommand& each : RegisteredCommands::Instance().All()) {
      if (each.Type == typeid(*command)) return each.Name + (" " + data.dump());
    }
    return {};
  }

  PlannerStage _planner;
  engine::Alive<engine::SceneObject> _root;
};

}  // namespace tessor
