#pragma once

namespace tessor::engine {
class SceneObject;
}

namespace tessor {

// Builds the first scene, which prepares the catalogues and then loads the planner's scene.
void BuildStartScene(engine::SceneObject& scene);

}  // namespace tessor
