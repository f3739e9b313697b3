#pragma once

namespace tessor::engine {
class SceneObject;
}

namespace tessor {

// Builds the planner's scene: its cameras, its views and the panels around them.
void BuildPlannerScene(engine::SceneObject& scene);

}  // namespace tessor
