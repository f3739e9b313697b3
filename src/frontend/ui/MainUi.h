#pragma once

namespace tessor {

namespace engine {
class SceneObject;
}

// Builds all panels around the plan; they are inactive until there is a room. The scene finds TopPanel, BottomPanel,
// LeftPanel, Sidebrowser, RightPanel and SmallPlan by their names.
void BuildMainUi(engine::SceneObject& root);

}  // namespace tessor
