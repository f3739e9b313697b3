#pragma once

namespace tessor::engine {
class SceneObject;
}

namespace tessor {

// Prepares the catalogues, and is replaced by the planner.
void BuildStartScene(engine::SceneObject& scene);

}  // namespace tessor
