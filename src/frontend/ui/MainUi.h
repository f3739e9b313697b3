#pragma once

namespace tessor {

namespace engine {
class SceneObject;
}

// Everything around the plan, inactive until there is a room. The scene finds TopPanel, BottomPanel, LeftPanel,
// Sidebrowser, RightPanel and SmallPlan by their names.
void BuildMainUi(engine::SceneObject& root);

}  // namespace tessor
